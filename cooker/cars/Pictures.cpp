/*
 * Takes the pictures of cars, their mods, wheels and tyres. Each picture has a Studio of its own
 * that is filled with meshes, coats and poses first; StorePicture then photographs it with a Shot
 * and adds the texture to the job. Cars are put together by AddBody and AddWheels, while the
 * pictures of single wheels and tyres place their meshes directly.
 */
#include "cooker/cars/Pictures.h"

#include <array>
#include <cmath>

#include "engine/graphics/Texture.h"

namespace cook {
namespace {

// AddBody looks these up in every model, so each model needs parts of exactly these names.
constexpr std::array Shell{"body", "inside", "windows_front", "windows_sides", "windows_rear"};

constexpr Vec3 Rubber{0.085f, 0.088f, 0.1f};  // lifted off the dark card

// The rim at its largest covers the inner part of a tyre's side: here that gives way, as the rim stands further out.
constexpr Pose RimPlace{{0.01f, 0, 0}};
CarMesh TyreRoundRim(float width) {
    CarMesh tyre = BuildTyre(width, CloseUp);
    // The axle runs along x, so the hypot is the distance from it. Points nearer than 0.25 are
    // pressed flat to a tenth of their width, from x 0.1 to 0.01; the tread and outer side keep
    // their shape.
    tyre.Transform(0, [](Vec3 p) { return std::hypot(p.y, p.z) < 0.25f ? p * Vec3{0.1f, 1, 1} : p; });
    return tyre;
}

void AddPart(Studio& studio, const Model& model, const std::string& code, const Coat& coat, float raise = 0) {
    const auto& part = model.parts.at(code);
    studio.Add(*part.mesh, coat, part.light, {{0, raise, 0}});
}

// The mod is only passed on to FactoryParts; its own parts are left to the caller, who can give
// them another coat.
void AddBody(Studio& studio, const Model& model, const Coat& coat, float raise = 0, const std::string& mod = {}) {
    for (const char* part : Shell) AddPart(studio, model, part, coat, raise);
    for (const auto& part : model.slots.FactoryParts(mod)) AddPart(studio, model, part, coat, raise);
}

void AddWheels(Studio& studio, const Model& model, const Coat& coat) {
    // The wheel meshes are taken to have a radius of 0.33, so a tyre of 0.363 scales them by 1.1.
    const float scale = model.car.TyreRadius / 0.33f;
    // The negative side mirrors both the place and the mesh in x, so the same face of the wheel
    // looks outwards on the left and on the right.
    for (Vec3 centre : {model.frontWheel, model.rearWheel})
        for (const float side : {1.0f, -1.0f})
            AddWheel(studio, model, coat, {{side * centre.x, centre.y, centre.z}}, {side * scale, scale, scale});
}

// Wings stand on the boot or on the roof: where the slot has no target, the camera looks at the middle of its parts.
Shot ShotOf(const Model& model, const std::string& mod) {
    const auto& car = model.car;
    const auto& slot = model.slots.Of(mod);
    const auto& [turn, raise, reach, target] = slot.Picture;
    // Gathers the parts of all mods that share this slot, compared by address. Their pictures are
    // therefore framed alike, and a small part does not look as large as a big one.
    Bounds all;
    for (const auto& [part, shown] : model.parts)
        if (model.mods.contains(part) && &model.slots.Of(part) == &slot) all.Add(shown.mesh->GetBounds());
    // A target is given in half widths, heights and half lengths of the car: {0, 0.5, 1} on a car
    // 1.4 high and 4 long is {0, 0.7, 2}. Without one, x is set to 0 to keep the aim on the car's
    // middle.
    return {.target = target ? *target * Vec3{car.Width / 2, car.Height, car.Length / 2} : all.Centre() * Vec3{0, 1, 1},
            .turn = turn,
            .raise = raise,
            .reach = reach * car.Length};
}

}  // namespace

void AddWheel(Studio& studio, const Model& model, const Coat& coat, const Pose& pose, Vec3 scale) {
    studio.Add(TyreRoundRim(model.car.TyreWidth), coat, {}, pose, scale);
    studio.Add(BuildBrake(0), coat, {}, pose, scale);
    // The offset is multiplied by the scale so that it follows the mirroring: at a scale of -1.1
    // in x the rim moves by -0.011, again outwards.
    for (const auto* mesh : {&model.wheel.rim, &model.wheel.spokes})
        studio.Add(*mesh, coat, {}, pose * Pose{RimPlace.position * scale}, scale);
}

void AddCar(Studio& studio, const Model& model, const Coat& coat, float raise) {
    AddBody(studio, model, coat, raise);
    AddWheels(studio, model, coat);
}

void StorePicture(Job& job, const std::string& name, const Studio& studio, const Shot& shot) {
    job.Add("pictures/" + name, "texture", studio.Photograph(shot)->Write());
}

void PhotographCar(Job& job, const Model& model) {
    const auto& car = model.car;
    const Coat paint{.paint = LinearOf(car.Paint)};
    // Nearly black, so that in the pictures of mods the car is only a backdrop for the parts in
    // the shown coat.
    const Coat dim{.paint = Vec3{0.02f, 0.024f, 0.036f}, .rim = Vec3{0.09f}, .spoke = Vec3{0.09f}, .smoothness = 0.5f};
    // The colour that says "you" in the interface; a little of it lifts carbon off the dark.
    const Vec3 volt = LinearOf(Colour::FromHex(0xC8FF2E));
    const Coat shown{.paint = volt * 0.85f, .trim = volt * 0.2f};
    const Vec2 footprint{car.Width / 2, car.Length / 2};

    Studio whole;
    whole.Footprint = footprint;
    AddCar(whole, model, paint);
    // The same for all, so that small cars look small.
    StorePicture(job, "cars/" + car.Name, whole, {.target = {0, 0.58f, 0}, .turn = 40, .raise = 10, .reach = 2.5f});

    // One picture for each mod: the dim car first, then all parts of the mod in the bright coat.
    for (const auto& [mod, parts] : model.mods) {
        Studio studio;
        studio.Footprint = footprint;
        AddBody(studio, model, dim, 0, mod);
        for (const auto& part : parts) AddPart(studio, model, part, shown);
        AddWheels(studio, model, dim);
        StorePicture(job, "parts/" + car.Name + "_" + mod, studio, ShotOf(model, mod));
    }
}

void PhotographWheel(Job& job, const WheelDocument& wheel) {
    Studio studio;
    studio.Footprint = {0.13f, 0.2f};
    const auto parts = BuildWheel(wheel, CloseUp);
    // Raised by the radius of the unscaled tyre, so that it stands on the ground; the shot below
    // aims at the same height.
    const Pose standing{{0, 0.33f, 0}};
    const Coat coat{.rim = LinearOf(wheel.RimPaint), .spoke = LinearOf(wheel.SpokePaint), .trim = Rubber};
    studio.Add(TyreRoundRim(0.22f), coat, {}, standing);
    for (const auto* mesh : {&parts.rim, &parts.spokes}) studio.Add(*mesh, coat, {}, standing * RimPlace);
    StorePicture(job, "wheels/" + wheel.Name, studio, {.target = {0, 0.33f, 0}, .turn = 62, .raise = 6, .reach = 0.6f});
}

// Uses BuildTyre as it is, without the flattening of TyreRoundRim, since no rim has to show. Place
// and shot match those of PhotographWheel, so both kinds of picture have the same size and angle.
void PhotographTyre(Job& job, const std::string& name, const std::function<Colour(Vec2)>& sidewall) {
    Studio studio;
    studio.Footprint = {0.13f, 0.2f};
    studio.TyreSidewall = sidewall;
    studio.Add(BuildTyre(0.22f, CloseUp), {.trim = Rubber}, {}, {{0, 0.33f, 0}});
    StorePicture(job, "tyres/" + name, studio, {.target = {0, 0.33f, 0}, .turn = 62, .raise = 6, .reach = 0.6f});
}

}  // namespace cook
