#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "lib/ui/views/dragable_scroll_view.h"
#include "platform/display/display.h"

namespace lib {

// A strip of cells from which the player pulls new things. Subclasses say what a cell shows, what a pull makes, and
// what happens when it is let go. They call build() when they are ready:
//
//     PartPicker(...) : PickerView({.width = 2048, .draggable = true}) { build(parts.size()); }
class PickerView : public platform::Group {
public:
    using Cell = platform::DisplayObject;
    using Item = platform::DisplayObject;
    struct Params {
        double width = 0;
        std::optional<double> height;  // default: the cells' height
        Axis direction = Axis::horizontal;
        Padding padding;
        bool draggable = false;  // cells can be pulled out
        bool scrollDisabled = false;
        bool dragDisabled = false;
        bool doNotUseComponent = false;
    };

    DragableScrollView* picker() const { return list.get(); }

    // Routes an object's touches through drag(): something that was placed before is picked up again.
    void makeDraggable(Item* item);
    platform::Ref<Item> newItem(Cell* card) { return onNewItem(card); }
    void roll(double delay, double time, std::function<void()> onComplete = {});

protected:
    explicit PickerView(Params params);
    ~PickerView() override;

    // Makes the cells one after the other, then the list.
    void build(int numItems);
    void render();  // the second half of build(), for who fills `view` himself

    // Follows the finger that holds an item. Always takes the event. A fresh item's "began" is marked `fake` and stands
    // on the card's origin.
    virtual bool drag(Item* item, platform::TouchEvent& event);

    struct Place {
        platform::Ref<Cell> cell;  // may be empty: the item has none
        int at = -1;               // index in `view`, -1 = on top
    };
    virtual Place onCellRender(int index) { return {}; }
    virtual bool isCellLocked(const Cell* cell) const { return false; }
    virtual void onRender() {}  // the content is in the list, its cells are not touchable yet
    virtual platform::Ref<Item> onNewItem(Cell* card) { return {}; }
    virtual void onDragBegan(Item* item, platform::TouchEvent& event) {}
    virtual void onDragMoved(Item* item, platform::TouchEvent& event) {}
    virtual void onDragEnded(Item* item, platform::TouchEvent& event) {}

    platform::Ref<platform::Group> view;  // holds the cells, and is what scrolls
    Params params;

private:
    struct Held {
        platform::Weak<Item> item;
        platform::TouchId finger;
        platform::Point last;
    };
    Held* heldOf(const Item* item);

    platform::Ref<DragableScrollView> list;
    std::vector<Held> held;
};

}  // namespace lib
