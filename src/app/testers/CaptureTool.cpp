/*
 * Only registers the component; the rest of it stands in its header.
 */
#include "app/testers/CaptureTool.h"

REGISTER_TYPE(CaptureTool);
