#pragma once

#include <map>
#include <memory>
#include <string>

#include "platform/json.h"
#include "platform/shapes.h"

namespace app {

struct BenchTheme;

// What moves behind a bench, for as long as it exists.
class MovingBackground {
public:
    virtual ~MovingBackground();
    // Whether it may stay when the bench puts this theme on.
    virtual bool isTheSameScene(const BenchTheme& theme) const { return false; }

protected:
    MovingBackground();
    virtual void enterFrame() {}
};

// A texture that drifts and turns. `target` is filled with it here.
class DynamicTilingBg : public MovingBackground {
public:
    // {texture, transform {x, y, rotation}}: thousandths of the texture and 60ths of a degree, a frame.
    DynamicTilingBg(platform::Rect* target, const platform::Json& look);

private:
    void enterFrame() override;

    platform::Ref<platform::Rect> target;
    double stepX, stepY, stepAngle;
    double x = 0, y = 0, angle = 0;
};

// The inside of a cube that turns slowly.
class SkyboxBg : public MovingBackground {
public:
    // {dir, ext, transform {w, a, s, d}}: thousandths of a radian a frame, about one axis each.
    SkyboxBg(platform::Group* parent, const platform::Json& look);
    ~SkyboxBg() override;
    bool isTheSameScene(const BenchTheme& theme) const override;

private:
    void enterFrame() override;

    struct State;
    std::unique_ptr<State> state;
};

// A landscape from a level file: a backdrop, and before it layers that pass by. The level is drawn for a screen of 4:3; it
// covers any other.
//
// What moves is told by the "onLoad" of a record's custom info: "bg,speed1=0.5,direction=-1" on a layer, and on a sprite
// "skel,name=bird,scale=0.5,play=fly,loop=false" or "animation,path=assets/...,sequence=turn,play=1" in its place.
class SceneBg : public MovingBackground {
public:
    SceneBg(platform::Group* parent, const std::string& sceneName);
    ~SceneBg() override;
    bool isTheSameScene(const BenchTheme& theme) const override;

private:
    std::string bgJsonName;
    platform::Ref<platform::Group> background;
};

// An info string by its entries: "skel,name=bird;has_animation" gives {skel: {name: bird}, has_animation: {}}.
using CustomInfo = std::map<std::string, std::map<std::string, std::string>>;
CustomInfo decodeCustomInfo(const std::string& text);

}  // namespace app
