/*
 * Registers the slot anchor components; their behaviour is all in the header.
 */
#include "cars/visuals/SlotAnchors.h"

REGISTER_TYPE(SlotDefinitionAnchor);
REGISTER_TYPE(SlotCameraAnchor);
REGISTER_TYPE(SlotCameraAnchorOverride);
REGISTER_TYPE(SlotLabelAnchor);
REGISTER_TYPE(SlotLabelAnchorOverride);
REGISTER_TYPE(SlotLabelMatchRotation);
