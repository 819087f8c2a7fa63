#include "app/ui/scene_build/scripts/pictures/img_beam.h"

namespace app::parts {

namespace {

const BeamShape pictureBeam{.marginX = 0, .marginY = 0, .isRowLimiting = false};

}  // namespace

ImgBeam::ImgBeam() : Beam(pictureBeam) {}

void ImgBeam::initialize(const PartRecord& info, const PartOptions& given) {
    Beam::initialize(info, given);
    // An axis that its row does not name stays as it is.
    if (!params().has("resizeAxis")) return;
    const PartParams axis(params().json()["resizeAxis"]);
    resizeAxis.x = axis.flag("x");
    resizeAxis.y = axis.flag("y");
}

}  // namespace app::parts
