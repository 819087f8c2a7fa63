#pragma once

#include <functional>
#include <map>
#include <string>

namespace pomi_services {

// A message with the one button "OK", from the texts of assets/texts/alert_text.json: "save_hint" (something could not
// be saved) or "storage_hint" (the disk is nearly full). onOk is called however the player closes it.
void showAlert(const std::string& key, std::function<void()> onOk = nullptr);
// The same with other texts, by language: "en", "zh_hans".
void showAlert(const std::map<std::string, std::string>& texts, std::function<void()> onOk = nullptr);

}  // namespace pomi_services
