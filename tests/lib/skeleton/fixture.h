#pragma once

#include <fstream>
#include <sstream>

#include "lib/skeleton/skeleton.h"
#include "lib/skeleton/skeleton_json.h"
#include "support/folders.h"

// A skeleton file that uses every key of the format.
inline std::string everyKeyText() {
    std::ifstream file(std::string(sourceFolder) + "/tests/lib/skeleton/every_key.json");
    std::stringstream text;
    text << file.rdbuf();
    return text.str();
}

inline std::shared_ptr<lib::skeleton::SkeletonData> readSkeleton(const std::string& text, double scale = 1) {
    lib::skeleton::SkeletonJson reader;
    reader.scale = scale;
    return reader.readSkeletonData(text);
}

// What the reader says about a file that it refuses.
inline std::string readError(const std::string& text) {
    try {
        readSkeleton(text);
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}
