#include "app/ui/scene_build/machine/preview_machine_manager.h"

#include "app/ui/scene_build/scripts/base.h"

namespace app {

parts::Base* PreviewMachineManager::makePart(const PartRecord& record) {
    auto part = parts::createPart(record, {.noDetector = true, .noOutline = true});
    if (!part) return nullptr;
    group()->insert(part);
    add(part);
    if (record.transform) part->fromData(record);
    part->markByHand(record.isFixed);
    part->setAlpha(1);  // the mark is not seen here
    return part;
}

}  // namespace app
