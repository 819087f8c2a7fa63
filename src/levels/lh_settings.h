#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "levels/files/lh_object.h"
#include "platform/display/display.h"

namespace levels {

class LHLayer;

// Where levels and their pictures lie. It holds for every level loaded from now on.
struct LevelHavenSettings {
    std::optional<std::string> imagesSubfolder = "assets/levels/sprites";
    std::optional<std::string> levelsSubfolder = "assets/levels";
    platform::Weak<platform::Group> directorGroup;
    bool dynamicLoad = false;  // layers and batches only note their sprites: see dynamicLoadedSprites()
};
LevelHavenSettings& levelHavenSettings();

// What all loaded levels share.
class LHSettings {
public:
    static LHSettings& sharedInstance();
    static LHSettings& init();  // anew

    bool enableRetina = true;  // prefers pictures named "-hd"
    int newSpriteCreated = 0;
    std::map<std::string, LHSize> batchNodesSizes;
    std::vector<LHLayer*> allLHMainLayers;  // of all loaded levels: sprites look for their paths there
    platform::Folder resourceDir = platform::Folder::resource;

    void addLHMainLayer(LHLayer* layer) { allLHMainLayers.push_back(layer); }
    void removeLHMainLayer(LHLayer* layer);  // its first entry
    LHSize sizeForImageFile(const std::string& file);
    int newSpriteNumber() { return ++newSpriteCreated; }
    platform::Point convertRatio() const { return {1, 1}; }

    struct ImageFile {
        std::string path;
        double scale = 1;
    };
    ImageFile correctedImageFileAndTextureRect(const std::string& file) const;
};
void removeLHSettings();

// A sprite that a level was loaded without. Whoever needs it makes it from its dictionary. The list only grows.
struct DynamicLoadedSprite {
    std::string nodeType;
    LHDictionary info;
    platform::Weak<platform::Group> parent;
};
std::vector<DynamicLoadedSprite>& dynamicLoadedSprites();

}  // namespace levels
