#pragma once

#include "levels/nodes/lh_node.h"
#include "platform/display/display.h"

namespace levels {

// A curve of a level. It is never seen: it is a wall, a path, or both.
class LHBezier : public platform::Group, public LHNode {
public:
    static platform::Ref<LHBezier> bezierWithDictionary(const LHDictionary& info);  // nullptr without a curve
    LHBezier(const LHDictionary& info, const LHDictionary& properties);

    bool lhIsClosed = false, lhIsTile = false, lhIsLine = false, lhIsPath = false;
    LHRect lhColor, lhLineColor;
    double lhLineWidth = 0;
    std::vector<platform::Point> lhPathPoints;  // from its position, which an offset of the level moves

protected:
    void onRemove() override;

private:
    void createBody(const LHDictionary& physics, const std::vector<LHDictionary>& curves);
};

}  // namespace levels
