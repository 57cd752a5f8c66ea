// The shaders that bake liveries.
#include "engine/graphics/Shader.h"
#include "engine/graphics/ShaderSource.h"

static const bool AreKnown[] = {
    ShaderSource::AddPart("Decals",
#include "cars/visuals/shaders/Decals.shader"
                          ),
    ShaderSource::AddPart("ProjectDecal",
#include "cars/visuals/shaders/ProjectDecal.shader"
                          ),
    Shader::AddBuiltIn("Hidden/Decals/DrawValidTexelMask",
#include "cars/visuals/shaders/DrawValidTexelMask.shader"
                       ),
    Shader::AddBuiltIn("Hidden/Decals/DrawDecalProjector",
#include "cars/visuals/shaders/DrawDecalProjector.shader"
                       ),
    Shader::AddBuiltIn("Hidden/Decals/EraseDecalProjector",
#include "cars/visuals/shaders/EraseDecalProjector.shader"
                       ),
    Shader::AddBuiltIn("Hidden/Decals/PadDecalTexture",
#include "cars/visuals/shaders/PadDecalTexture.shader"
                       ),
};
