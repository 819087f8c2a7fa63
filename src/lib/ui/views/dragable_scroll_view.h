#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "lib/ui/component/scrollable.h"
#include "platform/display/display.h"

namespace lib {

class VerticalListTouch;

// A clipped strip of cards that scrolls, and from which cards can be pulled out: the list asks for a new item, lays it
// on the card and gives it the finger, so that a fresh part comes out of the strip in one movement.
class DragableScrollView : public platform::Container {
public:
    using Card = platform::DisplayObject;
    using Item = platform::DisplayObject;
    struct Options {
        Axis direction = Axis::horizontal;
        double width = 0, height = 0;
        Padding padding;  // room before the first and after the last card
        bool scrollDisabled = false;
        bool dragDisabled = false;
        // A vertical list that tells scrolling and pulling apart by itself (see VerticalListTouch).
        bool doNotUseComponent = false;
        int recordNum = 40;  // cards that the list makes itself (see attachCardRender)
    };
    explicit DragableScrollView(const Options& options);

    // Takes the content over and lays its first card on the list's leading edge. Its children, as they are now, are the
    // cards.
    void insertContent(platform::Group* content);
    void render();  // makes cards and content touchable
    void setSize(double width, double height) override;  // of another size, it shows its first card again
    // In place of a content: the list makes its cards itself and lays them side by side, so far apart.
    void attachCardRender(std::function<platform::Ref<Card>(int index)> render) { cardRender = std::move(render); }
    void setSeparate(double gap) { separate = gap; }

    // Pulls a new item out of a card; cells outside the list may start it too. nullptr when there is no new item.
    Item* createNewItem(Card* card, const platform::TouchEvent& event);

    std::function<platform::Ref<Item>(Card*)> attachNewItem;               // makes it where it is to be drawn
    // Follows the finger that holds it. Without this, the item is dragged about until the finger lets it go.
    std::function<bool(Item*, platform::TouchEvent&)> onNewDragTouch;
    std::function<void(Item*, platform::Point originPos)> onDragRelease;  // then; originPos is where it came from
    void setReleaseEvent(bool on) { dragRelease = on; }  // off: it can be taken up again
    void destroyDragObject(Item* item, platform::Point originPos);        // it goes back there, then it is gone
    std::function<void(Item*, platform::TouchEvent&)> particularCaseDrag;  // hands it over in place of the list
    std::function<bool(const Card*)> isLocked;                             // such a card can't be pulled out
    std::function<void(platform::TouchEvent&)> onAllTouchCallback;         // every touch of a list that scrolls
    std::function<void(platform::TouchEvent&)> touchOnAfter;               // after a finger was lifted

    void setListScrollable(bool on);
    bool isListScrollable() const { return isScrollable && !isRolling; }
    void setItemDragable(bool on) { isDragable = on; }
    void lockItem(int index) { setItemLocked(index, true); }  // nothing can be pulled out of this card, from 0
    void unlockItem(int index) { setItemLocked(index, false); }
    void removeOneObject(int index);
    // Puts an object behind everything, as large as the list if wanted.
    void addListBkg(bool fill, const std::function<platform::Ref<platform::DisplayObject>()>& maker);
    // What is changed in it holds at once.
    Padding& getPadding();
    // The list rolls within another one. What scrolls already keeps its own.
    void setPadding(Padding value) { padding = std::make_shared<Padding>(value); }
    // Closes a gap at either end; `force` does it on a list that does not scroll.
    void scrollToProperPosition(bool force = false);

    // The mouse wheel was turned, by about a card a notch if it was over this list. Else it answers false.
    bool turn(const platform::MouseEvent& event);

    // Lets the cards sweep past from the last to the first, or on to the last. Meanwhile the list does not scroll.
    enum class RollTo { start, end };
    void roll(double delay, double time, std::function<void()> onComplete = {}, RollTo to = RollTo::start);

    platform::Group* handleGroup() const { return content.get(); }  // what scrolls
    Scrollable* scrollComponent() const;  // nullptr with doNotUseComponent, and before render()
    const std::vector<platform::Ref<Card>>& getList() const { return itemList; }

protected:
    ~DragableScrollView() override;
    void onRemove() override;

private:
    friend class VerticalListTouch;
    void makeCardsDragable();
    void makeContentScrollable();
    void makeCards();
    void dragFreely(Item* item, platform::TouchEvent& began);
    void setItemLocked(int index, bool isLocked);
    void setRolling(bool on);

    Axis direction;
    std::shared_ptr<Padding> padding;
    bool isScrollable, dragDisabled, usesComponents;
    bool isDragable = true;
    bool isRolling = false;
    bool dragRelease = true;
    int recordNum;
    double separate = 0;
    std::function<platform::Ref<Card>(int index)> cardRender;
    double listWidth, listHeight;
    platform::Point restPosition;  // of the content
    platform::Ref<platform::Group> content;
    std::vector<platform::Ref<Card>> itemList;
    std::unique_ptr<TimerManager> timerMgr;
    std::unique_ptr<TransitionManager> transMgr;
    std::unique_ptr<VerticalListTouch> ownTouch;
};

}  // namespace lib
