// What a car is put together from: the parts of the factory, and those that players fit.
#pragma once
#include "cooker/cars/Bodyshop.h"

namespace cook {

CarParts BuildFactoryParts(const Bodyshop& shop);

// Each is made for the car that wears it. Its name says where it goes (BodySlots.h): hood_stock, hood_vent, front_lip,
// ...
std::map<std::string, CarMesh> BuildBodyParts(const Bodyshop& shop, const CarParts& factory);

}  // namespace cook
