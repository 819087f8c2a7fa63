/*
 * Holds the program-wide state that level loading reads: the folder settings, one replaceable
 * LHSettings object and the list of sprites left unmade. Each is a function-local static, built on
 * first use. LHSettings remembers picture sizes by file name and picks the picture file, plain or
 * "-hd", together with its scale.
 */
#include "levels/lh_settings.h"

#include "levels/files/lh_helpers.h"
#include "platform/drawing/texture.h"
#include "platform/program/system_info.h"

namespace levels {

namespace {

std::optional<LHSettings>& shared() {
    static std::optional<LHSettings> settings;
    return settings;
}

// Devices that are too weak for large pictures.
bool isOldDevice() {
    const platform::SystemInfo& system = platform::systemInfo();
    if (system.deviceModel == "myTouch") return true;
    if (system.deviceModel != "iPhone" && system.deviceModel != "iPod touch") return false;
    const std::set<std::string> old{"iPhone1,1", "iPhone1,2", "iPhone2,1", "iPod1,1", "iPod2,1"};
    return old.contains(system.architecture);
}

}  // namespace

LevelHavenSettings& levelHavenSettings() {
    static LevelHavenSettings settings;
    return settings;
}

LHSettings& LHSettings::sharedInstance() { return shared() ? *shared() : init(); }
// emplace destroys the old object first, so the size cache, the layer list and the sprite counter
// start afresh.
LHSettings& LHSettings::init() { return shared().emplace(); }
void removeLHSettings() { shared().reset(); }

void LHSettings::removeLHMainLayer(LHLayer* layer) {
    auto found = std::find(allLHMainLayers.begin(), allLHMainLayers.end(), layer);
    if (found != allLHMainLayers.end()) allLHMainLayers.erase(found);
}

LHSize LHSettings::sizeForImageFile(const std::string& file) {
    if (auto known = batchNodesSizes.find(file); known != batchNodesSizes.end()) return known->second;
    platform::Ref<platform::Texture> picture = platform::Texture::load(file, resourceDir);
    // A picture that fails to load is remembered too, as LHSize(), and isn't tried again until
    // init().
    return batchNodesSizes[file] = picture ? LHSize{picture->width(), picture->height()} : LHSize();
}

LHSettings::ImageFile LHSettings::correctedImageFileAndTextureRect(const std::string& file) const {
    const std::string plain = imageFileWithFolder(file);
    if (isOldDevice()) return {lh_fileExists(plain) ? plain : file, 1};
    if (!enableRetina || file.size() < 4) return {plain, 1};
    const std::size_t dot = plain.size() - 4;  // three letters follow it
    // A path ending in "road.png" becomes one ending in "road-hd.png".
    const std::string large = plain.substr(0, dot) + "-hd" + plain.substr(dot);
    if (lh_fileExists(large)) return {large, 2};
    // With neither file present, the plain path goes out with scale 2.
    return {plain, lh_fileExists(plain) ? 1.0 : 2.0};
}

std::vector<DynamicLoadedSprite>& dynamicLoadedSprites() {
    static std::vector<DynamicLoadedSprite> sprites;
    return sprites;
}

}  // namespace levels
