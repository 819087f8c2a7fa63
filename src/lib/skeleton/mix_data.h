#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>

#include "lib/skeleton/skeleton_data.h"

namespace lib::skeleton {

// How long one animation takes to pass into another, for each ordered pair.
class MixData {
public:
    explicit MixData(std::shared_ptr<const SkeletonData> data) : skeletonData(std::move(data)) {}

    const std::shared_ptr<const SkeletonData> skeletonData;

    void setMix(const std::string& from, const std::string& to, double seconds) { mixes[{from, to}] = seconds; }
    double getMix(const std::string& from, const std::string& to) const {
        auto found = mixes.find({from, to});
        return found == mixes.end() ? 0 : found->second;
    }

private:
    std::map<std::pair<std::string, std::string>, double> mixes;
};

}  // namespace lib::skeleton
