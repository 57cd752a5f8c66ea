// The shaders that draw scenes. They are plain text, read as it stands.
#include "engine/graphics/Shader.h"
#include "engine/graphics/ShaderPrograms.h"
#include "engine/graphics/ShaderSource.h"

// Their other keywords are hints for authors and change nothing.
static const bool AreChoicesKnown =
    ShaderPrograms::Expect("Car", []() -> ShaderPrograms::Choices { return {{}, {"_WHEEL"}}; }) &&
    ShaderPrograms::Expect("CarGround", []() -> ShaderPrograms::Choices { return {{}}; });

static const bool AreKnown[] = {
    ShaderSource::AddPart("World",
#include "engine/render/shaders/World.shader"
                          ),
    ShaderSource::AddPart("Noise",
#include "engine/render/shaders/Noise.shader"
                          ),
    ShaderSource::AddPart("StepAside",
#include "engine/render/shaders/StepAside.shader"
                          ),
    ShaderSource::AddPart("AroundCar",
#include "engine/render/shaders/AroundCar.shader"
                          ),
    ShaderSource::AddPart("CarCode",
#include "engine/render/shaders/CarCode.shader"
                          ),
    ShaderSource::AddPart("CloseUpCode",
#include "engine/render/shaders/CloseUpCode.shader"
                          ),
    Shader::AddBuiltIn("AlongEdges",
#include "engine/render/shaders/AlongEdges.shader"
                       ),
    Shader::AddBuiltIn("Blur",
#include "engine/render/shaders/Blur.shader"
                       ),
    Shader::AddBuiltIn("City",
#include "engine/render/shaders/City.shader"
                       ),
    Shader::AddBuiltIn("CloseShade",
#include "engine/render/shaders/CloseShade.shader"
                       ),
    Shader::AddBuiltIn("CloseUp",
#include "engine/render/shaders/CloseUp.shader"
                       ),
    Shader::AddBuiltIn("Develop",
#include "engine/render/shaders/Develop.shader"
                       ),
    Shader::AddBuiltIn("Glow",
#include "engine/render/shaders/Glow.shader"
                       ),
    Shader::AddBuiltIn("Halo",
#include "engine/render/shaders/Halo.shader"
                       ),
    Shader::AddBuiltIn("Cone",
#include "engine/render/shaders/Cone.shader"
                       ),
    Shader::AddBuiltIn("Line",
#include "engine/render/shaders/Line.shader"
                       ),
    Shader::AddBuiltIn("NoisePicture",
#include "engine/render/shaders/NoisePicture.shader"
                       ),
    Shader::AddBuiltIn("Plain",
#include "engine/render/shaders/Plain.shader"
                       ),
    Shader::AddBuiltIn("Road",
#include "engine/render/shaders/Road.shader"
                       ),
    Shader::AddBuiltIn("Shrink",
#include "engine/render/shaders/Shrink.shader"
                       ),
    Shader::AddBuiltIn("Sky",
#include "engine/render/shaders/Sky.shader"
                       ),
    Shader::AddBuiltIn("Smear",
#include "engine/render/shaders/Smear.shader"
                       ),
    Shader::AddBuiltIn("Smoke",
#include "engine/render/shaders/Smoke.shader"
                       ),
    Shader::AddBuiltIn("Surroundings",
#include "engine/render/shaders/Surroundings.shader"
                       ),
    Shader::AddBuiltIn("Car",
#include "engine/render/shaders/Car.shader"
                       ),
    Shader::AddBuiltIn("CarGlass",
#include "engine/render/shaders/CarGlass.shader"
                       ),
    Shader::AddBuiltIn("SkidMark",
#include "engine/render/shaders/SkidMark.shader"
                       ),
    Shader::AddBuiltIn("CarGround",
#include "engine/render/shaders/CarGround.shader"
                       ),
};
