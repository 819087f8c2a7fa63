#include "app/lib/skel_helper/skel_animation.h"
#include "app/model/loader/godot/godot_loader.h"
#include "app/ui/scene_game/backgrounds/moving_background.h"
#include "lib/collections/data_manager.h"
#include "lib/text/string_ext.h"
#include "lib/ui/component/endless_moving.h"

namespace app {

using platform::DisplayObject;
using platform::Json;
using platform::Ref;

namespace {

// What a record of the level asks for when it is loaded: "skel,name=bird,scale=0.5" or "bg,speed1=2". Nothing when it asks
// for something else.
std::optional<std::map<std::string, std::string>> request(const Json& record, const std::string& kind) {
    std::string text;
    if (auto info = record.find("custom_info"); info != record.end() && info->is_object())
        for (char c : info->value("onLoad", ""))
            if (!std::isspace(static_cast<unsigned char>(c))) text += c;
    for (const std::string& entry : lib::fastSplit(text, ';')) {
        std::vector<std::string> fields = lib::fastSplit(entry, ',');
        if (fields.empty() || fields[0] != kind) continue;
        std::map<std::string, std::string> values;
        for (const std::string& field : fields)
            if (std::size_t middle = field.rfind('='); middle != std::string::npos)
                values[field.substr(0, middle)] = field.substr(middle + 1);
        return values;
    }
    return {};
}

double number(const std::map<std::string, std::string>& values, const std::string& key, double otherwise) {
    auto found = values.find(key);
    if (found == values.end()) return otherwise;
    char* end = nullptr;
    double value = std::strtod(found->second.c_str(), &end);
    return end == found->second.c_str() ? otherwise : value;
}

std::string text(const std::map<std::string, std::string>& values, const std::string& key, const std::string& otherwise) {
    auto found = values.find(key);
    return found == values.end() ? otherwise : found->second;
}

Ref<DisplayObject> newCreature(const Json& record) {
    auto values = request(record, "skel");
    if (!values) return {};
    auto creature = SkelAnimation::create(text(*values, "name", ""), {.skelSourceDir = "assets/skel/shape2/"});
    double scale = number(*values, "scale", 1);
    creature->translate(0, 0);
    creature->setScale(scale, scale);
    auto place = platform::make<platform::Group>();
    place->insert(creature);
    place->setPosition(record.value("x", 0.0), record.value("y", 0.0));
    creature->play(0, text(*values, "play", "animation"), {.loop = text(*values, "loop", "") != "false"});
    return place;
}

}  // namespace

SceneBg::SceneBg(platform::Group* parent, const std::string& levelFile) {
    auto level = std::make_shared<const Json>(lib::Data::load(levelFile, Json::object(), platform::Folder::resource));
    if (!level->contains("layout")) return;
    GodotLoader loader(level, {.onCreateSprite = newCreature});
    scene = loader.view();
    parent->insert(scene);
    const Json& layers = level->at("layout").at(0).at("children");
    for (int i = 1; i < scene->numChildren() && i < static_cast<int>(layers.size()); ++i)
        if (auto moving = request(layers[static_cast<std::size_t>(i)], "bg"))
            lib::Component::add<lib::EndlessMoving>(
                scene->child(i),
                {.speed = number(*moving, "speed1", 0), .direction = static_cast<int>(number(*moving, "direction", -1))});
}

SceneBg::~SceneBg() {
    if (scene) scene->removeSelf();
}

}  // namespace app
