#include "app/devscenes/base.h"

#include "lib/assets.h"
#include "lib/graphics/display_ext.h"
#include "lib/io/file_util.h"
#include "lib/screen.h"
#include "lib/system/logger.h"
#include "lib/system/touch_blocker.h"
#include "lib/ui/ui.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace app {

namespace screen = lib::screen;

TestBase::TestBase(std::string title) : title(std::move(title)), layer(lib::newSubGroup(platform::stage())) {
    layer->name = this->title;
}

void TestBase::begin() {
    const std::string dashes(19, '-');
    write(dashes + " " + title + " " + dashes);
    layer->listen<platform::RemovalEvent>(this, [kept = platform::Ref(this)] {});
    init();
}

void TestBase::write(const std::string& line) {
    if (lib::Log().getDebugMode()) platform::log(line);
}

bool TestBase::writeTable(const std::string& path, const platform::Json& table) {
    using namespace platform;
    return files::makeFolders(lib::file_util::pathinfo(path).dirname, Folder::documents) &&
           files::save(path, encodeJson(table), Folder::documents);
}

void TestBase::clearSelf() {
    const platform::Ref<TestBase> kept(this);
    timerMgr.cancelAll();
    transMgr.cancelAll();
    lib::cleanGroup(layer);
}

void TestBase::addBackground() {
    auto ground = lib::addFullScreenColorBackground(layer, platform::Color::fromHex("#4d4d4d"));
    lib::addTouchBlocker(ground);
}

void TestBase::addCornerButton(const std::string& name, bool isRight, std::function<void()> act) {
    constexpr double reach = 0.35;  // of its size, from the corner
    lib::ui::ButtonOptions options;
    options.defaultImage = lib::image("/buttons/back.png");
    options.overScale = 0.95;
    options.onEvent = lib::ui::tapThen({}, std::move(act));
    auto button = lib::ui::newButton(options, layer);
    button->name = name;
    const double x = reach * button->defaultImage->contentWidth();
    button->setPosition(isRight ? screen::R - x : screen::L + x,
                        screen::T + reach * button->defaultImage->contentHeight());
    if (isRight) button->setXScale(-1);
}

}  // namespace app
