#include "lib/ui/component.h"

#include <vector>

namespace lib {

using platform::DisplayObject;
using platform::Ref;

namespace {

struct Entry {
    std::type_index kind;
    Ref<Component> component;
};

// Hangs on the target.
struct ComponentList : platform::Object {
    std::vector<Entry> entries;
};

ComponentList* listOf(const DisplayObject* target) {
    return target ? static_cast<ComponentList*>(target->attachment.get()) : nullptr;
}

}  // namespace

void Component::store(DisplayObject* target, std::type_index kind, Ref<Component> component) {
    ComponentList* list = listOf(target);
    if (!list) {
        target->attachment = platform::make<ComponentList>();
        list = listOf(target);
        target->listen<platform::RemovalEvent>(list, [target] { removeAll(target); });
    }
    list->entries.push_back({kind, std::move(component)});
}

Component* Component::find(const DisplayObject* target, std::type_index kind) {
    if (ComponentList* list = listOf(target))
        for (const Entry& each : list->entries)
            if (each.kind == kind) return each.component;
    return nullptr;
}

void Component::drop(DisplayObject* target, std::type_index kind) {
    Ref<Component> component = find(target, kind);
    if (!component) return;
    std::erase_if(listOf(target)->entries, [kind](const Entry& each) { return each.kind == kind; });
    component->disable();
}

void Component::removeAll(DisplayObject* target) {
    ComponentList* list = listOf(target);
    if (!list) return;
    for (const Entry& each : std::exchange(list->entries, {})) each.component->disable();
}

}  // namespace lib
