#include "lib/ui/views/pager_slide_view_cell.h"

namespace lib {

void PagerSlideViewCell::clearDisplayObject() {
    if (platform::Ref<platform::DisplayObject> shown = std::move(displayObject)) shown->removeSelf();
}

}  // namespace lib
