/*
 * Answers lookups of sprites, sheets and animations in document files, and builds frame tables
 * from the sheets. A call to the loader names a document; sceneNodeForSHDocument reads it on the
 * first request and keeps the node, whose two maps then answer by name. Finished frame tables go
 * into a store of their own in app::image, outside the loader. A lookup through the loader that
 * fails is logged and gives nothing or null.
 */
#include "levels/files/sh_document_loader.h"

#include "levels/files/lh_helpers.h"
#include "levels/lh_settings.h"
#include "lib/io/file_util.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace levels {

using app::image::Sheet;
using lib::file_util::pathinfo;

namespace {

std::optional<LHDictionary> entryOf(const std::map<std::string, LHDictionary>& entries, const std::string& name) {
    auto found = entries.find(name);
    return found == entries.end() ? std::nullopt : std::optional(found->second);
}

// Among the pictures, then among what was captured beside them, then by its plain name.
std::optional<LevelFile> findDocument(const std::string& document) {
    std::vector<std::string> places;
    if (levelHavenSettings().imagesSubfolder) {
        places.push_back(imageFileWithFolder(document));
        // Steps up one folder. Dropping the last character counts on dirname ending in a slash:
        // images/hd/ becomes images/hd, whose own dirname is images/. The check is needed because
        // pop_back on an empty string is undefined.
        std::string folder = pathinfo(places.front()).dirname;
        if (!folder.empty()) folder.pop_back();
        places.push_back(pathinfo(folder).dirname + "zcapture/" + pathinfo(places.front()).filename);
    }
    places.push_back(document);
    const platform::Folder folder = LHSettings::sharedInstance().resourceDir;
    // A file that exists but cannot be read does not end the search; the next place is tried. The
    // first one that opens wins.
    for (const std::string& path : places)
        if (platform::files::exists(path, folder))
            if (std::optional<LevelFile> file = LevelFile::open(path, folder)) return file;
    return {};
}

}  // namespace

// ---- One document ----

SHSceneNode SHSceneNode::SHSceneNodeWithContentOfFile(const std::string& document) {
    SHSceneNode node;
    node.initWithContentOfFile(document);
    return node;
}

// Adds to what the node already holds. A missing document leaves it unchanged, so a fresh node is
// then empty but can still be asked.
void SHSceneNode::initWithContentOfFile(const std::string& document) {
    std::optional<LevelFile> file = findDocument(document);
    if (!file) return platform::log("LEVELHAVEN ERROR: SpriteHaven Document " + document + " was not found.");
    const LHDictionary root = LHDictionary::initWithContentOfFile(*file);
    // The stored dictionaries share their entries with the tree, so they outlast root and the
    // file. When two sheets have the same name, the later one is kept.
    if (std::optional<LHArray> list = root.arrayForKey("SHEETS_INFO"))
        for (const LHDictionary& sheet : list->dicts())
            sheets.insert_or_assign(sheet.stringForKey("SheetName"), sheet);
    if (std::optional<LHArray> list = root.arrayForKey("SH_ANIMATIONS_LIST"))
        for (const LHDictionary& animation : list->dicts())
            animations.insert_or_assign(animation.stringForKey("UniqueName"), animation);
}

std::optional<LHDictionary> SHSceneNode::infoForSpriteNamed(const std::string& sprite, const std::string& sheet) const {
    std::optional<LHDictionary> found = infoForSheetNamed(sheet);
    if (!found) {
        platform::log("Could not find sheet named " + sheet);
        return {};
    }
    std::optional<LHDictionary> records = found->dictForKey("Sheet_Sprites_Info");
    std::optional<LHDictionary> record = records ? records->dictForKey(sprite) : std::nullopt;
    if (!record)
        platform::log("Info for sprite named " + sprite + " could not be found in sheet named " + sheet);
    return record;
}

std::shared_ptr<const Sheet> SHSceneNode::frameTableForSheetNamed(const std::string& name) const {
    std::optional<LHDictionary> sheet = infoForSheetNamed(name);
    std::optional<LHDictionary> records = sheet ? sheet->dictForKey("Sheet_Sprites_Info") : std::nullopt;
    if (!records) {
        platform::log("Could not find sheet named " + name);
        return nullptr;
    }
    const LHSize size = sheet->sizeForKey("NpotSize");
    auto table = std::make_shared<Sheet>();
    // Frame numbers follow the sorted keys of the records, not their order in the file. A record
    // without texture properties is left out and leaves no gap.
    for (const auto& [key, record] : records->objects()) {
        std::optional<LHDictionary> info = record.dictValue();
        std::optional<LHDictionary> properties = info ? info->dictForKey("TextureProperties") : std::nullopt;
        if (!properties) continue;
        const LHRect frame = properties->rectForKey("Frame");
        table->frames.push_back(
            {frame.origin.x, frame.origin.y, frame.size.width, frame.size.height, size.width, size.height});
        table->frameNames.push_back(properties->stringForKey("Name"));
        // The three members must grow together: the index is the place just filled, counted from
        // 0, so the third frame gets 2. A name that comes twice leads to the later frame.
        table->frameIndex[table->frameNames.back()] = table->frames.size() - 1;
    }
    return table;
}

std::optional<LHDictionary> SHSceneNode::infoForSheetNamed(const std::string& sheet) const {
    return entryOf(sheets, sheet);
}

std::optional<LHDictionary> SHSceneNode::infoForAnimationNamed(const std::string& animation) const {
    return entryOf(animations, animation);
}

void SHSceneNode::removeSelf() { *this = {}; }

// ---- All documents ----

SHDocumentLoader& SHDocumentLoader::sharedInstance() {
    static SHDocumentLoader loader;
    return loader;
}

// Assigns over the one instance, so references to the loader stay good, while those to its nodes
// do not.
SHDocumentLoader& SHDocumentLoader::init() { return sharedInstance() = {}; }
// Frame tables already handed to app::image are not touched by this.
void SHDocumentLoader::clearInfo() { scenes.clear(); }

// A document that was not found is kept too, as an empty node, so it is not searched for again
// until the loader is cleared.
SHSceneNode& SHDocumentLoader::sceneNodeForSHDocument(const std::string& document) {
    auto known = scenes.find(document);
    if (known == scenes.end())
        known = scenes.emplace(document, SHSceneNode::SHSceneNodeWithContentOfFile(document)).first;
    return known->second;
}

std::optional<LHDictionary> SHDocumentLoader::dictionaryForSpriteNamed(const std::string& sprite,
                                                                       const std::string& sheet,
                                                                       const std::string& document) {
    std::optional<LHDictionary> found = sceneNodeForSHDocument(document).infoForSpriteNamed(sprite, sheet);
    if (!found)
        platform::log("Could not find info for sprite named " + sprite + " in sheet name " + sheet +
                      " in document name " + document);
    return found;
}

std::optional<LHDictionary> SHDocumentLoader::dictionaryForSheetNamed(const std::string& sheet,
                                                                      const std::string& document) {
    std::optional<LHDictionary> found = sceneNodeForSHDocument(document).infoForSheetNamed(sheet);
    if (!found) platform::log("Could not find info for sheet named " + sheet + " in document named " + document);
    return found;
}

std::optional<LHDictionary> SHDocumentLoader::dictionaryForAnimationNamed(const std::string& animation,
                                                                          const std::string& document) {
    std::optional<LHDictionary> found = sceneNodeForSHDocument(document).infoForAnimationNamed(animation);
    if (!found)
        platform::log("Could not find info for animation named " + animation + " in document named " + document);
    return found;
}

std::shared_ptr<const Sheet> SHDocumentLoader::sheetOptionsForImageNamed(const std::string& sheet,
                                                                         const std::string& document) {
    // Comes before the look into the store, so the document is read even when the table is already
    // known.
    SHSceneNode& node = sceneNodeForSHDocument(document);
    const std::string key = document + sheet;
    if (std::shared_ptr<const Sheet> known = app::image::getSheetOptions(key)) return known;
    std::shared_ptr<const Sheet> options = node.frameTableForSheetNamed(sheet);
    // A failure is not stored, so the next call tries to build the table again.
    if (options) app::image::addSheetOptions(key, options);
    else
        platform::log("Could not find option table for sheet named " + sheet + " in document named " + document);
    return options;
}

}  // namespace levels
