#pragma once

#include <limits>
#include <stdexcept>

#include "scripts/level.h"

// What an action takes: the names, types, limits and defaults of its properties. All checks and messages are here.
namespace scripts {

// An error in a level's scripts. It stops the script (or the batch of objects that is being read), not the game.
class ScriptError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

struct Limit {
    double min = 0, max = 0;  // of a number's value, or of a text's length in bytes
};
constexpr double unbounded = std::numeric_limits<double>::infinity();

// Reads a property's value; `target` only serves the message. A flag that is neither "true" nor "false" is nothing.
using TypeParser = Value (*)(Limit limit, const Value& value, const std::string& name, const LevelObject* target);
Value parseNumber(Limit limit, const Value& value, const std::string& name, const LevelObject* target);
Value parseText(Limit limit, const Value& value, const std::string& name, const LevelObject* target);
Value parseFlag(Limit limit, const Value& value, const std::string& name, const LevelObject* target);
// The name of a sound that is loaded.
Value parseSound(Limit limit, const Value& value, const std::string& name, const LevelObject* target);

struct Property {
    std::string name;
    TypeParser type = nullptr;
    Limit limit;
    Value byDefault;  // may be nothing
    bool isRequired = false;
};
inline const Value none;  // no default

// number("delta", 0, -1000, 1000): whole numbers keep their fraction, so there is only one kind.
inline Property number(std::string name, Value byDefault, double min, double max) {
    return {std::move(name), parseNumber, {min, max}, std::move(byDefault)};
}
// text("id", "", 0, 100): the limits are those of its length. The default is not checked.
inline Property text(std::string name, Value byDefault, double min, double max) {
    return {std::move(name), parseText, {min, max}, std::move(byDefault)};
}
inline Property flag(std::string name, Value byDefault) {
    return {std::move(name), parseFlag, {}, std::move(byDefault)};
}
inline Property sound(std::string name) { return {std::move(name), parseSound, {0, 10000}}; }
inline Property required(Property property) {
    property.isRequired = true;
    return property;
}

// "int#120", "float#0.5", "bool#false"; any other text is itself.
Value typedValue(const std::string& text);

// The object's `id`, as messages name it.
std::string idText(const LevelObject* target);

}  // namespace scripts
