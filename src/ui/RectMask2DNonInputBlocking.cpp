/*
 * Holds nothing but the registration of the mask's type.
 */
#include "ui/RectMask2DNonInputBlocking.h"

REGISTER_TYPE(RectMask2DNonInputBlocking);
