#include "scripts/mini_games/base.h"

#include "scripts/helper.h"

namespace scripts {

using platform::Ref;

MiniGameBase::MiniGameBase(Level* loader, LevelContext& context)
    : view(context.host().ui().miniGameGroup->add<platform::Group>()), ctx(&context) {
    id = loader;
}

void MiniGameBase::pause() {
    timerMgr.pauseAll();
    transMgr.pauseAll();
}

void MiniGameBase::resume() {
    timerMgr.resumeAll();
    transMgr.resumeAll();
}

void MiniGameBase::clear(const std::vector<std::string>& names) {
    timerMgr.cancelAll();
    for (const std::string& name : names) setVariable(*ctx, name, {});
}

void MiniGameBase::playerTrigger(LevelObject* object, Trigger trigger) {
    if (object) ctx->customSignal().emit(*object, trigger);
}

void MiniGameBase::setCarControllable(bool value) {
    if (RootGame* game = ctx->host().game()) game->setCarControllable(value);
}

void MiniGameBase::removeSelf() {
    if (std::exchange(isRemoved, true)) return;
    Ref<MiniGameBase> kept(this);
    onRemove();
    sigClearAll();
    timerMgr.cancelAll();
    transMgr.cancelAll();
    view->removeSelf();
}

LevelObject* gameObject(const MiniGameParts& parts, const std::string& extId) {
    for (const Ref<LevelObject>& each : parts.objects)
        if (attribute(*each, "ext_id").isText(extId)) return each;
    return nullptr;
}

}  // namespace scripts
