#pragma once

#include "app/ui/scene_build/scripts/pictures/sticker_picture.h"
#include "app/ui/scene_build/scripts/pins/arm_joint.h"

namespace app::parts {

// A picture that dresses the machine: a face, hair, a limb. It stays where it is until a skin pin fastens it to
// something. A sticker (eye, mouth, nose) sticks by itself to what lies under its middle.
class Skin : public Base {
public:
    explicit Skin(bool isSticker = false) : isSticker(isSticker) {}
    void initialize(const PartRecord& info, const PartOptions& options) override;
    platform::Point getWH() const override { return picture->size(); }
    bool contains(double x, double y) const override { return picture->contains(x, y); }
    bool touchContains(double x, double y) const override { return contains(x, y); }

    void start(IMachine& machine) override;
    void create(IMachine& machine) override;

protected:
    std::vector<platform::Fixture> onCreateDetectorPhysics() override;
    virtual std::unique_ptr<SkinPicture> createPicture(GodotSprite& view);

private:
    const bool isSticker;
    std::unique_ptr<SkinPicture> picture;
};

// Fastens a skin to what lies under it: to a part, or to another skin. It never joins two parts.
class SkinPin : public ArmJoint {
public:
    SkinPin();
    void onSkinMode(bool value) override;
    void start(IMachine& machine) override;
    void onBeforeCreateJoint(IMachine& machine) override;
    void create(IMachine& machine) override;
    void stop(bool noDetector = false) override;

protected:
    void onPined() override;
    void onNotPined() override;
    std::optional<platform::Point> snapPointOf(const Base&) const override { return {}; }

private:
    bool isSkinMode = true;  // only then it is seen
    std::vector<platform::DisplayObject*> hits;  // during a run: found before anything is joined
};

}  // namespace app::parts
