#pragma once

#include <string>

// The shop for which this program was built. It is one of the settings.
namespace lib {

bool hasTargetStore();  // false when the settings name none that we know: the program is built wrongly then
// Throws when there is none.
std::string getTargetStore();
// Whether this shop wants the player's agreement before anything else.
bool checkIfNeedsAgreementAndPrivacyPopup();

}  // namespace lib
