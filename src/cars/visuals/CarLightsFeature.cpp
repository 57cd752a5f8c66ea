/*
 * Gathers the lit cars near a camera and hands them to the shaders as global arrays. AddPasses
 * drops dead references and queues the pass; its Execute splits the cars into proxies and full
 * lights, sorts both by distance, gives the proxies their stencil bits and fills the globals. The
 * player's headlights and the nearest cars are sent besides, free of the limits set through
 * CarLightLimitScope. FrameEnded clears part of the globals again.
 */
#include "cars/visuals/CarLightsFeature.h"

#include <algorithm>
#include <array>

#include "engine/graphics/Graphics.h"
#include "engine/render/Camera.h"
#include "foundation/MathUtility.h"

std::list<int> CarLightsFeature::CarLightLimits;

CarLightsFeature::CarLightsFeature() = default;

void CarLightsFeature::AddPasses(Camera&, std::vector<RenderPass*>& passes) {
    std::erase_if(ActiveCarLights, [](const auto& light) { return !light; });
    passes.push_back(&_pass);
}

Scope CarLightsFeature::CarLightLimitScope(int maxCarLights) {
    // A list keeps the other iterators valid when one entry goes, so limits can end in any order,
    // and of two equal ones the right entry is erased.
    const auto record = CarLightLimits.insert(CarLightLimits.end(), maxCarLights);
    return Scope([record] { CarLightLimits.erase(record); });
}

namespace {

struct SeenLight {
    const CarLights* light;
    float distance;
};

float FadeAt(float distance) {
    constexpr float Culled = CarLightsFeature::CulledDistance, Fade = CarLightsFeature::FadeDistance;
    // The divisor comes to -Fade, so this is (Culled - distance) / Fade: 1 until Fade short of the
    // limit and 0 at it. With Culled 100 and Fade 20, a distance of 90 would give 0.5.
    return MathUtility::Clamp01((distance - Culled) / ((Culled - Fade) - Culled));
}

Vec4 TaillightColour(const CarLights& light) {
    switch (light.CarLightsState()) {
        case CarLightsState::Reversing:
            return light.ColorReverseLights.ToVec4() * light.IntensityReverseLights;
        case CarLightsState::Braking:
            return light.ColorTaillights.ToVec4() * light.IntensityBrakeLights;
        // Off would land here too, but Execute leaves such cars out before.
        default:
            return light.ColorTaillights.ToVec4() * light.IntensityTaillights;
    }
}

// Every array is full length; what no light uses is zero.
template<class T>
using PerLight = std::array<T, CarLightsFeature::MostCarLights>;

// count must not exceed MostCarLights or the writes run past the arrays; the limit in Execute sees
// to that.
void SetProxies(ShaderValues& values, const std::vector<SeenLight>& lights, std::size_t count) {
    PerLight<Vec4> positions{}, directions{}, ranges{}, colours{};
    for (std::size_t i = 0; i < count; ++i) {
        const auto& light = *lights[i].light;
        const SceneObject& object = light.Owner();
        positions[i] = Vec4{object.Position() + object.ForwardAxis() * light.FakeCarLightLightenPositionOffset, 0};
        directions[i] = Vec4{object.ForwardAxis(), 0};
        ranges[i] = {light.FakeCarLightLightenRangeMin, light.FakeCarLightLightenRangeMax,
                     light.FakeCarLightLightenSpotAngle, 0};
        colours[i] = light.FakeCarLightLightenColor.ToVec4() *
                     (light.FakeCarLightLightenIntensity * light.Visibility * FadeAt(lights[i].distance));
    }
    values.SetInt("_FakeCarLight_Count", int(count));
    values.SetVectors("_FakeCarLight_LightenPosition", positions);
    values.SetVectors("_FakeCarLight_LightenDirection", directions);
    values.SetVectors("_FakeCarLight_LightenRangeMinRangeMaxSpotAngle", ranges);
    values.SetVectors("_FakeCarLight_LightenColor", colours);
}

void SetLights(ShaderValues& values, const std::vector<SeenLight>& lights, std::size_t count) {
    PerLight<Vec4> positions{}, roots{}, headlightColours{}, taillightColours{};
    PerLight<float> headlightAngles{}, taillightAngles{}, headlightRanges{}, taillightRanges{};
    PerLight<Mat4> toLight, toWorld;
    // The matrix arrays have no initialiser, so this fill is what zeroes the slots from count on.
    toLight.fill(Mat4{0}), toWorld.fill(Mat4{0});
    for (std::size_t i = 0; i < count; ++i) {
        const auto& light = *lights[i].light;
        const SceneObject& object = light.Owner();
        const float strength = light.Visibility * FadeAt(lights[i].distance);
        // Stays in the car's own space: one entry stands for the lamps on both sides, front and
        // rear, and the matrices below lead to and from the world.
        positions[i] = {light.Offset.x, 0, light.Offset.y, 0};
        roots[i] = Vec4{object.Position(), 0};
        toLight[i] = object.WorldToLocal(), toWorld[i] = object.LocalToWorld();
        headlightColours[i] = light.ColorHeadlights.ToVec4() * (light.IntensityHeadlights * strength);
        taillightColours[i] = TaillightColour(light) * strength;
        headlightAngles[i] = light.SpotAngleHeadlights, taillightAngles[i] = light.SpotAngleTaillights;
        headlightRanges[i] = light.RangeHeadlights, taillightRanges[i] = light.RangeTaillights;
    }
    values.SetInt("_CarLight_Count", int(count));
    values.SetVectors("_CarLight_Positions", positions);
    values.SetVectors("_CarLight_RootWorldPositions", roots);
    values.SetMatrices("_CarLight_WorldToLights", toLight);
    values.SetMatrices("_CarLight_LightsToWorld", toWorld);
    values.SetVectors("_CarLight_Headlight_Colors", headlightColours);
    values.SetVectors("_CarLight_Taillight_Colors", taillightColours);
    values.SetFloats("_CarLight_Headlight_SpotAngles", headlightAngles);
    values.SetFloats("_CarLight_Taillight_SpotAngles", taillightAngles);
    values.SetFloats("_CarLight_Headlight_Range", headlightRanges);
    values.SetFloats("_CarLight_Taillight_Range", taillightRanges);
}

// The player's own light the street ahead, whichever list their car is counted in. Who looks into them sees wet tarmac
// mirror the town, hardly what they throw on it.
void SetHeadlights(ShaderValues& values, const std::vector<SeenLight>& cheap, const std::vector<SeenLight>& full,
                   Vec3 view) {
    Vec4 place{0}, ahead{0};
    // Both lists come uncut, so a limit of 0 still leaves the player's headlights. Without such a
    // car both vectors stay zero.
    for (const auto* lights : {&cheap, &full})
        for (const auto& [light, distance] : *lights) {
            if (!light->IsLocalPlayerLights()) continue;
            const SceneObject& car = light->Owner();
            const Vec3 level = car.ForwardAxis() * Vec3(1, 0, 1);
            // Normalising a level part near zero would give a wild direction or none; the length
            // falls below 0.1 within about 6 degrees of vertical.
            if (glm::length(level) < 0.1f) continue;  // on its nose
            ahead = Vec4{glm::normalize(level), 0};
            // Looking along the beam gives 1.6, clamped to 1; across it 0.6; straight into it
            // -0.4, clamped to 0.
            const float share = MathUtility::Clamp01(0.6f + glm::dot(view, Vec3(ahead)));
            place = Vec4{car.Position() + car.ForwardAxis() * light->Offset.y, light->Visibility * share};
        }
    values.SetVector("_Headlights", place);
    values.SetVector("_HeadlightsAhead", ahead);
}

// The nearest cars, for people who step aside.
void SetNearCars(ShaderValues& values, const std::vector<Ref<CarLights>>& lights, Vec3 eye) {
    // Drawn from the active cars, not the seen ones, so a car with its lights off counts as well.
    std::vector<const SceneObject*> cars;
    for (const auto& light : lights)
        if (light) cars.push_back(&light->Owner());
    std::ranges::sort(cars, {}, [&](const SceneObject* car) { return glm::distance(eye, car->Position()); });
    std::array<Vec4, 4> nearest{};
    for (std::size_t i = 0; i < std::min(cars.size(), nearest.size()); ++i) {
        const Vec3 place = cars[i]->Position(), ahead = cars[i]->ForwardAxis();
        // Seen from above: height is dropped, and slots without a car stay zero.
        nearest[i] = {place.x, place.z, ahead.x, ahead.z};
    }
    values.SetVectors("_NearCars", nearest);
}

}  // namespace

void CarLightsFeature::Pass::Execute(Camera& camera, CommandBuffer& commands) {
    std::vector<SeenLight> cheap, full;
    for (const auto& light : ActiveCarLights) {
        if (!light || light->CarLightsState() == CarLightsState::Off || light->Visibility <= 0) continue;
        const float distance = glm::distance(camera.Owner().Position(), light->Owner().Position());
        if (distance <= CulledDistance)
            (light->IsUsingFakeLightProxy() ? cheap : full).push_back({light.Get(), distance});
    }
    // Nearest first: a limit then cuts the farthest, and the place in cheap picks the stencil bit.
    // Index 7 gets 128, 8 gets 64, 13 gets 2 and 14 starts again at 1.
    std::ranges::sort(cheap, {}, &SeenLight::distance);
    std::ranges::sort(full, {}, &SeenLight::distance);
    // A bit for each proxy, so that neighbours do not cover each other: 1, 2, 4 up to 128 and back.
    for (int i = 0; i < int(cheap.size()); ++i)
        const_cast<CarLights*>(cheap[std::size_t(i)].light)
            ->SetAssignedStencilRefForCheapLights(1 << (7 - std::abs(i % 14 - 7)));

    int limit = MostCarLights;
    for (const int most : CarLightLimits) limit = std::min(limit, most);
    // The smallest limit counts, and for both lists separately: 3 allows 3 proxies and 3 full
    // lights. A negative one becomes 0, since as a size it would turn huge.
    const auto within = [&](const auto& lights) { return std::min(lights.size(), std::size_t(std::max(limit, 0))); };
    ShaderValues values;
    SetProxies(values, cheap, within(cheap));
    SetLights(values, full, within(full));
    SetHeadlights(values, cheap, full, camera.Owner().ForwardAxis());
    SetNearCars(values, ActiveCarLights, camera.Owner().Position());
    commands.SetGlobals(values);
}

void CarLightsFeature::FrameEnded() {
    // Global values outlast the pass that set them, so what is drawn later without it would still
    // see these cars.
    Graphics::Globals().SetInt("_CarLight_Count", 0);
    Graphics::Globals().SetVector("_Headlights", Vec4{0});
    Graphics::Globals().SetVectors("_NearCars", std::array<Vec4, 4>{});
}
