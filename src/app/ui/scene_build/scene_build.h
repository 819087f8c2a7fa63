#pragma once

#include <functional>

#include "app/lib/scene_helper.h"

namespace app {

class CustomPage;

// The screen on which machines are built and run.
class BuildScene : public MyScene {
public:
    // Raises the curtain and goes to a bench, whose pictures are read meanwhile.
    static void open(const SceneInfo& target);

    BuildScene();
    ~BuildScene() override;
    void onCreate() override;
    void onHide(Phase phase) override;

    void back(std::function<void()> onCovered = {});  // to the screen that it was opened from
    void restart(const SceneData& sceneData);         // with another page

    platform::Ref<CustomPage> customPage;

private:
    platform::Ref<CustomPage> createPage();
    void loadCustomPage();
    void clearPage();
    void onBackward();
};

}  // namespace app
