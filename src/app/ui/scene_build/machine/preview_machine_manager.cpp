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

void PlayerMachineManager::initialize() {
    createTracerTexture();
    createCamera();
    createScoreboard();
}

void PlayerMachineManager::showSkin(bool, bool allOpaque, double alpha) {
    for (parts::Base* part : list()) {
        const parts::PartTraits& traits = part->traits();
        if (traits.isSkin) part->setVisible(true);
        if (traits.isSkin || traits.isSkinPin || allOpaque) part->setAlpha(1);
        else if (!traits.isObject && !part->isRealisticMaterial()) part->setAlpha(alpha);
    }
}

void PlayerMachineManager::hideSkin(bool, double alpha) {
    for (parts::Base* part : list())
        part->setAlpha(part->traits().isSkin || part->traits().isSkinPin ? alpha : 1);
}

}  // namespace app
