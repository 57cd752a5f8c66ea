/*
 * Registers the light probe components and makes any attempt to place probes at run time fail with
 * an exception.
 */
#include "world/light/LightProbePlacement.h"

#include <stdexcept>

REGISTER_TYPE(LightProbePlacementSystem);
REGISTER_TYPE(LightProbeInclusionVolume);
REGISTER_TYPE(LightProbeExclusionVolume);

void LightProbePlacementSystem::PlaceProbes() {
    throw std::logic_error("light probes are not placed while the game runs");
}
