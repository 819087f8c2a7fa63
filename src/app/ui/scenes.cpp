#include "app/ui/scenes.h"

#include "app/lib/scene_helper.h"
#include "app/ui/scene_build/scene_build.h"
#include "app/ui/scene_test.h"

namespace app {
namespace {

template <class Scene>
void define(const SceneInfo& info) {
    defineScene(info.name, [] { return std::make_unique<Scene>(); });
}

}  // namespace

void defineScenes() {
    define<TestScene>({"app.ui.scene_test", {}, {}});
    define<BuildScene>(scene_info::build());
}

SceneInfo firstScene() { return scene_info::build(); }

}  // namespace app
