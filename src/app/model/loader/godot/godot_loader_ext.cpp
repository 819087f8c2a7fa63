#include "app/model/loader/godot/godot_loader_ext.h"

namespace app {

void GodotLoaderExt::start(double x, double y, double rotation, double xScale, double yScale,
                           const BodyOptions& options) {
    for (const auto& sprite : loadedSprites) {
        platform::DisplayObject& view = *sprite->view;
        const lib::Pose before = lib::Pose::of(view);
        sprite->prevTransform = lib::Placement::of(view);
        lib::Pose{x + before.x * xScale, y + before.y * yScale, before.rotation + rotation, before.xScale * xScale,
                  before.yScale * yScale}
            .applyTo(view);
        sprite->createPhysicObjectForSprite(options);
    }
    createJoints();
}

void GodotLoaderExt::stop() {
    removeAllJoints();
    for (const auto& sprite : loadedSprites) {
        platform::physics().removeBody(sprite->view.get());
        if (sprite->prevTransform) sprite->prevTransform->applyTo(*sprite->view);
        sprite->prevTransform.reset();
    }
}

}  // namespace app
