/*
 * Runs the lifetime of what a level's scripts make. While a context has its parser, new things go
 * into its registries, lists and timers; without one, they end at once or aren't made. Pausing
 * passes through timers, transitions, effects, levels and games. Contexts whose levels were
 * inserted into one another form a whole, which onClearBefore strips of joints and bodies and
 * clear ends from the last context to the first.
 */
#include "scripts/level_context.h"

#include <set>

#include "scripts/level_session.h"
#include "scripts/parser.h"

namespace scripts {

using platform::CollisionEvent;
using platform::DisplayObject;
using platform::Ref;
using platform::Weak;

LevelContext::LevelContext(LevelSession& session, LevelContext* surroundings, LevelObject* id)
    : id(id), parser(platform::make<Parser>(*this)), owner(&session), surroundings(surroundings) {}

Host& LevelContext::host() const { return owner->host; }
TriggerSignals& LevelContext::customSignal() const { return owner->customSignal; }
LevelContext& LevelContext::root() const { return owner->root(); }

LevelContext* LevelContext::parent() const {
    LevelContext* before = nullptr;
    for (const Ref<LevelContext>& each : owner->contexts()) {
        if (each == this) return before;
        before = each;
    }
    // Reached only when the session no longer lists this context; the first in the list has
    // returned nullptr above.
    return nullptr;
}

LevelContext* LevelContext::next() const {
    bool isNext = false;
    for (const Ref<LevelContext>& each : owner->contexts()) {
        if (isNext) return each;
        isNext = each == this;
    }
    return nullptr;
}

void LevelContext::keep(Registry& registry, Ref<Kept> made, std::string key) {
    // The parser doubles as the sign of life: without it nothing would be left to end `made`
    // later.
    if (parser) registry.add(std::move(made), std::move(key));
    else made->removeSelf();
}

void LevelContext::keep(std::vector<Ref<Game>>& games, Ref<Game> made) {
    if (parser) games.push_back(std::move(made));
    else made->removeSelf();
}

// ---- Waiting ----

platform::TimerRef LevelContext::setTimeout(double ms, std::function<void()> call) {
    // Callers must expect nullptr here once the context has ended.
    return parser ? timerMgr.setTimeout(ms, std::move(call)) : nullptr;
}

platform::TimerRef LevelContext::setInterval(double ms, std::function<void()> call, int iterations) {
    return parser ? timerMgr.setInterval(ms, std::move(call), iterations) : nullptr;
}

WatchRef LevelContext::watch(std::function<void()> end) {
    auto watch = platform::make<Watch>();
    watch->end = std::move(end);
    // Sweeps out watches that were ended by hand, so that the registry doesn't grow with each new
    // one.
    watches.forgetEnded();
    keep(watches, watch);
    return watch;
}

WatchRef LevelContext::everyFrame(std::function<void()> call) {
    // The empty function is a placeholder: a watch without `end` counts as ended. If the context
    // is over, keep has already ended it, and no listener may be added, since nothing would remove
    // it.
    WatchRef frames = watch([] {});
    if (frames->hasEnded()) return frames;
    frames->end = [key = frames.get()] { platform::programEvents().unlisten<platform::FrameEvent>(key); };
    // Holds the context weakly, so a listener doesn't keep it alive. While paused, frames are
    // skipped, not made up for later.
    auto unlessPaused = [context = Weak<LevelContext>(this), call = std::move(call)] {
        if (context && !context->isPaused) call();
    };
    platform::programEvents().listen<platform::FrameEvent>(frames.get(), unlessPaused);
    return frames;
}

WatchRef LevelContext::onContact(DisplayObject* object, DisplayObject* other, std::function<void(bool)> call) {
    WatchRef contacts = watch([] {});
    if (contacts->hasEnded()) return contacts;
    contacts->end = [key = contacts.get(), object = Weak<DisplayObject>(object)] {
        if (object) object->unlisten<CollisionEvent>(key);
    };
    int count = 0;
    // Counts touching pairs of fixtures. With two pairs the count goes 1, 2, 1, 0, and `call`
    // hears true at the first step and false at the last. An end without a counted beginning is
    // ignored, so the count can't fall below zero.
    auto tell = [other = Weak<DisplayObject>(other), call = std::move(call), count](CollisionEvent& event) mutable {
        if (!other || event.other != other.get()) return;
        if (event.hasBegun) {
            if (count++ == 0) call(true);
        } else if (count > 0 && --count == 0) {
            call(false);
        }
    };
    object->listen<CollisionEvent>(contacts.get(), std::move(tell));
    return contacts;
}

void LevelContext::pause() {
    isPaused = true;
    timerMgr.pauseAll();
    transMgr.pauseAll();
    standStill(true);
    for (auto* games : {&miniGames, &insertedGames})
        for (const Ref<Game>& each : *games) each->pause();
}

void LevelContext::resume() {
    isPaused = false;
    timerMgr.resumeAll();
    transMgr.resumeAll();
    standStill(false);
    for (auto* games : {&miniGames, &insertedGames})
        for (const Ref<Game>& each : *games) each->resume();
}

void LevelContext::standStill(bool value) {
    // Frame watches aren't here because they check `isPaused` themselves.
    for (const Registry* each : {&weather, &particles}) each->standStill(value);
    for (const Ref<Level>& level : allLevels()) level->setPaused(value);
}

// ---- The end ----

std::vector<Ref<Level>> LevelContext::allLevels() const {
    std::vector<Ref<Level>> all = pieces;
    if (currentLoader) all.push_back(currentLoader);
    return all;
}

void LevelContext::removeMade() {
    customSignal().clear(*this);
    actionSignal.clearAll();
    mdragger = nullptr;
    for (Registry* each :
         {&watches, &physicsJoints, &skelObjects, &enterFrames, &allWater, &weather, &npcs, &particles})
        each->removeAll();
    // The count lives in the object's notes, which can outlast this context, so it has to be reset
    // there.
    for (Counting& each : std::exchange(counters, {})) notes(*each.object).actionCounterValue.reset();
    for (auto* games : {&miniGames, &insertedGames})
        for (const Ref<Game>& each : std::exchange(*games, {})) platform::guarded([&] { each->removeSelf(); });
    physicsParticles.removeAll();
    transMgr.cancelAll();
    timerMgr.cancelAll();
}

// Climbs to the outermost context still there. If the surroundings are gone, a context counts as
// its own owner.
LevelContext& LevelContext::levelOwner() { return surroundings ? surroundings->levelOwner() : *this; }

std::vector<Ref<LevelContext>> LevelContext::wholeLevel() {
    std::vector<Ref<LevelContext>> whole;
    for (const Ref<LevelContext>& each : owner->contexts())
        if (&each->levelOwner() == &levelOwner()) whole.push_back(each);
    return whole;
}

void LevelContext::onClearBefore() {
    // Several contexts may share one game; the set lets it be told only once.
    std::set<Game*> games;
    for (const Ref<LevelContext>& each : wholeLevel()) {
        if (each->parser) each->parser->removeCarCollisionTrigger();
        each->physicsJoints.removeAll();
        for (const Ref<Level>& level : each->allLevels()) {
            level->removeAllJoints();
            for (const Ref<LevelObject>& object : level->loadedSprites)
                if (hasBody(*object)) platform::physics().removeBody(object->view);
        }
        if (Game* own = each->game.get(); own && games.insert(own).second) own->onClearBefore();
    }
}

void LevelContext::clear() {
    // A copy, because end takes contexts out of the session's list. As it covers the whole level,
    // calling this on an inserted context ends the surrounding ones too.
    std::vector<Ref<LevelContext>> whole = wholeLevel();
    for (auto each = whole.rbegin(); each != whole.rend(); ++each) (*each)->end();
}

void LevelContext::end() {
    // The session may hold the last reference, so this one keeps the object alive until the
    // function returns.
    Ref<LevelContext> kept(this);
    if (Ref<Parser> last = parser) last->removeSelf();
    removeLevels();
    variables.clear();
    // The root stays in the session and keeps its game and car for the next level.
    if (this == &root()) return;
    owner->remove(*this);
    game = nullptr;
    car = nullptr;
}

void LevelContext::removeLevels() {
    // The members are emptied before any level is removed, so allLevels finds none that is half
    // gone.
    const std::vector<Ref<Level>> all = allLevels();
    pieces.clear();
    currentLoader = nullptr;
    levels::LoaderManager* manager = host().levelLoader();
    for (const Ref<Level>& level : all) {
        if (manager) std::erase(manager->loaders, level);
        for (const Ref<LevelObject>& object : level->loadedSprites) notes(*object).attributes.clear();
        level->removeSelf();
    }
}

}  // namespace scripts
