/*
 * Makes the SceneInfo for each place to go: a fixed scene name, the page if there is one, and what
 * else that scene is given.
 */
#include "app/model/scene_info.h"

namespace app::scene_info {

SceneInfo home() { return {"app.ui.scene_home", {}}; }
SceneInfo select(std::optional<int> pageNo) { return {"app.ui.scene_select", pageNo}; }
// The page is that of the way back, or 1 if it has none, as with home(). `wayBack` is copied, so a
// temporary will do.
SceneInfo build(SceneData sceneData, const SceneInfo& wayBack) {
    return {"app.ui.scene_build", wayBack.pageNo.value_or(1), std::move(sceneData),
            std::make_shared<const SceneInfo>(wayBack)};
}
SceneInfo gallery(std::optional<int> pageNo) { return {"app.ui.scene_gallery", pageNo}; }
SceneInfo editorGallery(std::optional<int> pageNo) { return {"app.ui.scene_editor_gallery", pageNo}; }
SceneInfo webview(std::optional<int> pageNo) { return {"app.ui.scene_webview", pageNo}; }
SceneInfo game(std::optional<int> pageNo, std::string dataPath, platform::Json levelInfo) {
    return {"app.ui.scene_game", pageNo, LevelToPlay{std::move(dataPath), std::move(levelInfo)}};
}

}  // namespace app::scene_info
