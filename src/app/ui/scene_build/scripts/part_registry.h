#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/ui/scene_build/records/part_record.h"
#include "app/ui/scene_build/records/part_traits.h"
#include "platform/basics/object.h"

namespace app::parts {

class Base;
struct PartOptions;

// One script of the catalogue: what records call it, the class's name in logs, how to make one, and what others make of
// it.
struct PartClass {
    std::string script;
    std::string name;
    std::function<platform::Ref<Base>()> make;
    PartTraits traits;

    PartClass with(const PartTraits& given) && {
        traits = given;
        return std::move(*this);
    }
};
using PartTable = std::vector<PartClass>;

// Makes a row of a table: part<Ball>("ball", "Ball").with({.isBall = true}). More arguments go to the constructor; a
// shape is given by std::cref.
template <class Part, class... Arguments>
PartClass part(std::string script, std::string name, Arguments... arguments) {
    return {std::move(script), std::move(name),
            [=] { return platform::Ref<Base>(platform::make<Part>(arguments...)); }, {}};
}

// Each family of parts lists its scripts in a table of its own. part_registry.cpp names the tables.
const PartClass* findPartClass(const std::string& script);  // nullptr: there is no such script

// Makes the part that a record tells of, unplaced and untransformed. Nothing for a record that can't be built: it is
// logged and costs only itself.
platform::Ref<Base> createPart(const PartRecord& record, const PartOptions& options);

}  // namespace app::parts
