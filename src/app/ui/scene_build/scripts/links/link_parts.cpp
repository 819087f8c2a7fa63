#include "app/ui/scene_build/scripts/links/conveyor_belt.h"
#include "app/ui/scene_build/scripts/links/conveyor_belt_chain.h"
#include "app/ui/scene_build/scripts/links/roller_chain.h"
#include "app/ui/scene_build/scripts/links/rope.h"

namespace app::parts {

PartTable linkParts() {
    using More = BeltKind::More;
    const RopeKind bent{.isBent = true}, chain{.beads = "assets/levels/material/meta.png"},
        bentChain{.isBent = true, .beads = "assets/levels/ground/snow/snowland-ground2.png"};
    auto cleats = [](double dAngle) {
        return BeltKind{.more = More::cleats, .spacingRatio = 0.5, .interval = 4, .dAngle = dAngle};
    };
    const PartTraits rope{.tool = ToolKind::rope, .hasLinks = true},
        links{.tool = ToolKind::rope, .isChain = true, .hasLinks = true},
        belt{.tool = ToolKind::trapezoid, .isBelt = true, .hasLinks = true};
    return {
        part<Rope>("rope", "Rope").with(rope),
        part<Rope>("multi_nodes_rope", "MultiNodesRope", bent).with(rope),
        part<Rope>("chain", "Chain", chain).with(links),
        part<Rope>("multi_nodes_chain", "MultiNodesChain", bentChain).with(links),
        part<Spring>("spring", "Spring").with(rope),
        part<Spring>("spring_press", "SpringPress", 2.0).with(rope),
        part<Spring>("spring_pull", "SpringPull", 0.5).with(rope),
        part<ConveyorBeltChain>("conveyor_belt_chain", "ConveyorBeltChain", BeltKind{.spacingRatio = 0.5}).with(belt),
        part<ConveyorBeltChain>("conveyor_belt_chain2", "ConveyorBeltChain2",
                                BeltKind{.more = More::rollers, .deltaWidth = 0})
            .with(belt),
        part<ConveyorBeltChain>("conveyor_belt_chain3", "ConveyorBeltChain3", cleats(0)).with(belt),
        part<ConveyorBeltChain>("conveyor_belt_chain4", "ConveyorBeltChain4", cleats(25)).with(belt),
        part<ConveyorBeltChain>("conveyor_belt_chain5", "ConveyorBeltChain5", cleats(-25)).with(belt),
        part<ConveyorBeltChain>("conveyor_belt_chain_test", "ConveyorBeltChainTest",
                                BeltKind{.solidHeight = 1, .inset = 0, .isLevel = true})
            .with(belt),
        part<ConveyorBelt>("conveyor_belt", "ConveyorBelt").with({.hasOutline = true}),
        part<RollerChain>("roller_chain", "RollerChain").with({.isChain = true, .hasLinks = true}),
    };
}

}  // namespace app::parts
