#include "app/lib/skel_helper/spare/skel_nodes.h"

namespace app {

platform::Ref<SkelStrokableObject> SkelStrokableObject::create(const std::string& nameOrJsonPath,
                                                               const Options& options) {
    auto node = platform::make<SkelStrokableObject>();
    node->load(nameOrJsonPath, options);
    const platform::Bounds& size = node->getSkelGroup()->localBounds();
    node->frame = node->add<platform::Rect>(size.width(), size.height());
    node->frame->setFillColor({1, 1, 1, 0});
    return node;
}

void SkelStrokableObject::translate(double dx, double dy) {
    if (!isCentred) SkelAnimation::translate(dx, dy);
    else Group::translate(dx, dy);
    isCentred = true;
}

}  // namespace app
