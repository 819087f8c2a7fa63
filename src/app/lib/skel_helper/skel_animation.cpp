#include "app/lib/skel_helper/skel_animation.h"

#include "app/lib/skel_helper/event_commands.h"
#include "app/lib/skel_helper/playlist.h"
#include "app/lib/skel_helper/skel_config.h"
#include "lib/skeleton/attachment_loader.h"
#include "lib/skeleton/skeleton_error.h"
#include "lib/skeleton/skeleton_json.h"
#include "lib/skeleton/texture_atlas.h"
#include "platform/drawing/load_ahead.h"
#include "platform/program/errors.h"

namespace app {

using namespace lib::skeleton;
using platform::DisplayObject;
using platform::FrameEvent;
using platform::Point;
using platform::Ref;

namespace {

struct DataKey {
    std::string file;
    double scale;
    bool hasAtlas;
    friend auto operator<=>(const DataKey&, const DataKey&) = default;
};
DataKey keyOf(const std::string& file, double scale, SkeletonMode mode) {
    return {file, scale, mode == SkeletonMode::batchedMesh};
}

std::map<DataKey, std::weak_ptr<const SkeletonData>>& dataCache() {
    static std::map<DataKey, std::weak_ptr<const SkeletonData>> cache;
    return cache;
}

std::shared_ptr<const SkeletonData> cachedData(const DataKey& key,
                                               const std::function<std::shared_ptr<const SkeletonData>()>& read) {
    std::weak_ptr<const SkeletonData>& cached = dataCache()[key];
    std::shared_ptr<const SkeletonData> data = cached.lock();
    if (!data) cached = data = read();
    return data;
}

std::shared_ptr<AttachmentLoader> attachmentsWith(SkelAnimation::ImageLoader imageLoader) {
    if (!imageLoader) imageLoader = [](const std::string&) { return std::string(); };
    return std::make_shared<AttachmentLoaderExt>(std::move(imageLoader));
}

std::shared_ptr<AttachmentLoader> attachmentsFromAtlas(const std::string& jsonPath,
                                                       SkelAnimation::ImageLoader imageLoader) {
    const std::size_t name = jsonPath.rfind('/') + 1;
    const std::string file = jsonPath.substr(name, jsonPath.rfind('.') - name) + ".atlas";
    return std::make_shared<AtlasAttachmentLoader>(
        TextureAtlas::load(file, jsonPath.substr(0, name), std::move(imageLoader)));
}

TrackListener listenerOf(const SkelAnimation::PlayOptions& options) {
    return {options.onStart, options.onInterrupt, options.onEnd, options.onDispose, options.onComplete, nullptr};
}

// "a/b/c.json", 1 -> "a/b/"
std::string folderAbove(std::string path, int levels) {
    for (; levels > 0 && !path.empty(); --levels) {
        std::size_t slash = path.rfind('/');
        path.resize(slash == std::string::npos ? 0 : slash);
    }
    return path.empty() ? path : path + "/";
}

}  // namespace

// ---- Creation ----

Ref<SkelAnimation> SkelAnimation::create(const std::string& nameOrJsonPath, const Options& options) {
    Ref<SkelAnimation> node = platform::make<SkelAnimation>();
    node->load(nameOrJsonPath, options);
    return node;
}

void SkelAnimation::load(const std::string& nameOrJsonPath, const Options& options) {
    sourceDir = options.skelSourceDir.empty() ? skelConfig.skelSourceDir : options.skelSourceDir;
    skelScale = options.skelScale;
    skeletonMode = options.skeletonMode;
    findFiles(nameOrJsonPath);

    skeletonData = loadSkeletonData(
        jsonFileName, [this](const std::string& path) { return imageLoader(path); }, skelScale, skeletonMode);
    skeletonData = onDataImport(skeletonData);
    mixData = std::make_shared<MixData>(skeletonData);
    state = std::make_unique<AnimationStateExt>(mixData);
    skeleton = std::make_unique<SkeletonExt>(skeletonData, options.group, options.skeletonMode);
    skeleton->premultipliedAlpha = options.premultipliedAlpha;
    insert(skeleton->group);
    extendSkeleton();
    platform::loadFoldersAhead({basePath + "images"});  // many at once
    setSkin(options.skin);
    onCreate(options);
    startUpdate();
}

void SkelAnimation::findFiles(const std::string& nameOrJsonPath) {
    if (nameOrJsonPath.ends_with("json")) {
        jsonFileName = nameOrJsonPath;
        basePath = folderAbove(jsonFileName, skeletonMode == SkeletonMode::batchedMesh ? 1 : 2);
    } else {
        basePath = sourceDir + nameOrJsonPath + "/";
        jsonFileName = basePath + "export/skeleton.json";
    }
}

std::string SkelAnimation::imageLoader(const std::string& path) {
    if (skeletonMode == SkeletonMode::batchedMesh) return folderAbove(jsonFileName, 1) + path;
    return getSkinRootPath() + path + ".png";
}

void SkelAnimation::extendSkeleton() {
    skeleton->createImage = [this](const RegionAttachment& region) -> Ref<DisplayObject> {
        std::string path = getSkinRootPath() + region.name + ".png";
        Point size{region.width, region.height};
        if (skelServices.imageSize) size = skelServices.imageSize(path).value_or(size);
        Ref<platform::Rect> image = platform::newImageRect(path, size.x, size.y);
        if (image) image->name = region.name;
        return image;
    };
}

std::shared_ptr<const SkeletonData> SkelAnimation::loadSkeletonData(const std::string& path, ImageLoader imageLoader,
                                                                    double scale, SkeletonMode mode) {
    return cachedData(keyOf(path, scale, mode), [&] {
        SkeletonJson reader(mode == SkeletonMode::batchedMesh ? attachmentsFromAtlas(path, std::move(imageLoader))
                                                              : attachmentsWith(std::move(imageLoader)));
        reader.scale = scale;
        return reader.readSkeletonDataFile(path);
    });
}

std::shared_ptr<const SkeletonData> SkelAnimation::loadSkeletonData(const platform::Json& table,
                                                                    const std::string& cacheKey,
                                                                    ImageLoader imageLoader, double scale) {
    return cachedData({cacheKey, scale, false}, [&] {
        SkeletonJson reader(attachmentsWith(std::move(imageLoader)));
        reader.scale = scale;
        return reader.readSkeletonData(table);
    });
}

void SkelAnimation::setSkeletonDataCache(const std::string& path, std::shared_ptr<const SkeletonData> data,
                                         double scale, SkeletonMode mode) {
    dataCache()[keyOf(path, scale, mode)] = data;
}

void SkelAnimation::clearSkeletonDataCache(const std::string& key, double scale, SkeletonMode mode) {
    dataCache().erase(keyOf(key, scale, mode));
}

// ---- Playing ----

SkelAnimation::TrackEntryRef SkelAnimation::play(int track, const std::string& name) {
    return state->setAnimation(track, name, false);
}

SkelAnimation::TrackEntryRef SkelAnimation::play(int track, const std::string& name, const PlayOptions& options) {
    TrackListener listener = listenerOf(options);
    auto commands = std::make_shared<EventCommands>(*this, track, options.onEvent);
    listener.onEvent = [commands](TrackEntry& entry, const Event& event) { commands->run(entry, event); };
    TrackEntryRef entry = options.reverse
                              ? state->setAnimationReverseByName(track, name, options.loop, std::move(listener))
                              : state->setAnimation(track, name, options.loop, std::move(listener));
    entry->timeScale = options.timeScale;
    return entry;
}

SkelAnimation::TrackEntryRef SkelAnimation::latePlay(int track, const std::string& name, const PlayOptions& options) {
    const double delay = options.delay / 1000;
    TrackEntryRef entry = options.reverse
                              ? state->addAnimationReverseByName(track, name, options.loop, delay, listenerOf(options))
                              : state->addAnimation(track, name, options.loop, delay, listenerOf(options));
    entry->timeScale = options.timeScale;
    return entry;
}

void SkelAnimation::setMix(const std::vector<std::string>& from, const std::vector<std::string>& to,
                           const MixExceptions& exceptions, double mixSeconds) {
    for (const std::string& a : from) {
        auto kept = exceptions.find(a);
        for (const std::string& b : to)
            if (kept == exceptions.end() || !kept->second.contains(b)) mixData->setMix(a, b, mixSeconds);
    }
}

void SkelAnimation::mixAll(const MixExceptions& exceptions, double mixSeconds) {
    std::vector<std::string> names;
    for (const auto& animation : skeletonData->animations) names.push_back(animation->name);
    setMix(names, names, exceptions, mixSeconds);
}

std::string SkelAnimation::getCurrentName(int track) const {
    TrackEntryRef entry = getCurrent(track);
    return entry ? entry->animation->name : "";
}

// ---- Time ----

void SkelAnimation::startUpdate() {
    if (isStarted || isRemoved()) return;
    isStarted = true;
    platform::programEvents().listen<FrameEvent>(this, [this](FrameEvent& event) { enterFrame(event); });
}

void SkelAnimation::stopUpdate() {
    if (!isStarted) return;
    isStarted = false;
    platform::programEvents().unlisten<FrameEvent>(this);
}

void SkelAnimation::enterFrame(const FrameEvent& event) {
    Ref<SkelAnimation> kept(this);  // a listener may remove the node
    double now = event.time / 1000;
    double passed = now - lastTime;
    lastTime = now;
    if (firstTimeStep) {
        firstTimeStep = false;
        return;
    }
    if (isPaused) return;

    state->update(passed);
    state->apply(*skeleton);
    if (isRemoved()) return;
    skeleton->updateWorldTransform();
    onUpdate({event.time, passed});
    for (const auto& [track, playlist] : std::map(playlists)) platform::guarded([&] { playlist->update(); });
    if (isRemoved()) return;
    skeleton->updateWorldTransformExt();
}

void SkelAnimation::updateNow(double ms) {
    Ref<SkelAnimation> kept(this);
    state->update(ms / 1000);
    state->apply(*skeleton);
    if (!isRemoved()) skeleton->updateTransfroms();
}

void SkelAnimation::onRemove() {
    for (const auto& [track, playlist] : playlists) playlist->clearSelf();
    playlists.clear();
}

// ---- Pose ----

void SkelAnimation::resetFFD() {
    for (Slot& slot : skeleton->slots) slot.deform.clear();
}

void SkelAnimation::resetToSetup() {
    setToSetupPose();
    resetFFD();
    clearAnimations();
}

void SkelAnimation::setSkin(const std::string& name) {
    if (!name.empty()) skeleton->setSkin(name);
}

std::shared_ptr<const Animation> SkelAnimation::findAnimation(const std::string& name) const {
    return skeletonData->findAnimation(name);
}

Point SkelAnimation::getBoneWorldPosition(const Bone& bone) const {
    return getSkelGroup()->localToContent(bone.worldPosition());
}

Point SkelAnimation::getBoneWorldPositionByName(const std::string& name) const {
    const Bone* bone = findBone(name);
    if (!bone) throw SkeletonError("Bone not found: " + name);
    return getBoneWorldPosition(*bone);
}

Point SkelAnimation::getBoneLocalPosition(const Bone& bone, double x, double y) const {
    Point point = getSkelGroup()->contentToLocal({x, y});
    return bone.parent ? bone.parent->worldToLocal(point) : Point{point.x, -point.y};
}

void SkelAnimation::translate(double dx, double dy) {
    for (int i = 0; i < numChildren(); ++i) {
        const platform::Bounds& bounds = child(i)->contentBounds();
        if (bounds.isEmpty) continue;
        Point centre = contentToLocal(bounds.centre());
        child(i)->translate(-centre.x, -centre.y);
    }
    Group::translate(dx, dy);
}

// ---- Parts and files ----

DisplayObject* SkelAnimation::getChildByName(const std::string& name) const {
    auto found = getChildrenByCondition([&](DisplayObject& each) { return each.name == name; });
    return found.empty() ? nullptr : found.front();
}

std::vector<DisplayObject*> SkelAnimation::getChildrenByCondition(
    const std::function<bool(DisplayObject&)>& condition) const {
    std::vector<DisplayObject*> found;
    platform::Group* group = getSkelGroup();
    for (int i = 0; i < group->numChildren(); ++i)
        if (condition(*group->child(i))) found.push_back(group->child(i));
    return found;
}

std::string SkelAnimation::getRelativeJsonFilename() const {
    std::size_t end = jsonFileName.rfind("/export/");
    if (!jsonFileName.starts_with(sourceDir) || end == std::string::npos || end < sourceDir.size()) return "";
    return jsonFileName.substr(sourceDir.size(), end - sourceDir.size());
}

}  // namespace app
