#pragma once

#include <functional>
#include <memory>
#include <string>

#include "lib/skeleton/attachment.h"

namespace lib::skeleton {

// Makes the attachments for the reader. An answer of nullptr leaves the attachment out of its skin.
class AttachmentLoader {
public:
    virtual ~AttachmentLoader() = default;
    virtual std::shared_ptr<RegionAttachment> newRegionAttachment(const std::string& name, const std::string& path);
    virtual std::shared_ptr<MeshAttachment> newMeshAttachment(const std::string& name, const std::string& path);
    virtual std::shared_ptr<BoundingBoxAttachment> newBoundingBoxAttachment(const std::string& name);
    virtual std::shared_ptr<PathAttachment> newPathAttachment(const std::string& name);
    virtual std::shared_ptr<PointAttachment> newPointAttachment(const std::string& name);
    virtual std::shared_ptr<ClippingAttachment> newClippingAttachment(const std::string& name);
};

// Gives each region and mesh the image file that a callback names for its path.
class AttachmentLoaderExt : public AttachmentLoader {
public:
    using ImageLoader = std::function<std::string(const std::string& path)>;
    explicit AttachmentLoaderExt(ImageLoader imageLoader) : imageLoader(std::move(imageLoader)) {}

    std::shared_ptr<RegionAttachment> newRegionAttachment(const std::string& name, const std::string& path) override;
    std::shared_ptr<MeshAttachment> newMeshAttachment(const std::string& name, const std::string& path) override;

private:
    ImageLoader imageLoader;
};

}  // namespace lib::skeleton
