#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "app/lib/image.h"
#include "levels/files/lh_object.h"

namespace levels {

// One document of the sheet editor: what lies where in its pictures, and their animations.
class SHSceneNode {
public:
    static SHSceneNode SHSceneNodeWithContentOfFile(const std::string& document);
    void initWithContentOfFile(const std::string& document);  // stays empty when there is none

    // Nothing for a name that the document lacks. The first two tell the log.
    std::optional<LHDictionary> infoForSpriteNamed(const std::string& sprite, const std::string& sheet) const;
    std::shared_ptr<const app::image::Sheet> frameTableForSheetNamed(const std::string& sheet) const;
    std::optional<LHDictionary> infoForSheetNamed(const std::string& sheet) const;
    std::optional<LHDictionary> infoForAnimationNamed(const std::string& animation) const;
    void removeSelf();

    std::map<std::string, LHDictionary> sheets, animations;
};

// Reads each document once, when it is first asked for.
class SHDocumentLoader {
public:
    static SHDocumentLoader& sharedInstance();
    static SHDocumentLoader& init();  // anew

    void clearInfo();
    SHSceneNode& sceneNodeForSHDocument(const std::string& document);

    // Nothing, and a line in the log, for a name that is not there.
    std::optional<LHDictionary> dictionaryForSpriteNamed(const std::string& sprite, const std::string& sheet,
                                                         const std::string& document);
    std::optional<LHDictionary> dictionaryForSheetNamed(const std::string& sheet, const std::string& document);
    std::optional<LHDictionary> dictionaryForAnimationNamed(const std::string& animation, const std::string& document);
    // The frames of a sheet, without its picture. They are kept by app::image, also after clearInfo.
    std::shared_ptr<const app::image::Sheet> sheetOptionsForImageNamed(const std::string& sheet,
                                                                       const std::string& document);

    std::map<std::string, SHSceneNode> scenes;
};

}  // namespace levels
