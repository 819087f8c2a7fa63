#pragma once

#include <functional>
#include <vector>

#include "app/ui/scene_build/cutting/material_list.h"
#include "lib/ui/picker_view.h"
#include "platform/display/shapes.h"

namespace lib {
class TransitionManager;
}

namespace app {

// The column of sheets at the left edge of the screen. The chosen one stands out and wears a tick. Make it, then call
// initialize().
class MaterialPicker : public lib::PickerView {
public:
    MaterialPicker(lib::TransitionManager& transMgr, std::vector<CutMaterial>& materials);
    void initialize();

    // Sent when the player chooses another one.
    struct SetMaterial {
        const CutMaterial* current;
    };
    void registerEventListener(std::function<void(const CutMaterial&)> listener);
    const CutMaterial& getCurrent() const { return materials[current]; }

    // The column by itself; the page that holds it may slide it, too. What can't slide has arrived already.
    void show(double time = 300, std::function<void()> onShown = {});
    void hide(double time = 300, std::function<void()> onHidden = {});
    bool isHidden = false;

protected:
    // With more sheets than fit on the screen.
    MaterialPicker(lib::TransitionManager& transMgr, std::vector<CutMaterial>& materials, const Params& params);
    Place onCellRender(int index) override;
    void onRender() override;
    // What a card shows of its sheet. The default is a piece of it, as a part.
    virtual platform::Ref<platform::DisplayObject> onThumbnail(CutMaterial& material);
    virtual double pitch() const { return cardSize().y; }  // from card to card

    static platform::Point cardSize();
    static constexpr double windowSize = 144;  // of the sheet that a card shows
    static constexpr double windowLift = 5;    // it lies so far above the card's middle

private:
    void choose(std::size_t index);
    void markCurrent();

    lib::TransitionManager& transMgr;
    std::vector<CutMaterial>& materials;
    std::size_t current = 0;
    std::vector<platform::Ref<platform::Group>> cards;
    platform::Ref<platform::Rect> tick;
    double shownX = 0;
};

}  // namespace app
