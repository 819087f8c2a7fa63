#include "lib/skeleton/attachment_loader.h"

namespace lib::skeleton {

std::shared_ptr<RegionAttachment> AttachmentLoader::newRegionAttachment(const std::string& name, const std::string&) {
    return std::make_shared<RegionAttachment>(name);
}

std::shared_ptr<MeshAttachment> AttachmentLoader::newMeshAttachment(const std::string& name, const std::string&) {
    return std::make_shared<MeshAttachment>(name);
}

std::shared_ptr<BoundingBoxAttachment> AttachmentLoader::newBoundingBoxAttachment(const std::string& name) {
    return std::make_shared<BoundingBoxAttachment>(name);
}

std::shared_ptr<PathAttachment> AttachmentLoader::newPathAttachment(const std::string& name) {
    return std::make_shared<PathAttachment>(name);
}

std::shared_ptr<PointAttachment> AttachmentLoader::newPointAttachment(const std::string& name) {
    return std::make_shared<PointAttachment>(name);
}

std::shared_ptr<ClippingAttachment> AttachmentLoader::newClippingAttachment(const std::string& name) {
    return std::make_shared<ClippingAttachment>(name);
}

std::shared_ptr<RegionAttachment> AttachmentLoaderExt::newRegionAttachment(const std::string& name,
                                                                           const std::string& path) {
    auto attachment = std::make_shared<RegionAttachment>(name);
    attachment->region = {path, imageLoader(path), false};
    return attachment;
}

std::shared_ptr<MeshAttachment> AttachmentLoaderExt::newMeshAttachment(const std::string& name,
                                                                       const std::string& path) {
    auto attachment = std::make_shared<MeshAttachment>(name);
    attachment->region = {path, imageLoader(path), true};
    return attachment;
}

}  // namespace lib::skeleton
