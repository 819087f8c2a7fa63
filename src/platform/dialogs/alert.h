#pragma once

#include <functional>
#include <string>
#include <vector>

namespace platform {

// Asks something above everything else, in the game's own window; whatever lies beneath takes no touches meanwhile. One alert is shown at a time,
// others wait for it. The callback gets the number of the button (from 1), or 0 when the alert was dismissed with the
// escape key; it never comes before this call returns. Buttons are named by their text.
//
// The last button is what the alert suggests, unless all answers are equal.
void showAlert(const std::string& title, const std::string& message, const std::vector<std::string>& buttons,
               std::function<void(int)> callback = nullptr, bool areAnswersEqual = false);
bool isAlertShown();

}  // namespace platform
