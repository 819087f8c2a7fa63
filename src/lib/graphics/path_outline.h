#pragma once

#include <string>
#include <vector>

#include "lib/polygon/pairkit.h"

namespace lib {

// The closed line of a path file of the resource folder: points of a drawing program, each with its two handles.
//     [[[x, y], [x, y] towards the next point, [x, y] towards the one before], ...]
// Only the first path of the file is read. Empty when there is none.
std::vector<Point> genOutlineByPSD(const std::string& pathFile, double scale = 1);

}  // namespace lib
