// Paints, neons, stances and upgrades, which look alike on every car: one car shows them for all.
#include <array>
#include <numbers>

#include "cooker/cars/Pictures.h"
#include "engine/graphics/Texture.h"

namespace cook {
namespace {

// Light, which may be brighter than 1. Where Cyan serves as paint it is taken times 0.7, which
// brings its blue from 1.1 down to 0.77.
constexpr Vec3 Cyan{0.05f, 0.75f, 1.1f}, Pink{1.1f, 0.08f, 0.4f};
const Vec3 Volt = LinearOf(Colour::FromHex(0xC8FF2E));

// ------------------------------------------------------------------ paints

CarMesh Ball() {
    std::vector<Vec2> profile;
    for (int i = 0; i <= 40; ++i) {
        const float angle = std::numbers::pi_v<float> * float(i) / 40;
        profile.push_back({std::sin(angle), std::cos(angle)});
    }
    CarMesh ball;
    ball.Lathe({}, profile, 80, {});
    return ball;
}

void PhotographPaints(Job& job) {
    const CarMesh ball = Ball();
    const Vec3 red = LinearOf(Colour::FromHex(0xD2382C));
    const auto store = [&](const std::string& name, const std::vector<Coat>& coats) {
        Studio studio;
        const float size = coats.size() > 1 ? 0.62f : 1;
        // A row centred on x = 0, beginning at the highest x: three coats stand at 1.3, 0 and
        // -1.3. A height equal to the radius sets each ball on the ground, and the picture aims at
        // that same height.
        for (std::size_t i = 0; i < coats.size(); ++i)
            studio.Add(ball, coats[i], {}, {{(float(i) - float(coats.size() - 1) / 2) * -1.3f, size, 0}}, Vec3{size});
        studio.Footprint = Vec2{coats.size() > 1 ? 1.8f : 0.8f, 0.6f};
        StorePicture(job, "paint/" + name, studio, {.target = {0, size, 0}, .turn = 0, .raise = 12, .reach = 2.1f});
    };
    store("solid", {{.paint = red}});
    store("metallic", {{.paint = red, .metalness = 0.6f, .smoothness = 0.7f}});
    store("chrome", {{.paint = Vec3{0.85f}, .metalness = 1, .smoothness = 0.97f}});
    store("pearl", {{.paint = red, .metalness = 0.3f, .smoothness = 0.85f, .pearlescence = 0.8f}});
    store("matte", {{.paint = red, .smoothness = 0.15f}});
    store("custom", {{.paint = red, .smoothness = 0.2f}, {.paint = Volt}, {.paint = Cyan * 0.7f, .metalness = 0.7f}});
}

// ------------------------------------------------------------------ neons

enum Ends { NoLight = 0, Sides = 1, FrontAndRear = 2, AllRound = 3 };

// `colour` takes the place round the car, from 0 to 1, and the metres away from it.
void PhotographNeon(Job& job, const Model& model, const std::string& name, int ends,
                    const std::function<Vec3(float, float)>& colour) {
    Studio studio;
    AddCar(studio, model, {.paint = Vec3{0.012f}, .rim = Vec3{0.1f}, .spoke = Vec3{0.1f}});
    const Vec2 half{model.car.Width / 2, model.car.Length / 2};
    studio.Footprint = half;
    // Holds references to `half`, `ends` and `colour`, so it must not be called once this function
    // has returned.
    studio.Glow = [&](Vec2 place) {
        // Measured from the car's outline drawn in by 10 cm; within it the distance is 0 and the
        // light full. With a half width of 0.9, a place at x = 1.2 beside the doors is 0.4 away
        // and keeps exp(-0.4 / 0.32), about 0.29 of the light.
        const Vec2 off = glm::abs(place) - half + 0.1f;
        const float distance = glm::length(glm::max(off, Vec2{0}));
        const float fromSide = (ends & Sides ? 1.0f : 0.0f), fromEnd = (ends & FrontAndRear ? 1.0f : 0.0f);
        // 0 beside the car, 1 before and behind it, and a half where both are equally far off. The
        // change takes about 0.42 m either way, so with one pair of tubes lit the glow fades
        // around the corners instead of breaking off.
        const float share = std::clamp(0.5f + (off.y - off.x) * 1.2f, 0.0f, 1.0f);
        // The front is 0.5, the side of positive x 0.75, the other 0.25, and the rear is where 1
        // meets 0. A colour has to come out the same at 0 and 1 or a seam shows there, hence whole
        // numbers of waves below. Dividing by the half sizes puts the corners at odd eighths,
        // whatever the car's proportions.
        const float round = std::atan2(place.x / half.x, place.y / half.y) / 2 / std::numbers::pi_v<float> + 0.5f;
        return colour(round, distance) * (glm::mix(fromSide, fromEnd, share) * 1.6f * std::exp(-distance / 0.32f));
    };
    StorePicture(job, "neons/" + name, studio, {.target = {0, 0.4f, 0}, .turn = 48, .raise = 32, .reach = 2.7f});
}

void PhotographNeons(Job& job, const Model& model) {
    const auto wave = [](float turns) { return std::sin(turns * 2 * std::numbers::pi_v<float>); };
    const auto plain = [](float, float) { return Cyan; };
    PhotographNeon(job, model, "neon_off", NoLight, plain);
    PhotographNeon(job, model, "neon_sides", Sides, plain);
    PhotographNeon(job, model, "neon_ends", FrontAndRear, plain);
    PhotographNeon(job, model, "neon_full", AllRound, plain);
    PhotographNeon(job, model, "pulse_steady", AllRound, plain);
    // Rings around the car: brightest at its edge, dark a sixth of a metre out, bright again at a
    // third. The growing factor offsets part of the glow's own fading, from exp(-3.1 d) to
    // exp(-2.3 d), so that the outer rings can still be seen.
    PhotographNeon(job, model, "pulse_breathe", AllRound, [&](float, float distance) {
        return Cyan * (0.8f + 0.8f * wave(distance * 3 + 0.25f)) * std::exp(distance * 0.8f);
    });
    // Eight lit stretches around the car. The steep wave is cut off at 1 and 0.04, which leaves
    // them nearly even inside, with short edges and a faint glow between.
    PhotographNeon(job, model, "pulse_chase", AllRound,
                   [&](float round, float) { return Cyan * std::clamp(0.5f + 2.5f * wave(round * 8), 0.04f, 1.0f); });
    PhotographNeon(job, model, "dual_none", AllRound, [](float, float) { return Pink; });
    // The factor of 12 makes the change almost a sharp line. It falls at 0.37 and 0.87, close to
    // two opposite corners at 0.375 and 0.875, so each colour takes one side and one end.
    PhotographNeon(job, model, "dual_split", AllRound, [&](float round, float) {
        return glm::mix(Cyan, Pink, std::clamp(0.5f + 12 * wave(round + 0.13f), 0.0f, 1.0f));
    });
    PhotographNeon(job, model, "dual_tide", AllRound,
                   [&](float round, float) { return glm::mix(Cyan, Pink, 0.5f + 0.5f * wave(round * 3)); });
}

// ------------------------------------------------------------------ stances

void PhotographStances(Job& job, const Model& model) {
    const Coat bright{.paint = Volt * 0.85f};
    // Drops are in metres: the body comes down by 0, 3 and 6 cm, while the picture stays aimed at
    // the front wheel so that the gap above it can be compared.
    for (const auto& [name, drop] : {std::pair{"susp_stock", 0.0f}, {"susp_low", 0.03f}, {"susp_slam", 0.06f}}) {
        Studio studio;
        studio.Footprint = {model.car.Width / 2, model.car.Length / 2};
        AddCar(studio, model, bright, -drop);
        StorePicture(job, std::string("stance/") + name, studio,
                     {.target = {0.8f, 0.48f, model.frontWheel.z}, .turn = 78, .raise = 4, .reach = 0.95f});
    }
    // An axle from the front. Angles are drawn larger than they are, to be seen at this size.
    CarMesh axle;
    const Vec2 tube[] = {{0, 0.62f}, {0.035f, 0.62f}, {0.035f, -0.62f}, {0, -0.62f}};
    axle.Lathe({{0, 0, 0}, FromEuler({0, 90, 0})}, tube, 24, {CarSurface::Metal, Vec3{0.3f}});
    for (const auto& [name, angle] : {std::pair{"camber_stock", 0.0f},
                                      {"camber_pos_s", 2.5f},
                                      {"camber_pos_l", 6.0f},
                                      {"camber_neg_s", -3.0f},
                                      {"camber_neg_l", -8.0f}}) {
        Studio studio;
        studio.Footprint = {0.85f, 0.2f};
        studio.Add(axle, {}, {}, {{0, 0.33f, 0}});
        // The angle changes sign with the side, so both wheels lean in or out together; -8 degrees
        // is drawn as 20.8. The scale of -1 in x mirrors the second wheel, turning its outer face
        // outwards.
        for (const float side : {1.0f, -1.0f})
            AddWheel(studio, model, {.trim = Vec3{0.09f, 0.095f, 0.11f}},
                     {{side * 0.6f, 0.33f, 0}, FromEuler({0, 0, -side * angle * 2.6f})}, {side, 1, 1});
        StorePicture(job, std::string("stance/") + name, studio,
                     {.target = {0, 0.3f, 0}, .turn = 0, .raise = 5, .reach = 1.06f});
    }
}

// ------------------------------------------------------------------ upgrades

const Finish Steel{CarSurface::Metal, Vec3{0.42f, 0.44f, 0.48f}}, Iron{CarSurface::Plain, Vec3{0.07f, 0.075f, 0.09f}},
    Marked{CarSurface::Paint};
// Lathed shapes lie along z; these turn that axis to x and to y.
const Quat AlongX = FromEuler({0, 90, 0}), AlongY = FromEuler({-90, 0, 0});

// A closed cylinder, 2 * `half` long, as its profile starts and ends on the axis. The bevel is 12%
// of the smaller measure, so flat discs keep their rim: a radius of 0.24 and a half of 0.05 give 6
// mm.
void Tube(CarMesh& mesh, const Pose& pose, float radius, float half, const Finish& finish) {
    const float edge = std::min(radius, half) * 0.12f;
    const Vec2 profile[] = {
        {0, half}, {radius - edge, half}, {radius, half - edge}, {radius, edge - half}, {radius - edge, -half},
        {0, -half}};
    mesh.Lathe(pose, profile, 48, finish);
}
// The profile is a full circle in steps of 18 degrees, from the inner side over +z to the outer
// side and back, the same way round as in Tube. `thickness` is the circle's radius and must stay
// below `radius`, or the profile would cross the axis.
void Ring(CarMesh& mesh, const Pose& pose, float radius, float thickness, const Finish& finish) {
    std::vector<Vec2> profile;
    for (int i = 0; i <= 20; ++i) {
        const float angle = std::numbers::pi_v<float> * (1 - float(i) / 10);
        profile.push_back({radius + thickness * std::cos(angle), thickness * std::sin(angle)});
    }
    mesh.Lathe(pose, profile, 64, finish);
}

CarMesh Intake() {
    CarMesh mesh;
    // Rings 0.13 thick stand 0.12 apart, so they overlap into one pleated cone, whose radius falls
    // from 0.4 to 0.256.
    for (int i = 0; i < 9; ++i)
        Ring(mesh, {{0.12f * float(i) - 0.55f, 0.5f, 0}, AlongX}, 0.4f - 0.018f * float(i), 0.065f, Marked);
    Tube(mesh, {{-0.05f, 0.5f, 0}, AlongX}, 0.3f, 0.6f, Iron);
    Tube(mesh, {{-0.68f, 0.5f, 0}, AlongX}, 0.46f, 0.06f, Steel);
    Tube(mesh, {{-0.95f, 0.5f, 0}, AlongX}, 0.24f, 0.3f, Steel);
    return mesh;
}
CarMesh Exhaust() {
    CarMesh mesh;
    Tube(mesh, {{-0.1f, 0.45f, 0}, AlongX}, 0.36f, 0.62f, Marked);
    // The tail pipes begin at 0.78 - 0.35 = 0.43, inside the body that ends at 0.52, so no gap
    // shows where they meet.
    for (const float z : {0.17f, -0.17f}) {
        Tube(mesh, {{0.78f, 0.45f, z}, AlongX}, 0.12f, 0.35f, Steel);
        Ring(mesh, {{1.12f, 0.45f, z}, AlongX}, 0.12f, 0.025f, Steel);
    }
    Tube(mesh, {{-0.95f, 0.45f, 0}, AlongX}, 0.13f, 0.4f, Steel);
    return mesh;
}
CarMesh Differential() {
    CarMesh mesh;
    Tube(mesh, {{0, 0.5f, 0}, AlongX}, 0.44f, 0.2f, Marked);
    Tube(mesh, {{0, 0.5f, 0}, AlongX}, 0.3f, 0.36f, Iron);
    Tube(mesh, {{0, 0.5f, 0.4f}}, 0.17f, 0.4f, Iron);
    Tube(mesh, {{0, 0.5f, 0.8f}}, 0.24f, 0.04f, Steel);
    Tube(mesh, {{0, 0.5f, 0}, AlongX}, 0.1f, 1.1f, Steel);
    for (const float x : {0.7f, -0.7f}) Tube(mesh, {{x, 0.5f, 0}, AlongX}, 0.24f, 0.05f, Steel);
    return mesh;
}
CarMesh Turbo() {
    CarMesh mesh;
    Ring(mesh, {{0, 0.55f, 0.18f}}, 0.33f, 0.17f, Marked);
    Tube(mesh, {{0.42f, 0.9f, 0.18f}, AlongY}, 0.15f, 0.3f, Marked);
    Ring(mesh, {{0, 0.55f, 0.42f}}, 0.2f, 0.035f, Steel);
    Tube(mesh, {{0, 0.55f, 0.25f}}, 0.19f, 0.1f, Iron);
    Tube(mesh, {{0, 0.55f, 0.36f}}, 0.06f, 0.05f, Steel);
    // Nine blades, 40 degrees apart. Each is pitched by 30 degrees about its own length and moved
    // out before it is turned into place; it reaches from 0.04, inside the hub of 0.06, to 0.18.
    for (int i = 0; i < 9; ++i)
        mesh.Box(
            Pose{{0, 0.55f, 0.36f}, FromEuler({0, 0, 40.0f * float(i)})} * Pose{{0.11f, 0, 0}, FromEuler({30, 0, 0})},
            {0.07f, 0.035f, 0.006f}, Steel);
    Tube(mesh, {{0, 0.55f, -0.1f}}, 0.2f, 0.16f, Iron);
    Ring(mesh, {{0, 0.55f, -0.35f}}, 0.3f, 0.16f, Steel);
    return mesh;
}
CarMesh Engine() {
    CarMesh mesh;
    mesh.Box({{0, 0.42f, 0}}, {0.68f, 0.3f, 0.3f}, Iron, 1, 0.03f);
    mesh.Box({{0, 0.82f, 0}}, {0.66f, 0.1f, 0.26f}, Steel, 1, 0.03f);
    mesh.Box({{0, 0.97f, 0}}, {0.62f, 0.07f, 0.2f}, Marked, 0.9f, 0.03f);
    for (int i = 0; i < 4; ++i) {
        const float x = -0.48f + 0.32f * float(i);
        Tube(mesh, {{x, 0.72f, 0.42f}, FromEuler({25, 0, 0})}, 0.075f, 0.2f, Steel);
        Tube(mesh, {{x, 1.05f, 0}, AlongY}, 0.05f, 0.03f, Iron);
    }
    Tube(mesh, {{0, 0.62f, 0.6f}, AlongX}, 0.1f, 0.62f, Steel);
    for (const Vec3& at : {Vec3{0.74f, 0.3f, 0}, {0.74f, 0.72f, 0.12f}})
        Tube(mesh, {at, AlongX}, at.y < 0.5f ? 0.17f : 0.12f, 0.04f, Steel);
    return mesh;
}

void PhotographUpgrades(Job& job, const Model& model) {
    // This colours the Marked faces, which are paint without a colour of their own; steel and iron
    // bring theirs along.
    const Coat coat{.paint = Volt * 0.85f};
    for (const auto& [name, build] : {std::pair{"intake", &Intake},
                                      {"exhaust", &Exhaust},
                                      {"diff", &Differential},
                                      {"turbo", &Turbo},
                                      {"engine", &Engine}}) {
        Studio studio;
        studio.Footprint = {0.75f, 0.4f};
        studio.Add(build(), coat);
        StorePicture(job, std::string("upgrades/") + name, studio,
                     {.target = {0, 0.52f, 0}, .turn = 32, .raise = 18, .reach = 1.3f});
    }
    Studio studio;
    // A copy, because its finish is changed for the picture. The model must have a part called
    // roll_cage with a mesh.
    CarMesh cage = *model.parts.at("roll_cage").mesh;
    for (auto& face : cage.faces) face.finish = Marked;
    studio.Add(cage, coat);
    Bounds bounds;
    // One corner of each triangle will do, as the bounds only give the point to aim at.
    for (const auto& face : cage.faces) bounds.Add(face.corners[0].position);
    StorePicture(job, "upgrades/cage", studio, {.target = bounds.Centre(), .turn = 42, .raise = 18, .reach = 1.45f});
}

}  // namespace

// Each group stores its pictures in the job under a folder of its own. The paints are shown on
// balls and need no model; the others take the car, its wheels or its roll cage from it.
void PhotographItems(Job& job, const Model& model) {
    PhotographPaints(job);
    PhotographNeons(job, model);
    PhotographStances(job, model);
    PhotographUpgrades(job, model);
}

}  // namespace cook
