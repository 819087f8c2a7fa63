#pragma once

#include <vector>

#include "platform/display/shapes.h"

namespace scripts {

// A strip of equal pictures that passes by for ever: the piece that has left on one side comes back on the other.
class EndlessMoving : public platform::Object {
public:
    struct Options {
        bool isLocal = true;  // it moves its pieces; otherwise its owner moves it
        double speed = 0;     // units a frame
        int dir = 1;          // 1 = to the right, -1 = to the left
    };
    EndlessMoving(std::string filename, Options options) : filename(std::move(filename)), options(options) {}
    ~EndlessMoving() override { platform::programEvents().unlisten<platform::FrameEvent>(this); }
    void initialize();  // makes the pieces, and begins

    const platform::Ref<platform::Group> view = platform::make<platform::Group>();
    const std::string filename;
    Options options;
    bool pause = false;
    std::vector<platform::Ref<platform::DisplayObject>> members;  // from left to right

    void enterFrame();
    void removeSelf();

protected:
    virtual void init();  // three pictures side by side
    virtual void onUpdate() {}
    virtual void onRemove() {}

private:
    void localSpace();
    double unitW = 0, xMin = 0, xMax = 0;
};

}  // namespace scripts
