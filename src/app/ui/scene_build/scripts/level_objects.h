#pragma once

#include <cmath>
#include <stdexcept>
#include <string>

#include "app/model/loader/godot/godot_sprite.h"

namespace app::parts {

// What a part can't do without. A record may name a level file that was made for another kind of part: that one then
// throws, and costs only itself.
template <class T>
T& need(platform::DisplayObject* object, const char* name) {
    if (auto* found = dynamic_cast<T*>(object)) return *found;
    throw std::runtime_error(std::string("the level file has no ") + name);
}
template <class T>
T& need(const GodotSprite* sprite, const char* name) {
    return need<T>(sprite ? sprite->view.get() : nullptr, name);
}

// The first object of this name beneath a group; nullptr when there is none.
inline platform::DisplayObject* findBeneath(const platform::Group& group, const std::string& name) {
    for (int i = 0; i < group.numChildren(); ++i) {
        platform::DisplayObject* child = group.child(i);
        if (child->name == name) return child;
        auto* inner = dynamic_cast<platform::Group*>(child);
        if (auto* found = inner ? findBeneath(*inner, name) : nullptr) return found;
    }
    return nullptr;
}

// Whether a point of the screen lies in the object's own box, edges included.
inline bool targetContains(const platform::DisplayObject& target, double x, double y) {
    const platform::Point at = target.contentToLocal({x, y});
    return std::abs(at.x) <= target.width() / 2 && std::abs(at.y) <= target.height() / 2;
}

}  // namespace app::parts
