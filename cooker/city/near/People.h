// People as one sees them from three metres: who they are and what they do.
#pragma once
#include "cooker/city/CityModel.h"

namespace cook {

enum class Doing { Talks, Waits, HoldsUmbrella };

void AddPerson(CityModel& model, Doing doing, std::uint32_t which);
constexpr float UmbrellaTop = 2.16f;  // metres above their feet
// Their head is in their second colour.
bool WearsHat(Doing doing, std::uint32_t which);
float HemOf(Doing doing, std::uint32_t which);  // of their coat or jacket, in metres above their feet

}  // namespace cook
