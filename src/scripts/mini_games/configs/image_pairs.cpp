#include "scripts/mini_games/configs/image_pairs.h"

#include "lib/assets.h"

namespace scripts {

namespace {

const std::string folder = lib::image("/scene/game/match/");

ImagePairs numbered(const std::string& kind) {
    ImagePairs pairs;
    for (int i = 1; i <= 25; ++i) {
        const std::string number = (i < 10 ? "0" : "") + std::to_string(i) + ".png";
        pairs.push_back({folder + kind + "/shade" + number, folder + kind + "/shape" + number});
    }
    return pairs;
}

ImagePairs fruit() {
    ImagePairs pairs;
    for (const char* name : {"apple", "banana", "cherry", "grape", "pear", "strawberry"}) {
        const std::string number = std::to_string(pairs.size() + 1);
        pairs.push_back({folder + "fruit/fruit-shape" + number + ".png", folder + "fruit/" + name + ".png"});
    }
    return pairs;
}

ImagePairs numbers() {
    ImagePairs pairs;
    for (int i = 1; i <= 5; ++i) {
        const std::string number = std::to_string(i) + ".png";
        pairs.push_back({folder + "number/number-" + number, folder + "number/number-shape" + number});
    }
    return pairs;
}

}  // namespace

const std::map<std::string, std::vector<ImagePairs>>& trainMatchList() {
    static const std::map<std::string, std::vector<ImagePairs>> list = {
        {"flat_shape", {numbered("flat_shape")}}, {"stone_shape", {numbered("stone_shape")}}};
    return list;
}

const std::map<std::string, ImagePairs>& matchImagesList() {
    static const std::map<std::string, ImagePairs> list = {{"fruit", fruit()}, {"number", numbers()}};
    return list;
}

}  // namespace scripts
