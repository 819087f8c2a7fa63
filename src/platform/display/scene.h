#pragma once

#include <any>
#include <functional>
#include <map>
#include <string>

#include "platform/display/display.h"

namespace platform {

// A screen. It lives on after its view is gone and gets a new view at the next visit.
class Scene {
public:
    virtual ~Scene() = default;
    Group* view() const { return root.get(); }

    enum class Phase { will, did };
    virtual void onCreate(const std::any& params) {}  // the view is empty
    virtual void onShow(Phase phase, const std::any& params) {}
    virtual void onHide(Phase phase) {}  // "will": clean up everything that must not outlive the screen
    virtual void onDestroy() {}          // the view is about to be removed

private:
    friend class SceneManager;
    Ref<Group> root;
};

struct SceneChange {
    enum class Effect { none, fade, fromLeft, fromRight, slideLeft, slideRight };
    Effect effect = Effect::none;
    double time = 300;
    std::any params;
};

// Order of a change: old hide "will" -> the names change -> new create, new show "will" -> transition, both drawn ->
// old hide "did", new show "did" -> old destroy, its view is removed. A change asked during a change is ignored.
class SceneManager {
public:
    using Factory = std::function<std::unique_ptr<Scene>()>;
    void define(const std::string& name, Factory factory);

    // Answers false when the name is unknown or a change is under way.
    bool gotoScene(const std::string& name, SceneChange change = {});

    std::string currentName() const;   // "" when there is none
    std::string previousName() const;
    Scene* current() const;
    bool isChanging() const;

    // Values that outlive scenes, not the run.
    std::map<std::string, std::any> variables;

    // The layer that holds the views; it lies on the stage and may be moved there.
    Group* layer() const;

    struct State;
    SceneManager();
    ~SceneManager();

private:
    std::unique_ptr<State> state;
};

SceneManager& scenes();

}  // namespace platform
