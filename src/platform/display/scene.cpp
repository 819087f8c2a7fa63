/*
 * Switches between named scenes, one change at a time. gotoScene() makes the scene if need be,
 * gives it a fresh view and stores the second half of the change in rest, which runs at once or
 * when the transition completes. isChanging is set throughout, so scenes can't start another
 * change from their own callbacks. end() completes a change under way before it takes down the
 * last scene.
 */
#include "platform/display/scene.h"

#include "platform/display/transition.h"
#include "platform/program/errors.h"
#include "platform/program/log.h"
#include "platform/program/loop.h"

namespace platform {

struct SceneManager::State {
    std::map<std::string, Factory> factories;
    std::map<std::string, std::unique_ptr<Scene>> made;
    std::string currentName, previousName;
    Scene* current = nullptr;
    Ref<Group> layer;
    bool isChanging = false;
    std::function<void()> rest;  // of the change under way

    // Empties rest before calling it, so it runs once: a transition that completes after end()
    // finds nothing left to do.
    void finishChange() {
        if (auto last = std::exchange(rest, nullptr)) last();
    }
};

SceneManager::SceneManager() : state(std::make_unique<State>()) {}
SceneManager::~SceneManager() = default;

void SceneManager::define(const std::string& name, Factory factory) { state->factories[name] = std::move(factory); }

// Made at the first request, and again if somebody has removed it; it starts at the bottom of the
// stage.
Group* SceneManager::layer() const {
    if (!state->layer || state->layer->isRemoved()) {
        state->layer = make<Group>();
        stage()->insert(0, state->layer);
    }
    return state->layer;
}

std::string SceneManager::currentName() const { return state->currentName; }
std::string SceneManager::previousName() const { return state->previousName; }
Scene* SceneManager::current() const { return state->current; }
bool SceneManager::isChanging() const { return state->isChanging; }

namespace {

// Moves the old view out and the new one in; both are drawn meanwhile.
void transitViews(Group* old, Group* next, const SceneChange& change, std::function<void()> done) {
    using Effect = SceneChange::Effect;
    double across = screen().actualWidth;
    TransitionOptions options;
    options.time = change.time;
    TransitionOptions last = options;
    last.onComplete = std::move(done);

    if (change.effect == Effect::fade) {
        next->setAlpha(0);
        transitionTo(next, {{Field::alpha, 1}}, last);
        return;
    }
    bool fromLeft = change.effect == Effect::fromLeft || change.effect == Effect::slideLeft;
    bool pushesOld = change.effect == Effect::slideLeft || change.effect == Effect::slideRight;
    // With a width of 320, fromLeft starts the new view at -320; slideLeft also pushes the old one
    // to 320.
    double start = fromLeft ? -across : across;
    next->setX(start);
    options.easing = last.easing = ease::outQuad;
    if (old && pushesOld) transitionTo(old, {{Field::x, -start}}, options);
    transitionTo(next, {{Field::x, 0}}, last);
}

}  // namespace

bool SceneManager::gotoScene(const std::string& name, SceneChange change) {
    auto factory = state->factories.find(name);
    if (factory == state->factories.end()) {
        log("no scene named " + name);
        return false;
    }
    if (state->isChanging) return false;
    // A factory that fails leaves an empty entry, so the next visit tries again.
    auto& made = state->made[name];
    if (!made) guarded([&] { made = factory->second(); });
    if (!made) return false;
    state->isChanging = true;

    Scene* old = state->current;
    // Held here because entering the same scene again overwrites its root with the new view.
    Ref<Group> oldView = old ? old->root : nullptr;
    if (old) guarded([&] { old->hide(Scene::Phase::will); });

    state->previousName = state->currentName;
    state->currentName = name;
    Scene* next = made.get();
    state->current = next;

    Ref<Group> view = make<Group>();
    layer()->insert(view);
    next->root = view;
    // When prepare throws, create is skipped with it.
    guarded([&] {
        if (change.prepare) change.prepare(*next);
        next->create();
    });
    guarded([&] { next->show(Scene::Phase::will); });

    state->rest = [this, old, next, oldView] {
        bool isOtherScene = old && old != next;  // a scene may be entered again: then only its old view goes
        if (isOtherScene) guarded([&] { old->hide(Scene::Phase::did); });
        guarded([&] { next->show(Scene::Phase::did); });
        if (isOtherScene) {
            guarded([&] { old->destroy(); });
            old->root = nullptr;
        }
        if (oldView) oldView->removeSelf();
        // Comes last, so that a change asked for in the callbacks above is still refused.
        state->isChanging = false;
    };
    // Without a transition the change is complete before gotoScene returns.
    if (change.effect == SceneChange::Effect::none || change.time <= 0) state->finishChange();
    else transitViews(oldView, view, change, [this] { state->finishChange(); });
    return true;
}

void SceneManager::end() {
    // Gives the scene that is on its way out its "did" and destroy before the current one goes.
    state->finishChange();
    if (Scene* last = state->current) {
        state->isChanging = true;
        guarded([&] { last->hide(Scene::Phase::will); });
        guarded([&] { last->hide(Scene::Phase::did); });
        guarded([&] { last->destroy(); });
        if (Ref<Group> view = std::exchange(last->root, nullptr)) view->removeSelf();
    }
    state->current = nullptr;
    state->currentName = state->previousName = "";
    state->isChanging = false;
    // Destroys the scenes after current has let go of them. The factories stay, so a later visit
    // makes a new scene.
    state->made.clear();
}

SceneManager& scenes() {
    static SceneManager manager;
    return manager;
}

}  // namespace platform
