#pragma once

#include <string>

// The shop for which this program was built. It is one of the settings.
namespace lib {

// Throws for a name that no shop has: the program is built wrongly then.
std::string getTargetStore();
// Whether this shop wants the player's agreement before anything else.
bool checkIfNeedsAgreementAndPrivacyPopup();

}  // namespace lib
