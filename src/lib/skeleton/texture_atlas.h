#pragma once

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "lib/skeleton/attachment_loader.h"
#include "lib/skeleton/skeleton_ext.h"
#include "platform/files/folder.h"

namespace lib::skeleton {

// One picture on a page. Sizes are those of the upright picture; a rotated one lies on its left side there.
struct AtlasRegion {
    std::string name;
    bool rotate = false;
    platform::Point xy, size;
    std::optional<std::array<double, 4>> splits, pad;
    platform::Point orig, offset;  // before empty edges were cut off, and what went at the left and at the bottom
    int index = -1;
};

struct AtlasPage {
    std::string name;  // of the image file
    std::optional<platform::Point> size;
    std::string format;
    std::array<std::string, 2> filter;
    std::string wrap;
    std::vector<AtlasRegion> regions;
};

// The pictures of a skeleton, packed into few files, as the tools of the animation editor do it.
class TextureAtlas : public std::enable_shared_from_this<TextureAtlas> {
public:
    // The pages lie beside the file, which is "NAME.atlas", unless the caller knows better. Throws a SkeletonError when
    // one is missing or broken.
    using PageFile = std::function<std::string(const std::string& name)>;
    static std::shared_ptr<const TextureAtlas> load(const std::string& file, const std::string& folder = "/",
                                                    PageFile pageFile = nullptr);
    static std::vector<AtlasPage> parse(const std::string& text);

    const std::vector<AtlasPage>& pages() const { return pageList; }
    const TextureRegionExt* find(const std::string& name) const;  // nullptr when it has none of that name

    // For skeletons that were read without it: their images and meshes are found here by the attachment's name.
    // Nothing is to be seen of one that is not here.
    void setupImageFunctions(SkeletonExt& skeleton) const;
    platform::Ref<platform::Mesh> createImage(const RegionAttachment& attachment) const;
    platform::Ref<platform::Mesh> createMesh(const Attachment& attachment, SkeletonExt::MeshParams params) const;

private:
    std::vector<AtlasPage> pageList;
    std::vector<platform::Ref<platform::Texture>> textures;  // of the pages: held, so that they are read once
    std::map<std::string, TextureRegionExt> index;
};

// Gives each region and mesh its piece of the atlas, for skeletons that are drawn as meshes.
class AtlasAttachmentLoader : public AttachmentLoader {
public:
    explicit AtlasAttachmentLoader(std::shared_ptr<const TextureAtlas> atlas) : atlas(std::move(atlas)) {}

    std::shared_ptr<RegionAttachment> newRegionAttachment(const std::string& name, const std::string& path) override;
    std::shared_ptr<MeshAttachment> newMeshAttachment(const std::string& name, const std::string& path) override;

private:
    TextureRegionExt regionOf(const std::string& path) const;
    std::shared_ptr<const TextureAtlas> atlas;
};

}  // namespace lib::skeleton
