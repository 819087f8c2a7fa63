/*
 * Lays cards in a row or column inside a clipped box, scrolls them, and turns a pull on a card
 * into a new item that the same finger goes on dragging. Content comes first, from insertContent
 * or the card maker, and render() then attaches touch handling to the cards and after that to the
 * content. From there touches go to a Scrollable with one drag component per card, or to a
 * VerticalListTouch that handles both. The content's rest position is the shared reference:
 * resizing and rolling are worked out from it.
 */
#include "lib/ui/views/dragable_scroll_view.h"

#include "lib/graphics/display_ext.h"
#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"
#include "lib/ui/component/draggable.h"
#include "lib/ui/component/horizontal_drag.h"
#include "lib/ui/component/vertical_drag.h"
#include "lib/ui/views/vertical_list_touch.h"
#include "platform/display/shapes.h"

namespace lib {

using platform::Field;
using platform::TouchEvent;

// The way touches are handled is settled here for good: a horizontal list uses components even if
// doNotUseComponent is set, as the alternative is for vertical lists. The padding is held by
// shared pointer so that the Scrollable can later read the same object.
DragableScrollView::DragableScrollView(const Options& options)
    : Container(options.width, options.height),
      direction(options.direction),
      padding(std::make_shared<Padding>(options.padding)),
      isScrollable(!options.scrollDisabled),
      dragDisabled(options.dragDisabled),
      usesComponents(!options.doNotUseComponent || options.direction == Axis::horizontal),
      recordNum(options.recordNum),
      listWidth(options.width),
      listHeight(options.height),
      timerMgr(std::make_unique<TimerManager>()),
      transMgr(std::make_unique<TransitionManager>()) {}

// Defined here and not in the header, because the unique_ptr to VerticalListTouch needs the
// complete type to delete it.
DragableScrollView::~DragableScrollView() = default;

void DragableScrollView::onRemove() {
    timerMgr->cancelAll();
    transMgr->cancelAll();
}

void DragableScrollView::insertContent(Group* group) {
    content = group;
    insert(group);
    // Moves the cards so that their common middle is the group's origin. The rest position below
    // counts on this: content 1000 wide in a list 400 wide rests at (1000 - 400) / 2 = 300, so its
    // left edge is at 300 - 500 = -200, which is the list's left edge.
    Point centre = group->localBounds().centre();
    itemList = groupToArray(group);
    for (const auto& card : itemList) card->setPosition(card->position() - centre);

    if (direction == Axis::horizontal) restPosition = {(group->width() - listWidth) / 2, 0};
    else restPosition = {0, (group->height() - listHeight) / 2};
    group->setPosition(restPosition);
}

void DragableScrollView::makeCards() {
    auto group = platform::make<Group>();
    double end = 0;
    for (int i = 0; i < recordNum; ++i) {
        Ref<Card> card = cardRender(i);
        if (!card) continue;
        group->insert(card);
        // Cards are laid by their drawn box and not by their position, so one whose origin is off
        // its middle still fits. With boxes 100 wide and a gap of 10, the first starts at 0 and
        // the second at 110. An index for which the maker returns null takes no room.
        const platform::Bounds box = card->boundsInParent();
        const bool isHorizontal = direction == Axis::horizontal;
        const double way = end - (isHorizontal ? box.xMin : box.yMin);
        card->setPosition(card->position() + (isHorizontal ? Point{way, 0} : Point{0, way}));
        end += (isHorizontal ? box.width() : box.height()) + separate;
    }
    insertContent(group);
}

void DragableScrollView::render() {
    if (!content && cardRender) makeCards();
    if (!content) return;
    // Has to exist before the cards are made draggable, since its presence decides who listens to
    // them.
    if (!usesComponents) ownTouch = std::make_unique<VerticalListTouch>(*this);
    if (!dragDisabled) makeCardsDragable();
    makeContentScrollable();
}

void DragableScrollView::makeCardsDragable() {
    for (const auto& ref : itemList) {
        Card* card = ref;
        // Asked once, while rendering: a card locked at this moment gets no drag handling at all.
        if (isLocked && isLocked(card)) continue;
        auto onDragUp = [this, card](TouchEvent& event) {
            createNewItem(card, event);
            return true;
        };
        // Looks the component up when called, because the Scrollable is added only after the cards
        // have been dealt with.
        auto stopGlide = [this] {
            if (Scrollable* component = scrollComponent()) component->stop();
        };
        auto isFixed = [this] {
            Scrollable* component = scrollComponent();
            return !isScrollable || (component && component->fits());
        };
        PullOut::Params params{onDragUp, stopGlide, isFixed};
        if (ownTouch) ownTouch->listenToCard(card);
        else if (direction == Axis::horizontal) Component::add<HorizontalDrag>(card, params);
        else Component::add<VerticalDrag>(card, params);
    }
}

void DragableScrollView::makeContentScrollable() {
    platform::Bounds box = content->localBounds();
    restPosition = content->position();

    // Touches between the cards reach the content too.
    auto ground = platform::make<platform::Rect>(box.width(), box.height());
    // As large as the content's bounds and centred on them, so the content's size stays the same.
    // It goes in at index 0, behind the cards, which are therefore hit first. It is not in
    // itemList, which was filled earlier.
    ground->setPosition(box.centre());
    ground->setVisible(false);
    ground->setHitTestable(true);
    content->insert(0, ground);

    if (ownTouch) return ownTouch->listenTo(content);
    // initW and initH are how far the content exceeds the list, and are negative if it is smaller.
    // The two managers are lent as plain pointers and stay owned by the list.
    Component::add<Scrollable>(content, {.mode = direction,
                                         .padding = padding,
                                         .isScrollable = isListScrollable(),
                                         .initW = box.width() - listWidth,
                                         .initH = box.height() - listHeight,
                                         .timerMgr = timerMgr.get(),
                                         .transMgr = transMgr.get(),
                                         .touchCallBack = onAllTouchCallback,
                                         .onAfter = touchOnAfter});
}

bool DragableScrollView::turn(const platform::MouseEvent& event) {
    constexpr double unitsPerNotch = 10;
    Scrollable* component = scrollComponent();
    if (!component || !isVisible() || !contentBounds().contains({event.x, event.y})) return false;
    const double length = direction == Axis::horizontal ? content->width() : content->height();
    // The average room of a card, gaps included. Forty cards over 4000 give 100, so a scroll value
    // of 10 moves the list by 100. The lower bound of 1 keeps an empty list from dividing by zero.
    const double card = length / std::max<std::size_t>(itemList.size(), 1);
    component->turn((event.scrollX + event.scrollY) / unitsPerNotch * card);
    return true;
}

void DragableScrollView::setSize(double width, double height) {
    // Taken before the old size is overwritten. An unchanged size returns early below and leaves
    // the scroll position alone.
    const Point grown{width - listWidth, height - listHeight};
    Container::setSize(width, height);
    listWidth = width;
    listHeight = height;
    if (!content || grown == Point()) return;
    // A running transition would otherwise keep moving the content away from the position set
    // below.
    transMgr->cancel(content.get());
    // Half the growth keeps the leading edge in place: content of 1000 in a list that goes from
    // 400 to 600 rests at 200 instead of 300, and the excess in initW falls from 600 to 400.
    if (direction == Axis::horizontal) restPosition.x -= grown.x / 2;
    else restPosition.y -= grown.y / 2;
    content->setPosition(restPosition);
    Scrollable* component = scrollComponent();
    if (!component) return;
    component->initPosX = restPosition.x;
    component->initPosY = restPosition.y;
    component->initW -= grown.x;
    component->initH -= grown.y;
}

DragableScrollView::Item* DragableScrollView::createNewItem(Card* card, const TouchEvent& event) {
    // Keeps the list alive to the end of this method, even if one of the callbacks removes it.
    Ref<DragableScrollView> kept(this);
    Ref<Item> item = attachNewItem ? attachNewItem(card) : nullptr;
    if (!item || !item->parent()) return nullptr;
    // Goes through content coordinates because card and item may have different parents. The
    // offset is added to the item's own position, so an item made at 0, 0 lands on the card's
    // origin.
    Point at = card->localToContent({});
    Point inParent = item->parent()->contentToLocal(at);
    item->translate(inParent.x, inParent.y);

    // A made-up first touch with the real finger's id, so that the item can take over that finger.
    // It starts at the card's origin, not where the finger is.
    TouchEvent began;
    began.id = event.id;
    began.x = began.xStart = at.x;
    began.y = began.yStart = at.y;
    began.time = event.time;
    began.target = item;
    began.fake = true;
    if (particularCaseDrag) {
        particularCaseDrag(item, began);
    } else if (onNewDragTouch) {
        // The item is captured as a plain pointer, since a Ref inside its own listener would keep
        // it alive for ever. The handler is copied, so later changes to onNewDragTouch don't
        // affect this item.
        item->listen<TouchEvent>(item.get(), [follow = onNewDragTouch, item = item.get()](TouchEvent& next) {
            return follow(item, next);
        });
        onNewDragTouch(item, began);
    } else {
        dragFreely(item, began);
    }
    return item;
}

void DragableScrollView::dragFreely(Item* item, TouchEvent& began) {
    // Ending and cancelling are treated alike. The drag may outlast the list, hence the weak
    // pointer. originPos is fixed when the item is made, so if the item stays draggable, later
    // releases report that first place too.
    auto release = [this, item, list = platform::Weak(this), originPos = item->position()](TouchEvent&) {
        if (!list) return;
        if (dragRelease) Component::remove<Draggable>(item);
        if (onDragRelease) onDragRelease(item, originPos);
    };
    Component::add<Draggable>(item, {.onEnded = release, .onCancelled = release})->touch(began);
}

void DragableScrollView::destroyDragObject(Item* item, Point originPos) {
    // The callback's Ref keeps the item alive until it has travelled back and is removed.
    transMgr->add(item, {{Field::x, originPos.x}, {Field::y, originPos.y}},
                  {.time = 200, .onComplete = [item = Ref<Item>(item)] { item->removeSelf(); }});
}

// The parameter hides the member isLocked, so the predicate is not asked here. An index out of
// range is ignored.
void DragableScrollView::setItemLocked(int index, bool isLocked) {
    if (index < 0 || index >= static_cast<int>(itemList.size())) return;
    Card* card = itemList[static_cast<std::size_t>(index)];
    if (ownTouch) {
        if (isLocked) ownTouch->forgetCard(card);
        else ownTouch->listenToCard(card);
    } else if (isLocked) {
        // A card has at most one of the two, depending on the direction, so both are addressed
        // without asking which.
        Component::disable<HorizontalDrag>(card);
        Component::disable<VerticalDrag>(card);
    } else {
        Component::enable<HorizontalDrag>(card);
        Component::enable<VerticalDrag>(card);
    }
}

void DragableScrollView::removeOneObject(int index) {
    if (index < 0 || index >= static_cast<int>(itemList.size())) return;
    itemList[static_cast<std::size_t>(index)]->removeSelf();
    // Later cards move down by one: after removing card 2, the former card 3 answers to index 2.
    itemList.erase(itemList.begin() + index);
}

void DragableScrollView::addListBkg(bool fill, const std::function<Ref<platform::DisplayObject>()>& maker) {
    Ref<platform::DisplayObject> ground = maker();
    if (!ground) return;
    if (fill) ground->setSize(listWidth, listHeight);
    // Goes into the list itself and not into the content, so it stays put while the cards scroll.
    insert(0, ground);
}

Padding& DragableScrollView::getPadding() {
    Scrollable* component = scrollComponent();
    return component ? *component->padding : *padding;
}

Scrollable* DragableScrollView::scrollComponent() const { return Component::get<Scrollable>(content); }

void DragableScrollView::setListScrollable(bool on) {
    isScrollable = on;
    // Passes on the combined state: switched on during a roll, the wish is remembered but takes
    // effect only when the roll ends.
    if (Scrollable* component = scrollComponent()) component->setScrollable(isListScrollable());
}

void DragableScrollView::scrollToProperPosition(bool force) {
    if (!isListScrollable() && !force) return;
    if (Scrollable* component = scrollComponent()) component->snap();
    else if (ownTouch && isListScrollable()) ownTouch->closeGap();
}

void DragableScrollView::setRolling(bool on) {
    isRolling = on;
    // Sets the same wish again, only so that the component learns of the changed rolling state.
    setListScrollable(isScrollable);
}

void DragableScrollView::roll(double delay, double time, std::function<void()> onComplete, RollTo to) {
    if (!content) return;
    // Must come before setRolling(true), because dropping an earlier roll switches rolling off.
    transMgr->cancel(content.get());
    setRolling(true);

    // The list scrolls again as soon as this is dropped: when the roll is over, and when something cancels it.
    std::shared_ptr<void> end(nullptr, [list = platform::Weak(this)](void*) {
        if (DragableScrollView* view = list.get()) view->setRolling(false);
    });
    auto finish = [end = std::move(end), onComplete = std::move(onComplete)]() mutable {
        // Rolling ends before the caller is told, so onComplete finds the list scrollable again
        // and may start another roll.
        end.reset();
        if (onComplete) onComplete();
    };

    bool isHorizontal = direction == Axis::horizontal;
    double beyond = isHorizontal ? content->width() - listWidth : content->height() - listHeight;
    double rest = isHorizontal ? restPosition.x : restPosition.y;
    Field field = isHorizontal ? Field::x : Field::y;
    // With content 1000, list 400, rest 300 and padding 20 at both ends, first is 320 and last is
    // 300 - 600 - 20 = -320.
    double first = rest + padding->leading, last = rest - beyond - padding->trailing;
    // The jump to the far end happens at once, so the list already stands there during the delay.
    content->setField(field, to == RollTo::start ? last : first);
    transMgr->add(content.get(), {{field, to == RollTo::start ? first : last}},
                  {.time = time, .delay = delay, .easing = platform::ease::outQuad, .onComplete = std::move(finish)});
}

}  // namespace lib
