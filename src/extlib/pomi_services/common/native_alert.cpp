#include "platform/dialogs/alert.h"
#include "pomi_services/common/native_alert.h"

#include "lib/system/language_helper.h"

namespace pomi_services {

void showAlert(const std::string& key, std::function<void()> onOk) {
    platform::showAlert("", lib::localText("alert_text", key), {"OK"}, [onOk = std::move(onOk)](int) {
        if (onOk) onOk();
    });
}

}  // namespace pomi_services
