// What a car is put together from: the parts of the factory, and those that players fit.
#pragma once
#include "cooker/cars/Bodyshop.h"

namespace cook {

CarParts BuildFactoryParts(const Bodyshop& shop);

// Each is made for the car that wears it. By code: hood_vent, front_lip, spoiler_wing, ... Factory parts are in it too.
std::map<std::string, CarMesh> BuildBodyParts(const Bodyshop& shop, const CarParts& factory);

}  // namespace cook
