#pragma once

#include <functional>
#include <string>

#include "lib/ui/ui.h"

namespace app {

class MyScene;

// What the screens around the bench have in common.
namespace furniture {

double margin();  // between a corner picture and the edges of the screen

// The blue workshop with its faint lines.
void addBackground(platform::Group* view);
std::string backgroundPicture();

// A sheet of paper that lies on what is beneath it.
platform::Ref<platform::Group> addSheet(platform::Group* parent, const platform::Bounds& place);

enum class Corner { topLeft, topRight };
struct ButtonOptions {
    std::string name;   // for whoever looks for it on the screen
    std::string image;  // "/buttons/back.png"
    double overScale = 0.95;
    double popScale = 1.2;  // how far it pops up before it acts; 0 = it acts at once
    std::function<void()> onRelease;
    double touchSize = 200;  // at least
};
// A round button that plays the tap sound.
platform::Ref<lib::ui::ImageButton> addButton(MyScene& scene, platform::Group* parent, platform::Point at,
                                              const ButtonOptions& options);
platform::Ref<lib::ui::ImageButton> addButton(MyScene& scene, platform::Group* parent, Corner corner,
                                              const ButtonOptions& options);

// A picture scaled down until it fits, never up. nullptr when there is no such picture.
platform::Ref<platform::Rect> fittingPicture(const std::string& path, platform::Folder folder, double width,
                                             double height);

}  // namespace furniture
}  // namespace app
