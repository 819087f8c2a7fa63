#include "app/ui/scene_build/tools/spare/normal_tool.h"

#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/scene_build/tools/tool_shapes.h"

namespace app {

void NormalTool::setTarget(parts::Base* part) {
    constexpr double margin = 64, least = 200;
    PinTool::setTarget(part);
    const platform::Bounds& seen = part->contentBounds();
    const double width = std::max(seen.width() + margin, least), height = std::max(seen.height() + margin, least);
    tool_shapes::resize(view, {}, width, height);
    tool_shapes::resize(dragRange, {}, width, height);
}

}  // namespace app
