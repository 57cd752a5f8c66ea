// What stands where cars must stop, apart from houses: sea walls, low walls, rock, guard rails.
#include "cooker/city/District.h"

namespace cook {
namespace {

// A strip between two places, its picture as long as the way behind it.
struct Strip {
    Vec3 a, b;       // left and right as seen from the road
    float from, to;  // metres along the line
    Vec3 out;        // away from the road
};

constexpr float StoneSize = 9.6f;  // metres that the picture of blocks covers

CityModel::Look Stone(const Strip& strip, float low, float high, Vec3 tint, CityLayer layer = CityLayer::Stone) {
    const float start = std::floor(strip.from / StoneSize);
    return {layer,
            tint,
            {strip.to / StoneSize - start, low / StoneSize},
            {strip.from / StoneSize - start, high / StoneSize}};
}

void AddWall(CityModel& model, const Strip& strip, float height, float width, float depth, Vec3 tint) {
    const auto& [a, b, from, to, out] = strip;
    const Vec3 top(0, height, 0), foot(0, -0.4f, 0), back = out * width, below(0, -depth, 0);
    model.Quad(a + foot, b + foot, b + top, a + top, Stone(strip, 0, height + 0.4f, tint));
    model.Quad(a + top, b + top, b + back + top, a + back + top, CityModel::Painted(0xC8BEC4));
    model.Quad(b + back + below, a + back + below, a + back + top, b + back + top, Stone(strip, -depth, height, tint));
}

void AddRail(CityModel& model, const Strip& strip, int index, Vec3 light) {
    const auto& [a, b, from, to, out] = strip;
    const auto steel = CityModel::Painted(0xA8A4B4);
    for (const float height : {0.42f, 0.78f})
        model.QuadBothSides(a + Vec3(0, height - 0.1f, 0), b + Vec3(0, height - 0.1f, 0), b + Vec3(0, height + 0.1f, 0),
                            a + Vec3(0, height + 0.1f, 0), steel);
    const CityModel::AsProps props(model);
    for (const float share : {0.25f, 0.75f}) {
        const Vec3 post = glm::mix(a, b, share) + out * 0.08f;
        model.Beam(post - Vec3(0, 0.4f, 0), post + Vec3(0, 0.95f, 0), 0.06f, steel);
    }
    // Small lamps that shine on the road's edge, and reflectors.
    const Vec3 mark = glm::mix(a, b, 0.25f) + Vec3(0, 1.0f, 0);
    if (index % 3 == 0) {
        model.Halo(mark, 0.6f, light * 0.8f, WorldLook::Lamp);
        model.Light(mark - out * 2.0f, light * 0.7f, 8);
    } else {
        model.Halo(mark, 0.25f, Linear(0xFF4030) * 0.8f, WorldLook::Lamp);
    }
}

}  // namespace

void District::BuildEdges() {
    for (const auto& line : _ground.walls) {
        const auto place = [&](std::size_t i) { return _ground.points[std::size_t(line[i % line.size()])].place; };
        const auto isRock = [&](std::size_t i) {  // from a point to the next
            return _shape.EdgeAt((place(i) + place(i + 1)) * 0.5f).kind == EdgeKind::Rock;
        };
        // A cliff, a shoulder, and behind it the slope that dives under the land. It runs out where the rock ends.
        const auto rockAt = [&](std::size_t i, int step) {
            const std::size_t before = i + line.size() - 1;
            const float share = isRock(before) && isRock(i) ? 1.0f : 0.0f;
            const Vec2 out = RightOf(glm::normalize(place(i + 1) - place(before))), foot = place(i);
            const float rough = Noise(foot.x / 9, foot.y / 9 + float(step) * 7, 512, 3) - 0.5f;
            constexpr float outs[] = {0, 0.7f, 3, 9, 17}, heights[] = {-0.6f, 3.2f, 6.5f, 10, -3};
            Vec2 away = out * ((outs[step] + (step ? rough * 1.2f : 0)) * glm::mix(0.3f, 1.0f, share));
            // Between two roads it may be narrow: nothing comes out on the other side.
            while (step > 1 && glm::length(away) > 1 && _shape.Wall(foot + away) < 1) away *= 0.9f;
            const Vec2 at = foot + away;
            const float rise = step == 0 ? heights[0] : glm::mix(-1.0f, heights[step] + rough * 6, share);
            return Vec3(at.x, _shape.Height(foot) + rise, at.y);
        };
        float along = 0;
        for (std::size_t i = 0; i < line.size(); ++i) {
            const Vec2 from = place(i), to = place(i + 1);
            const Vec2 middle = (from + to) * 0.5f;
            const float length = glm::distance(from, to);
            const Vec2 out = RightOf((to - from) / length);
            const auto at = [&](Vec2 place) {
                return Vec3(place.x, _shape.Height(place) + _shape.PavementStep(place), place.y);
            };
            const Strip strip{at(to), at(from), along, along + length, Vec3(out.x, 0, out.y)};
            along += length;
            _model.GoTo(middle);
            const bool isAtSea = _shape.Sea(middle + out * 6.0f) > 0;
            switch (_shape.EdgeAt(middle).kind) {
                case EdgeKind::SeaWall:
                    AddWall(_model, strip, 0.95f, 0.5f, isAtSea ? strip.a.y - _plan.WaterHeight + 3 : 1, Vec3(1.1f));
                    if (i % 3 == 0) {
                        const Vec3 lamp = strip.b + strip.out * 0.25f + Vec3(0, 1.1f, 0);
                        const CityModel::AsProps props(_model);
                        _model.Box({lamp, out}, {-0.09f, -0.15f, -0.09f}, {0.09f, 0.08f, 0.09f},
                                   CityModel::Lit(_plan.Light.Lamps.Rgb()));
                        _model.Box({lamp, out}, {-0.13f, 0.08f, -0.13f}, {0.13f, 0.13f, 0.13f},
                                   CityModel::Painted(0x3A4652), true);
                        _model.Halo(lamp, 0.7f, _plan.Light.Lamps.Rgb() * 0.35f, WorldLook::Lamp);
                    }
                    break;
                case EdgeKind::Containers:
                    if (std::min(std::abs(out.x), std::abs(out.y)) < 0.05f) break;
                    [[fallthrough]];  // they leave the corners open
                case EdgeKind::LowWall:
                    AddWall(_model, strip, 0.85f, 0.4f, 1.5f, Vec3(0.95f));
                    break;
                case EdgeKind::GuardRail:
                    AddRail(_model, strip, int(i), _plan.Light.Lamps.Rgb());
                    break;
                case EdgeKind::Rock:
                    for (int step = 0; step < 4; ++step)
                        _model.Quad(rockAt(i + 1, step), rockAt(i, step), rockAt(i, step + 1), rockAt(i + 1, step + 1),
                                    Stone(strip, float(step) * 4, float(step + 1) * 4, Vec3(1.2f), CityLayer::Rock));
                    break;
                case EdgeKind::HouseFront:
                    break;
            }
        }
    }
}

}  // namespace cook
