#pragma once

#include <functional>
#include <string>

#include "platform/files/json.h"

// The player's creations: a folder in "data/" for each, and the list "saved.data" of them, oldest first.
namespace app::creation_store {

// Entries {name, uploaded, type, id}, each with the name of a folder. A list that can't be read is kept aside and made
// anew from the folders.
platform::Json loadList();

// What the list says of a creation.
struct Entry {
    std::string type = "offical";  // "test": some of its parts come from other creations
    bool uploaded = false;         // is on the server, in this form
    std::string id;                // there
};

using DrawThumb = std::function<bool(const std::string& file)>;  // writes the picture there

// Writes a machine and its picture into the folder ("data/NAME") and moves the creation to the end of the list when
// anything in it has changed. After a failure the creation and the list are as they were before.
bool save(const std::string& dir, const platform::Json& creation, const Entry& entry, const DrawThumb& drawThumb);

// The same for a machine of another list, onto which `enter` puts it.
bool saveFiles(const std::string& dir, const platform::Json& creation, const DrawThumb& drawThumb,
               const std::function<bool(bool hasChanged)>& enter);

// The creation is on the server now. False when the list can't be written.
bool markUploaded(const std::string& name);

// At the start: where the program ended inside a save, the machine may be new and its picture still wait for its name.
void finishPictures();

// At the start, once the deleted ones are gone: the list may be that of another computer, or machines were copied over
// from there, whole or not.
void listCopied();

// Takes a creation off the list. Its folder goes at the next start, and only when the list was written without it.
bool remove(const std::string& name);

}  // namespace app::creation_store
