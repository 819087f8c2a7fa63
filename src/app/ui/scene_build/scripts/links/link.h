#pragma once

#include <vector>

#include "platform/basics/geometry.h"

namespace app::parts {

// A piece of a rope, chain, belt or spring, and where it lies. What follows is plain arithmetic: nothing is drawn or
// simulated here.
struct Link {
    platform::Point middle;
    double rotation = 0;
    platform::Point drawn;     // its size: neighbours may overlap
    platform::Point solid;     // and as a body
    double ropeLength = 0;     // from joint to joint
    double overhang = 0;       // so far it reaches beyond its joints
    double lengthToStart = 0;  // of the row before it; in a belt with the link itself
    double lengthToEnd = 0;    // of a rope, from this link on
    std::size_t carrier = 0;   // of what rides on a belt: the number of its link

    platform::Point near() const { return along(-ropeLength / 2); }  // where it holds the one before it
    platform::Point far() const { return along(ropeLength / 2); }
    platform::Point start() const { return along(-ropeLength / 2 - overhang); }
    platform::Point end() const { return along(ropeLength / 2 + overhang); }  // where it is held by the next one

private:
    platform::Point along(double way) const;
};
using Links = std::vector<Link>;

// ---- Ropes. `tile` is the natural size of a link, `deltaWidth` what links are drawn longer ----

// From one point to the other with whole links, all stretched or shrunk alike. None where the two are one.
Links fittedLinks(platform::Point from, platform::Point to, platform::Point tile, double deltaWidth);
// The same with links that keep their size. The last one is cut short.
Links clippedLinks(platform::Point from, platform::Point to, platform::Point tile, double deltaWidth);
// Through all points, in fitted links.
Links ropeLinks(const std::vector<platform::Point>& path, platform::Point tile, double deltaWidth);

// ---- Belts ----

// What one belt has that others have not.
struct BeltKind {
    enum class More { nothing, rollers, cleats } more = More::nothing;
    double spacingRatio = 1;    // distance of its links, compared with their length
    int interval = 0;           // their number is a multiple of this; every so manieth has a cleat, or every second one
    double dAngle = 0;          // tilt of the cleats
    double deltaWidth = 8;      // links are drawn so much longer than they are
    double solidHeight = 0.825;  // of a link's body, compared with the drawn height
    double inset = 1.5;         // the joints lie so far within the links, which keeps the belt tight
    bool isLevel = false;       // its runs go from top to top, see genLevelOutline()
};

// Around a closed line, from point to point.
Links beltLinks(const std::vector<platform::Point>& outline, double height, const BeltKind& kind);
// What rides on the links holds them with its far end.
Links beltRollers(const std::vector<platform::Point>& outline);  // one at the end of each link
Links beltCleats(const Links& belt, const BeltKind& kind);       // bars that stand out of the belt

}  // namespace app::parts
