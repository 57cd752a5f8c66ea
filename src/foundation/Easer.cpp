/*
 * Registers the two concrete easers, but not their abstract base.
 */
#include "foundation/Easer.h"

REGISTER_TYPE(EasingFunctionEaser);
REGISTER_TYPE(CustomEaser);
