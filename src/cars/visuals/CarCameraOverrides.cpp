/*
 * Registers a component that holds settings and runs no logic itself.
 */
#include "cars/visuals/CarCameraOverrides.h"

REGISTER_TYPE(CarCameraOverrides);
