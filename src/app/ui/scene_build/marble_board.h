#pragma once

#include "platform/display.h"

namespace app {
namespace parts {
class Base;
}

// Shows what became of the marbles of a run, one slot for each.
class MarbleBoard : public platform::Group {
public:
    // The marble's copy flies from `source`, or from the marble itself, to its slot.
    virtual void update(parts::Base* marble, platform::DisplayObject* source = nullptr) = 0;
    virtual int countMarbles() const = 0;
    virtual platform::Group* getMarblesGroup() const = 0;  // the slots
    virtual void hide() = 0;       // slides away, then is empty
    virtual void clearSelf() = 0;  // is empty at once
};

}  // namespace app
