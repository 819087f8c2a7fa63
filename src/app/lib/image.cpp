#include "app/lib/image.h"

#include <stdexcept>

#include "lib/collections/data_manager.h"
#include "lib/graphics/paint.h"
#include "platform/drawing/load_ahead.h"
#include "platform/drawing/picture_variant.h"

namespace app::image {

using platform::Folder;
using platform::Json;
using platform::Point;
using platform::Ref;
using platform::Texture;

namespace {

using SizeTable = std::unordered_map<std::string, Point>;

SizeTable readSizeTable() {
    SizeTable table;
    Json rows = lib::Data::loadJson("assets/image_info.json", Folder::resource).value_or(Json::object());
    for (const auto& [path, row] : rows.items()) table[path] = {row.value("width", 0.0), row.value("height", 0.0)};
    return table;
}

const SizeTable& sizeTable() {
    static const SizeTable table = readSizeTable();
    return table;
}

// The same path may stand for another file in another folder.
using TextureKey = std::pair<std::string, Folder>;
std::map<TextureKey, Ref<Texture>> textures;
std::map<std::string, std::shared_ptr<const Sheet>> sheets, sheetOptions;

std::shared_ptr<const Sheet> readSheet(const std::string& path) {
    std::string description = path.substr(0, path.rfind('.')) + ".json";
    std::optional<Json> file = lib::Data::loadJson(description, Folder::resource);
    if (!file || !file->contains("sheet")) return nullptr;
    auto sheet = std::make_shared<Sheet>();
    const Json& options = (*file)["sheet"];
    const bool isSized = options.value("sheetContentWidth", 0.0) > 0 && options.value("sheetContentHeight", 0.0) > 0;
    sheet->texture = Texture::load(isSized ? platform::fittingPicture(path, Folder::resource) : path);
    if (!sheet->texture) return nullptr;
    sheet->frames = framesOf(options);
    for (std::size_t i = 0; i < sheet->frames.size(); ++i) {
        sheet->frameNames.push_back(options["frames"][i].value("name", ""));
        if (!sheet->frameNames.back().empty()) sheet->frameIndex[sheet->frameNames.back()] = i;
    }
    return sheet;
}

struct Animation {
    std::shared_ptr<const Sheet> sheet;  // nullptr when anything is missing
    std::vector<platform::Sprite::Sequence> sequences;
};

Animation readAnimation(const std::string& path) {
    std::optional<Json> animation = lib::Data::loadJson(path + ".json", Folder::resource);
    const std::size_t folder = path.rfind("animations/");
    if (!animation || !animation->is_object() || folder == std::string::npos) return {};
    Animation made{getSheet(path.substr(0, folder) + animation->value("sheet", "") + ".png"), {}};
    for (const Json& row : animation->value("sequence", Json::array())) made.sequences.push_back(sequenceOf(row));
    return made;
}

}  // namespace

std::optional<Point> getImageInfo(const std::string& path) {
    auto row = sizeTable().find(path);
    if (row == sizeTable().end()) return {};
    return row->second;
}

Ref<platform::Rect> newImageRect(const std::string& path) {
    std::optional<Point> size = getImageInfo(path);
    if (!size) throw std::runtime_error("cannot find [" + path + "] in image info data");
    return lib::newPicture(path, size->x, size->y);
}

Ref<platform::Rect> clone(const platform::Rect& picture) {
    auto made = platform::make<platform::Rect>(picture.width(), picture.height());
    lib::copyLook(picture, *made);
    return made;
}

Ref<Texture> loadRepeatTexture(const std::string& path, Folder folder) {
    Ref<Texture>& kept = textures[{path, folder}];
    if (!kept) kept = Texture::load(path, folder, platform::Wrap::repeat);
    return kept;
}

std::optional<Tiling> repeatFill(platform::Shape* surface, const std::string& path, Folder folder) {
    std::optional<Point> size = getImageInfo(path);
    Ref<Texture> texture = size ? loadRepeatTexture(path, folder) : nullptr;
    if (!texture) return {};
    platform::Fill& fill = surface->fill();
    bool isFilled = fill.texture() == texture.get() && fill.effect() && fill.effect()->definition().name == "tiling";
    if (!isFilled) {
        fill.setTexture(texture);
        if (platform::Effect* effect = fill.setEffect("tiling")) {
            effect->set("tilingX", surface->width() / size->x);
            effect->set("tilingY", surface->height() / size->y);
        }
    }
    Tiling tiling{surface->width() / size->x, surface->height() / size->y, 3, *size, ""};
    if (const platform::Effect* effect = fill.effect()) {
        tiling.x = effect->get("tilingX");
        tiling.y = effect->get("tilingY");
    }
    return tiling;
}

std::optional<Tiling> repeatFillShape(platform::Shape* surface, const std::string& effect, const std::string& path,
                                      Folder folder) {
    std::optional<Point> size = getImageInfo(path);
    Ref<Texture> texture = size ? loadRepeatTexture(path, folder) : nullptr;
    if (!texture) return {};
    Point drawn{surface->width() * std::abs(surface->xScale()), surface->height() * std::abs(surface->yScale())};
    // A body that stands on its head shows its material on its head.
    Point repeats{drawn.x / size->x, std::copysign(drawn.y / size->y, surface->yScale())};
    surface->fill().setTexture(texture);
    if (platform::Effect* shape = surface->fill().setEffect(effect)) setShapeSize(*shape, drawn, repeats);
    return Tiling{repeats.x, repeats.y, 3, *size, effect};
}

void setShapeSize(platform::Effect& effect, Point size, Point repeats) {
    const std::vector<platform::EffectParameter>& known = effect.definition().parameters;
    auto has = [&](const char* name) {
        return std::any_of(known.begin(), known.end(), [name](const auto& each) { return each.name == name; });
    };
    if (has("wh_tiling")) return effect.set("wh_tiling", {size.x, size.y, repeats.x, repeats.y});
    if (has("width")) {  // plain frames and bars
        effect.set("width", size.x);
        return effect.set("height", size.y);
    }
    effect.set("wh", {size.x, size.y});
    effect.set("tiling", {repeats.x, repeats.y});
}

const platform::Frame* Sheet::frame(const std::string& name) const {
    auto index = frameIndex.find(name);
    return index == frameIndex.end() ? nullptr : &frames[index->second];
}

std::shared_ptr<const Sheet> getSheet(const std::string& path) {
    std::shared_ptr<const Sheet>& kept = sheets[path];
    if (!kept) kept = readSheet(path);
    return kept;
}

void addSheet(const std::string& path, std::shared_ptr<const Sheet> sheet) { sheets[path] = std::move(sheet); }

void addSheetOptions(const std::string& key, std::shared_ptr<const Sheet> options) {
    sheetOptions[key] = std::move(options);
}

std::shared_ptr<const Sheet> getSheetOptions(const std::string& key) {
    auto known = sheetOptions.find(key);
    return known == sheetOptions.end() ? nullptr : known->second;
}

std::optional<std::size_t> getFrameIndex(const std::string& key, const std::string& frame) {
    std::shared_ptr<const Sheet> options = getSheetOptions(key);
    if (!options || !options->frameIndex.contains(frame)) return {};
    return options->frameIndex.at(frame);
}

Ref<platform::Rect> createSingleImageFromSheet(const std::string& name, const std::string& sheetPath) {
    std::shared_ptr<const Sheet> sheet = getSheet(sheetPath);
    const platform::Frame* frame = sheet ? sheet->frame(name) : nullptr;
    if (!frame) throw std::runtime_error("no picture " + name + " in " + sheetPath);
    Ref<platform::Rect> picture = platform::make<platform::Rect>(frame->width, frame->height);
    picture->fill().setFrame(sheet->texture, *frame);
    picture->name = name;
    return picture;
}

Ref<platform::Sprite> newSprite(const std::string& path) {
    const Animation animation = readAnimation(path);
    if (!animation.sheet) return nullptr;
    return platform::make<platform::Sprite>(animation.sheet->texture, animation.sheet->frames, animation.sequences);
}

std::optional<SheetInfo> getSheetInfo(const std::string& path) {
    const Animation animation = readAnimation(path);
    if (!animation.sheet || animation.sequences.empty() || animation.sequences.front().frames.empty()) return {};
    const int number = animation.sequences.front().frames.front();  // from 1
    if (number < 1 || number > static_cast<int>(animation.sheet->frames.size())) return {};
    return SheetInfo{animation.sheet, static_cast<std::size_t>(number - 1)};
}

Ref<platform::Rect> newImageOrSprite(const std::string& path) {
    if (path.find("animations/") != std::string::npos) return newSprite(path);
    return newImageRect(path);
}

std::vector<platform::Frame> framesOf(const Json& sheet) {
    double across = sheet.value("sheetContentWidth", 0.0), down = sheet.value("sheetContentHeight", 0.0);
    std::vector<platform::Frame> frames;
    for (const Json& frame : sheet.value("frames", Json::array()))
        frames.push_back({frame.value("x", 0.0), frame.value("y", 0.0), frame.value("width", 0.0),
                          frame.value("height", 0.0), across, down});
    return frames;
}

platform::Sprite::Sequence sequenceOf(const Json& record) {
    return {record.value("name", ""), record.value("frames", std::vector<int>()), record.value("time", 1000.0),
            record.value("loopCount", 0), nullptr};
}

void clearCachedTexture() {
    textures.clear();
    clearSheets();
}

void clearSheets() {
    sheets.clear();
    sheetOptions.clear();
}

void clearTexturesByCondition(const std::function<bool(const std::string&)>& condition) {
    std::erase_if(textures, [&](const auto& entry) { return condition(entry.first.first); });
}

void cacheTexture(const std::string& name, Ref<Texture> texture) { textures[{name, Folder::resource}] = std::move(texture); }

Ref<Texture> getCachedTexture(const std::string& name) {
    auto kept = textures.find({name, Folder::resource});
    return kept == textures.end() ? nullptr : kept->second;
}

void preLoadTextures(const std::vector<std::string>& paths) {
    std::vector<std::string> missing;
    for (const std::string& path : paths)
        if (!getCachedTexture(path)) missing.push_back(path);
    platform::loadAhead(missing);
    for (const std::string& path : missing) loadRepeatTexture(path);
}

void clearPreload(const std::vector<std::string>& paths) {
    for (const std::string& path : paths) textures.erase({path, Folder::resource});
}

}  // namespace app::image
