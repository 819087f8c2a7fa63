#include "app/ui/scene_webview/shared_machines.h"

#include <algorithm>
#include <cmath>

#include "app/ui/scene_build/records/creation_store.h"
#include "lib/system/app_config.h"
#include "pomi_services/network/protocol.h"

namespace app {

using platform::Json;

namespace {

constexpr const char* pictureName = "thumb.png";
constexpr double mostLikes = 1e9;

const Json* find(const Json& record, const char* key) {
    auto found = record.is_object() ? record.find(key) : record.end();
    return record.is_object() && found != record.end() ? &*found : nullptr;
}

std::string textOf(const Json& record, const char* key) {
    const Json* value = find(record, key);
    return value ? pomi_services::plainText(*value) : "";
}

double numberOf(const Json& record, const char* key) {
    const Json* value = find(record, key);
    double number = value && value->is_number() ? value->get<double>() : 0;
    return std::isfinite(number) ? std::clamp(number, -mostLikes, mostLikes) : 0;
}

std::string beside(const std::string& picture, const std::string& name) {
    return picture.substr(0, picture.size() - std::string(pictureName).size()) + name;
}

}  // namespace

// ---- Of others ----

std::string SharedMachine::smallPicture() const { return beside(picture, "thumb-w100.png"); }
std::string SharedMachine::record() const { return beside(picture, "data.json"); }

std::vector<SharedMachine> SharedMachine::listFrom(const std::optional<Json>& reply) {
    std::vector<SharedMachine> machines;
    const Json* items = reply ? find(*reply, "items") : nullptr;
    if (!items || !items->is_array()) return machines;
    std::string listUrl = textOf(*reply, "thumb_url");
    for (const Json& item : *items) {
        const Json* url = find(item, "url");
        SharedMachine machine{textOf(item, "id"), textOf(item, "tb"), listUrl,
                              url && url->is_string() ? url->get<std::string>() : "", numberOf(item, "dn"),
                              static_cast<int>(numberOf(item, "status"))};
        if (!machine.id.empty() && machine.picture.ends_with(pictureName)) machines.push_back(std::move(machine));
    }
    return machines;
}

// ---- Here ----

std::vector<OwnMachine> OwnMachine::list() {
    std::vector<OwnMachine> machines;
    for (const Json& entry : creation_store::loadList()) {
        const Json* uploaded = find(entry, "uploaded");
        machines.push_back({textOf(entry, "name"), textOf(entry, "id"), textOf(entry, "type"),
                            uploaded && uploaded->is_boolean() && uploaded->get<bool>()});
    }
    std::reverse(machines.begin(), machines.end());
    return machines;
}

std::optional<OwnMachine> OwnMachine::withId(const std::string& id) {
    for (const OwnMachine& machine : list())
        if (machine.id == id) return machine;
    return {};
}

// ---- Likes ----

namespace {

constexpr const char* recordName = "likeRecord";

Json likeRecord() {
    Json record = lib::getGameDataValue(recordName, Json::object());
    return record.is_object() ? record : Json::object();
}

}  // namespace

bool likes::isLiked(const SharedMachine& machine) { return likeRecord().contains(machine.id); }

int likes::getLikesValue(const SharedMachine& machine) {
    return static_cast<int>(std::max({0.0, numberOf(likeRecord(), machine.id.c_str()), machine.likes}));
}

int likes::add(const SharedMachine& machine) {
    int number = getLikesValue(machine) + 1;
    Json record = likeRecord();
    record[machine.id] = number;
    lib::updateGameData(recordName, record);
    return number;
}

}  // namespace app
