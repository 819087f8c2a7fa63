#pragma once

#include "scripts/action_manager.h"

// Every action that there is, a table for each family. A new family is a function here and a row in tables.cpp.
namespace scripts {

ActionTable flowActions();
ActionTable propertyActions();
ActionTable levelActions();
ActionTable vehicleActions();
ActionTable skelActions();
ActionTable motionActions();
ActionTable bodyActions();
ActionTable jointActions();
ActionTable cameraActions();
ActionTable lookActions();
ActionTable tipActions();
ActionTable particleActions();
ActionTable weatherActions();
ActionTable waterActions();

std::vector<ActionTable> actionTables();

}  // namespace scripts
