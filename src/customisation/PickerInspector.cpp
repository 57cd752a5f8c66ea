/*
 * Registers the two concrete picker panels, for colours and for rims.
 */
#include "customisation/PickerInspector.h"

REGISTER_TYPE(ColorPickerInspector);
REGISTER_TYPE(RimsScreenInspector);
