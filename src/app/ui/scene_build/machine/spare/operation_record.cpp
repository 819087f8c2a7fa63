#include "app/ui/scene_build/machine/spare/operation_record.h"

#include <algorithm>

#include "app/ui/scene_build/scripts/base.h"

namespace app {

using platform::DisplayObject;
using platform::Json;

namespace {

constexpr std::size_t orderHead = 2;  // the kind and the object, before the numbers

bool isKind(const Json& record, const char* kind) {
    return record.is_array() && record.size() >= orderHead && record[0] == kind;
}

}  // namespace

OperationRecord::Tracked* OperationRecord::find(const DisplayObject* object) {
    std::erase_if(objects, [](const Tracked& each) { return !each.object; });
    auto found = std::find_if(objects.begin(), objects.end(),
                              [object](const Tracked& each) { return each.object.get() == object; });
    return found == objects.end() ? nullptr : &*found;
}

void OperationRecord::track(DisplayObject* object, int number) {
    objects.push_back({object, number, lib::Pose::of(*object)});
}

void OperationRecord::recordAdd(DisplayObject* object) {
    auto* part = dynamic_cast<parts::Base*>(object);
    data.push_back({"add", object->name, part ? part->className() : "", object->xScale(), object->yScale(), object->x(),
                    object->y()});
    track(object, id++);
}

void OperationRecord::record(DisplayObject* object, const std::string& kind) {
    Tracked* known = find(object);
    if (!known && kind == "add") return recordAdd(object);
    if (!known || known->isDeleted) return;
    const lib::Pose& before = known->operationMove;
    if (kind == "move" && (object->x() != before.x || object->y() != before.y))
        data.push_back({"move", known->operationId, object->x(), object->y()});
    if (kind == "scale" && (object->xScale() != before.xScale || object->yScale() != before.yScale))
        data.push_back({"scale", known->operationId, object->xScale(), object->yScale()});
    if (kind == "order" && object->parent()) {
        Json order = {"order", known->operationId};
        const platform::Group& group = *object->parent();
        for (int i = 0; i < group.numChildren(); ++i)
            if (const Tracked* each = find(group.child(i)); each && !each->isDeleted) order.push_back(each->operationId);
        data.push_back(std::move(order));
    }
    if (kind == "delete") {
        data.push_back({"delete", known->operationId});
        known->isDeleted = true;
    }
}

void OperationRecord::setData(const Json& stored, const platform::Group* group) {
    objects.clear();
    if (attach(stored, group)) return;
    data = Json::array();
    id = 0;
    Json order = {"order", group->numChildren() - 1};
    for (int i = 0; i < group->numChildren(); ++i) {
        order.push_back(id);
        recordAdd(group->child(i));
    }
    data.push_back(std::move(order));
}

bool OperationRecord::attach(const Json& stored, const platform::Group* group) {
    if (!stored.is_object() || !stored.contains("data") || !stored["data"].is_array()) return false;
    const Json& log = stored["data"];
    std::vector<Json> numbers;  // of the objects, in drawing order
    int added = 0;
    bool hasOrder = false;
    for (const Json& record : log) {
        if (isKind(record, "add")) ++added;
        if (isKind(record, "order")) {
            numbers.assign(record.begin() + orderHead, record.end());
            hasOrder = true;
        }
        if (!isKind(record, "delete")) continue;
        if (auto gone = std::find(numbers.begin(), numbers.end(), record[1]); gone != numbers.end()) numbers.erase(gone);
    }
    const bool fits = hasOrder && static_cast<int>(numbers.size()) == group->numChildren() &&
                      std::all_of(numbers.begin(), numbers.end(), [](const Json& each) { return each.is_number_integer(); });
    if (!fits) return false;
    for (int i = 0; i < group->numChildren(); ++i) track(group->child(i), numbers[static_cast<std::size_t>(i)]);
    id += added;
    data = log;
    version = stored.contains("version") && stored["version"].is_string() ? stored["version"].get<std::string>() : "2.0";
    return true;
}

}  // namespace app
