/*
 * Registers PackVersion as a type and does nothing else.
 */
#include "gamedata/packs/PackVersion.h"

REGISTER_TYPE(PackVersion);
