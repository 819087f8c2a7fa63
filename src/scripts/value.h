#pragma once

#include <functional>
#include <map>
#include <string>
#include <variant>

#include "platform/basics/object.h"

namespace scripts {

struct Properties;

// What code may hand over where a level writes a script. It gets the extra properties.
using Callback = std::function<void(const Properties&)>;

// A property or variable of a script. Level files hold only texts; numbers and flags come from typed ones
// ("int#300000"), objects and functions from code.
class Value {
public:
    Value() = default;
    Value(bool value) : value(value) {}
    Value(double value) : value(value) {}
    Value(int value) : value(double(value)) {}
    Value(std::string value) : value(std::move(value)) {}
    Value(const char* value) : value(std::string(value)) {}
    Value(platform::Object* value) : value(value ? Held(platform::Ref<platform::Object>(value)) : Held()) {}
    template <class T>
    Value(const platform::Ref<T>& value) : Value(static_cast<platform::Object*>(value.get())) {}
    Value(Callback value) : value(std::move(value)) {}

    bool isNothing() const { return value.index() == 0; }
    bool isEmpty() const { return isNothing() || (text() && text()->empty()); }

    // nullptr when it is something else.
    const bool* flag() const { return std::get_if<bool>(&value); }
    const double* number() const { return std::get_if<double>(&value); }
    const std::string* text() const { return std::get_if<std::string>(&value); }
    const Callback* callback() const { return std::get_if<Callback>(&value); }
    template <class T = platform::Object>
    T* object() const {
        auto* ref = std::get_if<platform::Ref<platform::Object>>(&value);
        return ref ? dynamic_cast<T*>(ref->get()) : nullptr;
    }

    bool isText(std::string_view other) const { return text() && *text() == other; }
    std::string toText() const;  // as a message shows it

private:
    using Held = std::variant<std::monostate, bool, double, std::string, platform::Ref<platform::Object>, Callback>;
    Held value;
};

struct Properties : std::map<std::string, Value> {
    using std::map<std::string, Value>::map;
    const Value& get(const std::string& key) const;  // nothing when it is not there
};

std::string numberText(double value);               // "120", "2.5"
std::optional<double> numberOf(const Value& value);  // a text may hold one; nothing when it does not

}  // namespace scripts
