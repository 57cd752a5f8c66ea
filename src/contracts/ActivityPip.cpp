/*
 * Registers ActivityPip as a component type; its behaviour is all inline in the header.
 */
#include "contracts/ActivityPip.h"

REGISTER_TYPE(ActivityPip);
