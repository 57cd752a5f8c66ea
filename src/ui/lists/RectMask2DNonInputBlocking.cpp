/*
 * Registers the mask type; its behaviour is all in the header.
 */
#include "ui/lists/RectMask2DNonInputBlocking.h"

REGISTER_TYPE(RectMask2DNonInputBlocking);
