#include "cooker/city/Clock.h"

#include <fmt/format.h>

#include "cooker/city/paint/Lettering.h"
#include "engine/graphics/Mesh.h"

namespace cook {
namespace {

using boost::json::array;
using boost::json::object;

constexpr float Middle = 5.6f;  // of the board, above the ground
constexpr Vec2 Digit{0.82f, 1.24f}, HalfBoard{3.05f, 0.85f};
constexpr float Reach = 110;
// Hours, minutes and seconds, from the left as people read them.
constexpr float Places[] = {-2.45f, -1.57f, -0.44f, 0.44f, 1.57f, 2.45f};
constexpr const char* Names[] = {"HourTenths", "HourOnes", "MinuteTens", "MinuteOnes", "SecondTenths", "SecondOnes"};

Canvas PaintDigit(int number) {
    constexpr int Width = 128, Height = 192;
    Canvas canvas(Width, Height, Vec4(Linear(0x2A2838), 0));
    WriteWithin(canvas, std::to_string(number), canvas.All(), 142, {Shining(0xFFD27A) * 0.8f, 11, 0, 0.9f});
    canvas.Fill({0, Height / 2 - 1, Width, Height / 2 + 1}, Vec3(0.004f));
    return canvas;
}

// Both halves of a face, each a sub-mesh with a digit's material: the old one's and the new one's.
std::string TwoFaces(const std::function<void(CityModel&)>& first, const std::function<void(CityModel&)>& second) {
    CityModel model({-2, -2}, {2, 2}, 4);
    auto& mesh = model.chunks.front().parts[std::size_t(Part::Walls)];
    first(model);
    const auto count = std::uint32_t(mesh.indices.size());
    second(model);
    mesh.subMeshes = {{"", 0, count}, {"", count, std::uint32_t(mesh.indices.size()) - count}};
    mesh.UpdateBounds();
    return Mesh::Write(mesh);
}

CityModel::Look Half(bool isUpper) {
    return {LayerIndex(), Vec3(0.5f), {0, isUpper ? 0.5f : 0.0f}, {1, isUpper ? 1.0f : 0.5f}};
}

// Read by somebody who looks along z. The lower half is still the old digit when the new one's upper half shows.
std::string MakeStillHalves() {
    const float x = Digit.x / 2, y = Digit.y / 2;
    return TwoFaces([&](CityModel& model) { model.Quad({-x, -y, 0}, {x, -y, 0}, {x, 0, 0}, {-x, 0, 0}, Half(false)); },
                    [&](CityModel& model) { model.Quad({-x, 0, 0}, {x, 0, 0}, {x, y, 0}, {-x, y, 0}, Half(true)); });
}

// Hangs on an axis that is its own z, and falls from the old digit's upper half onto the new one's lower half.
std::string MakeFlap() {
    const float x = Digit.x / 2, y = Digit.y / 2;
    return TwoFaces([&](CityModel& model) { model.Quad({0, 0, -x}, {0, 0, x}, {0, y, x}, {0, y, -x}, Half(true)); },
                    [&](CityModel& model) { model.Quad({0, y, -x}, {0, y, x}, {0, 0, x}, {0, 0, -x}, Half(false)); });
}

object ShowMesh(const std::string& mesh, const std::string& face) {
    return {{"type", "MeshRenderer"}, {"Shape", mesh}, {"Materials", {face, face}}, {"Reach", Reach}};
}

Frame3 FrameOf(const GroundShape& shape, const RoadsideThing& clock) {
    std::vector<RoadHit> hits;
    shape.Roads().FindNear(clock.place, hits);
    const auto& road = *std::ranges::min_element(hits, {}, &RoadHit::distance);
    return {{clock.place.x, shape.Height(clock.place), clock.place.y},
            road.direction * (road.lateral < 0 ? 1.0f : -1.0f)};
}

}  // namespace

void BuildClockBoard(CityModel& model, const GroundShape& shape, const RoadsideThing& clock) {
    const Frame3 at = FrameOf(shape, clock);
    const auto steel = CityModel::Painted(0x3A4652), rim = CityModel::Painted(0xC8A24A, 1.2f);
    const auto [x, y] = std::array{HalfBoard.x, HalfBoard.y};
    model.Drum(at, 0, 0.7f, 1.1f, 1.0f, 8, {CityLayer::Stone, Vec3(1.2f), {0, 0}, {0.7f, 0.08f}});
    model.Drum(at, 0.7f, 1.2f, 0.34f, 0.2f, 8, steel);
    model.Drum(at, 1.2f, Middle - y, 0.17f, 0.15f, 8, steel, false);
    model.Box(at, {-x, Middle - y, -0.2f}, {x, Middle + y, 0.1f}, CityModel::Painted(0x1C1B28), true);
    for (const float edge : {-1.0f, 1.0f}) {
        model.Box(at, {-x - 0.08f, Middle + edge * y - 0.06f, -0.24f}, {x + 0.08f, Middle + edge * y + 0.06f, 0.2f},
                  rim, true);
        model.Box(at, {edge * x - 0.06f, Middle - y, -0.24f}, {edge * x + 0.06f, Middle + y, 0.2f}, rim);
        for (const float dot : {-0.22f, 0.22f}) {
            const float gap = edge * 1.005f;
            model.Quad(at.At(gap + 0.06f, Middle + dot - 0.06f, 0.11f), at.At(gap - 0.06f, Middle + dot - 0.06f, 0.11f),
                       at.At(gap - 0.06f, Middle + dot + 0.06f, 0.11f), at.At(gap + 0.06f, Middle + dot + 0.06f, 0.11f),
                       CityModel::Lit(Shining(0xFFD27A) * 0.8f));
        }
    }
    const Vec3 light = Linear(0xFFC46B);
    model.Halo(at.At(0, Middle, 0.5f), 2.6f, light * 0.06f);
    model.Light(at.At(0, 0, 3), light * 0.7f, 10);
}

void AddClockDigits(PlaceWriter& writer, Job& job, const GroundShape& shape, const RoadsideThing& clock) {
    const Frame3 at = FrameOf(shape, clock);
    array faces;
    for (int number = 0; number < 10; ++number) {
        const std::string word = fmt::format("digit{}", number);
        writer.AddArray(word + "_picture", {PaintDigit(number)});
        writer.AddMaterial(word, "City", {{"_Textures", writer.KeyOf(word + "_picture")}});
        faces.emplace_back(writer.KeyOf(word));
    }
    const std::string face = writer.KeyOf("digit0"), still = writer.KeyOf("digit_still"),
                      flap = writer.KeyOf("digit_flap");
    job.Add(still, "mesh", MakeStillHalves());
    job.Add(flap, "mesh", MakeFlap());
    const object turn{{"type", "TurnStep"}, {"Target", "Axis/Flap"}, {"From", 0},
                      {"To", -180},         {"Duration", 0.32},      {"Ease", "InCubic"}};
    const auto setFlap = [](bool isActive) {
        return object{{"type", "SetActiveStep"}, {"Target", "Axis/Flap"}, {"IsActive", isActive}};
    };
    const object digit{
        {"name", "Digit"},
        {"components",
         {{{"type", "AnimationSequence"}, {"UsesGameTime", true}, {"Steps", {setFlap(true), turn, setFlap(false)}}},
          {{"type", "FlipClockNumber"},
           {"Numbers", faces},
           {"Rotator", "Axis/Flap"},
           {"Still", "Still"},
           {"FlipAnimation", "./"}}}},
        {"children",
         {{{"name", "Still"}, {"components", {ShowMesh(still, face)}}},
          {{"name", "Axis"},
           {"position", {0, 0, -0.02}},
           {"rotation", {0, 90, 0}},
           {"children", {{{"name", "Flap"}, {"active", false}, {"components", {ShowMesh(flap, face)}}}}}}}}};
    job.Add(writer.KeyOf("digit"), "template", boost::json::serialize(digit));

    object time{{"type", "FlipClock"}};
    array digits;
    for (std::size_t i = 0; i < std::size(Names); ++i) {
        time[Names[i]] = std::string("./") + Names[i];
        digits.push_back(object{{"name", Names[i]}, {"base", writer.KeyOf("digit")}, {"position", {Places[i], 0, 0}}});
    }
    auto& shown = writer.AddObject("Clock", {time});
    shown["position"] = ToJsonList(at.At(0, Middle, 0.13f));
    shown["rotation"] = ToJsonList({0, glm::degrees(std::atan2(-at.forward.x, -at.forward.y)), 0});
    shown["children"] = std::move(digits);
}

}  // namespace cook
