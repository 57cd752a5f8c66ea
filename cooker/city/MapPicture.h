// A district from above, as maps show it: a pixel for each metre of its plan's map area, clear where it ends.
#pragma once
#include "cooker/city/District.h"

namespace cook {

Canvas PaintMap(const District& district);  // as screens show it, not linear

}  // namespace cook
