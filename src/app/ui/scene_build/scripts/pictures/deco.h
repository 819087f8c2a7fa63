#pragma once

#include "app/ui/scene_build/scripts/connector.h"
#include "app/ui/scene_build/scripts/pictures/sticker_picture.h"

namespace app::parts {

// A sticker: an eye, a mouth, a crown. It goes wherever the part under its middle goes.
class Deco : public Connector {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;
    platform::Point getWH() const override { return picture->size(); }
    bool touchContains(double x, double y) const override { return picture->contains(x, y); }
    void changeTheme(const Theme&) override {}

    void start(IMachine& machine) override;
    void create(IMachine& machine) override;

protected:
    std::optional<platform::Point> snapPointOf(const Base&) const override { return {}; }
    std::vector<platform::Fixture> onCreateDetectorPhysics() override { return {picture->boxAt(getContentWH())}; }

private:
    std::optional<StickerPicture> picture;
};

}  // namespace app::parts
