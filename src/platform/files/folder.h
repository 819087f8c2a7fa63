#pragma once

namespace platform {

// Every read and write names its folder. Resources are read-only; the temporary folder is emptied at every start;
// pictures is the folder where the player keeps pictures of all kinds.
enum class Folder { resource, documents, temporary, caches, pictures };

}  // namespace platform
