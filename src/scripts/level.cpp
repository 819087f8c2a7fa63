/*
 * Hangs the scripts' own notes on levels and their objects, making them when they are first asked
 * for.
 */
#include "scripts/level.h"

#include "app/model/loader/godot/godot_bezier_track.h"
#include "scripts/action.h"

namespace scripts {

namespace {

std::string nextIdentity() {
    // Counts up and never reuses a number: "object 1", then "object 2".
    static long number = 0;
    return "object " + std::to_string(++number);
}

template <class Notes, class Owner>
Notes& notesOn(const Owner& owner) {
    // Even a read may have to create the notes, hence the const_cast. The static_cast below relies
    // on `attachment` holding nothing but this type of notes.
    platform::Ref<platform::Object>& attachment = const_cast<Owner&>(owner).attachment;
    if (!attachment) attachment = platform::make<Notes>();
    return static_cast<Notes&>(*attachment);
}

}  // namespace

ObjectNotes::ObjectNotes() : identity(nextIdentity()) {}

ObjectNotes& notes(const LevelObject& object) { return notesOn<ObjectNotes>(object); }
LevelNotes& notes(const Level& level) { return notesOn<LevelNotes>(level); }

bool isTrack(const LevelObject& object) { return dynamic_cast<app::GodotBezierTrack*>(object.view.get()); }

const Value& attribute(const LevelObject& object, const std::string& name) {
    return notes(object).attributes.get(name);
}

}  // namespace scripts
