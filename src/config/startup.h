#pragma once

namespace config {

// Leads from the first picture to the first screen: sign of the maker, resources, room on the disk, configuration,
// cleaned folders, home. Goes on in ticks. False, and one clear sentence on the error output, when the resources can't
// be read.
bool startUp();

}  // namespace config
