#include "app/ui/scene_build/records/marble_view.h"

#include "app/lib/image.h"
#include "app/ui/scene_build/records/materials.h"

namespace app {

platform::Ref<platform::Rect> newMarbleView(const PartRecord& row, double size) {
    auto info = row.params.sheetInfo();
    auto sheet = info ? image::getSheet(info->file) : nullptr;
    if (!sheet) return nullptr;
    bool isNumbered = info->frame >= 1 && info->frame <= static_cast<int>(sheet->frames.size());
    const platform::Frame* frame = isNumbered ? &sheet->frames[info->frame - 1] : sheet->frame(info->fName);
    if (!frame) return nullptr;

    auto view = platform::make<platform::Rect>(size, size);
    view->fill().setFrame(sheet->texture, *frame);
    platform::Effect* effect = view->fill().setEffect("sd_circle_sheet");
    if (!effect) return view;
    image::setShapeSize(*effect, {size, size}, {1, 1});
    effect->set("tiling", {frame->x / frame->sheetWidth, frame->y / frame->sheetHeight,
                           frame->width / frame->sheetWidth, frame->height / frame->sheetHeight});
    outlineMarble(*view);
    return view;
}

void outlineMarble(platform::Shape& view) {
    platform::Effect* effect = view.fill().effect();
    const MaterialPreset* ring = matsDictionary("marble0");
    if (!effect || !ring) return;
    if (auto color = ring->params.outlineColor()) effect->set("outlineColor", {color->r, color->g, color->b, color->a});
    if (auto width = ring->params.outlineWidth()) effect->set("outlineWidth", {width->width, width->ratio});
}

}  // namespace app
