#include "cooker/cars/BodyParts.h"

#include <algorithm>

#include "cooker/cars/Fittings.h"
#include "cooker/cars/Interior.h"

namespace cook {
namespace {

const Finish Carbon{CarSurface::Trim, Vec3{0.012f, 0.012f, 0.014f}}, Paint{}, Dark{CarSurface::Dark, Vec3{0.004f}},
    Steel{CarSurface::Metal, Vec3{0.3f, 0.3f, 0.33f}};

class Fitter {
public:
    explicit Fitter(const Bodyshop& shop)
        : _shop(shop), _car(shop.Document()), _skin(shop.GetSkin()), _isFine(shop.GetDetail().level == 0) {}

    // ------------------------------------------------------------------ bonnet
    CarMesh VentedBonnet() const {
        Recess louvres;
        louvres.In = Panel::Bonnet, louvres.On = View::Top, louvres.Depth = 0.03f, louvres.Rounding = 0.01f;
        const float z = BonnetMiddle(0.45f), length = 0.15f;
        louvres.Points = {{0.18f, z - length}, {0.37f, z - length}, {0.35f, z + length}, {0.16f, z + length}};
        Inlay slat;
        slat.On = View::Top, slat.Rounding = 0.001f, slat.Rise = 0.027f, slat.Surface = CarSurface::Paint,
        slat.Tint = {};
        slat.Points = {{0.185f, z - 0.120f}, {0.365f, z - 0.120f}, {0.364f, z - 0.095f}, {0.184f, z - 0.095f}};
        slat.Repeat = 5, slat.Step = {-0.003f, 0.052f};
        louvres.Inlays = {slat};
        return _shop.BuildBonnet({louvres});
    }

    CarMesh ScoopedBonnet() const {
        CarMesh bonnet = _shop.BuildBonnet({});
        const float z = BonnetMiddle(0.35f), length = 0.4f, half = 0.25f, height = 0.12f;
        // It rises to its open front; its sides close softly on the bonnet.
        const auto shell = [&](float u, float v) {
            const float x = (u * 2 - 1) * half, along = v * length,
                        rise = height * std::sin(std::min(v * 1.25f, 1.0f) * 1.5708f);
            const float across = std::pow(std::abs(u * 2 - 1), 5.0f);
            return _skin.Seen(View::Top, {x, z - length / 2 + along}) + Vec3{0, rise * (1 - across) - 0.004f, 0};
        };
        bonnet.Patch(_isFine ? 18 : 8, _isFine ? 8 : 4, shell, Paint);
        // A painted rim round the dark.
        const auto mouth = [&](float u, float height, float depth) {
            const Vec3 top = shell(u, 1), low = _skin.Seen(View::Top, {top.x, top.z});
            return Vec3{top.x * 0.87f, glm::mix(low.y - 0.004f, top.y, height), top.z - depth};
        };
        bonnet.Patch(
            _isFine ? 18 : 6, 1, [&](float u, float v) { return v < 0.5f ? shell(u, 1) : mouth(u, 0.82f, 0.008f); },
            Paint);
        bonnet.Patch(_isFine ? 12 : 6, 1, [&](float u, float v) { return mouth(u, v, 0.04f); }, Dark, true);
        return bonnet;
    }

    // ------------------------------------------------------------------ ends and sides
    void AddLip(CarMesh& mesh, float reach, const Finish& finish) const {
        const float floor = _car.Cuts.FrontFloor;
        Sweep(mesh, EndPath(1, floor + 0.004f), {{-0.06f, 0}, {reach, -0.006f}, {reach, -0.022f}, {-0.06f, -0.024f}},
              finish);
    }
    void AddFins(CarMesh& mesh) const {
        const std::size_t first = mesh.Count();
        for (const float y : {0.14f, 0.25f}) {
            const float height = _car.Cuts.FrontFloor + y;
            const Path path = _shop.AlongEnd(1, height, _shop.FrontAxle() + _shop.ArchRadius() + 0.02f);
            const Path side(path.begin() + std::ptrdiff_t(path.size() * 3 / 5), path.end());
            Path few;
            for (std::size_t i = 0; i < side.size(); i += std::max<std::size_t>(side.size() / 6, 1))
                few.push_back(side[i]);
            Sweep(mesh, few, {{-0.01f, 0.006f}, {0.055f, 0.020f}, {0.055f, 0.012f}, {-0.01f, -0.004f}}, Carbon);
        }
        mesh.AddMirrored(first);
    }
    void AddDiffuser(CarMesh& mesh) const {
        const float floor = _car.Cuts.RearFloor;
        const Vec3 middle = _skin.Seen(View::Rear, {0, floor + 0.02f});
        for (int i = -2; i <= 2; ++i) {
            const std::vector<Vec2> fin{{-0.04f, 0.10f},  {0.035f, 0.07f},  {0.06f, -0.015f},
                                        {0.02f, -0.035f}, {-0.30f, -0.03f}, {-0.30f, 0.06f}};
            const Pose upright{{float(i) * 0.15f - 0.006f, floor, middle.z}, FromEuler({0, 90, 0})};
            mesh.Plate(upright, {fin}, 0.012f, Carbon, _isFine ? 0.002f : 0, true);
        }
        const float half = 0.40f;
        mesh.Patch(
            1, 1,
            [&](float u, float v) {
                return Vec3{(u * 2 - 1) * half, floor - 0.035f + 0.06f * v, middle.z + 0.28f - 0.30f * v};
            },
            Dark, true);
    }
    void AddShelves(CarMesh& mesh) const {
        const std::size_t first = mesh.Count();
        Sweep(mesh, SillPath(_car.Cuts.SkirtFloor + 0.012f),
              {{-0.05f, 0}, {0.085f, -0.004f}, {0.1f, 0.012f}, {0.1f, -0.014f}, {-0.05f, -0.018f}}, Carbon);
        mesh.AddMirrored(first);
    }

    // ------------------------------------------------------------------ spoilers
    CarMesh EdgeSpoiler(float height, float lean) const {
        CarMesh mesh;
        const float depth = 0.05f + height * 0.5f;
        Sweep(mesh, BootPath(),
              {{-depth, -0.01f},
               {-depth * 0.3f, height * 0.45f},
               {lean, height},
               {lean + 0.004f, height - 0.012f},
               {0.004f, -0.02f}},
              Paint, 0.4f);
        return mesh;
    }
    CarMesh Wing() const {
        CarMesh mesh;
        const Path boot = BootPath();
        const Vec3 edge = boot[boot.size() / 2];
        const float height = _car.WingHeight, half = _car.Width / 2 - 0.10f;
        const float y = edge.y + height, z = edge.z + 0.06f;
        // A foil: flat below, bellied above, turned up towards its rear edge.
        const std::vector<Vec2> foil{{0.13f, 0.004f},  {0.09f, 0.018f},  {0.02f, 0.020f},
                                     {-0.06f, 0.026f}, {-0.13f, 0.045f}, {-0.13f, 0.038f},
                                     {-0.05f, 0.010f}, {0.05f, 0.0f},    {0.12f, -0.004f}};
        const int corners = int(foil.size());
        mesh.Patch(
            _isFine ? 10 : 4, corners,
            [&](float u, float v) {
                const Vec2 place = foil[std::size_t(std::lround(v * float(corners))) % std::size_t(corners)];
                const float x = (u * 2 - 1) * half;
                return Vec3{x, y + place.y + 0.015f * (1 - x * x / half / half), z + place.x};
            },
            Carbon, true);
        const std::size_t first = mesh.Count();
        const Pose end{{half - 0.002f, y, z}, FromEuler({0, 90, 0})};
        mesh.Plate(end, {{{0.15f, -0.03f}, {0.15f, 0.075f}, {-0.13f, 0.05f}, {-0.13f, -0.02f}}}, 0.008f, Carbon, 0.002f,
                   true);
        const float x = half * 0.52f, foot = _skin.Seen(View::Top, {x, z + 0.03f}).y;
        const Pose strut{{x - 0.006f, foot - 0.01f, z}, FromEuler({0, 90, 0})};
        const float rise = y - foot + 0.018f;
        mesh.Plate(strut, {{{0.04f, rise}, {-0.035f, rise}, {-0.09f, 0}, {0.03f, 0}}}, 0.012f, Carbon, 0.003f, true);
        mesh.AddMirrored(first);
        return mesh;
    }

    // ------------------------------------------------------------------ widebody
    // Bolted arches, part by part: a third of each belongs to the bumper, the rest to the skirts.
    void AddArches(CarMesh& mesh, float fromDegrees, float toDegrees, bool isFront) const {
        const std::size_t first = mesh.Count();
        const float axle = isFront ? _shop.FrontAxle() : -_shop.FrontAxle(), radius = _shop.ArchRadius();
        const float reach = isFront ? 0.062f : 0.082f;
        const int steps = std::max(3, int((toDegrees - fromDegrees) / (_isFine ? 9 : 20)));
        const std::vector<Vec2> rib{{0.105f, 0.002f}, {0.085f, 0.012f},         {0.045f, reach * 0.86f},
                                    {0.012f, reach},  {-0.004f, reach * 0.93f}, {-0.006f, -0.03f}};
        const auto at = [&](float u, Vec2 place) {
            const float angle = glm::radians(glm::mix(fromDegrees, toDegrees, u));
            const Vec2 spoke{std::cos(angle), std::sin(angle)};
            // On a low wing the rib ends where the wing does.
            for (float out = place.x;; out -= 0.006f) {
                const Vec2 seen = Vec2{axle, _car.TyreRadius} + spoke * (radius + out);
                const auto found = out > 0 ? _skin.FindSeen(View::Side, seen) : _skin.Seen(View::Side, seen);
                if (found && (out < 0.01f || _skin.Normal(*found).x > 0.6f))
                    return Vec3{found->x + place.y, seen.y, seen.x};
            }
        };
        const int rows = int(rib.size()) - 1;
        mesh.Patch(
            steps, rows, [&](float u, float v) { return at(u, rib[std::size_t(std::lround(v * float(rows)))]); },
            Paint);
        for (float degrees = fromDegrees + 10; degrees < toDegrees && _isFine; degrees += 24) {
            const Vec3 place = at((degrees - fromDegrees) / (toDegrees - fromDegrees), {0.088f, 0.011f});
            const std::vector<Vec2> bolt{{0, 0.007f}, {0.007f, 0.006f}, {0.009f, 0}};
            mesh.Lathe({place, FromEuler({0, 90, 0})}, bolt, 6, Steel);
        }
        mesh.AddMirrored(first);
    }

private:
    float BonnetMiddle(float share) const { return glm::mix(_car.Cuts.Cowl, _car.Cuts.BonnetFront, share); }
    static Path Thinned(const Path& path, int points) {
        Path thin;
        for (int i = 0; i < points; ++i)
            thin.push_back(path[std::size_t(i) * (path.size() - 1) / std::size_t(points - 1)]);
        return thin;
    }
    // From one arch round the end to the other.
    Path EndPath(float facing, float height) const {
        const float arch = facing * (_shop.FrontAxle() + _shop.ArchRadius() + 0.01f);
        Path half = Thinned(_shop.AlongEnd(facing, height, arch), _isFine ? 12 : 6), whole = Mirrored(half);
        std::ranges::reverse(whole);
        whole.insert(whole.end(), half.begin() + 1, half.end());
        return whole;
    }
    Path SillPath(float height) const {
        Path path;
        const float reach = _shop.FrontAxle() - _shop.ArchRadius() - 0.01f;
        for (int i = 0; i <= 6; ++i)
            path.push_back(_skin.Seen(View::Side, {glm::mix(reach, -reach, float(i) / 6), height}));
        return path;
    }
    Path BootPath() const {
        Path half = Thinned(_shop.BootEdge(), _isFine ? 9 : 5), whole = Mirrored(half);
        whole.insert(whole.end(), half.rbegin() + 1, half.rend());
        return whole;
    }

    const Bodyshop& _shop;
    const CarDocument& _car;
    const Skin& _skin;
    bool _isFine;
};

}  // namespace

CarParts BuildFactoryParts(const Bodyshop& shop) {
    auto parts = shop.BuildPanels();
    AddFittings(shop, parts);
    AddInterior(shop, parts);
    return parts;
}

std::map<std::string, CarMesh> BuildBodyParts(const Bodyshop& shop, const CarParts& factory) {
    const Fitter fitter(shop);
    std::map<std::string, CarMesh> parts;
    parts["hood_stock"] = factory.bonnet;
    parts["hood_vent"] = fitter.VentedBonnet();
    parts["hood_scoop"] = fitter.ScoopedBonnet();
    parts["front_stock"] = parts["front_lip"] = parts["front_track"] = parts["kit_wide_front"] = factory.front;
    fitter.AddLip(parts["front_lip"], 0.08f, Carbon);
    fitter.AddLip(parts["front_track"], 0.12f, Carbon), fitter.AddFins(parts["front_track"]);
    parts["rear_stock"] = parts["rear_fins"] = parts["kit_wide_rear"] = factory.rear;
    fitter.AddDiffuser(parts["rear_fins"]);
    parts["skirts_stock"] = parts["skirts_blade"] = parts["kit_wide_skirts"] = factory.skirts;
    fitter.AddShelves(parts["skirts_blade"]);
    const auto& cuts = shop.Document().Cuts;
    fitter.AddArches(parts["kit_wide_skirts"], cuts.FrontGap + 0.7f, 186, true),
        fitter.AddArches(parts["kit_wide_skirts"], -6, 179.3f - cuts.RearGap, false);
    fitter.AddArches(parts["kit_wide_front"], -14, cuts.FrontGap, true),
        fitter.AddLip(parts["kit_wide_front"], 0.05f, Carbon);
    fitter.AddArches(parts["kit_wide_rear"], 180 - cuts.RearGap, 194, false);
    parts["spoiler_stock"] = fitter.EdgeSpoiler(0.03f, 0.004f);
    parts["spoiler_duck"] = fitter.EdgeSpoiler(0.12f, 0.05f);
    parts["spoiler_wing"] = fitter.Wing();
    return parts;
}

}  // namespace cook
