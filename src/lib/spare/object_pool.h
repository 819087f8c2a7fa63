#pragma once

#include <algorithm>
#include <vector>

namespace lib {

// A list that holds nothing twice. Both answer whether something changed.
template <class Value>
class ObjectPool {
public:
    bool add(const Value& object) {
        if (std::find(objects.begin(), objects.end(), object) != objects.end()) return false;
        objects.push_back(object);
        return true;
    }
    bool remove(const Value& object) { return std::erase(objects, object) > 0; }

    std::vector<Value> objects;
};

}  // namespace lib
