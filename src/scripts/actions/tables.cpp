#include "scripts/actions/tables.h"

namespace scripts {

std::vector<ActionTable> actionTables() {
    return {
        flowActions(),
        propertyActions(),
        levelActions(),
        vehicleActions(),
        skelActions(),
        motionActions(),
        bodyActions(),
        jointActions(),
        cameraActions(),
        lookActions(),
        tipActions(),
        particleActions(),
        weatherActions(),
        waterActions(),
    };
}

}  // namespace scripts
