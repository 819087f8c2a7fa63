/*
 * Shows a machine inside a snapshot, tinted with the colour of its entry. The constructor picks
 * the entry, sets up the physics, builds the bench in the snapshot's group and loads the machine.
 * start() redraws the snapshot on each frame until stop(). onRemove() destroys the bench, so
 * start(), stop() and worktable() must not be used after it.
 */
#include "app/ui/scene_build/pages/preview_page.h"

#include "app/ui/scene_build/bench/preview_work_bench.h"
#include "lib/collections/helper.h"
#include "lib/physics/init_setting.h"
#include "lib/screen.h"
#include "platform/program/loop.h"

namespace app {

namespace screen = lib::screen;

namespace {

const PreviewPage::Entry& drawn(const std::vector<PreviewPage::Entry>& list) {
    // The bounds are indices: a list of three asks for a number from 0 to 2.
    return list.at(lib::randomBetween(0, static_cast<int>(list.size()) - 1));
}

}  // namespace

PreviewPage::PreviewPage(const std::vector<Entry>& list) : PreviewPage(drawn(list)) {}

PreviewPage::PreviewPage(const Entry& entry) {
    lib::initSetting();
    snapshot = add<platform::Snapshot>(screen::RW, screen::RH);
    snapshot->setPosition(screen::CX, screen::CY);
    auto layer = snapshot->group()->add<platform::Group>();
    layer->setPosition(-screen::CX, -screen::CY);  // the world keeps its place on the screen
    bench = std::make_unique<PreviewWorkBench>(layer);
    bench->createPreview(entry.dataPath, entry.systemBaseDir);

    snapshot->fill().setEffect("tint");
    snapshot->setFillColor(platform::Color::fromHex(entry.color));
}

PreviewPage::~PreviewPage() = default;

void PreviewPage::start() {
    platform::programEvents().listen<platform::FrameEvent>(this, [this] { snapshot->invalidate(); });
    bench->start();
}

void PreviewPage::stop() {
    platform::programEvents().unlisten<platform::FrameEvent>(this);
    bench->stop();
    // The frame listener is gone by now, so this last redraw shows the machine as stop() left it.
    snapshot->invalidate();
}

void PreviewPage::onRemove() { bench.reset(); }

}  // namespace app
