/*
 * Fills a group with cells, puts it into a scrolling list and tracks the items that fingers drag
 * out or pick up again. build() collects the cells and render() hands them to a new list, wiring
 * the list's callbacks to the virtual methods. Touches on items end up in drag(), which keeps one
 * entry in `held` for an item from began until its finger is gone.
 */
#include "lib/ui/picker_view.h"

#include "platform/input/touch.h"

namespace lib {

using platform::Point;
using platform::Ref;
using platform::TouchEvent;
using platform::TouchPhase;

PickerView::PickerView(Params params) : view(platform::make<platform::Group>()), params(params) {}
PickerView::~PickerView() = default;

void PickerView::build(int numItems) {
    for (int i = 0; i < numItems; ++i) {
        Place place = onCellRender(i);
        if (!place.cell) continue;
        if (place.at < 0) view->insert(place.cell);
        else view->insert(place.at, place.cell);
    }
    render();
}

void PickerView::render() {
    list = platform::make<DragableScrollView>(DragableScrollView::Options{
        .direction = params.direction,
        .width = params.width,
        .height = params.height.value_or(view->height()),
        .padding = params.padding,
        .scrollDisabled = params.scrollDisabled,
        .dragDisabled = params.dragDisabled,
        .doNotUseComponent = params.doNotUseComponent,
    });
    insert(list);
    list->insertContent(view);
    platform::Weak<PickerView> self(this);  // items and list may be held longer than this picker
    list->isLocked = [self](const Cell* cell) { return self && self->isCellLocked(cell); };
    if (params.draggable) {
        list->attachNewItem = [self](Cell* card) { return self ? self->onNewItem(card) : Ref<Item>(); };
        list->onNewDragTouch = [self](Item* item, TouchEvent& event) { return self && self->drag(item, event); };
    }
    onRender();
    list->render();
}

void PickerView::makeDraggable(Item* item) {
    item->listen<TouchEvent>(item, [self = platform::Weak(this), item](TouchEvent& event) {
        return self && self->drag(item, event);
    });
}

void PickerView::roll(double delay, double time, std::function<void()> onComplete) {
    if (list) list->roll(delay, time, std::move(onComplete));
}

// Drops entries whose item no longer exists. The pointer leads into `held` and is invalid once
// that vector changes.
PickerView::Held* PickerView::heldOf(const Item* item) {
    std::erase_if(held, [](const Held& each) { return !each.item; });
    for (Held& each : held)
        if (each.item.get() == item) return &each;
    return nullptr;
}

bool PickerView::drag(Item* item, TouchEvent& event) {
    // A handler may remove the item; this keeps it alive until drag() returns.
    Ref<Item> kept(item);
    Held* hold = heldOf(item);
    Point finger{event.x, event.y};
    if (event.phase == TouchPhase::began) {
        if (hold) return true;  // another finger holds it
        platform::touches().setFocus(item, event.id);
        held.push_back({item, event.id, finger});
        onDragBegan(item, event);
        return true;
    }
    // Only the finger that began the drag moves or ends it; events of others are taken without
    // effect.
    if (!hold || hold->finger != event.id) return true;

    if (event.phase == TouchPhase::moved) {
        if (platform::Group* parent = item->parent()) {
            // Both points are converted before subtracting, so the step is in the units
            // translate() needs, whatever the parent's scale.
            Point step = parent->contentToLocal(finger) - parent->contentToLocal(hold->last);
            event.dx = step.x;
            event.dy = step.y;
            item->translate(step.x, step.y);
        }
        // Updated even without a parent, or the item would jump by the missed way once it has one.
        hold->last = finger;
        onDragMoved(item, event);
        return true;
    }
    platform::touches().setFocus(nullptr, event.id);
    // The entry goes before onDragEnded is called, so the item already counts as free there;
    // `hold` must not be used from here on.
    std::erase_if(held, [item](const Held& each) { return each.item.get() == item; });
    onDragEnded(item, event);
    return true;
}

}  // namespace lib
