#include "app/ui/scene_build/scripts/links/fake_links.h"

#include "lib/polygon/pairkit.h"
#include "lib/screen.h"
#include "platform/display/scene.h"

namespace app::parts {

using platform::DisplayObject;
using platform::Point;

void BaseFakeBelt::updateMaterialInfo(const PartParams& material, const std::optional<platform::Color>& tint) {
    for (LinkRow& row : rows) row.updateMaterialInfo(material, tint);
}

void BaseFakeBelt::startUpdate() {
    platform::programEvents().listen<platform::FrameEvent>(view.get(), [this] { enterFrame(); });
}

void BaseFakeBelt::stopUpdate() { platform::programEvents().unlisten<platform::FrameEvent>(view.get()); }

// ---- Ropes ----

FakeRope::FakeRope(const Objects& objects, const LinkTexture& texture, double deltaWidth)
    : BaseFakeBelt(objects.front()->parent(), objects.front()->parent()->indexOf(objects.front())), objects(objects),
      deltaWidth(deltaWidth) {
    for (std::size_t leg = 1; leg < objects.size(); ++leg) rows.emplace_back(view.get(), texture);
}

template <class Lay>
void FakeRope::forEachLeg(Lay lay) {
    for (std::size_t leg = 0; leg < rows.size(); ++leg) {
        const Point from = objects[leg]->position(), to = objects[leg + 1]->position();
        if (!(from == to)) lay(rows[leg], from, to);
    }
}

void FakeRope::update() {
    forEachLeg([this](LinkRow& row, Point from, Point to) {
        row.lay(fittedLinks(from, to, row.look.wh, deltaWidth));
    });
}

void FakeRope::enterFrame() {
    if (!checkEnteredScreen()) return;
    forEachLeg([this](LinkRow& row, Point from, Point to) {
        row.lay(clippedLinks(from, to, row.look.wh, deltaWidth));
    });
}

bool FakeRope::checkEnteredScreen() const {
    namespace screen = lib::screen;
    return std::any_of(objects.begin(), objects.end(), [](const DisplayObject* object) {
        const platform::Bounds& seen = object->contentBounds();
        return !seen.isEmpty && seen.xMax >= screen::L && seen.xMin <= screen::R && seen.yMax >= screen::T &&
               seen.yMin <= screen::B;
    });
}

// ---- Springs ----

// Stretched and squeezed along the spring only: its wire stays as thick as it is.
Links FakeSpring::turns(Point from, Point to, std::size_t number) const {
    const double length = lib::pairkit::dist(from, to);
    return fittedLinks(from, to, {length / number, rows.front().look.wh.y}, 0);
}

void FakeSpring::update() {
    forEachLeg([this](LinkRow& row, Point from, Point to) {
        row.lay(turns(from, to, fittedLinks(from, to, row.look.wh, 0).size()));
    });
}

void FakeSpring::enterFrame() {
    // A bomb may have taken an end.
    view->setVisible(std::all_of(objects.begin(), objects.end(), [](const DisplayObject* end) { return end->isVisible(); }));
    forEachLeg([this](LinkRow& row, Point from, Point to) {
        if (!row.pieces.empty()) row.follow(turns(from, to, row.pieces.size()));
    });
}

}  // namespace app::parts
