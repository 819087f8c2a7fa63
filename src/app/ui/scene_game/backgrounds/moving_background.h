#pragma once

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

}  // namespace app
