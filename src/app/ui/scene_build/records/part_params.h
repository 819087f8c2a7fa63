#pragma once

#include <optional>
#include <string>

#include "platform/basics/color.h"
#include "platform/files/json.h"
#include "platform/physics/physics.h"

namespace app {

// How a material behaves as a body.
struct PhysicsPreset {
    double density = 1, friction = 0, bounce = 0;
    std::optional<bool> isSensor;
    platform::CollisionFilter filter;
    std::string bodyType;  // "" = as in the level file; "static_c": static until a connector's joint moves it
};

// Whether two parts concern each other, by the rule that the physics applies to fixtures.
bool filtersMatch(const platform::CollisionFilter& a, const platform::CollisionFilter& b);

// How far and along which axes a part may be resized, in units of the machine.
struct ResizeAxis {
    bool x = true, y = true;
    double limitWidth = 10, limitHeight = 10;
    double limitMaxWidth = 2048, limitMaxHeight = 2048;
};

// What a part is made with: the `params` of a catalogue row, a material or a saved record. They are kept as they came,
// so that keys of other versions survive, and read through the methods. Values out of range read as if they were
// missing.
class PartParams {
public:
    PartParams() = default;
    explicit PartParams(platform::Json json);

    const platform::Json& json() const { return values; }  // null = none
    bool isEmpty() const { return values.is_null(); }
    bool has(const char* key) const;
    void set(const char* key, platform::Json value);  // null takes the key out

    std::string text(const char* key) const;  // "" when there is none
    double number(const char* key, double otherwise) const;
    bool flag(const char* key, bool otherwise = false) const;

    std::optional<platform::Color> color() const;         // nothing unless it is a text
    std::optional<platform::Color> outlineColor() const;  // text, or a list of multipliers
    std::string texture() const;                          // "" when there is none or its picture is not known
    std::string textureOrDefault(const std::string& ofClass = {}) const;  // a class may have a default of its own
    std::optional<PhysicsPreset> physicProps() const;
    std::optional<platform::CollisionFilter> triggerFilter() const;
    void readResizeAxis(ResizeAxis& axis) const;  // changes what it names
    bool noCentre() const { return flag("noCentre"); }

    struct SheetInfo {
        std::string file, fName;
        int frame = 0;  // 0 = by its name
    };
    std::optional<SheetInfo> sheetInfo() const;

    struct OutlineWidth {
        double width = 2, ratio = 0.5;  // ratio: softness of the edge
    };
    std::optional<OutlineWidth> outlineWidth() const;

private:
    platform::Json values;
};

}  // namespace app
