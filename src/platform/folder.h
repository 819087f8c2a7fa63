#pragma once

namespace platform {

// Every read and write names its folder. Resources are read-only; the temporary folder is emptied at every start.
enum class Folder { resource, documents, temporary, caches };

}  // namespace platform
