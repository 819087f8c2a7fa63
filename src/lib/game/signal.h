#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace lib {

// Named signals within one owner: a scene, a button. What a signal carries is told where it is emitted.
class SignalRegistry {
public:
    using Handler = std::function<void(const std::any& value)>;
    using Id = std::uint64_t;  // what remove() takes; never 0, never used again

    Id registerHandler(const std::string& name, Handler handler);
    Id registerHandler(const std::string& name, std::function<void()> handler);
    Id registerOnce(const std::string& name, Handler handler);  // removes itself before it runs
    bool hasRegistered(const std::string& name) const;

    // Calls those that are registered now. One removed meanwhile is not called, one added meanwhile neither. One that
    // throws ends alone.
    void emit(const std::string& name, const std::any& value = {});

    void remove(const std::string& name, Id handler);
    void clear(const std::string& name);
    void clearAll();

    // The same for every name in which the pattern is found (see text/pattern.h).
    void emitPattern(const std::string& pattern, const std::any& value = {});
    void removePattern(const std::string& pattern, const std::vector<Id>& handlers);
    void clearPattern(const std::string& pattern);

    static SignalRegistry& shared();  // for whoever has none of his own

private:
    struct Entry {
        Id id;
        bool isOnce;
        Handler handler;
    };
    Id add(const std::string& name, Handler handler, bool isOnce);
    std::vector<std::string> namesWith(const std::string& pattern) const;

    std::map<std::string, std::vector<Entry>> signals;
    Id lastId = 0;
};

}  // namespace lib
