#include "app/ui/scene_build/scripts/poly_skin.h"

#include <stdexcept>

#include "app/ui/scene_build/skin/custom_group.h"

namespace app::parts {

using platform::Point;

void PolySkin::initialize(const PartRecord& info, const PartOptions& given) {
    Base::initialize(info, given);
    GodotSprite* view = sprite("view");
    const platform::Json* pieces = info.find("skinData");
    if (!view || !pieces) throw std::runtime_error("it has no picture");
    auto group = platform::make<CustomGroup>();
    group->name = "skinView";
    group->fromData(*pieces);
    platform::Bounds seen;  // without shadows and margins
    for (const CutoffObject* piece : group->cutoffs()) {
        const platform::Matrix place = piece->localMatrix();
        for (const auto& corner : piece->view()->vertices()) seen.add(place.apply({corner.x, corner.y}));
    }
    if (seen.isEmpty) throw std::runtime_error("its picture is empty");
    size = {seen.width(), seen.height()};

    view->view->parent()->insert(group);
    view->view->removeSelf();
    view->view = group;
    body = picture = group;
    canBodyTypeChanged = true;  // a skin pin takes it along
}

Point PolySkin::getWH() const { return size; }

platform::Fixture PolySkin::box() const {
    const GodotSprite* view = const_cast<PolySkin*>(this)->sprite("view");
    platform::Fixture box = view->physicProperties ? view->physicProperties->shapeInfo() : platform::Fixture();
    const Point whole = getContentWH();
    box.box = {0, 0, whole.x / 2, whole.y / 2, 0};
    return box;
}

void PolySkin::start(IMachine& machine) {
    sprite("view")->bodyFixtures = std::vector{box()};
    Base::start(machine);
}

void PolySkin::onSystemResume() { picture->onSystemResume(); }

bool PolySkin::contains(double x, double y) const { return picture->shapeContains(x, y); }

}  // namespace app::parts
