#pragma once

#include "app/model/loader/godot/godot_loader.h"

namespace app {

// A level that is run: bodies and joints at start, everything back in its place at stop.
class GodotLoaderExt : public GodotLoader {
public:
    using GodotLoader::GodotLoader;

    // Scales positions about 0, 0, then moves. Rotation turns each object about itself.
    void start(double x = 0, double y = 0, double rotation = 0, double xScale = 1, double yScale = 1,
               const BodyOptions& options = {});
    void stop();
};

}  // namespace app
