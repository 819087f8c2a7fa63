#pragma once

#include "app/ui/scene_build/scripts/outline_body.h"

namespace app::parts {

// A picture in place of the level file's "view": its body is a box, and touches go by the outline of what is seen.
class StickerPicture {
public:
    StickerPicture(GodotSprite& view, const std::string& file, bool isTraced = true);

    platform::Point size() const { return {shown->width(), shown->height()}; }
    bool contains(double x, double y) const;  // content coordinates
    platform::Fixture boxAt(platform::Point size) const;
    void prepareBody(platform::Point size) { view.bodyFixtures = std::vector{boxAt(size)}; }

    const platform::Ref<platform::Rect> shown;

private:
    GodotSprite& view;
    std::optional<OutlineBody> touchShape;
};

}  // namespace app::parts
