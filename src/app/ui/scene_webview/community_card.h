#pragma once

#include <functional>
#include <string>

#include "lib/ui/ui.h"
#include "platform/display/shapes.h"

namespace app {

class MyScene;

// The light part of a frame, above its dark foot: where a machine is shown.
struct Mat {
    double top, bottom;  // from the frame's middle
};
// The picture on the mat, as large as fits when so much of the frame's size stays free. nullptr without a picture.
platform::Ref<platform::Rect> fittingThumb(platform::Texture* picture, const platform::DisplayObject* frame, Mat mat,
                                           double free = 90);

// One machine on the community screen. What can be done with it sits on its corners.
class CommunityCard : public platform::Group {
public:
    explicit CommunityCard(MyScene& scene);  // an empty place

    // A swipe that begins on the card turns the page. A tap counts once the machine is to be seen.
    void makeTouchable(std::function<void()> onRelease);
    void disable();

    void showThumb(platform::Ref<platform::Texture> picture, double free);
    platform::Texture* tiedThumb() const { return picture; }
    void showLikes(int number);
    void showMark();  // it was fetched or sent
    platform::Ref<lib::ui::ImageButton> addButton(const std::string& name, const std::string& image, double scale,
                                                  platform::Point at, std::function<void()> act);

    const platform::Bounds& frameBounds() const { return frame->contentBounds(); }

private:
    MyScene& scene;
    platform::Ref<platform::Rect> frame, mark;
    platform::Ref<platform::Group> corners;  // above the machine, whenever it arrives
    platform::Ref<platform::Texture> picture;
    platform::Ref<platform::Text> likesText;
};

}  // namespace app
