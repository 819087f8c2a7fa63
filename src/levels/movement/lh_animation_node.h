#pragma once

#include <string>
#include <vector>

#include "app/lib/image.h"
#include "levels/files/lh_object.h"
#include "platform/program/events.h"

namespace levels {

class LHSprite;

// Both are told to the whole program first, then to the sprite.
struct LHAnimationFrameNotification {
    LHSprite* object;
    LHDictionary::Objects userInfo;  // what the new frame carries
};
struct LHAnimationHasEndedNotification {  // at the end of every pass
    LHSprite* object;
};

struct LHAnimationFrameInfo {
    static std::optional<LHAnimationFrameInfo> frameWithDictionary(const std::optional<LHDictionary>& info);

    std::string lhFrameName;
    double lhDelayPerUnit = 0;
    LHDictionary::Objects lhNotifications;
    platform::Point lhOffset, lhFrameOffset;
    LHRect lhRect;
    bool lhRectIsRotated = false;
    LHSize lhFrameSize;
};

// An animation of a sheet, playing on a sprite. Each frame has a time of its own; frames count from 1.
class LHAnimationNode : public platform::Object {
public:
    // nullptr without a dictionary.
    static platform::Ref<LHAnimationNode> animationWithDictionary(const std::optional<LHDictionary>& info);
    ~LHAnimationNode() override;

    // The numbers of its frames in the sheet.
    std::vector<int> frameTableFromSheetImageOptionsBasedOnNames(const app::image::Sheet& options) const;
    double animationTime() const;  // seconds of one pass

    void prepare();
    void setCurrentFrame(int number);
    void stopAnimation();
    void play();
    void pause();
    void enterFrame(const platform::FrameEvent& event);
    void removeSelf();

    std::string lhUniqueName, lhSheetName, lhSheetImage;
    double lhDelayPerUnit = 0;
    bool lhLoop = false, lhRestoreOriginalFrame = false, lhAnimAtStart = false;
    int lhRepetitions = 0;
    std::vector<LHAnimationFrameInfo> lhFrames;
    platform::Weak<LHSprite> targetSprite;
    int currentFrame = 1;
    bool paused = true;
    double elapsedFrameTime = 0, lastEventTime = -1;  // seconds; -1 before the first step
    int repetitionsPerformed = 0;                     // since it was made

private:
    int numberOfFrames() const { return static_cast<int>(lhFrames.size()); }
    void show();
};

}  // namespace levels
