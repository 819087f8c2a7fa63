#include "scripts/value.h"

#include <cstdio>
#include <cstdlib>

namespace scripts {

std::string numberText(double value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.14g", value);
    return text;
}

std::optional<double> numberOf(const Value& value) {
    if (const double* number = value.number()) return *number;
    const std::string* text = value.text();
    if (!text || text->empty()) return std::nullopt;
    char* end = nullptr;
    double number = std::strtod(text->c_str(), &end);
    if (*end != 0 || !std::isfinite(number)) return std::nullopt;
    return number;
}

std::string Value::toText() const {
    if (const bool* is = flag()) return *is ? "true" : "false";
    if (const double* is = number()) return numberText(*is);
    if (const std::string* is = text()) return *is;
    return isNothing() ? "nil" : callback() ? "function" : "object";
}

const Value& Properties::get(const std::string& key) const {
    static const Value nothing;
    auto found = find(key);
    return found == end() ? nothing : found->second;
}

}  // namespace scripts
