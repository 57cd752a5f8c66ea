// The shaders that come with the engine.
#include "engine/render/Shader.h"
#include "engine/render/ShaderSource.h"

static const bool ArePartsKnown = ShaderSource::AddPart("Fill",
#include "engine/render/shaders/Fill.shader"
);

static const bool AreShadersKnown = Shader::AddBuiltIn("Copy",
#include "engine/render/shaders/Copy.shader"
                                                       ) &&
                                    Shader::AddBuiltIn("Plain",
#include "engine/render/shaders/Plain.shader"
                                    );
