/*
 * Shows the materials as a column of cards and keeps one index, current, which the offset card,
 * the tick and the event follow. The constructor settles the column's size and the first choice;
 * initialize() then builds the cards and places the tick, so it has to run before a choice can be
 * made. A tap leads to choose(), which moves two cards and sends SetMaterial to the listeners. The
 * materials are held by reference and written to, so the caller's list must outlive the picker.
 */
#include "app/ui/scene_build/cutting/material_picker.h"

#include "app/lib/image.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/assets.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/transition_manager.h"
#include "lib/ui/component/tap.h"

namespace app {

using platform::Field;
using platform::Point;
using platform::Ref;
namespace screen = lib::screen;

namespace {

constexpr double stepOut = 12;  // of the chosen card

std::string cardFile() { return lib::image("/scene/work_bench/cut_page/thumbnail_bg.png"); }

lib::PickerView::Params columnParams() {
    lib::PickerView::Params params;
    params.scrollDisabled = true;
    return params;
}

}  // namespace

Point MaterialPicker::cardSize() { return image::getImageInfo(cardFile()).value_or(Point{184, 184}); }

MaterialPicker::MaterialPicker(lib::TransitionManager& transMgr, std::vector<CutMaterial>& materials)
    : MaterialPicker(transMgr, materials, columnParams()) {}

MaterialPicker::MaterialPicker(lib::TransitionManager& transMgr, std::vector<CutMaterial>& materials,
                               const Params& given)
    : PickerView(given), transMgr(transMgr), materials(materials) {
    params.direction = lib::Axis::vertical;
    // Leaves room for the step on both sides: a card 184 wide gives a column of 208.
    params.width = cardSize().x + 2 * stepOut;
    params.height = screen::RH + 8;
    if (materials.empty()) throw std::invalid_argument("there is nothing to cut");
    // With flags at 1 and 3 current ends as 3; with none it stays 0, and that sheet is then marked
    // in the caller's list.
    for (std::size_t i = 0; i < materials.size(); ++i)
        if (materials[i].selected) current = i;
    materials[current].selected = true;
}

void MaterialPicker::initialize() {
    tick = image::newImageRect(lib::image("/scene/work_bench/cut_page/selected.png"));
    build(static_cast<int>(materials.size()));
    // With a card 184 wide this is L + 80, which is 12 less than half a card; the chosen card's
    // own step of 12 makes up for it.
    shownX = screen::L + cardSize().x / 2 - stepOut;
    setPosition(shownX, screen::CY);
    cards[current]->translate(stepOut, 0);
    markCurrent();
}

lib::PickerView::Place MaterialPicker::onCellRender(int index) {
    const std::size_t number = static_cast<std::size_t>(index);
    auto card = platform::make<platform::Group>();
    card->name = "material " + std::to_string(index + 1);
    card->insert(image::newImageRect(cardFile()));
    if (Ref<platform::DisplayObject> sheet = onThumbnail(materials[number])) card->insert(sheet);
    // Centres the card in its slot: at a pitch of 184 the first lies at 92, the second at 276.
    card->setY((index + 0.5) * pitch());
    lib::Component::add<lib::Tap>(card, {.onTapEnded = [this, number](lib::Tap&) { choose(number); }});
    // choose() finds a card by the index of its material, so cells must be rendered once each and
    // in order.
    cards.push_back(card);
    return {card, 0};  // its shadow falls on the next one
}

Ref<platform::DisplayObject> MaterialPicker::onThumbnail(CutMaterial& material) {
    // A copy, so that the change of script does not reach the row that the cut part is made from.
    PartRecord row = material.row;
    row.script = "rect";
    Ref<parts::Base> sheet = parts::createPart(row, {.noDetector = true, .noCentre = true});
    if (!sheet) return nullptr;
    const Point size = sheet->getWH();
    sheet->updateEditView(windowSize / size.x, windowSize / size.y, 0, -windowLift);
    // Written to the shared list, so other users of the material see the colour too. One that is
    // already set is kept.
    if (!material.color && sheet->surface) material.color = sheet->surface->fill().color;
    return sheet;
}

// A column that is lower than the screen stands in its middle.
void MaterialPicker::onRender() {
    platform::Group* column = picker()->handleGroup();
    if (column->height() < screen::RH) column->setY(0);
}

void MaterialPicker::choose(std::size_t index) {
    if (index == current) return;
    cards[current]->translate(-stepOut, 0);
    current = index;
    cards[current]->translate(stepOut, 0);
    markCurrent();
    // The pointer leads into the materials list, so it holds only until that list is resized.
    SetMaterial event{&materials[current]};
    dispatchToAll(event);
}

void MaterialPicker::markCurrent() {
    cards[current]->insert(tick);
    tick->setPosition(0, -windowLift);
    const auto& color = materials[current].selectedColor;
    tick->setFillColor(color.value_or(platform::Color()));
    if (color) tick->setAlpha(0.6);
}

void MaterialPicker::registerEventListener(std::function<void(const CutMaterial&)> listener) {
    // The address of this copy is the listener's key, and the lambda's share in it keeps it alive
    // as long as the lambda is.
    auto kept = std::make_shared<std::function<void(const CutMaterial&)>>(std::move(listener));
    listen<SetMaterial>(kept.get(), [kept](SetMaterial& event) { (*kept)(*event.current); });
}

void MaterialPicker::show(double time, std::function<void()> onShown) {
    isHidden = false;
    if (!lib::objectTransIn(this, {{{Field::x, shownX}}, &transMgr, {.time = time, .onComplete = onShown}}) && onShown)
        onShown();
}

void MaterialPicker::hide(double time, std::function<void()> onHidden) {
    isHidden = true;
    // The width is 208 with a card of 184, so the centre goes 124.8 beyond the edge, more than the
    // half width of 104.
    const double hiddenX = screen::L - 0.6 * params.width;
    if (time <= 0) return setX(hiddenX);
    if (!lib::objectTransOut(this, {{{Field::x, hiddenX}}, &transMgr, {.time = time, .onComplete = onHidden}}) &&
        onHidden)
        onHidden();
}

}  // namespace app
