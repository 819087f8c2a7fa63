#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "platform/display/display.h"

namespace platform {

// A screen. It lives on after its view is gone and gets a new view at the next visit.
class Scene {
public:
    virtual ~Scene() = default;
    Group* view() const { return root.get(); }

    enum class Phase { will, did };

protected:
    friend class SceneManager;
    virtual void create() {}  // the view is empty
    virtual void show(Phase phase) {}
    virtual void hide(Phase phase) {}  // "will": clean up everything that must not outlive the screen
    virtual void destroy() {}          // the view is about to be removed

private:
    Ref<Group> root;
};

struct SceneChange {
    enum class Effect { none, fade, fromLeft, fromRight, slideLeft, slideRight };
    Effect effect = Effect::none;
    double time = 300;
    std::function<void(Scene&)> prepare;  // gives the new screen what it is opened with
};

// Order of a change: old hide "will" -> the names change -> new create, new show "will" -> transition, both drawn ->
// old hide "did", new show "did" -> old destroy, its view is removed. A change asked during a change is ignored. The end
// of the program is a change to nothing.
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
    std::map<std::string, int> variables;

    void end();  // the last screen goes, and all others are forgotten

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
