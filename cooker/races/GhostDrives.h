// The drivers of the house drive their ghosts: each race in each of their cars, first as well as they can, then only as
// well as they are said to.
//
// Driving needs the physics world, so it happens in a process of its own: the cooker starts itself once more for each
// race. Drives are kept outside the pack. They are driven anew only when the course, what stands beside it, the tuning
// of the cars or a driver has changed.
#pragma once
#include <string>

namespace cook {

// The ghosts of "race_tidewall_dash" as a JSON list of HouseGhost. Throws where somebody gets stuck.
std::string DriveGhosts(const std::string& contentFolder, const std::string& race);

}  // namespace cook
