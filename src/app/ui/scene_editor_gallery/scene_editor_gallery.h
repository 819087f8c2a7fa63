#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/lib/scene_helper.h"
#include "app/ui/components/course_grids.h"
#include "app/ui/scene_build/records/editor_saved_data_manager.h"

namespace app {

// Where the makers keep the course pack: a tab for each of its groups, with a card for each machine. Everything is done
// from the cards. Only test mode leads here.
class EditorGalleryScene : public MyScene {
public:
    EditorGalleryScene();
    ~EditorGalleryScene() override;
    void onCreate() override;
    void onDestroy() override;

    // By the names on the cards. False, and nothing has changed, when one of them is not there.
    bool switchCourse(const std::string& a, const std::string& b);
    bool switchCourse2(const std::string& name, const std::string& before);  // moves it before the other one
    void askToDelete(const std::string& name);

    // "command": cards show no names and can't be opened.
    void switchMode(const std::string& mode);

private:
    using Place = EditorSavedDataManager::Place;
    using Card = Gallery::CellButton;

    void addButtons();
    int numCards(int tabId) const;
    void redraw(int tabId);

    void drawCard(int tabId, Card* card);
    void addCardButtons(Place place, Card* card);
    void choose(int tabId, Card* card);
    void createCourse(int tabId);
    void openPopup(Place place, Card* card);
    void build(const SceneData& sceneData);

    std::optional<Place> placeOf(const std::string& name) const;
    EditorItem itemAt(Place place) const;
    bool cloneCourse(Place place);  // the copy comes before it
    void deleteCourse(Place place);
    void editName(const std::string& name, Card* card);
    void copyToGallery(Place place);

    void ask(const std::string& title, const std::string& question, std::function<void()> onYes);
    void upload();
    void download();
    void stopTouch(bool value);
    void restTouch(std::function<void()> work);  // nothing takes a touch until a little after it

    std::shared_ptr<EditorSavedDataManager> savedDataMgr;
    platform::Ref<CourseGrids> grids;
    platform::Ref<platform::DisplayObject> uploadButton, nameField, veil;
    bool isCommandMode = false;
};

}  // namespace app
