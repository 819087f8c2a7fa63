/*
 * Builds the matrix that scales a point first, then turns it and moves it last.
 */
#include "platform/display/geometry.h"

namespace platform {

Matrix Matrix::placed(double x, double y, double degrees, double xScale, double yScale) {
    // Quarter turns are exact, so that a beam standing upright has straight bounds.
    double turned = std::fmod(degrees, 360.0);
    double cosine, sine;
    // fmod keeps the sign, so both names of a quarter turn are needed: 450 becomes 90, but -90
    // stays -90.
    if (turned == 0) {
        cosine = 1, sine = 0;
    } else if (turned == 90 || turned == -270) {
        cosine = 0, sine = 1;
    } else if (turned == 180 || turned == -180) {
        cosine = -1, sine = 0;
    } else if (turned == 270 || turned == -90) {
        cosine = 0, sine = -1;
    } else {
        double radians = turned * 3.14159265358979323846 / 180.0;
        cosine = std::cos(radians), sine = std::sin(radians);
    }
    return {cosine * xScale, sine * xScale, -sine * yScale, cosine * yScale, x, y};
}

}  // namespace platform
