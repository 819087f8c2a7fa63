#pragma once

#include "app/ui/scene_build/cutting/base_cut_page.h"
#include "lib/spare/tab_control.h"

// The editor of picture skins: pieces are cut out of papers, laid over each other, coloured anew, and become one part.
// No screen opens it yet.
namespace app::skin {

// A column of papers that scrolls.
class MaterialPicker : public app::MaterialPicker {
public:
    MaterialPicker(lib::TransitionManager& transMgr, std::vector<CutMaterial>& papers);

protected:
    platform::Ref<platform::DisplayObject> onThumbnail(CutMaterial& paper) override;
    double pitch() const override { return windowSize - 6; }
};

// What is cut out of a paper is a piece of a skin.
class FreeCut : public app::FreeCut {
public:
    FreeCut(lib::TransitionManager& transMgr, const CutMaterial& paper, double width, double height);
};

class CutPage : public BaseCutPage {
public:
    explicit CutPage(MyScene& scene);

    // An empty group makes a new skin. One that a part gave away is edited: it goes back by `giveBack`, and the page
    // tells of no new part.
    using GiveBack = std::function<void(platform::Ref<CustomGroup>)>;
    void setTargetGroup(platform::Ref<CustomGroup> group, GiveBack giveBack = {});

protected:
    void startCut() override;
    void hide(Callback onHidden = {}) override;
    platform::Ref<app::FreeCut> onCreateFreeCut(const CutMaterial& paper) override;
    void onCutComplete(platform::DisplayObject* piece) override;
    void onClose() override;
    void onConfirm() override;
    void onCancel() override;

private:
    void createStates();
    void createTabs();
    void selectTab(std::size_t number);
    void arrange();  // after a cut: everything is shown and can be moved
    void toColorMode();
    void toCutMode();
    bool paintPiece(CutoffObject* piece, platform::TouchEvent& event);
    void leave();
    platform::Ref<platform::DisplayObject> createPolygonSkin();

    Control tabGroup;
    GiveBack giveBack;
};

}  // namespace app::skin
