// What grows in a street.
#pragma once
#include "cooker/city/CityModel.h"

namespace cook {

void AddTree(CityModel& model, Vec3 foot, Dice& dice);
void AddPalm(CityModel& model, Vec3 foot, Dice& dice);
// A tree in a tub of stone.
void AddPlanter(CityModel& model, const Frame3& at, Dice& dice);

}  // namespace cook
