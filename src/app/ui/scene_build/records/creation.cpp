#include "app/ui/scene_build/records/creation.h"

#include <cmath>

#include "app/ui/scene_build/records/elements_list.h"
#include "lib/collections/data_manager.h"
#include "lib/collections/helper.h"

namespace app {

using platform::Json;

namespace {

const Json* find(const Json& json, const char* key) {
    auto found = json.is_object() ? json.find(key) : json.end();
    return found == json.end() ? nullptr : &*found;
}

double number(const Json& json, const char* key, double otherwise) {
    const Json* value = find(json, key);
    if (!value || !value->is_number()) return otherwise;
    double read = value->get<double>();
    return std::isfinite(read) ? read : otherwise;
}

}  // namespace

std::optional<Creation> Creation::fromJson(const Json& json) {
    const Json* info = find(json, "info");
    if (!info || !info->is_object()) return {};
    static const Json none = Json::array();
    const Json* records = find(*info, "data");
    if (!records || records->empty()) records = &none;  // other writers leave an empty list out, or write {}
    if (!records->is_array()) return {};

    Creation creation;
    for (const Json& record : *records)
        if (auto part = PartRecord::fromJson(record)) creation.parts.push_back(std::move(*part));

    double scale = lib::clamp(number(*info, "scale", 1), config::worldScaleRange.least, config::worldScaleRange.most);
    const Json* offset = find(*info, "offset");
    creation.view = {offset ? number(*offset, "x", 0) : 0, offset ? number(*offset, "y", 0) : 0, 0, scale, scale};
    creation.hasPlace = offset != nullptr;
    creation.version = number(*info, "version", 1);
    creation.editTimes = static_cast<int>(lib::clamp(number(json, "editTimes", 0), 0, 1e9));
    if (const Json* origin = find(json, "fromTpl"); origin && origin->is_string()) creation.fromTpl = *origin;
    return creation;
}

Json Creation::toJson() const {
    Json records = Json::array();
    for (const PartRecord& part : parts) records.push_back(part.toJson());

    Json json = Json::object();
    if (!fromTpl.empty()) json["fromTpl"] = fromTpl;
    json["editTimes"] = editTimes;
    json["info"] = {{"scale", view.xScale},
                    {"offset", {{"x", view.x}, {"y", view.y}}},
                    {"version", version},
                    {"data", std::move(records)}};
    json["version"] = 1;
    return json;
}

std::optional<Creation> Creation::load(const std::string& path, platform::Folder folder) {
    std::optional<Json> json = lib::Data::loadJson(path, folder);
    return json ? fromJson(*json) : std::nullopt;
}

}  // namespace app
