/*
 * Holds the keyed numbers of a timeline and works out their values between frames. read finds the
 * frame at a time, percentAt turns the time into a fraction of the way to the next frame, and
 * getCurvePercent bends that fraction by the frame's curve. A curve belongs to the gap after its
 * frame, so the last frame has none. Bezier curves are sampled once when set, and reading only
 * interpolates between the samples.
 */
#include "lib/skeleton/curve_timeline.h"

#include <algorithm>

namespace lib::skeleton {

CurveTimeline::CurveTimeline(TimelineType type, int frameCount)
    : Timeline(type, frameCount), curves(frameCount > 1 ? frameCount - 1 : 0) {}

void CurveTimeline::setStepped(int frame) {
    // The last frame has no gap after it, so setting its curve does nothing.
    if (frame >= 0 && frame < static_cast<int>(curves.size())) curves[frame].type = CurveType::stepped;
}

void CurveTimeline::setCurve(int frame, double cx1, double cy1, double cx2, double cy2) {
    if (frame < 0 || frame >= static_cast<int>(curves.size())) return;
    Curve& curve = curves[frame];
    curve.type = CurveType::bezier;
    // Forward differences of the cubic at steps of a tenth.
    auto sample = [&curve](int at, double c1, double c2) {
        double second = (-2 * c1 + c2) * 0.03;
        double third = (3 * (c1 - c2) + 1) * 0.006;
        double change = 0.3 * c1 + second + third * 0.16666667;
        double growth = 2 * second + third;
        double value = change;
        // Fills every other slot, x from 0 and y from 1. The ends 0, 0 and 1, 1 are not stored.
        // Controls of 1/3 and 2/3 make second and third 0 and change 0.1, which gives an even 0.1
        // to 0.9.
        for (int i = at; i < 18; i += 2) {
            curve.points[i] = value;
            change += growth;
            growth += third;
            value += change;
        }
    };
    sample(0, cx1, cx2);
    sample(1, cy1, cy2);
}

CurveType CurveTimeline::getCurveType(int frame) const {
    return frame >= 0 && frame < static_cast<int>(curves.size()) ? curves[frame].type : CurveType::linear;
}

double CurveTimeline::getCurvePercent(int frame, double fraction) const {
    fraction = std::clamp(fraction, 0.0, 1.0);
    CurveType kind = getCurveType(frame);
    if (kind == CurveType::linear) return fraction;
    if (kind == CurveType::stepped) return 0;

    // Indexing is within bounds here, as getCurveType answers linear for a frame without a curve.
    const std::array<double, 18>& points = curves[frame].points;
    double x0 = 0, y0 = 0;
    for (int i = 0; i < 18; i += 2) {
        if (points[i] >= fraction) {
            double width = points[i] - x0;
            // Between points 0.2, 0.1 and 0.4, 0.5 a fraction of 0.3 gives 0.1 + 0.4 * 0.1 / 0.2 =
            // 0.3. Where x does not advance, the point's own y avoids a division by 0.
            return width > 0 ? y0 + (points[i + 1] - y0) * (fraction - x0) / width : points[i + 1];
        }
        x0 = points[i];
        y0 = points[i + 1];
    }
    // Past the ninth point the last stretch runs to the end at 1, 1.
    return x0 < 1 ? y0 + (1 - y0) * (fraction - x0) / (1 - x0) : 1;
}

double CurveTimeline::percentAt(int frame, double time) const {
    if (frame + 1 >= getFrameCount()) return 0;
    // Two frames at the same time have no length between them; the earlier one then holds.
    double length = times[frame + 1] - times[frame];
    return length > 0 ? getCurvePercent(frame, (time - times[frame]) / length) : 0;
}

ValueTimeline::ValueTimeline(TimelineType type, int frameCount, int valueCount)
    : CurveTimeline(type, frameCount), valueCount(valueCount), values(times.size() * valueCount) {}

// The frame must exist. Numbers that are not given keep what the frame held before.
void ValueTimeline::setFrame(int frame, double time, std::span<const double> frameValues) {
    times[frame] = time;
    std::copy_n(frameValues.begin(), std::min<std::size_t>(frameValues.size(), valueCount),
                values.begin() + frame * valueCount);
}

std::span<const double> ValueTimeline::getFrameValue(int frame) const {
    return {values.data() + frame * valueCount, static_cast<std::size_t>(valueCount)};
}

bool ValueTimeline::read(double time, double* result) const {
    int frame = frameAt(time);
    if (frame < 0) return false;
    const double* from = values.data() + frame * valueCount;
    double percent = percentAt(frame, time);
    // This also covers the last frame, after which there are no values to blend with: the loop
    // below would read past the end.
    if (percent == 0) {
        std::copy_n(from, valueCount, result);
        return true;
    }
    for (int i = 0; i < valueCount; ++i) result[i] = from[i] + (from[i + valueCount] - from[i]) * percent;
    return true;
}

}  // namespace lib::skeleton
