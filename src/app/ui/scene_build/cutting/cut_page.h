#pragma once

#include "app/ui/scene_build/cutting/base_cut_page.h"

namespace app {

// The page over the bench on which a child cuts a part out of a material. A line that closes ends it: what was cut
// stays where it is, and the sheet slides away from above it.
class CutPage : public BaseCutPage {
public:
    explicit CutPage(MyScene& scene);

    // The pieces that the page works on. It owns them until it closes.
    void setTargetGroup(platform::Ref<CustomGroup> group);

protected:
    platform::Ref<FreeCut> onCreateFreeCut(const CutMaterial& material) override;
    void onCutComplete(platform::DisplayObject* piece) override;
    void onClose() override;
    void onConfirm() override;
    void onCancel() override;
    // Whoever wants a copy of what is confirmed makes it here; it is told of as well.
    virtual platform::Ref<CustomGroup> cloneTargetGroup(CustomGroup* group) { return {}; }

private:
    void createStates();
    void leave();  // the backdrop slides out
};

}  // namespace app
