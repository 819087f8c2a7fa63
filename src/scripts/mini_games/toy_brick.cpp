#include "scripts/mini_games/toy_brick.h"

#include "scripts/helper.h"
#include "scripts/mini_games/tools/brick_picker.h"

namespace scripts {

using platform::make;
using platform::Ref;

void ToyBrick::usePicker(Ref<PieceStrip> picker) {
    pickerView = std::move(picker);
    view->insert(pickerView);
}

void ToyBrick::init(const MiniGameParts& parts) {
    if (!parts.objects.empty()) usePicker(make<BrickPicker>(*this, shuffled(parts.objects)));
}

void ToyBrick::show() {
    if (pickerView) pickerView->slideIn(zoom());
}

void ToyBrick::hide() {
    if (pickerView) pickerView->slideOut();
}

void ToyBrick::playerTrigger(LevelObject*, Trigger) { MiniGameBase::playerTrigger(gameEndObject); }

void MatchRoad::init(const MiniGameParts& parts) {
    if (parts.objects.empty()) return;
    first = parts.objects.front();
    initWidth = first->view->contentWidth();
    usePicker(make<RoadPicker>(*this, shuffled(parts.objects)));
}

double MatchRoad::zoom() const { return initWidth > 0 ? first->view->contentWidth() / initWidth : 1; }

}  // namespace scripts
