#pragma once

namespace config {

void emptyTemporaryFolder();
// Creations that the player threw away are listed in "delete.data" and go at the next start.
void removeDeletedFiles();

}  // namespace config
