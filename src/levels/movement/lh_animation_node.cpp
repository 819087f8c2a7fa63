/*
 * Plays a frame animation on a sprite, using timings and names read from a dictionary. After
 * animationWithDictionary has built the node, it needs a targetSprite before it can run. play
 * subscribes to the program's frame events, and enterFrame adds up the time until the current
 * frame's delay is over. It then shows the next frame and notifies both the program's listeners
 * and the sprite. Those listeners may change or remove the node, so its state is checked again
 * after the end notification.
 */
#include "levels/movement/lh_animation_node.h"

#include "levels/files/lh_helpers.h"
#include "levels/nodes/lh_sprite.h"
#include "platform/program/log.h"

namespace levels {

using platform::programEvents;
using platform::Ref;

std::optional<LHAnimationFrameInfo> LHAnimationFrameInfo::frameWithDictionary(const std::optional<LHDictionary>& info) {
    if (!info) {
        platform::log("ERROR: Frame info is nil.");
        return {};
    }
    LHAnimationFrameInfo frame;
    frame.lhFrameName = info->stringForKey("spriteframe");
    frame.lhDelayPerUnit = info->floatForKey("delayPerUnit");
    if (std::optional<LHDictionary> notifications = info->dictForKey("notifications"))
        frame.lhNotifications = notifications->tableWithKeysAndObjects();
    frame.lhOffset = info->pointForKey("offset");
    frame.lhRect = info->rectForKey("Frame");
    frame.lhFrameOffset = info->pointForKey("TextureOffset");
    frame.lhRectIsRotated = info->boolForKey("IsRotated");
    frame.lhFrameSize = info->sizeForKey("SpriteSize");
    return frame;
}

Ref<LHAnimationNode> LHAnimationNode::animationWithDictionary(const std::optional<LHDictionary>& info) {
    if (!info) {
        platform::log("ERROR: Animation info is nil. Probably animation could not be found.");
        platform::log(
            "ERROR: Probably SpriteHaven document where this animation was created is in older format. Open it with "
            "latest version of SpriteHaven and re-save it.");
        return nullptr;
    }
    Ref<LHAnimationNode> made = platform::make<LHAnimationNode>();
    made->lhUniqueName = info->stringForKey("UniqueName");
    made->lhSheetName = info->stringForKey("SheetName");
    made->lhSheetImage = info->stringForKey("SheetImage");
    made->lhDelayPerUnit = info->floatForKey("DelayPerUnit");
    made->lhLoop = info->boolForKey("Loop");
    made->lhRepetitions = lh_toInt(info->intForKey("Repetitions"));
    made->lhRestoreOriginalFrame = info->boolForKey("RestoreOriginalFrame");
    made->lhAnimAtStart = info->boolForKey("StartAtLaunch");
    // An entry without a dictionary is logged and left out, and the frames after it move up one
    // number.
    if (std::optional<LHArray> frames = info->arrayForKey("Frames"))
        for (const LHObject& each : frames->objects())
            if (auto frame = LHAnimationFrameInfo::frameWithDictionary(each.dictValue()))
                made->lhFrames.push_back(std::move(*frame));
    return made;
}

// The listener made by play captures this, so it must be gone before the node is.
LHAnimationNode::~LHAnimationNode() { pause(); }

// Gives sheet positions counted from 1, in the animation's order: for a sheet a, b, c and frames
// c, a the result is 3, 1. Names the sheet lacks are left out.
std::vector<int> LHAnimationNode::frameTableFromSheetImageOptionsBasedOnNames(const app::image::Sheet& options) const {
    std::vector<int> numbers;
    for (const LHAnimationFrameInfo& frame : lhFrames)
        for (std::size_t i = 0; i < options.frameNames.size(); ++i)
            if (options.frameNames[i] == frame.lhFrameName) numbers.push_back(static_cast<int>(i) + 1);
    return numbers;
}

double LHAnimationNode::animationTime() const {
    double units = 0;
    for (const LHAnimationFrameInfo& frame : lhFrames) units += frame.lhDelayPerUnit;
    // One pass only, without repetitions: frames of 1, 1 and 2 units at 0.1 per unit take 0.4.
    return units * lhDelayPerUnit;
}

void LHAnimationNode::show() {
    if (targetSprite) targetSprite->setFrame(currentFrame);
}

void LHAnimationNode::prepare() {
    currentFrame = 1;
    show();
}

void LHAnimationNode::setCurrentFrame(int number) {
    // A number out of range leaves the current frame as it is, which is then shown again.
    if (number >= 1 && number <= numberOfFrames()) currentFrame = number;
    show();
}

// Leaves the listener in place and only sets the flag that enterFrame tests. Without
// lhRestoreOriginalFrame the sprite keeps its last picture, although currentFrame is back at 1.
void LHAnimationNode::stopAnimation() {
    paused = true;
    currentFrame = 1;
    if (lhRestoreOriginalFrame) show();
}

// Goes on from currentFrame and the repetitions counted so far; prepare is what returns to frame
// 1.
void LHAnimationNode::play() {
    paused = false;
    programEvents().listen<platform::FrameEvent>(this, [this](platform::FrameEvent& event) { enterFrame(event); });
}

void LHAnimationNode::pause() {
    paused = true;
    programEvents().unlisten<platform::FrameEvent>(this);
}

void LHAnimationNode::enterFrame(const platform::FrameEvent& event) {
    if (paused) return;
    const Ref<LHAnimationNode> kept(this);  // listeners may remove the sprite
    if (!targetSprite) {
        platform::logOnce("ERROR: animation node is not valid as it does not have an associated sprite");
        return;
    }
    const double now = event.time / 1000;
    // -1 means that no event has come yet. The first one only sets the clock, as there is nothing
    // to measure from.
    const double since = lastEventTime == -1 ? 0 : now - lastEventTime;
    const bool isFirst = lastEventTime == -1;
    lastEventTime = now;
    // An animation without frames also ends here, since 1 > 0, which protects the index below.
    if (isFirst || currentFrame > numberOfFrames()) return;
    elapsedFrameTime += since;
    // With 2 units of 0.05 and events 0.04 apart, the sum runs 0.04, 0.08, 0.12, and the frame
    // changes at the third event.
    if (lhFrames[static_cast<std::size_t>(currentFrame - 1)].lhDelayPerUnit * lhDelayPerUnit > elapsedFrameTime) return;

    const Ref<LHSprite> sprite = targetSprite.get();
    // The surplus, 0.02 in that case, is dropped, and even a long gap advances one frame only.
    elapsedFrameTime = 0;
    if (++currentFrame > numberOfFrames()) {
        LHAnimationHasEndedNotification ended{sprite};
        programEvents().dispatchToAll(ended);
        sprite->dispatchToAll(ended);
        // A listener may have called removeSelf, which clears both the target and the frames.
        if (!targetSprite) return;
        // With lhRepetitions at 2, the first pass counts to 1 and goes on, the second reaches 2
        // and stops. At 0 one pass is still played. A looping animation doesn't count.
        if (!lhLoop && ++repetitionsPerformed >= lhRepetitions) return stopAnimation();
        currentFrame = 1;
    }
    show();
    if (currentFrame > numberOfFrames()) return;
    LHAnimationFrameNotification shown{sprite, lhFrames[static_cast<std::size_t>(currentFrame - 1)].lhNotifications};
    programEvents().dispatchToAll(shown);
    sprite->dispatchToAll(shown);
}

void LHAnimationNode::removeSelf() {
    // Unsubscribes first; should an enterFrame be under way, it finds paused set, no target and no
    // frames, and leaves at its next check.
    pause();
    targetSprite = {};
    lhFrames.clear();
}

}  // namespace levels
