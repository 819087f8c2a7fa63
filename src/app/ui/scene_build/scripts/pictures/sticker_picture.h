#pragma once

#include "app/ui/scene_build/scripts/pictures/outline_body.h"

namespace app::parts {

// A picture in place of the level file's "view". As a body it is a box.
class SkinPicture {
public:
    SkinPicture(GodotSprite& view, platform::Ref<platform::DisplayObject> shown);
    virtual ~SkinPicture() = default;

    virtual platform::Point size() const { return {shown->width(), shown->height()}; }
    virtual bool contains(double x, double y) const = 0;  // content coordinates
    platform::Fixture boxAt(platform::Point size) const;
    void prepareBody(platform::Point size) { view.bodyFixtures = std::vector{boxAt(size)}; }

    const platform::Ref<platform::DisplayObject> shown;

private:
    GodotSprite& view;
};

// A picture from a file. Touches go by the outline of what is seen, or by its box.
class StickerPicture : public SkinPicture {
public:
    StickerPicture(GodotSprite& view, const std::string& file, bool isTraced = true);
    bool contains(double x, double y) const override;

private:
    std::optional<OutlineBody> touchShape;
};

}  // namespace app::parts
