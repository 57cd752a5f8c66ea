#include "engine/render/CloseShapes.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/render/Atmosphere.h"

REGISTER_TYPE(CloseShapes);

namespace {
// What was seen in the last frame, near the distance at which it changes or nearer.
struct Seen {
    const CloseUp* closeUp;
    float share, smallest;
    double when;
};
std::vector<Seen>& SeenLast() {
    static auto& seen = *new std::vector<Seen>;
    return seen;
}
}  // namespace

float CloseShapes::ShareOf(const CloseUp& closeUp, float smallest) {
    constexpr float Around = 1.4f, Leap = 0.8f, Seconds = 0.3f;
    if (smallest > closeUp.detail * Around) return 0;
    const float goal = smallest < closeUp.detail ? 1 : 0;
    const double now = Time::UnscaledNow();
    auto& all = SeenLast();
    const auto last = std::ranges::find(all, &closeUp, &Seen::closeUp);
    if (last == all.end()) return all.push_back({&closeUp, goal, smallest, now}), goal;
    // Another camera, or a finer picture.
    const bool leaps = std::min(smallest, last->smallest) < std::max(smallest, last->smallest) * Leap;
    const float step = float(now - last->when) / Seconds;
    const float share = leaps ? goal : std::clamp(last->share + (goal > 0 ? step : -step), 0.0f, 1.0f);
    *last = {&closeUp, share, smallest, now};
    return share;
}
void CloseShapes::EndFrame() {
    std::erase_if(SeenLast(), [](const Seen& each) { return each.when != Time::UnscaledNow(); });
}

Mat4 CloseShapes::PlaceOf(const CloseUp& closeUp) {
    const Vec2 ahead = closeUp.forward * closeUp.size;
    const auto along = [&](Vec2 way) { return Vec4(way.x, glm::dot(way, closeUp.slope), way.y, 0); };
    return {along({ahead.y, -ahead.x}), Vec4(0, closeUp.size, 0, 0), along(ahead), Vec4(closeUp.place, 1)};
}

ShaderValues CloseShapes::ValuesOf(const CloseUp& closeUp, float share) {
    static const PropertyId Paints = "_Paints", Lamps = "_LampsAround", StepsAside = "_StepsAside",
                            Visibility = "_Visibility";
    // Its own colours are the first of them.
    std::array<Vec4, CloseUp::Paints + 1> paints{Vec4(1)};
    for (std::size_t i = 0; i < CloseUp::Paints; ++i)
        paints[i + 1] = Vec4(glm::pow(Colour::FromHex(closeUp.paints[i]).Rgb(), Vec3{2.2f}) * 2.0f, 1);
    // As the lamps, signs and windows of the street light its sides.
    constexpr float Aside = 2.4f;
    std::array<Vec4, 5> lamps;
    for (std::size_t i = 0; const Vec3& side : {Vec3{0}, {1, 0, 0}, {-1, 0, 0}, {0, 0, 1}, {0, 0, -1}})
        lamps[i++] = Vec4(Atmosphere::LightAt(closeUp.place + side * Aside), 0);

    ShaderValues values;
    values.SetVectors(Paints, paints);
    values.SetVectors(Lamps, lamps);
    values.SetFloat(StepsAside, float(closeUp.stepsAside));
    values.SetFloat(Visibility, share);
    return values;
}
