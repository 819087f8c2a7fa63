#pragma once

#include "app/ui/helper/gallery.h"
#include "app/ui/scene_build/pages/marble_select_page.h"
#include "app/ui/scene_build/pickers/marble_launcher_picker.h"

// The three steps of the marble wizard.
namespace app {

// One large button for each kind of marbles.
class MarbleTypePage : public platform::Group {
public:
    MarbleTypePage(MyScene& scene, std::function<void(const Catalogue::MarbleSheet& type)> onSelect);
};

// All marbles of a kind, and a row of eight places that the player fills with them.
class MarblePage : public platform::Group {
public:
    static constexpr int numNeeded = 8;
    MarblePage(MyScene& scene, std::function<void(bool isFull)> onChange);

    void refresh(const Catalogue::MarbleSheet& type);  // another kind: nothing is chosen
    void selectMarbles(const MarbleRows& marbles);     // as if they had been tapped
    const Catalogue::MarbleSheet* type() const { return shownType; }
    const MarbleRows& selected() const { return selectedList; }
    bool isFull() const { return selectedList.size() == numNeeded; }

private:
    void drawCell(Gallery::CellButton* cell);
    void toggle(Gallery::CellButton* cell);
    void enableCells();
    void createSelectedBillboard();
    void addSheet();

    MyScene& scene;
    std::function<void(bool)> onChange;
    const Catalogue::MarbleSheet* shownType = nullptr;
    MarbleRows selectedList;  // in the order in which they were tapped
    platform::Ref<platform::Group> slots, gridLayer;
    platform::Ref<Gallery> grid;
};

// How many marbles, and the shell that holds them at the start. It shows the launcher as it will be.
class MarbleLauncherPage : public platform::Group {
public:
    static constexpr std::size_t mostMarbles = 64;
    MarbleLauncherPage(MyScene& scene, WorkBench& worktable);

    // Entered with the eight marbles. More of the same kind that were drawn before stay where they can.
    void refresh(const Catalogue::MarbleSheet& type, const MarbleRows& marbles);
    void show(const MarbleRows& marbles, const LauncherInfo& launcher);  // a whole launcher
    const MarbleRows& marbles() const { return held; }
    const LauncherInfo& getLauncherInfo() const { return launcherInfo; }

private:
    void addMat();
    void createNumberSelectedBoard();
    void setNumber(int number);
    void drawExtraMarbles(int number);  // at random, after those that the player chose
    void updateLauncher();
    void dropLauncher(const parts::Base& part);
    platform::Bounds previewArea() const;

    MyScene& scene;
    WorkBench& worktable;
    const Catalogue::MarbleSheet* type = nullptr;
    MarbleRows held;
    std::size_t exceptNum = 0;  // the first ones, which the player chose himself
    LauncherInfo launcherInfo;
    platform::Ref<MarbleLauncherPicker> picker;
    platform::Ref<platform::Group> mat, numberBoard;
    std::vector<platform::Ref<platform::Text>> numberLabels;
    std::vector<platform::Ref<platform::Rect>> chosenPlates;  // one lies beneath the chosen number
    platform::Ref<parts::Base> launcher;
    double pickerTop = 0;
};

}  // namespace app
