#pragma once

#include <map>
#include <string>
#include <vector>

namespace scripts {

// An outline, and the picture that fits into it.
struct ImagePair {
    std::string shade, shape;
};

using ImagePairs = std::vector<ImagePair>;
const std::map<std::string, std::vector<ImagePairs>>& trainMatchList();  // kind -> sets
const std::map<std::string, ImagePairs>& matchImagesList();              // things to count and to eat

}  // namespace scripts
