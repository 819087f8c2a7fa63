#pragma once

#include "lib/ui/views/dragable_scroll_view.h"

namespace lib {

// The touch rules of a vertical list without components. A touch is undecided until the finger has moved 80 units: to
// the right it pulls the card out that it began on, any other way it scrolls. While the list does not scroll, 25 units
// in any direction pull the card out.
class VerticalListTouch {
public:
    explicit VerticalListTouch(DragableScrollView& list) : list(list) {}

    void listenTo(platform::Group* content);
    void listenToCard(platform::DisplayObject* card);
    void forgetCard(platform::DisplayObject* card) { card->unlisten<platform::TouchEvent>(this); }
    void closeGap();  // moves the content back into its range, if it has left it

private:
    bool touch(platform::TouchEvent& event);
    bool touchCard(platform::DisplayObject* card, platform::TouchEvent& event);
    void decide(const platform::TouchEvent& event);
    void scroll(double y);
    void release(platform::TouchId id);
    void glide();
    bool glideStep(double decrement);
    void stopGlide();

    struct Gaps {
        bool atStart, atEnd;
    };
    Gaps gaps(const Padding& padding) const;

    DragableScrollView& list;
    enum class State { idle, undecided, scrolling, pulling } state = State::idle;
    platform::Weak<platform::DisplayObject> focusChild;  // the card that the touch began on
    double lastY = 0;
    double lastMove = 0;  // when the finger last moved the content
    double speed = 0;
    platform::TimerRef slideAuto;
};

}  // namespace lib
