/*
 * Turns a saved path of cubic curves into one closed list of points, scaled for the screen, and
 * gives an empty list when the file can't be read as such a path.
 */
#include "lib/graphics/path_outline.h"

#include "lib/collections/data_manager.h"
#include "lib/screen.h"

namespace lib {

std::vector<Point> genOutlineByPSD(const std::string& pathFile, double scale) {
    constexpr double stepLength = 8, longestHandle = 1e5;
    const auto file = Data::loadJson(pathFile, platform::Folder::resource);
    std::vector<Point> line;
    if (!file || !file->is_array() || file->empty()) return line;
    try {
        const auto path = file->front().get<std::vector<std::array<std::array<double, 2>, 3>>>();
        auto at = [](const std::array<double, 2>& p) { return Point{p[0], p[1]}; };
        for (std::size_t i = 0; i < path.size(); ++i) {
            const auto& next = path[(i + 1) % path.size()];
            const Point a = at(path[i][0]), b = at(path[i][1]), c = at(next[2]), d = at(next[0]);
            // The length of the start point's handle sets the steps: 40 units give t = 0, 0.2,
            // 0.4, 0.6 and 0.8. A handle of no length leaves the start point alone.
            const double reach = std::min(std::floor(pairkit::dist(a, b)), longestHandle);
            const double step = reach > 0 ? stepLength / reach : 1;
            // The end, t = 1, is left to the next curve, which starts there, so the joint isn't
            // added twice.
            for (int k = 0; k * step < 1; ++k) {
                const double t = k * step, rest = 1 - t;
                const Point p = a * (rest * rest * rest) + b * (3 * rest * rest * t) + c * (3 * rest * t * t) +
                                d * (t * t * t);
                line.push_back(p * (screen::IPAD_SCALE * scale));
            }
        }
    } catch (const std::exception&) {
        return {};  // no path
    }
    return line;
}

}  // namespace lib
