#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/basics/object.h"

namespace scripts {

// Something lasting that a script has made: a joint, the rain, a game. It ends with its context at the latest.
class Kept : public platform::Object {
public:
    virtual void removeSelf() = 0;  // a second call does nothing
    virtual void standStill(bool value) {}  // while the game is paused, for what moves by itself
};

// Listening for something. `end` stops it.
class Watch : public Kept {
public:
    std::function<void()> end;
    bool hasEnded() const { return !end; }
    void removeSelf() override {
        if (auto call = std::exchange(end, nullptr)) call();
    }
};
using WatchRef = platform::Ref<Watch>;

// Things of one sort, in the order in which they were made. Those with a key are found by it.
class Registry {
public:
    void add(platform::Ref<Kept> made, std::string key = "");
    template <class T = Kept>
    T* find(const std::string& key) const {  // the first
        for (const Entry& each : entries)
            if (each.key == key)
                if (T* found = dynamic_cast<T*>(each.made.get())) return found;
        return nullptr;
    }
    void remove(const std::string& key);  // ends the first of this key
    void forget(const Kept* made);        // without ending it
    void removeAll();
    void forgetEnded();
    void standStill(bool value) const;
    int size() const { return static_cast<int>(entries.size()); }

private:
    struct Entry {
        std::string key;
        platform::Ref<Kept> made;
    };
    std::vector<Entry> entries;
};

}  // namespace scripts
