#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "levels/files/lh_object.h"
#include "platform/display/display.h"
#include "platform/physics/physics.h"

// Text forms of the level files, and small helpers around them.
namespace levels {

// ---- Texts ----

std::optional<std::string> lh_valueForField(std::string_view line);  // between the first ">" and the last "</"
std::optional<double> lh_numberValue(std::string_view text);         // nothing for what is no finite number
std::string lh_numberToString(double number);                        // 2, 0.5

// Nothing for a text of another form.
std::optional<platform::Point> lh_pointFromString(std::string_view text);  // "{x, y}"
std::optional<LHSize> lh_sizeFromString(std::string_view text);            // "{width, height}"
std::optional<LHRect> lh_rectFromString(std::string_view text);            // "{{x, y}, {width, height}}"
std::string lh_pointToString(platform::Point point);
std::string lh_scaleToString(const platform::DisplayObject& object);
void lh_printSize(LHSize size);  // into the log
void lh_printRect(LHRect rect);

// The pieces between matches of the pattern. Only an empty first or last one is left out.
std::vector<std::string> lh_splitString(const std::string& text, const std::string& separator);

// ---- Geometry ----

std::array<double, 8> lh_quadFromSize(double width, double height);  // x1, y1, ... of a box around 0, 0
// One fixture a shape. Its points are texts, in parts of the size, y upwards.
std::vector<platform::Fixture> lh_polygonPointsFromStrings(const std::vector<std::vector<std::string>>& shapes,
                                                           LHSize size, double density, double friction, double bounce,
                                                           platform::CollisionFilter filter);

template <class Value>
Value lh_deepcopy(Value value) {
    return value;
}
int lh_toInt(double number);  // towards 0; the nearest int for what no int can hold
inline bool lh_PointEqualToPoint(platform::Point a, platform::Point b) { return a == b; }
inline platform::Point lh_Sub(platform::Point a, platform::Point b) { return a - b; }
inline double lh_Dot(platform::Point a, platform::Point b) { return a.x * b.x + a.y * b.y; }
inline double lh_LengthSQ(platform::Point a) { return lh_Dot(a, a); }
inline double lh_Length(platform::Point a) { return std::sqrt(lh_LengthSQ(a)); }
inline double lh_Distance(platform::Point a, platform::Point b) { return lh_Length(a - b); }
inline bool lh_CheckSign(double number) { return number > 0; }
inline std::vector<double> lh_CreateEmptyTable(int count) {
    return std::vector<double>(static_cast<std::size_t>(std::max(count, 0)));
}

// ---- Files and groups ----

bool lh_fileExists(const std::string& path);  // a picture of the resource folder that can be read
std::string imageFileWithFolder(const std::string& name);
void lh_addToDirectorGroup(platform::DisplayObject* object);

}  // namespace levels
