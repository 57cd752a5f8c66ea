// Cuts what is seen of a place into pieces of a few dozen triangles that lie together and look the same way, so that
// hardly anything is drawn that houses hide or that turns its back.
#pragma once
#include "cooker/city/CityModel.h"

namespace cook {

void CutIntoPieces(CityModel& model);

}  // namespace cook
