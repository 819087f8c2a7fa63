#include "app/ui/status/calculater.h"

#include "app/lib/image.h"
#include "app/model/sound_manager.h"
#include "lib/assets.h"
#include "lib/collections/helper.h"
#include "lib/graphics/mod_color.h"
#include "lib/screen.h"
#include "lib/system/platform.h"
#include "lib/ui/ui.h"

namespace app {

namespace screen = lib::screen;

namespace {

constexpr const char* folder = "/scene/calculater/";
constexpr double fontSize = 93;
constexpr double sumLine = 220;  // below the panel's upper edge
constexpr double passTime = 100, wrongTime = 400;
constexpr int mostKeys = 2;

std::string imageOf(const std::string& name) { return lib::image(folder + name + ".png"); }

}  // namespace

Calculater::Calculater(Callbacks given)
    : Popup({.scale = lib::pf::isTablet() ? 1 : 1.35}),
      sndMgr(std::make_unique<SoundManager>()),
      callbacks(std::move(given)) {
    name = "gate";
    auto base = image::newImageRect(imageOf("base"));
    selectGroup->insert(base);
    size = {base->width(), base->height()};
    addQuestion();
    addKeys();
    addClose();
}

Calculater::~Calculater() = default;

void Calculater::onRemove() {
    timerMgr.cancelAll();
    transMgr.cancelAll();
}

platform::Ref<platform::Text> Calculater::addText(platform::Group* parent, const std::string& text, double x, double y) {
    auto made = parent->add<platform::Text>(text, platform::TextOptions{"sans", fontSize});
    made->setPosition(x, y);
    return made;
}

void Calculater::addQuestion() {
    int a = 0, b = 0;
    do {
        a = lib::randomBetween(2, 9);
        b = lib::randomBetween(1, 3);
    } while (a * b % 10 == 0);  // there is no key for 0
    ask = std::to_string(a * b);

    double y = sumLine - size.y / 2, times = 0.36 * size.x - size.x / 2, equals = 0.63 * size.x - size.x / 2;
    for (const auto& [sign, x] : {std::pair("add", times), std::pair("equal", equals)}) {
        auto picture = image::newImageRect(imageOf(sign));
        picture->setPosition(x, y);
        selectGroup->insert(picture);
    }
    const platform::Color ink = lib::HC("#245c88");
    addText(selectGroup, std::to_string(a), times - 93, y)->setFillColor(ink);
    addText(selectGroup, std::to_string(b), times + 99, y)->setFillColor(ink);
    answerPlace = {equals + 128.25, y};
    reset();
}

void Calculater::addKeys() {
    constexpr int columns = 3, rows = 3;
    double left = -size.x / 2 + 60, right = size.x / 2 - 45, top = -0.2 * size.y + 45, bottom = size.y / 2 - 60;
    double width = (right - left) / columns, height = (bottom - top) / rows;
    for (int digit = 1; digit <= columns * rows; ++digit) {
        auto key =
            lib::ui::newGroupButton({.defaultList = {{.name = imageOf("button")}}, .overScale = 0.95}, selectGroup);
        key->name = "key " + std::to_string(digit);
        key->setPosition(left + ((digit - 1) % columns + 0.5) * width, top + ((digit - 1) / columns + 0.5) * height);
        addText(key->defaultGroup, std::to_string(digit), 0, 0)->setFillColor(lib::HC("#fffdf4ff"));
        key->onEvent = lib::ui::tapThen([this] { sndMgr->tap(); }, [this, digit] { type(digit); });
    }
}

void Calculater::addClose() {
    lib::ui::ButtonOptions options;
    options.defaultImage = imageOf("close");
    options.overScale = 0.95;
    options.onEvent = lib::ui::tapThen([this] { sndMgr->tap(); }, [this] { close(); });
    auto button = lib::ui::newButton(options, selectGroup);
    button->name = "close";
    platform::Point own{button->defaultImage->width(), button->defaultImage->height()};
    button->setPosition(size.x / 2 - 0.2 * own.x, -size.y / 2 + 0.2 * own.y);
}

void Calculater::reset() {
    if (isRemoved()) return;
    if (answerGroup) answerGroup->removeSelf();
    answerGroup = selectGroup->add<platform::Group>();
    answerGroup->setPosition(answerPlace);
    answer = "";
    count = 0;
}

void Calculater::type(int digit) {
    if (isRemoved() || ++count > mostKeys) return;
    auto shown = addText(answerGroup, std::to_string(digit), -18, -4.5);
    shown->setFillColor(lib::HC("#245c88"));
    shown->translate((count - 1) * shown->width(), 0);
    if (count > 1) answerGroup->translate(-shown->width() / 2, 0);
    answer += std::to_string(digit);

    if (answer == ask) pass();
    else if (count == static_cast<int>(ask.size())) timerMgr.setTimeout(wrongTime, [this] { reset(); });
}

void Calculater::pass() {
    controller.stopReceiveTouchEvent(true);
    timerMgr.setTimeout(passTime, [this] {
        platform::Ref<Calculater> kept(this);
        removeSelf();
        if (callbacks.onPass) callbacks.onPass();
        if (callbacks.onDone) callbacks.onDone();
    });
}

void Calculater::close() {
    controller.onClose([this] {
        platform::Ref<Calculater> kept(this);
        if (callbacks.onDone) callbacks.onDone();
        if (callbacks.onCancel) callbacks.onCancel();
        removeSelf();
    });
}

platform::Ref<Calculater> createACalculater(std::function<void()> onPass, std::function<void()> onDone,
                                            std::function<void()> onCancel) {
    return platform::stage()->add<Calculater>(
        Calculater::Callbacks{std::move(onPass), std::move(onDone), std::move(onCancel)});
}

}  // namespace app
