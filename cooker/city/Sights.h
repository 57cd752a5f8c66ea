// Finds out what is seen of a place from where cars drive: from every few metres of the ground, the model is drawn all
// around, and whatever shows there counts.
#pragma once
#include "cooker/city/CityModel.h"
#include "engine/render/Sightlines.h"

namespace cook {

// The number by which the first piece of a part is known there. The others follow.
int SightNumber(const CityModel& model, std::size_t chunk, Part part);

// The height of the ground where eyes may be, nothing elsewhere.
using EyeGround = std::function<std::optional<float>(Vec2)>;
Owned<SightMap> FindSights(const CityModel& model, Vec2 low, Vec2 high, const EyeGround& ground);

}  // namespace cook
