#include "app/ui/scene_build/pickers/color_panel.h"

#include "app/lib/image.h"
#include "lib/graphics/display_ext.h"
#include "platform/input/touch.h"

namespace app {

using platform::Point;
using platform::Ref;
using platform::TouchEvent;
using platform::TouchPhase;

namespace {

constexpr double cardStep = 137;
constexpr double outlineWidth = 4, cornerRadius = 24;
const platform::Color panelInk = platform::Color::fromHex("#25315f");
constexpr double tickShift = -10;  // its picture has a shadow

}  // namespace

ColorPanel::ColorPanel(const std::vector<Catalogue::ColorCard>& cardRecords, const Pictures& pictures) {
    addBase(pictures.baseFile, cardRecords.size() * cardStep + 40);
    lib::addSheetBlocker(paper);  // it lies over parts and over cells of the strip
    const platform::Bounds box = localBounds();
    Point slot{box.xMin + 20, box.yMin + 28};
    for (const Catalogue::ColorCard& record : cardRecords) {
        addCard(record, pictures.cellFile, slot);
        slot.y += cardStep;
    }
    current = cards.size();
    mark1 = image::newImageRect(pictures.selectedWhiteFile);
    mark2 = image::newImageRect(pictures.selectedBlackFile);
    for (const auto& tick : {mark1, mark2}) {
        tick->setVisible(false);
        insert(tick);
    }
    for (std::size_t i = 0; i < cards.size(); ++i)
        if (cards[i].colorInfo->isCurrent) choose(i);
    lib::centeringDisplayGroup(this);
}

// Stretched when it is too low; of one that is too high, the upper part is shown.
void ColorPanel::addBase(const std::string& file, double height) {
    paper = image::newImageRect(file);
    if (paper->height() <= height) {
        paper->setHeight(height);
        return insert(paper);
    }
    auto window = add<platform::Container>(paper->width(), height);
    paper->setY((paper->height() - height) / 2);
    window->insert(paper);
}

void ColorPanel::addCard(const Catalogue::ColorCard& record, const std::string& file, Point at) {
    Ref<platform::Rect> card = image::newImageRect(file);
    const PartParams& look = record.content->params;
    card->name = "material " + record.content->materialName;
    card->setPosition(at.x + card->width() / 2, at.y + cardStep / 2);
    auto tiling = image::repeatFillShape(card, "rect_fill_stroke", look.textureOrDefault());
    if (platform::Effect* effect = card->fill().effect(); effect && tiling) {
        effect->set("tiling", {tiling->x * record.tiling.x, tiling->y * record.tiling.y});
        effect->set("outlineWidth", {outlineWidth, 2 * cornerRadius});
        platform::Color outline = look.outlineColor().value_or(panelInk);
        // Materials that are their own outline need one on paper.
        if (outline.a <= 0.01) outline = panelInk;
        effect->set("outlineColor", {outline.r, outline.g, outline.b, outline.a});
    }
    if (look.color()) card->setFillColor(*look.color());
    card->listen<TouchEvent>(this, [this, index = cards.size()](TouchEvent& event) {
        if (event.phase != TouchPhase::began) return false;
        choose(index);
        Selected selected{cards[index].colorInfo};
        dispatch(selected);
        return true;
    });
    insert(card);
    cards.push_back({card, record.content});
}

void ColorPanel::choose(std::size_t index) {
    current = index;
    const Card& card = cards[index];
    mark1->setVisible(!card.colorInfo->isSelectedBlack);
    mark2->setVisible(card.colorInfo->isSelectedBlack);
    for (const auto& tick : {mark1, mark2}) tick->setPosition(card.image->x() + tickShift, card.image->y());
}

void ColorPanel::setCurrent(const MaterialPreset& colorInfo) {
    for (std::size_t i = 0; i < cards.size(); ++i)
        if (cards[i].colorInfo->materialName == colorInfo.materialName) return choose(i);
    if (current == cards.size() && !cards.empty()) choose(0);
}

const MaterialPreset* ColorPanel::getCurrent() const {
    return current < cards.size() ? cards[current].colorInfo : nullptr;
}

}  // namespace app
