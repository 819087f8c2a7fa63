#include "app/lib/scene_helper.h"

#include "app/lib/image.h"
#include "lib/graphics/display_ext.h"
#include "lib/system/touch_manager.h"
#include "platform/program/errors.h"

namespace app {

// What the platform knows of a screen.
class SceneAdapter : public platform::Scene {
public:
    explicit SceneAdapter(std::unique_ptr<MyScene> scene) : scene(std::move(scene)) {}

    void onCreate(const std::any& params) override {
        scene->viewGroup = view();
        if (const auto* info = std::any_cast<SceneInfo>(&params)) scene->info = *info;
        if (!scene->tapMgr) scene->tapMgr = std::make_unique<lib::ActionManager>();
        scene->onCreate();
    }
    void onShow(Phase phase, const std::any&) override { scene->onShow(phase); }
    void onHide(Phase phase) override {
        platform::guarded([&] { scene->onHide(phase); });  // the clean-up comes whatever the screen does
        if (phase == Phase::will) scene->cleanUp();
    }
    void onDestroy() override {
        scene->signals.clearAll();
        scene->timerMgr.cancelAll();
        scene->transMgr.cancelAll();
        scene->tapMgr = nullptr;
        scene->onDestroy();
        scene->viewGroup = nullptr;
    }

    std::unique_ptr<MyScene> scene;
};

MyScene::MyScene() : sndMgr(std::make_unique<SoundManager>()) {}
MyScene::~MyScene() = default;

void MyScene::cleanUp() {
    lib::removeAllEvent(viewGroup);
    lib::touchManager().cleanUp();
    signals.clearAll();
    timerMgr.cancelAll();
    transMgr.cancelAll();
    image::clearCachedTexture();
}

void MyScene::pause() {
    timerMgr.pauseAll();
    transMgr.pauseAll();
}

void MyScene::resume() {
    timerMgr.resumeAll();
    transMgr.resumeAll();
}

void defineScene(const std::string& name, std::function<std::unique_ptr<MyScene>()> factory) {
    platform::scenes().define(
        name, [factory = std::move(factory)] { return std::make_unique<SceneAdapter>(factory()); });
}

bool gotoScene(const SceneInfo& target, Transition change) {
    change.params = target;
    return platform::scenes().gotoScene(target.name, std::move(change));
}

MyScene* currentScene() {
    auto* adapter = dynamic_cast<SceneAdapter*>(platform::scenes().current());
    return adapter ? adapter->scene.get() : nullptr;
}

std::string previousSceneName() { return platform::scenes().previousName(); }

void setVariable(const std::string& key, int value) { platform::scenes().variables[key] = value; }

int getVariable(const std::string& key, int otherwise) {
    auto found = platform::scenes().variables.find(key);
    const int* value = found == platform::scenes().variables.end() ? nullptr : std::any_cast<int>(&found->second);
    return value ? *value : otherwise;
}

}  // namespace app
