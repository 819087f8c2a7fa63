#pragma once

#include <array>
#include <initializer_list>
#include <span>

#include "lib/skeleton/timeline.h"

namespace lib::skeleton {

enum class CurveType { linear, stepped, bezier };

// A timeline that moves from each frame to the next along a curve.
class CurveTimeline : public Timeline {
public:
    void setStepped(int frame);
    // A cubic curve from 0, 0 to 1, 1 with these two control points.
    void setCurve(int frame, double cx1, double cy1, double cx2, double cy2);
    CurveType getCurveType(int frame) const;
    // How much of the way is done when this fraction of the time between the frame and the next one has passed.
    double getCurvePercent(int frame, double fraction) const;

protected:
    CurveTimeline(TimelineType type, int frameCount);
    // The way from the frame at a time to the next one; 0 for the last frame.
    double percentAt(int frame, double time) const;

private:
    struct Curve {
        CurveType type = CurveType::linear;
        std::array<double, 18> points{};  // x and y of nine points between the two frames
    };
    std::vector<Curve> curves;  // one less than frames
};

// A curve timeline of a few numbers a frame.
class ValueTimeline : public CurveTimeline {
public:
    void setFrame(int frame, double time, std::initializer_list<double> frameValues) {
        setFrame(frame, time, std::span(frameValues.begin(), frameValues.size()));
    }
    void setFrame(int frame, double time, std::span<const double> frameValues);
    std::span<const double> getFrameValue(int frame) const;

protected:
    ValueTimeline(TimelineType type, int frameCount, int valueCount);
    // The numbers at a time; false before the first frame.
    bool read(double time, double* result) const;

    const int valueCount;
    std::vector<double> values;
};

}  // namespace lib::skeleton
