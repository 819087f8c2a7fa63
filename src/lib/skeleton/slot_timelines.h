#pragma once

#include <string>

#include "lib/skeleton/curve_timeline.h"

namespace lib::skeleton {

class VertexAttachment;

// The target is a slot.

class ColorTimeline : public ValueTimeline {  // r, g, b, a
public:
    explicit ColorTimeline(int frameCount) : ValueTimeline(TimelineType::color, frameCount, 4) {}
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;
};

class TwoColorTimeline : public ValueTimeline {  // r, g, b, a, then r, g, b of the dark colour
public:
    explicit TwoColorTimeline(int frameCount) : ValueTimeline(TimelineType::twoColor, frameCount, 7) {}
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;
};

// What the slot shows. It is never blended: on its way out it puts the setup attachment back.
class AttachmentTimeline : public Timeline {
public:
    explicit AttachmentTimeline(int frameCount)
        : Timeline(TimelineType::attachment, frameCount), attachmentNames(times.size()) {}
    void setFrame(int frame, double time, std::string name);  // "" = nothing
    const std::string& getFrameValue(int frame) const { return attachmentNames[frame]; }
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;

private:
    std::vector<std::string> attachmentNames;
};

// Moves the vertices of one attachment while the slot shows it.
class DeformTimeline : public CurveTimeline {
public:
    explicit DeformTimeline(int frameCount)
        : CurveTimeline(TimelineType::deform, frameCount), frameVertices(times.size()) {}
    // As many numbers as the attachment's deformLength(): places, or with weights the way from the setup places.
    void setFrame(int frame, double time, std::vector<double> vertices);
    const std::vector<double>& getFrameValue(int frame) const { return frameVertices[frame]; }
    void apply(Skeleton& skeleton, const TimelineStep& step) const override;

    const VertexAttachment* attachment = nullptr;

private:
    std::vector<std::vector<double>> frameVertices;
};

}  // namespace lib::skeleton
