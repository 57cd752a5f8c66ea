/*
 * Registers the type that holds the texts shared by many screens.
 */
#include "ui/texts/CommonLocalization.h"

REGISTER_TYPE(CommonLocalization);
