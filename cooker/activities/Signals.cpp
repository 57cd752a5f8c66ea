#include "cooker/activities/Signals.h"

#include <numbers>

#include "engine/render/WorldLook.h"

namespace cook {
namespace {

constexpr float AboveGround = 0.08f;  // metres, as everything here

class SignalMesh {
public:
    // Corners clockwise from the front; how much each covers of what lies behind it.
    struct Corner {
        Vec3 place;
        float cover = 1;
        Vec2 uv{0};
    };
    void Quad(const std::array<Corner, 4>& corners, int turn = 0) {
        const auto first = std::uint32_t(_data.vertices.size());
        for (const auto& [place, cover, uv] : corners) {
            const auto pack = [](float share) { return std::int16_t(share * WorldLook::UvScale); };
            _data.vertices.push_back({place,
                                      {0, 0, 0},
                                      std::int8_t(turn),
                                      {pack(uv.x), pack(uv.y)},
                                      {255, 255, 255, std::uint8_t(cover * 255)}});
        }
        for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) _data.indices.push_back(first + corner);
    }
    void BothSides(const std::array<Corner, 4>& corners) {
        Quad(corners);
        Quad({corners[3], corners[2], corners[1], corners[0]});
    }
    void Box(Vec3 low, Vec3 high) {
        const auto at = [&](int x, int y, int z) {
            return Corner{{x ? high.x : low.x, y ? high.y : low.y, z ? high.z : low.z}};
        };
        Quad({at(0, 0, 0), at(0, 1, 0), at(1, 1, 0), at(1, 0, 0)});
        Quad({at(1, 0, 1), at(1, 1, 1), at(0, 1, 1), at(0, 0, 1)});
        Quad({at(0, 0, 1), at(0, 1, 1), at(0, 1, 0), at(0, 0, 0)});
        Quad({at(1, 0, 0), at(1, 1, 0), at(1, 1, 1), at(1, 0, 1)});
        Quad({at(0, 1, 0), at(0, 1, 1), at(1, 1, 1), at(1, 1, 0)});
        Quad({at(0, 0, 1), at(0, 0, 0), at(1, 0, 0), at(1, 0, 1)});
    }
    // On the road, from side to side and from near to far.
    void Mark(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float cover = 1, int turn = 0) {
        const auto at = [&](Vec2 place) { return Corner{{place.x, AboveGround, place.y}, cover}; };
        Quad({at(a), at(b), at(c), at(d)}, turn);
    }
    void Stripe(Vec2 low, Vec2 high, float cover = 1) { Mark(low, {low.x, high.y}, high, {high.x, low.y}, cover); }

    MeshData Finish() {
        _data.UpdateBounds();
        _data.subMeshes = {{"", 0, std::uint32_t(_data.indices.size())}};
        return std::move(_data);
    }

private:
    MeshData _data;
};

constexpr float GateHalf = 7, GateHeight = 5.4f, Bar = 0.26f, Plate = 0.95f;

}  // namespace

MeshData MakeRaceGate() {
    SignalMesh mesh;
    const float inner = GateHalf - Bar, depth = Bar / 2;
    for (const float side : {-1.0f, 1.0f}) {
        const float near = side * inner, far = side * GateHalf;
        mesh.Box({std::min(near, far), 0, -depth}, {std::max(near, far), GateHeight, depth});
        const float end = side * (Plate - 0.02f);  // the plate interrupts the crossbar
        mesh.Box({std::min(near, end), GateHeight - Bar, -depth}, {std::max(near, end), GateHeight, depth});
    }
    // A curtain of light, densest at the foot.
    mesh.BothSides({{{{-inner, 0, 0}, 0.3f},
                     {{-inner, GateHeight - Bar, 0}, 0.02f},
                     {{inner, GateHeight - Bar, 0}, 0.02f},
                     {{inner, 0, 0}, 0.3f}}});
    return mesh.Finish();
}

MeshData MakeGatePlate() {
    SignalMesh mesh;
    for (const float side : {-1.0f, 1.0f}) {  // readable from both
        const auto at = [&](float x, float y) {
            return SignalMesh::Corner{{-side * x * Plate, GateHeight - Bar / 2 + y * Plate, side * (Bar / 2 + 0.03f)},
                                      1,
                                      {(x + 1) / 2, (1 - y) / 2}};
        };
        mesh.Quad({at(-1, -1), at(-1, 1), at(1, 1), at(1, -1)});
    }
    return mesh.Finish();
}

MeshData MakeRing(float radius) {
    SignalMesh mesh;
    const auto circle = [&](float from, float to, int dashes, float filled) {
        const float step = 2 * std::numbers::pi_v<float> / float(dashes);
        for (int i = 0; i < dashes; ++i) {
            const auto at = [&](float distance, float share) {
                const float angle = (float(i) + share * filled) * step;
                return Vec2(std::sin(angle), std::cos(angle)) * distance;
            };
            mesh.Mark(at(from, 0), at(to, 0), at(to, 1), at(from, 1), 0.9f);
        }
    };
    circle(radius - 0.45f, radius, 72, 0.6f);
    circle(radius - 1.15f, radius - 1.0f, 36, 0.75f);
    return mesh.Finish();
}

MeshData MakeBarrier(float width) {
    SignalMesh mesh;
    constexpr float low = 0.55f, high = 1.05f, stripe = 0.9f, lean = 0.35f, depth = 0.08f;
    const int stripes = int(width / (2 * stripe));
    const float step = width / float(stripes), left = -width / 2;
    for (int i = 0; i < stripes; ++i) {
        const float from = left + float(i) * step, to = from + step / 2;
        mesh.BothSides({{{{from, low, 0}}, {{from + lean, high, 0}}, {{to + lean, high, 0}}, {{to, low, 0}}}});
    }
    for (const float height : {low - 0.1f, high + 0.04f})
        mesh.Box({left, height, -depth / 2}, {-left, height + 0.06f, depth / 2});
    for (float x = left; x <= -left + 0.1f; x += width / 4)
        mesh.Box({x - 0.05f, 0, -depth}, {x + 0.05f, high + 0.1f, depth});
    return mesh.Finish();
}

MeshData MakeStartLine() {
    SignalMesh mesh;
    constexpr float half = StartHalfWidth;
    mesh.Stripe({-half, -0.1f}, {half, 0.1f});
    for (float x = -half; x < half - 1; x += 2.4f) mesh.Stripe({x, 0.5f}, {x + 1.5f, 0.9f}, 0.85f);
    for (int arrow = 0; arrow < 3; ++arrow) {
        const float foot = 4 + 3 * float(arrow), width = 4.2f - 0.5f * float(arrow), rise = 1.1f, thick = 0.42f;
        for (const float side : {-1.0f, 1.0f}) {
            const Vec2 tip(0, foot + rise), end(side * width, foot), up(0, thick);
            if (side < 0)
                mesh.Mark(end, end + up, tip + up, tip, 0.9f, arrow + 1);
            else
                mesh.Mark(tip, tip + up, end + up, end, 0.9f, arrow + 1);
        }
    }
    return mesh.Finish();
}

}  // namespace cook
