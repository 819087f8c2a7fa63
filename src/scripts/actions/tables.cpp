#include "scripts/actions/tables.h"

namespace scripts {

std::vector<ActionTable> actionTables() {
    return {
        flowActions(),
        propertyActions(),
        levelActions(),
        vehicleActions(),
        skelActions(),
    };
}

}  // namespace scripts
