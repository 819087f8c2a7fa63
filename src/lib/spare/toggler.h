#pragma once

#include <utility>

namespace lib {

// Answers two values in turns.
template <class Value>
class Toggler {
public:
    Toggler(Value first, Value second) : first(std::move(first)), second(std::move(second)) {}

    bool on = true;  // the first value comes next
    const Value& toggle() { return std::exchange(on, !on) ? first : second; }

private:
    Value first, second;
};

}  // namespace lib
