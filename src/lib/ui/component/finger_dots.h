#pragma once

#include <functional>
#include <vector>

#include "lib/ui/component.h"

namespace lib {

// The fingers of one gesture. Each is followed by a hidden dot that holds it, so the gesture keeps its fingers wherever
// they go. The gesture is read from the dots' centre and from their distances and directions to it.
class FingerDots : public Component {
public:
    void cancel();
    void enable() override;
    void disable() override;
    int getFingersCount() const { return static_cast<int>(dots.size()); }

protected:
    using Shape = std::function<bool(platform::Point content)>;
    FingerDots(platform::DisplayObject* target, platform::DisplayObject* touchObject, Shape shape);
    ~FingerDots() override;

    // What the gesture makes of its fingers.
    virtual void onFinger(platform::TouchEvent& event) = 0;  // a finger has come; its dot is there
    virtual void onDotMoved(platform::TouchEvent& event) {}
    virtual void onGesture(platform::TouchEvent& event) = 0;
    virtual void onFingerLifts() {}  // its dot is still there
    virtual void onFingerEnded(platform::TouchEvent& event) = 0;
    virtual void onGestureCancelled(platform::TouchEvent& event) = 0;

    platform::Point centre() const;
    void track(platform::Point about);  // takes the distances and directions anew; the former ones are kept
    double scaleFactor() const;         // of the last step, mean over all fingers
    double turn() const;                // the same in degrees

    platform::Point prevCentre;

private:
    struct Dot;
    bool began(platform::TouchEvent& event);
    bool dotTouched(Dot& dot, platform::TouchEvent& event);
    void dropAll();

    platform::Weak<platform::DisplayObject> touchObject;
    Shape shape;
    std::vector<platform::Ref<Dot>> dots;
};

}  // namespace lib
