#include "pomi_services/common/agreement_and_privacy_popup.h"

#include "lib/assets.h"
#include "lib/collections/data_manager.h"
#include "lib/screen.h"
#include "lib/system/language_helper.h"
#include "lib/system/platform.h"
#include "lib/system/settings.h"
#include "lib/system/store.h"
#include "lib/ui/component/button.h"
#include "lib/ui/ui.h"
#include "platform/program/loop.h"
#include "platform/program/system_info.h"
#include "pomi_services/network/protocol.h"

namespace pomi_services {

using lib::ppi;
namespace screen = lib::screen;

namespace {

constexpr const char* agreementFile = "agreement_and_privacy";
constexpr const char *pageFolder = "extlib/pomi_services/common/", *olderPageFolder = "config/html/";
constexpr const char* closeImage = "extlib/pomi_services/common/close.png";
constexpr const char* alreadyAccepted = "isAgreementAndPrivacyAccepted";
constexpr double panelShare = 0.8;  // of the visible screen
constexpr double buttonHeight = 200;
const platform::Color paper = platform::Color::fromHex("#fffdf7"), ink = platform::Color::fromHex("#25315f");

bool needsPopup(ConsentForm form) {
    if (lib::Data::existsCompatibly(agreementFile)) return false;
    if (form == ConsentForm::older) {
        const std::string store = lib::getTargetStore();
        return lib::pf::isAndroid() && store != "google" && store != "samsung" && store != "amazon";
    }
    return !platform::systemInfo().preferences.contains(alreadyAccepted) && lib::checkIfNeedsAgreementAndPrivacyPopup();
}

std::string pageOf(ConsentForm form, const std::string& key) {
    return (form == ConsentForm::older ? olderPageFolder : pageFolder) + lib::localText("consent", key);
}
double unitsOf(ConsentForm form, double size) { return form == ConsentForm::older ? size : ppi(size); }

}  // namespace

double PagePopup::units(double size) const { return unitsOf(form, size); }

PagePopup::PagePopup(ConsentForm form, platform::Point pageMargin, std::string page)
    : Popup({.onShown = [this] {
          webview->setVisible(true);
          webview->load(this->page);
      }}),
      form(form), page(std::move(page)) {
    double width = screen::RW * panelShare, height = screen::RH * panelShare;
    auto sheet = selectGroup->add<platform::Rect>(width, height);
    sheet->cornerRadius = std::floor(units(32));
    sheet->setFillColor(paper);
    const double textScale = lib::pf::isPhone() ? 1.2 : 1;
    webview = selectGroup->add<platform::PageView>((width - pageMargin.x) / textScale, (height - pageMargin.y) / textScale);
    webview->setScale(textScale, textScale);
    webview->setVisible(false);
}

AgreementAndPrivacyPopup* AgreementAndPrivacyPopup::create(std::function<void()> onComplete,
                                                           std::function<void()> tapSound, ConsentForm form) {
    if (!needsPopup(form)) {
        if (onComplete) onComplete();
        return nullptr;
    }
    auto popup = platform::stage()->add<AgreementAndPrivacyPopup>(std::move(onComplete), std::move(tapSound), form);
    popup->popup();
    return popup;
}

AgreementAndPrivacyPopup::AgreementAndPrivacyPopup(std::function<void()> onAgree, std::function<void()> tapSound,
                                                   ConsentForm form)
    : PagePopup(form, {unitsOf(form, 128), unitsOf(form, 300)}, pageOf(form, "agreementAndPrivacyPopupHtml")),
      onAgree(std::move(onAgree)),
      tapSound(std::move(tapSound)),
      panelWidth(screen::RW * panelShare), panelHeight(screen::RH * panelShare) {
    name = "consent";
    webview->setY(-units(buttonHeight) / 2 + units(16));
    webview->onLink = [this](const std::string& address) { open(address); };
    addButton("notNowButton", -1, platform::Color::fromHex("#000000"), nullptr);
    addButton("acceptButton", 1, platform::Color::fromHex("#66c1d6"), [this] { accept(); });

    auto separator = selectGroup->add<platform::Rect>(panelWidth, 2 * screen::getUnitPerPixel());
    separator->setY(panelHeight / 2 - units(buttonHeight));
    separator->setFillColor(platform::Color::fromHex("#989696"));
    separator->setAlpha(0.2);
}

void AgreementAndPrivacyPopup::addButton(const std::string& key, double side, platform::Color color,
                                         std::function<void()> act) {
    auto button = selectGroup->add<platform::Group>();
    button->name = lib::localText("consent", key);
    button->setPosition(side * panelWidth / 4, panelHeight / 2 - units(buttonHeight) / 2);
    auto area = button->add<platform::Rect>(panelWidth / 2, units(buttonHeight));
    area->setVisible(false);
    area->setHitTestable(true);
    if (act) {  // what leads on is seen first
        auto plate = button->add<platform::Rect>(panelWidth * 0.36, units(buttonHeight * 0.7));
        plate->cornerRadius = plate->height() / 2;
        plate->setFillColor(ink);
    }
    auto label = button->add<platform::Text>(button->name, platform::TextOptions{"sans", units(60)});
    label->setFillColor(color);
    lib::Button::Params params;
    params.overScale = 0.99;
    if (!act) act = [] {
        if (lib::pf::isAndroid()) platform::loop().quit();  // elsewhere the game waits for another answer
    };
    auto& when = form == ConsentForm::older ? params.onPress : params.onRelease;
    when = [act](platform::TouchEvent&) { act(); };
    lib::Component::add<lib::Button>(button, params);
}

void AgreementAndPrivacyPopup::open(const std::string& address) {
    // A link is a command here: the page itself stays where it is.
    std::string key;
    const bool isOlder = form == ConsentForm::older;
    if (!isOlder && address.ends_with("privacy_policy_kids")) key = "privacyPolicyKids";
    else if (address.ends_with("privacy_policy")) key = "privacyHtml";
    else if (address.ends_with("user_agreement")) key = "agreementHtml";
    else return;
    if (!webview->isVisible()) return;
    if (const std::string& site = lib::settings().webSite; !site.empty() && !isOlder) {
        platform::openBrowser(site + lib::localText("consent", key) + "?sid=" + urlencode(identity().shareId) +
                              "&ats=" + urlencode(lib::getTargetStore()));
        return;
    }
    webview->setVisible(false);
    auto page = platform::stage()->add<AgreementOrPrivacy>(key, [this] { goOn(); }, tapSound, form);
    page->popup();
}

void AgreementAndPrivacyPopup::goOn() {
    webview->setVisible(true);
    if (form == ConsentForm::older) webview->load(page);
}

void AgreementAndPrivacyPopup::accept() {
    platform::Ref<AgreementAndPrivacyPopup> kept(this);
    if (onAgree) onAgree();
    clearSelf();
    lib::Data::save(agreementFile, {{"agree", true}});
}

AgreementOrPrivacy::AgreementOrPrivacy(const std::string& key, std::function<void()> onClose,
                                       std::function<void()> tapSound, ConsentForm form)
    : PagePopup(form, {unitsOf(form, 128), unitsOf(form, 96)}, pageOf(form, key)) {
    name = "agreement page";
    lib::ui::ButtonOptions close;
    close.defaultImage = form == ConsentForm::older ? lib::image("/scene/common/close.png") : closeImage;
    close.overScale = 0.95;
    close.onEvent = lib::ui::tapThen(std::move(tapSound), [this, onClose = std::move(onClose)] {
        if (onClose) onClose();
        clearSelf();
    });
    auto button = lib::ui::newButton(close, this);
    button->name = "close";
    double reach = button->defaultImage ? button->defaultImage->width() / 2 + units(24) : units(100);
    button->setPosition(screen::R - reach, screen::T + reach);
}

}  // namespace pomi_services
