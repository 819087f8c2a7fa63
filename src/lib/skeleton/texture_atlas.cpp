#include "lib/skeleton/texture_atlas.h"

#include <charconv>
#include <sstream>

#include "lib/skeleton/skeleton_error.h"
#include "platform/files/files.h"

namespace lib::skeleton {

namespace {

// The lines of an atlas. Those of a property are known by their place, not by their name: "size: 64, 32".
class Lines {
public:
    explicit Lines(const std::string& text) {
        std::istringstream stream(text);
        for (std::string line; std::getline(stream, line);) {
            if (line.ends_with('\r')) line.pop_back();
            lines.push_back(line);
        }
    }
    bool isAtEnd() const { return at >= lines.size(); }
    std::string next() {
        if (isAtEnd()) throw SkeletonError("The atlas ends too early");
        return lines[at++];
    }
    std::string value() {
        const std::string line = next();
        const std::size_t colon = line.find(':');
        return colon == std::string::npos ? line : line.substr(std::min(line.size(), colon + 2));
    }
    // Nothing, and the line is kept, when it has another number of numbers.
    template <std::size_t count>
    std::optional<std::array<double, count>> maybeNumbers() {
        if (isAtEnd()) return {};
        const std::size_t before = at;
        const std::string text = value();
        std::array<double, count> numbers{};
        const char* place = text.data();
        const char* const end = text.data() + text.size();
        for (std::size_t i = 0; i < count; ++i) {
            const auto [rest, error] = std::from_chars(place, end, numbers[i]);
            place = rest;
            while (place < end && (*place == ',' || *place == ' ')) ++place;
            if (error != std::errc()) at = before;
        }
        if (place != end) at = before;
        if (at == before) return {};
        return numbers;
    }
    platform::Point point() {
        const auto pair = maybeNumbers<2>();
        if (!pair) throw SkeletonError("Not two numbers in the atlas: " + next());
        return {(*pair)[0], (*pair)[1]};
    }

private:
    std::vector<std::string> lines;
    std::size_t at = 0;
};

AtlasPage readPage(std::string name, Lines& lines) {
    AtlasPage page;
    page.name = std::move(name);
    if (const auto size = lines.maybeNumbers<2>()) page.size = platform::Point{(*size)[0], (*size)[1]};
    page.format = lines.value();
    const std::string filter = lines.value();
    const std::size_t comma = std::min(filter.rfind(','), filter.size());
    page.filter = {filter.substr(0, comma), filter.substr(std::min(filter.size(), comma + 1))};
    page.wrap = lines.value();
    return page;
}

AtlasRegion readRegion(std::string name, Lines& lines) {
    AtlasRegion region;
    region.name = std::move(name);
    region.rotate = lines.value() == "true";
    region.xy = lines.point();
    region.size = lines.point();
    region.splits = lines.maybeNumbers<4>();
    if (region.splits) region.pad = lines.maybeNumbers<4>();
    region.orig = lines.point();
    region.offset = lines.point();
    const auto index = lines.maybeNumbers<1>();
    if (!index) throw SkeletonError("The atlas ends too early");
    region.index = static_cast<int>((*index)[0]);
    return region;
}

TextureRegionExt placeOf(const AtlasRegion& region, const std::string& texture, platform::Point page) {
    TextureRegionExt place{region.name, texture};
    const platform::Point whole = region.orig.x > 0 && region.orig.y > 0 ? region.orig : region.size;
    const double left = region.offset.x, top = whole.y - region.offset.y - region.size.y;
    place.part = {left / whole.x, top / whole.y, (left + region.size.x) / whole.x, (top + region.size.y) / whole.y};
    // In pixels of the page first. The upper edge of a rotated picture runs upwards there.
    platform::Point corner = region.xy - platform::Point{left, top}, right{whole.x, 0}, down{0, whole.y};
    if (region.rotate) {
        corner = region.xy + platform::Point{-top, region.size.x + left};
        right = {0, -whole.x};
        down = {whole.y, 0};
    }
    const auto inPage = [page](platform::Point p) { return platform::Point{p.x / page.x, p.y / page.y}; };
    place.at = inPage(corner);
    place.right = inPage(right);
    place.down = inPage(down);
    return place;
}

}  // namespace

std::vector<AtlasPage> TextureAtlas::parse(const std::string& text) {
    std::vector<AtlasPage> pages;
    Lines lines(text);
    for (bool opensPage = true; !lines.isAtEnd();) {
        std::string name = lines.next();
        if (name.empty()) {
            opensPage = true;
            continue;
        }
        if (opensPage)
            pages.push_back(readPage(std::move(name), lines));
        else
            pages.back().regions.push_back(readRegion(std::move(name), lines));
        opensPage = false;
    }
    return pages;
}

std::shared_ptr<const TextureAtlas> TextureAtlas::load(const std::string& file, const std::string& folder,
                                                       PageFile pageFile) {
    // Both "a/b" and "a/b/" name the folder; a path never begins with a "/".
    std::string place = folder.ends_with('/') ? folder : folder + "/";
    if (place.starts_with('/')) place.erase(0, 1);
    if (!pageFile) pageFile = [&](const std::string& name) { return place + name; };
    const auto text = platform::files::read(place + file, platform::Folder::resource);
    if (!text) throw SkeletonError("Error: " + file + " doesn't exist!");
    auto atlas = std::make_shared<TextureAtlas>();
    atlas->pageList = parse(*text);
    for (const AtlasPage& page : atlas->pageList) {
        const std::string image = pageFile(page.name);
        const auto& texture = atlas->textures.emplace_back(platform::Texture::load(image));
        if (!texture) throw SkeletonError("The atlas page " + page.name + " is missing or broken");
        const platform::Point own{static_cast<double>(texture->pixelWidth()), static_cast<double>(texture->pixelHeight())};
        for (const AtlasRegion& region : page.regions)
            atlas->index[region.name] = placeOf(region, image, page.size.value_or(own));
    }
    return atlas;
}

const TextureRegionExt* TextureAtlas::find(const std::string& name) const {
    const auto found = index.find(name);
    return found == index.end() ? nullptr : &found->second;
}

void TextureAtlas::setupImageFunctions(SkeletonExt& skeleton) const {
    skeleton.createImage = [atlas = shared_from_this()](const RegionAttachment& region) {
        return atlas->createImage(region);
    };
    skeleton.createMesh = [atlas = shared_from_this()](const Attachment& mesh, SkeletonExt::MeshParams params) {
        return atlas->createMesh(mesh, std::move(params));
    };
}

platform::Ref<platform::Mesh> TextureAtlas::createImage(const RegionAttachment& attachment) const {
    const TextureRegionExt* region = find(attachment.name);
    if (!region) return nullptr;
    SkeletonExt::MeshParams params{.indices = {0, 1, 2, 2, 3, 0}};
    for (const platform::Point corner : region->corners())
        params.vertices.push_back({.x = static_cast<float>((corner.x - 0.5) * attachment.width),
                                   .y = static_cast<float>((corner.y - 0.5) * attachment.height),
                                   .u = static_cast<float>(corner.x),
                                   .v = static_cast<float>(corner.y)});
    return createMesh(attachment, std::move(params));
}

platform::Ref<platform::Mesh> TextureAtlas::createMesh(const Attachment& attachment,
                                                       SkeletonExt::MeshParams params) const {
    const TextureRegionExt* region = find(attachment.name);
    if (!region) return nullptr;
    for (platform::Mesh::Vertex& vertex : params.vertices) {
        const platform::Point place = region->apply(vertex.u, vertex.v);
        vertex.u = static_cast<float>(place.x);
        vertex.v = static_cast<float>(place.y);
    }
    auto mesh = platform::make<platform::Mesh>(std::move(params.vertices), std::move(params.indices));
    mesh->fill().setTexture(platform::Texture::load(region->texture));
    mesh->name = attachment.name;
    return mesh;
}

TextureRegionExt AtlasAttachmentLoader::regionOf(const std::string& path) const {
    const TextureRegionExt* region = atlas->find(path);
    if (!region) throw SkeletonError("Region not found in the atlas: " + path);
    return *region;
}

std::shared_ptr<RegionAttachment> AtlasAttachmentLoader::newRegionAttachment(const std::string& name,
                                                                             const std::string& path) {
    auto attachment = std::make_shared<RegionAttachment>(name);
    attachment->region = regionOf(path);
    return attachment;
}

std::shared_ptr<MeshAttachment> AtlasAttachmentLoader::newMeshAttachment(const std::string& name,
                                                                         const std::string& path) {
    auto attachment = std::make_shared<MeshAttachment>(name);
    attachment->region = regionOf(path);
    attachment->region.isMeshRegion = true;
    return attachment;
}

}  // namespace lib::skeleton
