#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "lib/skeleton/animation_state_ext.h"
#include "lib/skeleton/skeleton_ext.h"
#include "platform/display/display.h"
#include "platform/files/json.h"

namespace app {

class Playlist;

struct SkelOptions {
    std::string skelSourceDir;  // "" = the usual one; ends in "/"
    double skelScale = 1;       // of all lengths and places that are read
    lib::skeleton::SkeletonMode skeletonMode = lib::skeleton::SkeletonMode::normal;
    std::string skin;
    platform::Ref<platform::Group> group;  // to draw into; a new one when empty
    bool premultipliedAlpha = false;
};

struct SkelPlayOptions {
    bool loop = false;
    double delay = 0;  // of latePlay: from the start of the entry before; 0 = when that one ends
    double timeScale = 1;
    bool reverse = false;  // from the end to the start
    lib::skeleton::TrackListener::Listener onComplete;  // at the end, or at the end of every loop
    lib::skeleton::TrackListener::Listener onStart, onInterrupt, onEnd, onDispose;
    std::function<void(lib::skeleton::TrackEntry& entry, const lib::skeleton::Event& event)> onEvent;
};

// A character or another thing that moves: a group that shows one skeleton and plays its animations on numbered tracks
// (from 0, higher ones win). Times are in ms.
//
//     auto monster = SkelAnimation::create("monster_circle");
//     monster->play(0, "normal", {.loop = true});
//
// Events within the animations can play sounds, start other animations and more: see event_commands.h.
class SkelAnimation : public platform::Group {
public:
    using Bone = lib::skeleton::Bone;
    using Event = lib::skeleton::Event;
    using SkeletonData = lib::skeleton::SkeletonData;
    using TrackEntry = lib::skeleton::TrackEntry;
    using TrackEntryRef = lib::skeleton::TrackEntryRef;
    using TrackListener = lib::skeleton::TrackListener;

    using Options = SkelOptions;
    using PlayOptions = SkelPlayOptions;

    // By the name of a folder in the source folder, or by the path of a skeleton file ("....json"). Throws a
    // SkeletonError when the file is missing or broken, or lacks the skin.
    static platform::Ref<SkelAnimation> create(const std::string& nameOrJsonPath, const Options& options = {});

    std::shared_ptr<const SkeletonData> skeletonData;
    std::unique_ptr<lib::skeleton::SkeletonExt> skeleton;
    std::unique_ptr<lib::skeleton::AnimationStateExt> state;
    std::map<int, std::shared_ptr<Playlist>> playlists;  // by track

    // ---- Playing ----

    // Replaces what plays on the track. Without options the animation's events do nothing.
    TrackEntryRef play(int track, const std::string& name);
    TrackEntryRef play(int track, const std::string& name, const PlayOptions& options);
    // Queues the animation after the last one of the track. Its events do nothing.
    TrackEntryRef latePlay(int track, const std::string& name, const PlayOptions& options = {});

    // Pairs of animations that keep their mix time: from -> to.
    using MixExceptions = std::map<std::string, std::set<std::string>>;
    void setMix(const std::vector<std::string>& from, const std::vector<std::string>& to,
                const MixExceptions& exceptions = {}, double mixSeconds = 0.2);
    void mixAll(const MixExceptions& exceptions = {}, double mixSeconds = 0.2);

    void clearTrack(int track) { state->clearTrack(track); }
    void clearAnimations() { state->clearTracks(); }
    void setEmptyAnimation(int track, double ms) { state->setEmptyAnimation(track, ms / 1000); }
    void resetAnimation(double ms) { state->setEmptyAnimations(ms / 1000); }
    bool isPlaying() const { return !state->getTracks().empty(); }
    TrackEntryRef getCurrent(int track) const { return state->getCurrent(track); }
    std::string getCurrentName(int track) const;  // "" when the track is free
    std::map<int, TrackEntryRef> getAllAnimateTracks() const { return state->getTracks(); }
    // Of all tracks: addSkelEventListener(&TrackListener::onComplete, ...).
    template <class Listener>
    void addSkelEventListener(Listener TrackListener::*kind, Listener listener) {
        state->listener.*kind = std::move(listener);
    }

    // ---- Time ----

    void startUpdate();
    void stopUpdate();  // the first frame after startUpdate makes up for all the time between
    void pause() { isPaused = true; }
    void resume() { isPaused = false; }
    void updateNow(double ms);
    void updateAttachmentNow() { skeleton->updateTransfroms(); }

    // ---- Pose ----

    void setToSetupPose() { skeleton->setToSetupPose(); }
    void resetFFD();
    void resetToSetup();
    void setSkin(const std::string& name);  // "" changes nothing
    std::shared_ptr<const lib::skeleton::Animation> findAnimation(const std::string& name) const;
    Bone* findBone(const std::string& name) const { return skeleton->findBone(name); }
    Bone* getRootBone() const { return skeleton->getRootBone(); }

    platform::Point getBoneWorldPosition(const Bone& bone) const;  // in content coordinates
    platform::Point getBoneWorldPositionByName(const std::string& name) const;
    // Where the bone has to stand in its parent to lie at this content point.
    platform::Point getBoneLocalPosition(const Bone& bone, double x, double y) const;
    // Centres the drawing on the node first, every time.
    void translate(double dx, double dy) override;

    // ---- Parts and files ----

    platform::Group* getSkelGroup() const { return skeleton->group; }
    platform::DisplayObject* getChildByName(const std::string& name) const;
    std::vector<platform::DisplayObject*> getChildrenByCondition(
        const std::function<bool(platform::DisplayObject&)>& condition) const;
    std::string getSkinRootPath() const { return basePath + "images/"; }
    std::string getJsonRootPath() const { return basePath + "export/"; }
    const std::string& getJsonFile() const { return jsonFileName; }
    std::string getRelativeJsonFilename() const;  // the skeleton's name; "" when the path has another form
    bool isPurged() const { return isRemoved(); }

    // Skeletons of one file and scale share what was read for as long as one of them lives. Those of an atlas are apart
    // from those with images of their own; it lies beside the file and is named like it.
    using ImageLoader = std::function<std::string(const std::string& path)>;
    using SkeletonMode = lib::skeleton::SkeletonMode;
    static std::shared_ptr<const SkeletonData> loadSkeletonData(const std::string& path,
                                                                ImageLoader imageLoader = nullptr, double scale = 1,
                                                                SkeletonMode mode = SkeletonMode::normal);
    // What was decoded already is known by a key of the caller's.
    static std::shared_ptr<const SkeletonData> loadSkeletonData(const platform::Json& table,
                                                                const std::string& cacheKey,
                                                                ImageLoader imageLoader = nullptr, double scale = 1);
    static void setSkeletonDataCache(const std::string& path, std::shared_ptr<const SkeletonData> data,
                                     double scale = 1, SkeletonMode mode = SkeletonMode::normal);
    void clearSkeletonDataCache() { clearSkeletonDataCache(jsonFileName, skelScale, skeletonMode); }
    static void clearSkeletonDataCache(const std::string& key, double scale = 1,
                                       SkeletonMode mode = SkeletonMode::normal);

protected:
    SkelAnimation() = default;
    void load(const std::string& nameOrJsonPath, const Options& options);

    // For classes that show more than the skeleton.
    virtual void extendSkeleton();                               // how images and meshes are made
    virtual std::string imageLoader(const std::string& path);  // the file of an attachment's image, or of an atlas page
    virtual std::shared_ptr<const SkeletonData> onDataImport(std::shared_ptr<const SkeletonData> data) { return data; }
    virtual void onCreate(const Options& options) { updateAttachmentNow(); }
    virtual void onUpdate(const platform::FrameEvent& event) {}  // after the pose, before it is drawn
    void onRemove() override;

private:
    template <class T, class... Arguments>
    friend platform::Ref<T> platform::make(Arguments&&... arguments);

    void findFiles(const std::string& nameOrJsonPath);
    void enterFrame(const platform::FrameEvent& event);

    std::shared_ptr<lib::skeleton::MixData> mixData;
    std::string sourceDir, basePath, jsonFileName;
    double skelScale = 1;
    SkeletonMode skeletonMode = SkeletonMode::normal;
    double lastTime = 0;  // seconds
    bool firstTimeStep = true;
    bool isPaused = false;
    bool isStarted = false;
};

}  // namespace app
