#include "lib/system/native_alert.h"

#include "lib/system/language_helper.h"
#include "platform/native.h"

namespace lib {

void showAlert(const std::string& key, std::function<void()> onOk) {
    platform::showAlert("", localText("alert_text", key), {"OK"}, [onOk = std::move(onOk)](int) {
        if (onOk) onOk();
    });
}

}  // namespace lib
