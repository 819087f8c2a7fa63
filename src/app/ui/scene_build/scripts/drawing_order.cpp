#include "app/ui/scene_build/scripts/drawing_order.h"

#include "app/ui/scene_build/scripts/base.h"

namespace app::parts {

void keepDrawingOrder(platform::Group& parts) {
    std::vector<platform::DisplayObject*> order;
    for (int i = 0; i < parts.numChildren(); ++i) order.push_back(parts.child(i));
    const auto liesAtBottom = [](platform::DisplayObject* child) {
        auto* part = dynamic_cast<Base*>(child);
        return part && part->traits().liesAtBottom();
    };
    std::stable_partition(order.begin(), order.end(), liesAtBottom);
    for (int i = 0; i < static_cast<int>(order.size()); ++i) {
        if (parts.child(i) != order[i]) parts.insert(i, order[i]);
        if (auto* part = dynamic_cast<Base*>(order[i])) part->setOrder(i + 1);
    }
}

}  // namespace app::parts
