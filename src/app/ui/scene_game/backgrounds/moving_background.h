#pragma once

#include <memory>
#include <string>

#include "platform/json.h"
#include "platform/shapes.h"

namespace app {

// What moves behind a bench, for as long as it exists.
class MovingBackground {
public:
    virtual ~MovingBackground();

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

private:
    void enterFrame() override;

    struct State;
    std::unique_ptr<State> state;
};

// A landscape from a level file: a backdrop, and layers before it that pass by.
class SceneBg : public MovingBackground {
public:
    SceneBg(platform::Group* parent, const std::string& levelFile);
    ~SceneBg() override;

private:
    platform::Ref<platform::Group> scene;
};

}  // namespace app
