#include "app/ui/scenes.h"

#include "app/lib/scene_helper.h"
#include "app/ui/scene_build/scene_build.h"
#include "app/ui/scene_editor_gallery/scene_editor_gallery.h"
#include "app/ui/scene_gallery/scene_gallery.h"
#include "app/ui/scene_home/scene_home.h"
#include "app/ui/scene_select/scene_select.h"
#include "app/ui/scene_webview/scene_webview.h"

namespace app {
namespace {

template <class Scene>
void define(const SceneInfo& info) {
    defineScene(info.name, [] { return std::make_unique<Scene>(); });
}

}  // namespace

void defineScenes() {
    define<HomeScene>(scene_info::home());
    define<SelectScene>(scene_info::select());
    define<BuildScene>(scene_info::build());
    define<GalleryScene>(scene_info::gallery());
    define<EditorGalleryScene>(scene_info::editorGallery());
    define<CommunityScene>(scene_info::webview());
}

SceneInfo firstScene() { return scene_info::home(); }

}  // namespace app
