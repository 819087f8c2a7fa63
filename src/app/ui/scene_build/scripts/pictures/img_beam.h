#pragma once

#include "app/ui/scene_build/scripts/shapes/beam.h"

namespace app::parts {

// A beam that is the picture of its level file, with the body that stands there too. No material or theme changes it.
class ImgBeam : public Beam {
public:
    ImgBeam();
    void initialize(const PartRecord& info, const PartOptions& options) override;
    void start(IMachine& machine) override { Base::start(machine); }

protected:
    void onSetShaderEffect(const std::string&) override {}
};

}  // namespace app::parts
