// The same shape in fewer triangles, for views in which it is small: those go first that change its outline least.
#pragma once
#include "cooker/cars/CarMesh.h"

namespace cook {

// Nothing moves much further than the tolerance, in metres, and what is smaller goes. Panels keep their finishes, and
// what is painted on them moves hardly more than five times as far.
CarMesh Coarser(CarMesh mesh, float tolerance);

}  // namespace cook
