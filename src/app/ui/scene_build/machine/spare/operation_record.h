#pragma once

#include <string>
#include <vector>

#include "lib/graphics/pose.h"
#include "platform/display/display.h"
#include "platform/files/json.h"

namespace app {

// A short log of what was done with the children of a group: who came, moved, changed size or place in the order, and
// went. Objects are known by the order in which they came, from 0, so that a stored log can be attached to the same
// children again.
class OperationRecord {
public:
    // kind: "add", "move", "scale", "order" or "delete". What has not changed since the log was attached is not recorded.
    void record(platform::DisplayObject* object, const std::string& kind);

    platform::Json getData() const { return {{"version", version}, {"data", data}}; }
    // Attaches a stored log to the group. Without one, or when it belongs to other children, it begins anew.
    void setData(const platform::Json& stored, const platform::Group* group);

private:
    struct Tracked {
        platform::Weak<platform::DisplayObject> object;
        int operationId;
        lib::Pose operationMove;  // how it was when it became known
        bool isDeleted = false;
    };
    Tracked* find(const platform::DisplayObject* object);
    void track(platform::DisplayObject* object, int id);
    void recordAdd(platform::DisplayObject* object);
    bool attach(const platform::Json& stored, const platform::Group* group);

    platform::Json data = platform::Json::array();
    std::string version = "1.0";
    std::vector<Tracked> objects;
    int id = 0;  // of the next one
};

}  // namespace app
