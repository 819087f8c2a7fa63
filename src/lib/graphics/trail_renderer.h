#pragma once

#include <deque>
#include <string>

#include "platform/display/shapes.h"

namespace lib {

// The ribbon that a marble leaves behind: it fades out from the marble to its end. It lies in `parent`, whose
// coordinates must be those in which the target moves. Without a target it shows the points that it is given.
class TrailRenderer {
public:
    struct Options {
        platform::Group* parent = nullptr;
        std::string color = "#ffffff";
        double trailAlpha = 0.4;  // multiplied with the colour's own
        double trackHeight = 28;  // the ribbon's width
        double fadeTime = 500;    // ms that a point lives
        // Above 0 the ribbon is smooth, with a point every so many units (at least 5), and faint while it is short.
        double spacing = 0;
    };
    TrailRenderer(platform::DisplayObject* target, const Options& options);
    ~TrailRenderer();
    TrailRenderer(const TrailRenderer&) = delete;
    TrailRenderer& operator=(const TrailRenderer&) = delete;

    platform::DisplayObject* target() const { return followed.get(); }
    void setTarget(platform::DisplayObject* target) { followed = target; }
    void setParent(platform::Group* group);
    void setColor(const std::string& color);

    void start();  // follows the frames
    void stop();   // the ribbon is gone, and its points are forgotten
    bool isStarted() const { return started; }

    // One step. Called by itself while started; whoever drives a trail that is not started calls it.
    void enterFrame(const platform::FrameEvent& event);

    void addPoint(platform::Point point, double time);  // unless it is within 5 units of the newest one
    // A point every `spacing` units, and the end. A positive timeStep gives each a later time than the one before; a
    // negative one lets all of them fade that much earlier.
    void addPointsEvenly(platform::Point from, platform::Point to, double spacing = 32, double timeStep = 10);

private:
    void follow(platform::Point place, double time);
    void calculateEvenlySpacePoints(double time);
    struct Sample {
        platform::Point point;
        double time;
        platform::Point way;  // of length 1, from the one before
        double distance;      // from there
    };
    void drawTrail();
    void buildRibbon(std::vector<platform::Mesh::Vertex>& corners, std::vector<std::uint16_t>& triangles) const;
    void trailDisappearing(double time);
    void clearTrail();

    platform::Weak<platform::DisplayObject> followed;
    platform::Weak<platform::Group> parent;
    platform::Ref<platform::Mesh> trailMesh;
    std::deque<platform::Point> pointsQueue;     // of a smooth ribbon: where the target was
    std::deque<Sample> evenlySpacedPointsQueue;  // the oldest first
    platform::Color trailColor;
    double trailAlpha, halfTrackHeight, fadeTime, spacing;
    bool started = false;
};

}  // namespace lib
