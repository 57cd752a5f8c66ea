#include "cooker/cars/Wheels.h"

#include <algorithm>
#include <numbers>

namespace cook {
namespace {

constexpr float TyreRadius = 0.33f, RimRadius = 0.285f;  // the rim at its largest

// A lathe turns about z; wheels turn about x, the outer side towards +x.
const Pose Upright{{0, 0, 0}, FromEuler({0, 90, 0})};

Vec2 Polar(float radius, float degrees) {
    return radius * Vec2{std::cos(glm::radians(degrees)), std::sin(glm::radians(degrees))};
}
int SidesOf(int level) { return level < 0 ? 80 : level == 0 ? 32 : level == 1 ? 14 : 9; }
std::vector<Vec2> Circle(Vec2 centre, float radius, int sides) {
    std::vector<Vec2> circle;
    for (int i = 0; i < sides; ++i) circle.push_back(centre + Polar(radius, 360.0f * float(i) / float(sides)));
    return circle;
}

}  // namespace

WheelParts BuildWheel(const WheelDocument& wheel, int level) {
    const int sides = SidesOf(level);
    level = std::max(level, 0);
    WheelParts parts;
    const Finish rim{CarSurface::Rim}, spoke{CarSurface::Spoke}, dark{CarSurface::Dark, Vec3{0.01f}};
    const float lip = wheel.Lip;
    // Its inner part hides the tyre's, so that one sees metal and the brake between the spokes.
    std::vector<Vec2> barrel{{std::min(0.187f, RimRadius - 0.050f - lip), 0.045f},
                             {RimRadius - 0.035f - lip, 0.058f},
                             {RimRadius - 0.012f - lip, 0.094f},
                             {RimRadius - 0.006f - lip, 0.104f},
                             {RimRadius - 0.006f, 0.108f},
                             {RimRadius + 0.002f, 0.104f},
                             {RimRadius, 0.030f}};
    if (level > 1) barrel = {barrel.begin() + 2, barrel.end() - 1};
    parts.rim.Lathe(Upright, barrel, sides, rim);
    const Vec2 back[] = {{0, -0.07f}, {RimRadius - 0.03f - lip, -0.07f}};
    if (level < 2) parts.rim.Lathe(Upright, back, sides, dark);

    auto& face = parts.spokes;
    const ShapeCurve width(wheel.Width), sweep(wheel.Sweep), depth(wheel.Face);
    const float inner = wheel.Hub * 0.8f, outer = RimRadius - 0.008f - lip;
    if (wheel.Holes > 0) {
        std::vector<std::vector<Vec2>> outlines{Circle({0, 0}, outer, sides)};
        for (int i = 0; i < wheel.Holes && level < 2; ++i)
            outlines.push_back(Circle(Polar(wheel.HoleAt, 360.0f * float(i) / float(wheel.Holes)), wheel.HoleRadius,
                                      level == 0 ? 10 : 6));
        face.Plate(Upright, outlines, 0.012f, spoke, 0.003f);
    }
    const int blades = wheel.Twin > 0 ? 2 : 1, steps = level == 0 ? 4 : level == 1 ? 2 : 1;
    for (int i = 0; i < wheel.Spokes; ++i) {
        for (int blade = 0; blade < blades; ++blade) {
            const float base =
                90 + 360.0f * float(i) / float(wheel.Spokes) + (float(blade) - float(blades - 1) / 2) * wheel.Twin;
            std::vector<Vec2> left, right;
            for (int k = 0; k <= steps; ++k) {
                const float radius = glm::mix(inner, outer, float(k) / float(steps));
                const Vec2 middle = Polar(radius, base + sweep(radius)),
                           side = Vec2{-middle.y, middle.x} / radius * width(radius);
                left.push_back(middle - side), right.push_back(middle + side);
            }
            left.insert(left.end(), right.rbegin(), right.rend());
            face.Plate(Upright, {left}, level == 0 ? 0.024f : 0.016f, spoke, level == 0 ? 0.004f : 0);
        }
    }
    if (wheel.Hoop > 0) {
        const float top = level == 0 ? 0.028f : 0.02f, in = outer - wheel.Hoop;
        const Vec2 hoop[] = {{in, 0}, {in, top - 0.004f}, {in + 0.003f, top}, {outer, top}, {outer, 0.002f}};
        face.Lathe(Upright, hoop, sides, spoke);
    }
    face.Transform(0, [&](Vec3 p) { return p + Vec3{depth(std::hypot(p.y, p.z)), 0, 0}; });
    const float hub = depth(0) + 0.018f;
    const Vec2 cap[] = {{0, hub + 0.012f},
                        {wheel.Hub * 0.5f, hub + 0.011f},
                        {wheel.Hub * 0.6f, hub + 0.004f},
                        {wheel.Hub * 0.95f, hub + 0.002f},
                        {wheel.Hub, hub - 0.006f},
                        {wheel.Hub * 1.04f, hub - 0.05f}};
    face.Lathe(Upright, cap, level == 0 ? 18 : 8, {wheel.HubSurface, wheel.HubTint.Rgb()});
    for (int i = 0; i < 5 && level == 0 && wheel.HubSurface == CarSurface::Spoke; ++i) {
        const Vec2 at = Polar(wheel.Hub * 0.78f, 72.0f * float(i));
        const Vec2 bolt[] = {{0, 0.006f}, {0.005f, 0.006f}, {0.005f, 0}};
        face.Lathe(Upright * Pose{{at, hub + 0.002f}}, bolt, 6, {CarSurface::Metal, Vec3{0.05f}});
    }
    return parts;
}

CarMesh BuildTyre(float width, int level) {
    CarMesh tyre;
    const int sides = SidesOf(level);
    const float half = width / 2;
    // From the tread over the shoulder down to where the smallest rim still covers it.
    const std::vector<Vec2> outside{{TyreRadius, half - 0.022f},          {TyreRadius - 0.005f, half - 0.007f},
                                    {TyreRadius - 0.020f, half + 0.001f}, {TyreRadius - 0.037f, half + 0.005f},
                                    {TyreRadius - 0.046f, half - 0.024f}, {TyreRadius - 0.080f, half - 0.075f},
                                    {TyreRadius - 0.130f, half - 0.090f}};
    const std::vector<Vec2> tread{outside.front() * Vec2{1, -1}, outside.front()};
    const Finish rubber{CarSurface::Tyre, Vec3{0.036f, 0.036f, 0.042f}},
        plain{CarSurface::Trim, Vec3{0.022f, 0.022f, 0.027f}};
    const std::size_t first = tyre.Count();
    tyre.Lathe(Upright, std::vector<Vec2>(outside.rbegin(), outside.rend()), sides, rubber);
    // The sidewall's texture runs once round the tyre, clockwise for who looks at it, from the tread inwards.
    for (std::size_t i = first; i < tyre.faces.size(); ++i) {
        auto& face = tyre.faces[i];
        face.island = -1;
        const Vec3 middle = (face.corners[0].position + face.corners[1].position + face.corners[2].position) / 3.0f;
        const float around = std::atan2(middle.y, middle.z);
        for (auto& corner : face.corners) {
            const Vec3 place = corner.position;
            const float off = std::remainder(std::atan2(place.y, place.z) - around, 2 * std::numbers::pi_v<float>);
            const float turn = 0.46f - (around + off) / 2 / std::numbers::pi_v<float>;
            corner.metres = {turn, (TyreRadius - std::hypot(place.y, place.z)) / TyreSidewall};
        }
    }
    tyre.Lathe(Upright, std::vector<Vec2>{tread[1], tread[0]}, sides, plain);
    if (level < 2) {
        const std::vector<Vec2> inside{outside[0] * Vec2{1, -1}, outside[3] * Vec2{1, -1},
                                       outside.back() * Vec2{1, -1}};
        tyre.Lathe(Upright, inside, sides, plain);
    }
    return tyre;
}

CarMesh BuildBrake(int level) {
    CarMesh brake;
    if (level > 0) return brake;
    const Vec2 disc[] = {{0.06f, 0.008f}, {0.165f, 0.008f}, {0.165f, -0.008f}};
    brake.Lathe(Upright, disc, 28, {CarSurface::Metal, Vec3{0.22f, 0.22f, 0.24f}}, 0, 360, false);
    std::vector<Vec2> shell;
    for (int i = 0; i <= 6; ++i) shell.push_back(Polar(0.185f, 142 + 11.0f * float(i)));
    for (int i = 6; i >= 0; --i) shell.push_back(Polar(0.115f, 142 + 11.0f * float(i)));
    brake.Plate(Upright * Pose{{0, 0, -0.02f}}, {shell}, 0.05f, {CarSurface::Calliper}, 0.006f);
    return brake;
}

}  // namespace cook
