// What lies on the ground: crossings, arrows, guide lines, hatched corners and bays where no lane runs by itself, a
// threshold where cobbles begin, and the rubber that others left.
#include <functional>
#include <set>

#include "cooker/city/District.h"
#include "cooker/city/Route.h"

namespace cook {
namespace {

const Vec3 White{1}, Amber{1, 0.55f, 0.06f};
constexpr float SkidStep = 0.8f;  // metres: skids are curves

Vec2 RightAlong(const std::vector<Vec2>& line, std::size_t i) {
    return RightOf(glm::normalize(line[std::min(i + 1, line.size() - 1)] - line[i == 0 ? 0 : i - 1]));
}

// Lies on the ground, in pieces short enough to follow it.
class GroundPainter {
public:
    GroundPainter(CityModel& model, const GroundShape& shape) : _model(model), _shape(shape) {}

    void Strip(Vec2 from, Vec2 to, float width, Vec3 tint = White) {
        const int pieces = int(glm::distance(from, to) / 7) + 1;
        const Vec2 aside = RightOf(glm::normalize(to - from)) * (width / 2);
        for (int i = 0; i < pieces; ++i) {
            const Vec2 a = glm::mix(from, to, float(i) / float(pieces)),
                       b = glm::mix(from, to, float(i + 1) / float(pieces));
            Quad(a - aside, b - aside, b + aside, a + aside, tint);
        }
    }
    // What a tyre leaves: the ground's own picture, darker the more it was pressed. Both ends fade.
    void Rubber(const std::vector<Vec2>& line, RoadLayer layer, const std::function<Vec2(Vec2 place)>& uvAt) {
        constexpr float HalfWidth = 0.11f, Fade = 5;
        constexpr std::size_t Piece = 24;  // each lies in the chunk where it begins
        for (std::size_t from = 0; from + 1 < line.size(); from += Piece) {
            std::vector<CityModel::GroundVertex> sides;
            std::vector<float> shades;
            for (std::size_t i = from; i <= std::min(from + Piece, line.size() - 1); ++i) {
                const float toEnd = SkidStep * float(std::min(i, line.size() - 1 - i));
                const float pressed = Smoothly(0, Fade, toEnd) * (0.7f + 0.3f * std::sin(float(i) * 0.23f));
                for (const float side : {-HalfWidth, HalfWidth}) {
                    const Vec2 place = line[i] + RightAlong(line, i) * side;
                    sides.push_back(On(place, uvAt(place)));
                    shades.push_back(1 - 0.62f * pressed);
                }
            }
            _model.GoTo(line[from]);
            _model.GroundRibbon(sides, shades, layer);
        }
    }
    // Long stones where cobbles begin.
    void Threshold(Vec2 from, Vec2 to) {
        const Vec2 half = RightOf(glm::normalize(to - from)) * 0.22f;
        const float length = glm::distance(from, to) / 8;  // one every metre
        _model.GoTo(from);
        _model.GroundRibbon({On(from - half, {0, 0.02f}), On(from + half, {0, 0.11f}), On(to - half, {length, 0.02f}),
                             On(to + half, {length, 0.11f})},
                            {1, 1, 1, 1}, RoadLayer::Pavement);
    }
    // Clockwise seen from above.
    void Quad(Vec2 a, Vec2 b, Vec2 c, Vec2 d, Vec3 tint) { Triangle(a, b, c, tint), Triangle(a, c, d, tint); }
    void Triangle(Vec2 a, Vec2 b, Vec2 c, Vec3 tint) {
        _model.GoTo(a);
        _model.GroundTriangle({On(a, a / 16.0f), On(b, b / 16.0f), On(c, c / 16.0f)}, RoadLayer::Paint, tint);
    }
    void Zebra(Vec2 middle, Vec2 way, float width) {
        const Vec2 half = way * 2.0f, aside = RightOf(way) * (width / 2);
        _model.GoTo(middle);
        for (const float side : {-1.0f, 0.0f}) {
            const Vec2 left = middle + aside * side, right = left + aside;
            const float u = (side + 1) / 2;
            const CityModel::GroundVertex corners[] = {On(left - half, {u, 0}), On(left + half, {u, 1}),
                                                       On(right + half, {u + 0.5f, 1}),
                                                       On(right - half, {u + 0.5f, 0})};
            _model.GroundTriangle({corners[0], corners[1], corners[2]}, RoadLayer::Crossing, White);
            _model.GroundTriangle({corners[0], corners[2], corners[3]}, RoadLayer::Crossing, White);
        }
    }
    // 4 m long; turn: -1 to the left, 1 to the right. One that leads on points ahead, too.
    void Arrow(Vec2 middle, Vec2 way, int turn, bool leadsOn = true) {
        const Vec2 top = middle + way * (leadsOn ? 0.7f : 0.9f), aside = RightOf(way);
        Strip(middle - way * 2.0f, top, 0.18f);
        if (leadsOn) Triangle(top - aside * 0.42f, top + way * 1.3f, top + aside * 0.42f, White);
        if (turn == 0) return;
        const Vec2 neck = leadsOn ? top - way * 0.9f : top, out = aside * float(turn), tip = neck + out * 1.25f;
        Strip(neck - way * 0.09f - out * 0.09f, neck - way * 0.09f + out * 0.5f, 0.18f);
        const Vec2 a = neck + out * 0.5f + way * 0.4f, b = neck + out * 0.5f - way * 0.6f, c = tip - way * 0.1f;
        turn > 0 ? Triangle(b, a, c, White) : Triangle(a, b, c, White);
    }

private:
    CityModel::GroundVertex On(Vec2 place, Vec2 uv) const { return {{place.x, _shape.Height(place), place.y}, uv}; }

    CityModel& _model;
    const GroundShape& _shape;
};

float LaneWidth(RoadKind kind) {
    return kind == RoadKind::Quay ? 3.6f : kind == RoadKind::Avenue ? 3.8f : kind == RoadKind::Street ? 4.4f : 4.8f;
}

class RoadMarks {
public:
    RoadMarks(CityModel& model, const GroundShape& shape, const GroundPlan& ground,
              const std::vector<RoadsideThing>& things)
        : _painter(model, shape), _shape(shape), _roads(shape.Roads()), _ground(ground), _things(things) {}

    void Paint() {
        for (const auto& junction : _roads.Junctions()) PaintJunction(junction);
        for (int road = 0; road < int(_roads.Roads().size()); ++road)
            if (_roads.Roads()[std::size_t(road)].plan->Kind == RoadKind::Lane) LayThresholds(road);
        for (const auto& yard : _shape.Yards()) {
            PaintLaneRound(yard);
            AddSkids(yard);
        }
        for (const auto& challenge : _roads.Plan().Challenges)
            if (challenge.To > 0) AddSkids(challenge);
        for (const auto& bay : PlaceBays(_shape))
            for (const float side : {-0.5f, 0.5f})
                _painter.Strip(bay.At(side * Bay::Width, -Bay::Length / 2), bay.At(side * Bay::Width, Bay::Length / 2),
                               0.1f);
    }

private:
    // ------------------------------------------------------------------ junctions
    void PaintJunction(const Junction& junction) {
        const Vec2 middle = OnGround(junction.position);
        bool isGuided = false;
        for (const auto& arm : junction.arms) isGuided |= PaintArm(junction, arm, isGuided);
        if (!isGuided && junction.arms.size() > 2) PaintWayRound(middle);
        HatchSpareGround(middle);
    }

    // Whether it leads on through the middle: the first road in the plan does, and is told so by a line.
    bool PaintArm(const Junction& junction, const Junction::Arm& arm, bool isGuided) {
        const auto& road = _roads.Roads()[std::size_t(arm.road)];
        const RoadKind kind = road.plan->Kind;
        if (kind == RoadKind::Lane) return false;
        const auto& points = road.plan->Points;
        const float start = road.knots[std::size_t(std::ranges::find(points, junction.point) - points.begin())];
        const float way = arm.isForward ? 1.0f : -1.0f;
        const auto isWhole = [&](float out) {
            const float along = start + way * out;
            if (!road.plan->IsClosed && (along < 0 || along > road.length)) return false;
            return std::ranges::all_of(std::array{-1.0f, 1.0f}, [&](float side) {
                return std::abs(_shape.Kerb(road.Beside(along, road.HalfWidth() * side))) < 0.08f;
            });
        };
        float out = 22;
        while (out < 52 && !(isWhole(out) && isWhole(out + 4))) out += 1;
        if (out >= 52) return false;

        // Seen by those who arrive: to the right is positive.
        const auto at = [&](float further, float lateral) {
            return road.Beside(start + way * (out + further), -way * lateral);
        };
        const auto inwards = [&](float further) { return road.At(start + way * (out + further)).direction * -way; };
        if (kind != RoadKind::Mountain) {
            _painter.Zebra(at(2, 0), inwards(2), road.plan->Width);
            _painter.Strip(at(5.2f, 0.3f), at(5.2f, road.HalfWidth() - 0.4f), 0.45f);
        }
        const int lanes = kind == RoadKind::Quay || kind == RoadKind::Avenue ? 2 : 1;
        for (int k = 0; k < lanes; ++k) {
            int turn = lanes == 2 && junction.arms.size() > 2 ? k * 2 - 1 : 0;
            if (!LeadsOn(junction, arm, turn)) turn = 0;
            // Where both lanes turn, both lead straight on, too.
            const bool leadsOn = LeadsOn(junction, arm, 0) && LeadsOn(junction, arm, -turn);
            if (turn == 0 && !leadsOn) continue;
            for (const float further : {13.0f, 34.0f})
                if (isWhole(out + further))
                    _painter.Arrow(at(further, LaneWidth(kind) * (float(k) + 0.5f)), inwards(further), turn, leadsOn);
        }

        if (junction.arms.front().road != arm.road && isGuided) return false;
        if (std::ranges::count(junction.arms, arm.road, &Junction::Arm::road) < 2) return false;
        for (float from = 1; from < out - 2; from += 4)
            _painter.Strip(road.Beside(start + way * from, 0), road.Beside(start + way * (from + 1.8f), 0), 0.16f,
                           lanes == 2 || kind == RoadKind::Mountain ? Amber : White);
        return true;
    }

    // Whether those who arrive by an arm can go on to the left (-1), straight on or to the right (1).
    static bool LeadsOn(const Junction& junction, const Junction::Arm& from, int turn) {
        return std::ranges::any_of(junction.arms, [&](const Junction::Arm& to) {
            if (&to == &from) return false;
            const float angle = to.angle - from.angle;
            if (to.road == from.road || std::cos(angle) < -0.9f) return turn == 0;
            return turn == (std::sin(angle) > 0 ? 1 : -1);
        });
    }

    // Where the rows of a lane end, tarmac begins.
    void LayThresholds(int index) {
        const auto& road = _roads.Roads()[std::size_t(index)];
        std::set<int> rows;
        for (const auto& point : _ground.points)
            if (point.road == index && std::abs(point.lateral) < road.HalfWidth() + 0.1f) rows.insert(point.row);
        for (const int row : rows)
            for (const int side : {-1, 1}) {
                if (rows.contains(row + side) || !rows.contains(row - side)) continue;
                const float along = float(row) * _ground.RowSpacing(_roads, index);
                _painter.Threshold(road.Beside(along, -road.HalfWidth()), road.Beside(along, road.HalfWidth()));
            }
    }

    void PaintWayRound(Vec2 middle) {
        for (int k = 0; k < 12; ++k) {
            const auto rim = [&](float step) {
                const float angle = (float(k) + step) * 6.2831853f / 12;
                return middle + Vec2(std::cos(angle), std::sin(angle)) * 6.0f;
            };
            _painter.Strip(rim(0), rim(0.6f), 0.3f, Amber);
        }
    }

    void HatchSpareGround(Vec2 middle) {
        const Vec2 slant = glm::normalize(Vec2(1, 0.8f)), step = RightOf(slant);
        for (float row = -34; row < 34; row += 3) {
            float from = 0;
            bool isIn = false;
            for (float x = -34; x <= 34; x += 0.5f) {
                const Vec2 place = middle + step * row + slant * x;
                if (IsSpare(place) == isIn) continue;
                if (isIn && x - from > 2) _painter.Strip(middle + step * row + slant * from, place, 0.5f);
                isIn = !isIn, from = x;
            }
        }
    }
    // Tarmac that no lane needs.
    bool IsSpare(Vec2 place) {
        const float kerb = _shape.Kerb(place);
        if (kerb > -1 || kerb < -16) return false;
        for (const auto& yard : _shape.Yards())
            if (_shape.DistanceTo(yard, place) < 3) return false;
        _roads.FindNear(place, _hits);
        return std::ranges::all_of(_hits, [&](const RoadHit& hit) {
            return hit.distance > _roads.Roads()[std::size_t(hit.road)].HalfWidth() - 0.5f;
        });
    }

    // ------------------------------------------------------------------ yards
    // It leads to the left.
    void PaintLaneRound(const GroundShape::Yard& yard) {
        const Vec2 lane = yard.plan->Size * 0.5f - 11.0f;
        for (const auto& out : {Vec2(1, 0), {0, 1}, {-1, 0}, {0, -1}}) {
            const Vec2 way = -RightOf(out);
            const float reach = glm::dot(glm::abs(out), lane), half = glm::dot(glm::abs(way), lane);
            for (float along = -half; along < half - 2; along += 6)
                for (const float beyond : {-5.0f, 0.0f}) {
                    const Vec2 from = yard.plan->Centre + out * (reach + beyond) + way * along;
                    if (_shape.Kerb(from) < -4 && _roads.FindOn(yard.road, from).distance > 14 &&
                        IsFree(from + way * 1.5f))
                        _painter.Strip(from, from + way * 3.0f, 0.14f);
                }
            for (const float along : {-0.5f, 0.0f, 0.5f}) {
                const Vec2 middle = yard.plan->Centre + out * (reach - 2.5f) + way * (half * along);
                if (_roads.FindOn(yard.road, middle).distance > 14 && IsFree(middle)) _painter.Arrow(middle, way, 0);
            }
        }
    }

    bool IsFree(Vec2 place) const {
        return std::ranges::none_of(_things, [&](const RoadsideThing& thing) {
            return glm::distance(thing.place, place) < std::max(thing.half.x, thing.half.y) + 2;
        });
    }

    // ------------------------------------------------------------------ rubber
    // Others have practised here.
    void AddSkids(const GroundShape::Yard& yard) {
        for (int k = 0; k < 8; ++k) {
            const Vec2 centre =
                yard.plan->Centre + yard.plan->Size * Vec2(_dice.Between(-0.16f, 0.16f), _dice.Between(-0.16f, 0.16f));
            const float radius = _dice.Between(6, 14), first = _dice.Between(0, 6.28f), turn = _dice.Between(2, 4.6f);
            const int steps = int(radius * 1.16f * turn / SkidStep);
            std::vector<Vec2> line;
            for (int i = 0; i <= steps; ++i) {
                const float share = float(i) / float(steps), angle = first + turn * share,
                            wide = radius * (1 + 0.32f * share);
                line.push_back(centre + Vec2(std::cos(angle), std::sin(angle)) * wide);
            }
            if (std::ranges::all_of(line, [&](Vec2 place) {
                    return _shape.Kerb(place) < -2 && _shape.DistanceTo(yard, place) < -1 &&
                           _roads.FindOn(yard.road, place).distance > 12;
                }))
                AddSkid(line, RoadLayer::Yard, [](Vec2 place) { return place / 16.0f; });
        }
    }
    // Where one slides for points, many have.
    void AddSkids(const ActivityPlan& challenge) {
        const Spline way = FollowRoute(_roads, challenge.Route);
        for (int k = 0; k < 7; ++k) {
            const float from = _dice.Between(challenge.From, challenge.To - 30), length = _dice.Between(18, 45),
                        lateral = _dice.Between(-3, 3), drift = _dice.Between(-2, 2);
            const int steps = int(length / SkidStep);
            std::vector<Vec2> line;
            for (int i = 0; i <= steps; ++i) {
                const float t = float(i) / float(steps);
                const auto [position, tangent, up] = way.Evaluate(std::min((from + length * t) / way.Length(), 1.0f));
                line.push_back(OnGround(position) +
                               RightOf(glm::normalize(OnGround(tangent))) * (lateral + drift * std::sin(t * 3.14f)));
            }
            const int road = RoadUnder(line);
            if (road < 0) continue;
            const auto& plan = *_roads.Roads()[std::size_t(road)].plan;
            const RoadLayer layer = LayerOf(plan.Kind);
            AddSkid(line, layer, [&, road](Vec2 place) {
                const RoadHit hit = _roads.FindOn(road, place);
                return Vec2(0.5f + hit.lateral / plan.Width, hit.along / MetresAlong(layer));
            });
        }
    }
    // The road that runs there by itself all the way; -1 where there is none.
    int RoadUnder(const std::vector<Vec2>& line) {
        int road = -1;
        for (const Vec2& place : line) {
            if (std::ranges::any_of(_roads.Junctions(), [&](const Junction& junction) {
                    return glm::distance(OnGround(junction.position), place) < GroundShape::JunctionRadius + 20;
                }))
                return -1;
            _roads.FindNear(place, _hits);
            const auto nearest = std::ranges::min_element(_hits, {}, &RoadHit::distance);
            if (nearest == _hits.end() || (road >= 0 && nearest->road != road)) return -1;
            road = nearest->road;
            // The picture of a closed road begins anew where it ends.
            if (std::min(nearest->along, _roads.Roads()[std::size_t(road)].length - nearest->along) < 10) return -1;
        }
        return road;
    }
    // Two tyres draw each of them.
    void AddSkid(const std::vector<Vec2>& line, RoadLayer layer, const std::function<Vec2(Vec2 place)>& uvAt) {
        for (const float tyre : {-0.75f, 0.75f}) {
            std::vector<Vec2> track;
            for (std::size_t i = 0; i < line.size(); ++i) track.push_back(line[i] + RightAlong(line, i) * tyre);
            _painter.Rubber(track, layer, uvAt);
        }
    }

    GroundPainter _painter;
    const GroundShape& _shape;
    const RoadMap& _roads;
    const GroundPlan& _ground;
    const std::vector<RoadsideThing>& _things;
    std::vector<RoadHit> _hits;
    Dice _dice{640};
};

}  // namespace

void District::BuildMarks() { RoadMarks(_model, _shape, _ground, _things).Paint(); }

}  // namespace cook
