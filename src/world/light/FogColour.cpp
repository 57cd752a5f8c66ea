/*
 * Tints the fog for each camera before it renders. Execute reads the shift the volumes ask for,
 * moves the camera's remembered shift towards it, applies that to the atmosphere's fog colour and
 * hands the result to the shaders as a global.
 */
#include "world/light/FogColour.h"

#include "engine/core/Time.h"
#include "engine/render/Atmosphere.h"
#include "foundation/ColorHsv.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(ModifyFogColorVolume);

// Entries of cameras that are gone are dropped first. The reference points into a vector, so it
// holds only until the next call, which may move the entries.
Vec3& ModifyFogColorPass::ShiftOf(const Camera& camera) {
    std::erase_if(_hsvShiftCurrentPerCamera, [](const auto& entry) { return !entry.first; });
    for (auto& [known, shift] : _hsvShiftCurrentPerCamera)
        if (known == &camera) return shift;
    return _hsvShiftCurrentPerCamera.emplace_back(const_cast<Camera*>(&camera), Vec3{0}).second;
}

Vec3 ModifyFogColorPass::Approach(Vec3 current, Vec3 asked, float most) {
    // Hue is counted in whole turns. From 0.9 to 0.1 the turn is -0.8, rounding takes off -1, and
    // the step goes up by at most 0.2. The result may pass 1; Shifted wraps it.
    const float turn = asked.x - current.x, shortest = turn - std::round(turn);
    return {current.x + std::clamp(shortest, -most, most), MathUtility::MoveTowards(current.y, asked.y, most),
            MathUtility::MoveTowards(current.z, asked.z, most)};
}

Vec3 ModifyFogColorPass::Shifted(Vec3 colour, Vec3 shift) {
    const auto hsv = ColorHsv::FromColor({colour.r, colour.g, colour.b});
    // Taking off the floor wraps negative hues too: -0.2 becomes 0.8.
    const float hue = hsv.h + shift.x;
    return ColorHsv(MathUtility::Clamp01(hue - std::floor(hue)), MathUtility::Clamp01(hsv.s + shift.y),
                    MathUtility::Clamp01(hsv.v + shift.z))
        .ToColor()
        .Rgb();
}

void ModifyFogColorPass::Execute(Camera& camera, CommandBuffer& commands) {
    const auto volume = Volume::Current<ModifyFogColorVolume>();
    const Vec3 asked = glm::clamp(Vec3(volume.HueShift, volume.SaturationShift, volume.ValueShift), -1.0f, 1.0f);
    Vec3& shift = ShiftOf(camera);
    // Cameras of other kinds take the asked shift at once.
    const bool isEased = camera.Kind == CameraKind::Game || camera.Kind == CameraKind::Scene;
    shift = isEased ? Approach(shift, asked, ChangeRate * Time::UnscaledDeltaTime()) : asked;

    static const PropertyId EngineFogColor = "_FogColour";
    const Vec3 colour = Shifted(Atmosphere::Current().Fog.Rgb(), shift);
    ShaderValues values;
    // The shift works on colours as screens show them; the power of 2.2 makes them linear for the
    // shader.
    values.SetVector(EngineFogColor, Vec4(glm::pow(colour, Vec3{2.2f}), 1));
    commands.SetGlobals(values);
}
