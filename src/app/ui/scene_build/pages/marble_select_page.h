#pragma once

#include <functional>
#include <vector>

#include "app/ui/scene_build/records/elements_list.h"
#include "app/ui/scene_build/records/launcher_record.h"
#include "platform/display/display.h"

namespace lib {
class TransitionManager;
}

namespace app {

class MyScene;
class WorkBench;
class MarbleTypePage;
class MarblePage;
class MarbleLauncherPage;
namespace parts {
class Base;
}

// Rows of the catalogue; a marble is known by the address of its row.
using MarbleRows = std::vector<const PartRecord*>;

// Fills a launcher, in three steps: a kind of marbles, eight of them, how many the launcher holds and in what shell. A
// new creation begins with it.
class MarbleSelectPage : public platform::Group {
public:
    struct Options {
        WorkBench* worktable = nullptr;
        std::function<void()> onClose;  // the player went back from the first step
        std::function<void(const std::vector<PartRecord>& marbles, const LauncherInfo& launcher)> onComplete;
        parts::Base* editedLauncher = nullptr;  // its marbles and shell are chosen at first
    };
    MarbleSelectPage(MyScene& scene, Options options);
    void clearSelf() { removeSelf(); }

protected:
    ~MarbleSelectPage() override;

private:
    void addButtons();
    void edit(const parts::Base& launcher);
    void next();
    void back();
    void setCanGoToNextStep(bool value);
    void onStepEffect(int direction);  // the pages slide
    void onStepNow(int direction);
    void onPageUpdate(int direction);  // the page that comes gets what it needs of the one that goes
    platform::Group* page(int index) const;

    MyScene& scene;
    Options options;
    platform::Ref<MarbleTypePage> typePage;
    platform::Ref<MarblePage> marblePage;
    platform::Ref<MarbleLauncherPage> launcherPage;
    platform::Ref<platform::DisplayObject> nextButton;
    const Catalogue::MarbleSheet* currentPageData = nullptr;  // the kind just chosen, for the step to its marbles
    int currentIndex = 1;
};

}  // namespace app
