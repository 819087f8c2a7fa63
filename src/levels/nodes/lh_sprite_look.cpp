#include "levels/nodes/lh_sprite_look.h"

#include "levels/files/lh_helpers.h"
#include "levels/files/sh_document_loader.h"
#include "levels/lh_settings.h"
#include "lib/io/file_util.h"
#include "platform/drawing/texture.h"
#include "platform/files/files.h"

namespace levels {

using app::image::Sheet;
using platform::Ref;
using platform::Texture;

namespace {

using SheetPointer = std::shared_ptr<const Sheet>;

// Level files have two names for most settings.
const char* firstOf(const LHDictionary& info, const char* first, const char* second) {
    return info.objectForKey(first) ? first : second;
}

Ref<Texture> textureOf(const std::string& path) {
    const platform::Folder folder = LHSettings::sharedInstance().resourceDir;
    if (platform::files::exists(path, folder)) return Texture::load(path, folder);
    return Texture::load(path);
}

struct Animation {
    Ref<LHAnimationNode> node;
    SheetPointer options;
    Ref<Texture> sheet;
};

// Nothing when anything of it is missing.
std::optional<Animation> animationOf(const LHDictionary& settings, const std::string& document) {
    const char* nameKey = firstOf(settings, "AnimName", "UniqueName");
    if (!settings.objectForKey(nameKey)) return {};
    SHDocumentLoader& documents = SHDocumentLoader::sharedInstance();
    Animation made;
    made.node = LHAnimationNode::animationWithDictionary(
        documents.dictionaryForAnimationNamed(settings.stringForKey(nameKey), document));
    if (!made.node) return {};
    LHAnimationNode& node = *made.node;
    node.lhRepetitions = lh_toInt(settings.intForKey(firstOf(settings, "AnimRepetitions", "Repetitions")));
    node.lhLoop = settings.boolForKey(firstOf(settings, "AnimLoop", "Loop"));
    node.lhRestoreOriginalFrame =
        settings.boolForKey(firstOf(settings, "AnimRestoreOriginalFrame", "RestoreOriginalFrame"));
    node.lhDelayPerUnit = settings.floatForKey(firstOf(settings, "AnimSpeed", "DelayPerUnit"));
    node.lhAnimAtStart = settings.boolForKey(firstOf(settings, "AnimAtStart", "StartAtLaunch"));
    made.options = documents.sheetOptionsForImageNamed(node.lhSheetName, document);
    if (!made.options) return {};
    made.sheet = textureOf(imageFileWithFolder(node.lhSheetImage));
    if (!made.sheet) return {};
    return made;
}

// The sheet stays with the first description of its picture.
SheetPointer sharedSheet(const std::string& path, const Sheet& options) {
    if (SheetPointer known = app::image::getSheet(path)) return known;
    auto sheet = std::make_shared<Sheet>(options);
    sheet->texture = textureOf(path);
    if (!sheet->texture) return nullptr;
    app::image::addSheet(path, sheet);
    return sheet;
}

// Beside the folder of the pictures. Documents that have an entry there are drawn by somebody else.
std::string capturePath(const std::string& document) {
    std::string folder = imageFileWithFolder("");
    if (!folder.empty()) folder.pop_back();
    return lib::file_util::pathinfo(folder).dirname + "zcapture/" + document;
}

}  // namespace

std::optional<LHSprite::Look> LHSprite::Look::createAnimatedSpriteFromDictioary(const LHDictionary& info) {
    std::optional<LHDictionary> settings = info.dictForKey("AnimationsProperties");
    if (!settings || !settings->objectForKey(firstOf(*settings, "AnimName", "UniqueName"))) return {};
    std::optional<Animation> main = animationOf(*settings, info.stringForKey("SHSceneName"));
    if (!main) return {};
    std::vector<Animation> animations;
    if (const LHObject* others = settings->objectForKey("OtherAnimations"); others && others->arrayValue())
        for (const LHDictionary& each : others->arrayValue()->dicts())
            if (each.objectForKey("SHScene"))
                if (auto animation = animationOf(each, each.stringForKey("SHScene")))
                    animations.push_back(std::move(*animation));
    animations.push_back(*main);

    Look look;
    look.sheet = main->sheet;
    for (const Animation& each : animations) {
        Sequence sequence;
        sequence.name = each.node->lhUniqueName;
        for (int number : each.node->frameTableFromSheetImageOptionsBasedOnNames(*each.options))
            sequence.frames.push_back(static_cast<int>(look.frames.size()) + number);
        sequence.time = std::max(each.node->animationTime(), 0.001) * 1000;
        sequence.loopCount = each.node->lhLoop ? 0 : each.node->lhRepetitions;
        sequence.sheet = each.sheet;
        look.frames.insert(look.frames.end(), each.options->frames.begin(), each.options->frames.end());
        look.sequences.push_back(std::move(sequence));
        look.animations.push_back(each.node);
    }
    std::rotate(look.sequences.begin(), look.sequences.end() - 1, look.sequences.end());  // the main one plays first
    return look;
}

std::optional<LHSprite::Look> LHSprite::Look::createSingleSpriteFromTextureDictionary(const LHDictionary& info) {
    const std::string sprite = info.stringForKey("SHSpriteName"), sheetName = info.stringForKey("SHSheetName");
    const std::string document = info.stringForKey("SHSceneName");
    SHDocumentLoader& documents = SHDocumentLoader::sharedInstance();
    if (!info.objectForKey("IsSHSprite")) documents.dictionaryForSpriteNamed(sprite, sheetName, document);
    const std::string path = imageFileWithFolder(info.stringForKey("SheetImage"));
    SheetPointer options = documents.sheetOptionsForImageNamed(sheetName, document);
    if (!options || options->frames.empty()) return {};

    Look look;
    auto index = options->frameIndex.find(sprite);
    if (levelHavenSettings().dynamicLoad) {
        auto first = std::find(options->frameNames.begin(), options->frameNames.end(), sprite);
        const bool isKnown = first != options->frameNames.end();
        look.frames = {options->frames[isKnown ? static_cast<std::size_t>(first - options->frameNames.begin()) : 0]};
        look.sheet = textureOf(path);
        return look.sheet ? std::optional(look) : std::nullopt;
    }
    if (index == options->frameIndex.end()) return {};
    if (platform::files::exists(capturePath(document), platform::Folder::resource)) {
        look.frames = {options->frames[index->second]};
        look.isPlaceholder = true;
        return look;
    }
    SheetPointer sheet = sharedSheet(path, *options);
    if (!sheet || index->second >= sheet->frames.size()) return {};
    look.sheet = sheet->texture;
    look.frames = {sheet->frames[index->second]};
    return look;
}

}  // namespace levels
