#pragma once

namespace config {

// While the game is made (in the simulator), Ctrl+Q saves a picture of the screen into the player's pictures folder.
void listenToCaptureKey();

}  // namespace config
