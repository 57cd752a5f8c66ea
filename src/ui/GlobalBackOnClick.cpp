/*
 * Registers the back button component, whose behaviour is inline in its class.
 */
#include "ui/GlobalBackOnClick.h"

REGISTER_TYPE(GlobalBackOnClick);
