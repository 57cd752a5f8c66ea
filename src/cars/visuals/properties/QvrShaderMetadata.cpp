/*
 * Registers the type of the shader lists with the engine's types.
 */
#include "cars/visuals/properties/QvrShaderMetadata.h"

REGISTER_TYPE(QvrShaderMetadata);
