#pragma once

#include "app/assets/course_info.h"
#include "app/lib/scene_helper.h"
#include "app/ui/components/course_grids.h"
#include "lib/ui/ui.h"

namespace app {

// The ready-made courses, as cards that can be turned like pages.
class SelectScene : public MyScene {
public:
    static void loadAhead();  // its large pictures, while the curtain falls

    void onCreate() override;

    // What is offered, by course group. The game shows the first one; with several there are tabs between them. Courses
    // of group 5 are numbered, follow one another, and are built with everything.
    std::map<int, std::vector<course_info::Course>> groups{
        {course_info::courses, course_info::group(course_info::courses)}};

private:
    using Card = Gallery::CellButton;

    void createSelectContainers();
    void addButtons();
    void drawCard(int group, Card* card);
    void drawNumber(Card* card);
    void choose(int group, Card* card);
    void openChain(int number);
    void open(const course_info::Course& course, CourseMode mode);
    void build(const SceneData& sceneData);  // and back to this page

    platform::Ref<CourseGrids> grids;
    platform::Ref<lib::ui::ImageButton> addButton;
};

}  // namespace app
