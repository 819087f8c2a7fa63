#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/display/shapes.h"
#include "platform/input/touch.h"

namespace app {

// A cartoon eye that looks where a finger is, anywhere on the screen. It closes when the finger comes too near; the eyes
// tied to it squint then. Times are ms.
class Eye : public platform::Group {
public:
    struct Params {
        std::string eyeBase, eye;  // pictures of the white and of the pupil
        std::string eyelid;        // of each lid that is not given as an object
        std::string mask;          // clips the whole eye
        platform::Folder folder = platform::Folder::resource;
        platform::Ref<platform::DisplayObject> tEyelid, bEyelid;
        double tRatio = 0, bRatio = 0;            // how far each lid reaches in at rest: 0 = not, 1 = to the middle
        double tBlinkRatio = 1, bBlinkRatio = 0;  // how much of the way to the middle a blink brings it
        double wRatio = 1, hRatio = 1;            // of the room that the pupil has
        bool touchable = false;                   // it follows fingers
    };
    explicit Eye(const Params& params);

    void stare(platform::Point at);
    void enterFrameStare(platform::Point at);  // the pupil is there at once
    void resume(double delay = 250);           // the pupil goes back to the middle, and the lids open
    void open(double delay = 500);
    void close();
    void squint();
    void blink();

    void setEyelidRatio(double top, double bottom);
    void setMoveRangeRatio(double w, double h) { moveRatio = {w, h}; }
    void setBlinkRatio(double top, double bottom);
    void setAlertness(double ms) { alertness = ms; }  // how long the pupil takes

    void tiedEyes(Eye* other) { linkedEyes.push_back(other); }  // one way: this one tells the other
    bool anyTiedEyesClosed() const { return anyTied(&Eye::closed); }
    bool anyTiedEyesSquinting() const { return anyTied(&Eye::squinting); }
    bool anyTiedEyesDisturbed() const { return anyTied(&Eye::disturbed); }
    bool isClosed() const { return closed; }
    bool isSquinting() const { return squinting; }
    bool isDisturbed() const { return disturbed; }
    platform::DisplayObject* getEye() const { return pupil; }

    // Told of every touch that nobody took, in place of the eye's own answer; none = the eye stands still.
    void addTouchHandle(std::function<void(platform::TouchEvent&)> handler);

private:
    struct Lid {
        platform::Ref<platform::DisplayObject> view;
        int side;                       // -1 = the upper one
        double ratio = 1, blinkRatio = 1;
        double height() const { return view->height(); }
        double rest() const { return side * height() * ratio; }
    };
    void look(platform::TouchEvent& event);
    void moveLids(double top, double bottom, double time);  // in their heights, from the middle
    platform::Point pupilFor(platform::Point at) const;
    bool anyTied(bool Eye::*state) const;

    platform::Ref<platform::Rect> pupil;
    Lid top{.view = {}, .side = -1}, bottom{.view = {}, .side = 1};
    platform::Point range, moveRatio;
    double alertness = 10;
    bool closed = false, squinting = false, disturbed = false;
    std::vector<platform::Weak<Eye>> linkedEyes;
};

}  // namespace app
