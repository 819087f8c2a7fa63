#pragma once

#include <map>
#include <string>

#include "app/ui/scene_game/backgrounds/moving_background.h"
#include "platform/display/display.h"

namespace app::backgrounds {

// A landscape from a level file: a backdrop, and before it layers that pass by. The level is drawn for a screen of 4:3;
// it covers any other.
//
// What moves is told by the "onLoad" of a record's custom info. On a layer it is "bg,speed1=0.5,direction=-1"; a sprite
// with "skel,name=bird,scale=0.5,play=fly,loop=false" or "animation,path=assets/...,sequence=turn,play=1" gives its
// place to that.
class Base : public MovingBackground {
public:
    Base(platform::Group* parent, const std::string& sceneName);
    ~Base() override;
    bool isTheSameScene(const BenchTheme& theme) const override;

private:
    std::string bgJsonName;
    platform::Ref<platform::Group> background;
};

// An info string by its entries: "skel,name=bird;has_animation" gives {skel: {name: bird}, has_animation: {}}.
using CustomInfo = std::map<std::string, std::map<std::string, std::string>>;
CustomInfo decodeCustomInfo(const std::string& text);

}  // namespace app::backgrounds
