#pragma once

#include <string>
#include <vector>

#include "app/lib/scene_helper.h"
#include "app/ui/helper/page_slider_view_helper.h"
#include "lib/ui/ui.h"

namespace app {

// The player's own creations, the newest first.
class GalleryScene : public MyScene {
public:
    void onCreate() override;
    void onHide(Phase phase) override;

private:
    struct Creation {
        std::string name;
        std::string dirname() const { return "data/" + name + "/"; }
        std::string filename() const { return dirname() + "data.json"; }
        std::string thumb() const { return dirname() + "thumb.png"; }
    };
    using Cell = lib::PagerSlideViewCell;

    void loadCreations();
    void addGrid();
    void addButtons();
    void drawCell(platform::Group* group, const Cell& cell);
    void readThumbs(int from, int count) const;
    void addCard(platform::Group* group, const Creation& creation);
    void addReplayButton(platform::Group* group, const Creation& creation);
    void addDeleteButton(platform::Group* group, int number);
    void addCopyButton(platform::Group* group, const Creation& creation);  // for the makers
    void setDeleteMode(bool on);

    void choose(const Creation& creation, platform::Point from);
    void deleteCreation(const std::string& name);
    void closeGap(int number);
    void settleAfterDeletion();
    void build(const SceneData& sceneData);  // and back to this page
    void leave(const SceneInfo& target);
    void rememberPage();

    std::vector<Creation> creations;
    platform::Ref<PageSliderView> grid;
    platform::Ref<lib::ui::SwitchButton> showDelete;
    bool isDeleting = false;     // delete mode
    double lastDeletion = -1e9;  // when that was
    bool isClosingGap = false;   // the cells still carry the numbers from before a deletion
};

}  // namespace app
