#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/display/shapes.h"
#include "platform/files/json.h"

// Makes pictures at the size that the image-size table gives, and fills the bodies of parts.
namespace app::image {

// Size in content units; nothing for a picture that the game does not have.
std::optional<platform::Point> getImageInfo(const std::string& path);

// At its listed size, whatever its file has. A picture that is not in the table is an error: this throws.
platform::Ref<platform::Rect> newImageRect(const std::string& path);
platform::Ref<platform::Rect> clone(const platform::Rect& picture);  // the same picture at the same size

// ---- Fills of parts ----

// One texture for everybody who shows this file. It repeats.
platform::Ref<platform::Texture> loadRepeatTexture(const std::string& path,
                                                   platform::Folder folder = platform::Folder::resource);

// How a surface was filled, so that its owner can resize it, outline it and fill it anew.
struct Tiling {
    double x = 1, y = 1;     // how often the texture repeats across and down
    double width = 3;        // of the outline, on the screen
    platform::Point wh;      // size of the picture
    std::string shaderName;  // of the shape effect; "" = the plain texture
};

// The texture repeated to the surface's size. A surface that shows it already stays as it is. Nothing happens for a
// picture that the game does not have.
std::optional<Tiling> repeatFill(platform::Shape* surface, const std::string& path,
                                 platform::Folder folder = platform::Folder::resource);
// The same, cut out by a shape effect. The surface's own scale counts: the outline keeps its width on a stretched one.
std::optional<Tiling> repeatFillShape(platform::Shape* surface, const std::string& effect, const std::string& path,
                                      platform::Folder folder = platform::Folder::resource);

// Tells a shape effect the size at which it is drawn and how often the texture repeats in it, whatever it calls them.
void setShapeSize(platform::Effect& effect, platform::Point size, platform::Point repeats);

// ---- Sheets: many pictures in one file, described by the JSON file of the same name beside it ----

struct Sheet {
    platform::Ref<platform::Texture> texture;
    std::vector<platform::Frame> frames;
    std::vector<std::string> frameNames;
    std::map<std::string, std::size_t> frameIndex;  // name -> place in `frames`; the last one of that name

    const platform::Frame* frame(const std::string& name) const;  // nullptr when it has none of that name
};
// By the path of its picture; nullptr when it is missing or broken.
std::shared_ptr<const Sheet> getSheet(const std::string& path);
// One that was described elsewhere, from now on under the path of its picture.
void addSheet(const std::string& path, std::shared_ptr<const Sheet> sheet);
// Descriptions alone, without a picture, by any key. nullptr or nothing for an unknown one.
void addSheetOptions(const std::string& key, std::shared_ptr<const Sheet> options);
std::shared_ptr<const Sheet> getSheetOptions(const std::string& key);
std::optional<std::size_t> getFrameIndex(const std::string& key, const std::string& frame);
platform::Ref<platform::Rect> createSingleImageFromSheet(const std::string& frame, const std::string& sheetPath);

// Plays frames of a sheet. "FOLDER/animations/NAME" stands for the file NAME.json there: {sheet: "birds", sequence:
// [{name, frames, time, loopCount}]}, where the sheet is FOLDER/birds.png. nullptr when one of them is missing or
// broken.
platform::Ref<platform::Sprite> newSprite(const std::string& path);
// Such a sprite, or the picture of any other path.
platform::Ref<platform::Rect> newImageOrSprite(const std::string& path);
// Of the same file: its sheet, and where its first frame lies in that.
struct SheetInfo {
    std::shared_ptr<const Sheet> sheet;
    std::size_t frameIndex = 0;  // in the sheet's `frames`
    const platform::Frame& frame() const { return sheet->frames[frameIndex]; }
};
std::optional<SheetInfo> getSheetInfo(const std::string& path);

// The same records also stand in level files: {sheetContentWidth, sheetContentHeight, frames: [{x, y, width, height}]},
// and {name, frames, time, loopCount}.
std::vector<platform::Frame> framesOf(const platform::Json& sheet);
platform::Sprite::Sequence sequenceOf(const platform::Json& record);

// ---- What stays ready ----

// Textures and sheets are kept for the present screen, so that a part deleted and made again does not read its file
// anew. Letting go of them never blanks what somebody shows.
void clearCachedTexture();
void clearSheets();  // these alone
void clearTexturesByCondition(const std::function<bool(const std::string& path)>& condition);
// Any texture under a name of its own, such as something that was painted.
void cacheTexture(const std::string& name, platform::Ref<platform::Texture> texture);
platform::Ref<platform::Texture> getCachedTexture(const std::string& name);  // nullptr when none is kept
// Reads several files of the resource folder before somebody asks for them, and lets go of them.
void preLoadTextures(const std::vector<std::string>& paths);
void clearPreload(const std::vector<std::string>& paths);

}  // namespace app::image
