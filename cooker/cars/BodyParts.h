// The parts that players fit: each is made for the car that wears it.
#pragma once
#include "cooker/cars/Bodyshop.h"

namespace cook {

// By code: hood_vent, front_lip, spoiler_wing, ... Factory parts are in it too.
std::map<std::string, CarMesh> BuildBodyParts(const Bodyshop& shop, const CarParts& factory);

}  // namespace cook
