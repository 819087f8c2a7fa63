#pragma once

#include "app/assets/course_info.h"
#include "app/lib/scene_helper.h"
#include "app/ui/helper/gallery.h"

namespace app {

// The ready-made courses, as cards that can be turned like pages.
class SelectScene : public MyScene {
public:
    void onCreate() override;

private:
    void createSelectContainer();
    void addButtons();
    void drawCard(Gallery::CellButton* card, int number);
    void choose(Gallery::CellButton* card);
    void open(const course_info::Course& course, const std::string& mode);
    void build(const SceneData& sceneData);  // and back to this page
    void setPageNoInfo();  // keeps the page for the next visit
    void getPageNoInfo();  // goes to the page that was kept

    platform::Ref<Gallery> grid;
};

}  // namespace app
