#include "cooker/cars/Pictures.h"

#include <array>
#include <cmath>

#include "engine/graphics/Texture.h"

namespace cook {
namespace {

// What a car wears before anybody changes it; each group lists what takes its place.
constexpr std::array Stock{"hood_stock", "front_stock", "rear_stock", "skirts_stock", "spoiler_stock"};
constexpr std::array Shell{"body", "inside", "windows_front", "windows_sides", "windows_rear"};

struct PartShot {
    const char* code;
    std::vector<const char*> pieces;  // shown in colour, in place of the stock parts of their kinds
    float turn, raise, reach;         // degrees, and a share of the car's length
    Vec3 target;                      // shares of half the width, of the height and of half the length
};

const std::vector<PartShot>& PartShots() {
    static const auto shots = [] {
        std::vector<PartShot> made;
        const auto add = [&](std::initializer_list<const char*> codes, float turn, float raise, float reach,
                             Vec3 target) {
            for (const char* code : codes) made.push_back({code, {code}, turn, raise, reach, target});
        };
        add({"hood_stock", "hood_vent", "hood_scoop"}, 28, 26, 0.3f, {0, 0.6f, 0.6f});
        add({"front_stock", "front_lip", "front_track"}, 32, 9, 0.26f, {0.15f, 0.3f, 0.85f});
        add({"rear_stock", "rear_fins"}, 148, 9, 0.26f, {0.15f, 0.35f, -0.85f});
        add({"skirts_stock", "skirts_blade"}, 62, 8, 0.34f, {0.8f, 0.3f, 0});
        add({"spoiler_stock", "spoiler_duck", "spoiler_wing"}, 145, 16, 0.28f, {});
        made.push_back({"kit_wide", {"kit_wide", "kit_wide_front", "kit_wide_rear"}, 40, 10, 0.52f, {0, 0.42f, 0}});
        return made;
    }();
    return shots;
}

std::string KindOf(std::string_view code) { return std::string(code.substr(0, code.find('_'))); }

constexpr Vec3 Rubber{0.085f, 0.088f, 0.1f};  // lifted off the dark card

// The rim at its largest covers the inner part of a tyre's side: here that gives way, as the rim stands further out.
constexpr Pose RimPlace{{0.01f, 0, 0}};
CarMesh TyreRoundRim(float width) {
    CarMesh tyre = BuildTyre(width, CloseUp);
    tyre.Transform(0, [](Vec3 p) { return std::hypot(p.y, p.z) < 0.25f ? p * Vec3{0.1f, 1, 1} : p; });
    return tyre;
}

void AddPart(Studio& studio, const Model& model, const std::string& code, const Coat& coat, float raise = 0) {
    const auto& part = model.parts.at(code);
    studio.Add(*part.mesh, coat, part.light, {{0, raise, 0}});
}

void AddWheels(Studio& studio, const Model& model, const Coat& coat) {
    const float scale = model.car.TyreRadius / 0.33f;
    for (Vec3 centre : {model.frontWheel, model.rearWheel})
        for (const float side : {1.0f, -1.0f})
            AddWheel(studio, model, coat, {{side * centre.x, centre.y, centre.z}}, {side * scale, scale, scale});
}

}  // namespace

void AddWheel(Studio& studio, const Model& model, const Coat& coat, const Pose& pose, Vec3 scale) {
    studio.Add(TyreRoundRim(model.car.TyreWidth), coat, {}, pose, scale);
    studio.Add(BuildBrake(0), coat, {}, pose, scale);
    for (const auto* mesh : {&model.wheel.rim, &model.wheel.spokes})
        studio.Add(*mesh, coat, {}, pose * Pose{RimPlace.position * scale}, scale);
}

void AddCar(Studio& studio, const Model& model, const Coat& coat, float raise) {
    for (const char* code : Shell) AddPart(studio, model, code, coat, raise);
    for (const char* code : Stock) AddPart(studio, model, code, coat, raise);
    AddWheels(studio, model, coat);
}

void StorePicture(Job& job, const std::string& name, const Studio& studio, const Shot& shot) {
    job.Add("pictures/" + name, "texture", studio.Photograph(shot)->Write());
}

void PhotographCar(Job& job, const Model& model) {
    const auto& car = model.car;
    const Coat paint{.paint = LinearOf(car.Paint)};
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

    for (const auto& shot : PartShots()) {
        Studio studio;
        studio.Footprint = footprint;
        const bool isKit = shot.pieces.size() > 1;
        for (const char* code : Shell) AddPart(studio, model, code, dim);
        for (const char* code : Stock) {
            const bool isReplaced = isKit
                                        ? KindOf(code) == "front" || KindOf(code) == "rear" || KindOf(code) == "skirts"
                                        : KindOf(code) == KindOf(shot.code);
            if (!isReplaced) AddPart(studio, model, code, dim);
        }
        for (const char* piece : shot.pieces) AddPart(studio, model, piece, shown);
        AddWheels(studio, model, dim);
        Vec3 target = shot.target * Vec3{car.Width / 2, car.Height, car.Length / 2};
        // Wings stand on the boot or on the roof.
        if (KindOf(shot.code) == "spoiler") {
            Bounds bounds;
            for (const auto& face : model.parts.at("spoiler_wing").mesh->faces) bounds.Add(face.corners[0].position);
            target = bounds.Centre() * Vec3{0, 1, 1};
        }
        StorePicture(job, "parts/" + car.Name + "_" + shot.code, studio,
                     {.target = target, .turn = shot.turn, .raise = shot.raise, .reach = shot.reach * car.Length});
    }
}

void PhotographWheel(Job& job, const WheelDocument& wheel) {
    Studio studio;
    studio.Footprint = {0.13f, 0.2f};
    const auto parts = BuildWheel(wheel, CloseUp);
    const Pose standing{{0, 0.33f, 0}};
    const Coat coat{.rim = LinearOf(wheel.RimPaint), .spoke = LinearOf(wheel.SpokePaint), .trim = Rubber};
    studio.Add(TyreRoundRim(0.22f), coat, {}, standing);
    for (const auto* mesh : {&parts.rim, &parts.spokes}) studio.Add(*mesh, coat, {}, standing * RimPlace);
    StorePicture(job, "wheels/" + wheel.Name, studio, {.target = {0, 0.33f, 0}, .turn = 62, .raise = 6, .reach = 0.6f});
}

void PhotographTyre(Job& job, const std::string& name, const std::function<Colour(Vec2)>& sidewall) {
    Studio studio;
    studio.Footprint = {0.13f, 0.2f};
    studio.TyreSidewall = sidewall;
    studio.Add(BuildTyre(0.22f, CloseUp), {.trim = Rubber}, {}, {{0, 0.33f, 0}});
    StorePicture(job, "tyres/" + name, studio, {.target = {0, 0.33f, 0}, .turn = 62, .raise = 6, .reach = 0.6f});
}

}  // namespace cook
