#include "app/ui/scene_build/records/bench_theme.h"

#include "lib/collections/data_manager.h"

namespace app {
namespace {

using platform::Json;
using Themes = std::map<std::string, BenchTheme>;

BenchTheme read(const std::string& name, const Json& json) {
    BenchTheme theme;
    theme.name = name;
    theme.bgMusicName = json.value("bgMusicName", "");
    const auto bkg = json.at("bkg").begin();
    theme.bkgKind = bkg.key();
    theme.bkg = bkg.value();
    theme.gridVisible = json.value("gridVisible", false);
    theme.gridColor = json.value("gridColor", "");
    theme.axisColor = json.value("axisColor", "");
    // The looks of building are those of the catalogue.
    for (const std::string material : json.value("catalogue", Json::array()))
        if (const MaterialPreset* preset = matsDictionary(material))
            theme.matsDict.materials[material] = preset->params;
    const Json own = json.value("matsDict", Json::object());
    for (const auto& [material, params] : own.items())
        theme.matsDict.materials[material] = PartParams(params);
    return theme;
}

Themes readThemes() {
    Themes themes;
    const Json all = lib::Data::load("assets/parts/themes.json", Json::object(), platform::Folder::resource);
    for (const auto& [name, json] : all.items()) themes[name] = read(name, json);
    return themes;
}

}  // namespace

const BenchTheme* findBenchTheme(const std::string& name) {
    static const Themes themes = readThemes();
    auto found = themes.find(name);
    return found == themes.end() ? nullptr : &found->second;
}

}  // namespace app
