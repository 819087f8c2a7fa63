#include "pomi_services/common/native_alert.h"

#include "lib/system/language_helper.h"
#include "platform/dialogs/alert.h"

namespace pomi_services {
namespace {

void showMessage(const std::string& message, std::function<void()> onOk) {
    platform::showAlert("", message, {"OK"}, [onOk = std::move(onOk)](int) {
        if (onOk) onOk();
    });
}

}  // namespace

void showAlert(const std::string& key, std::function<void()> onOk) {
    showMessage(lib::localText("alert_text", key), std::move(onOk));
}

void showAlert(const std::map<std::string, std::string>& texts, std::function<void()> onOk) {
    showMessage(lib::localText(texts), std::move(onOk));
}

}  // namespace pomi_services
