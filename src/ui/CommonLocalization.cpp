/*
 * Registers the type CommonLocalization, and does nothing else here.
 */
#include "ui/CommonLocalization.h"

REGISTER_TYPE(CommonLocalization);
