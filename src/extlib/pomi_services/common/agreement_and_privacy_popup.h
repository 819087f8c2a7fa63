#pragma once

#include <functional>
#include <string>

#include "lib/ui/popup.h"
#include "platform/dialogs/page_view.h"

namespace pomi_services {

// The older form measures in plain units, has pages of its own, and acts as soon as a button is pressed. Only phones
// ask in it, and the game does not wait for the answer.
enum class ConsentForm { present, older };

// A sheet over the dimmed screen, with a page on it. Base of the two popups below.
class PagePopup : public lib::Popup {
public:
    virtual void clearSelf() { removeSelf(); }

protected:
    // The page is loaded when the sheet has opened.
    PagePopup(ConsentForm form, platform::Point pageMargin, std::string page);
    double units(double size) const;

    const ConsentForm form;
    const std::string page;
    platform::Ref<platform::PageView> webview;
};

// Asks for agreement before the program does anything else, at every start until it was given.
class AgreementAndPrivacyPopup : public PagePopup {
public:
    // Calls back once: at once when nothing has to be asked, else when the player accepts. Answers the popup, if any.
    static AgreementAndPrivacyPopup* create(std::function<void()> onComplete, std::function<void()> tapSound = nullptr,
                                            ConsentForm form = ConsentForm::present);

    AgreementAndPrivacyPopup(std::function<void()> onAgree, std::function<void()> tapSound, ConsentForm form);

private:
    void addButton(const std::string& key, double side, platform::Color color, std::function<void()> act);
    void open(const std::string& address);
    void goOn();  // a page behind a link has closed
    void accept();

    std::function<void()> onAgree, tapSound;
    double panelWidth, panelHeight;
};

// One of the pages behind the links: "agreementHtml", "privacyHtml" or "privacyPolicyKids".
class AgreementOrPrivacy : public PagePopup {
public:
    AgreementOrPrivacy(const std::string& key, std::function<void()> onClose, std::function<void()> tapSound,
                       ConsentForm form = ConsentForm::present);
};

}  // namespace pomi_services
