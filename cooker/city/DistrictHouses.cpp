// Houses fill the free land: rows of them along the streets, with shops below, and single ones behind.
#include "cooker/city/District.h"

namespace cook {
namespace {

constexpr float ShopHeight = 4.6f, Floor = 3.5f;
constexpr float Plinth = 1;  // of stone, below the windows

// A stretch of a street's front, from left to right as seen from the street.
struct Lot {
    std::vector<Vec3> front;  // on the pavement
    std::vector<Vec2> back;   // one behind each of them
    float length = 0;
    float foot = 0;  // its walls reach down to there
};

// Of pictures that all may show, each place takes one that stands nowhere near.
class Assortment {
public:
    explicit Assortment(int count) : _places(std::size_t(count)) {}

    // Those that are wanted may stand nearer to their like.
    template<class Wanted>
    int Take(Vec2 place, Dice& dice, const Wanted& isWanted) {
        int best = 0;
        float most = -1;
        for (int i = 0; i < int(_places.size()); ++i) {
            float apart = Far;
            for (const Vec2& other : _places[std::size_t(i)]) apart = std::min(apart, glm::distance(other, place));
            const float worth = apart * dice.Between(0.85f, 1.15f) + (isWanted(i) ? Far / 3 : 0);
            if (worth > most) most = worth, best = i;
        }
        _places[std::size_t(best)].push_back(place);
        return best;
    }
    int Take(Vec2 place, Dice& dice) {
        return Take(place, dice, [](int) { return false; });
    }

private:
    static constexpr float Far = 160;  // metres, from where on nobody compares them
    std::vector<std::vector<Vec2>> _places;
};

struct HouseLook {
    CityLayer facade;
    Vec3 tint;
    float cellWidth;
    float height;  // of the walls above the highest ground
    float slope;   // of a pitched roof; 0: flat
    bool hasShops;
};

CityModel::Look Stone(float width, float height) {
    return {CityLayer::Stone, Vec3(1), {0, 0}, Vec2(width, height) / 9.6f};
}

}  // namespace

class HouseBuilder {
public:
    HouseBuilder(CityModel& model, const GroundShape& shape, WallStyle style, std::function<float(Vec2)> landHeight)
        : _model(model), _shape(shape), _style(style), _landHeight(std::move(landHeight)) {}

    void BuildRow(const std::vector<Vec2>& line, const std::function<float(Vec2)>& depthAt,
                  const std::function<const FrontagePlan&(Vec2)>& frontageAt) {
        // Left and right are swapped: the line has the street to its left.
        std::vector<Vec2> way(line.rbegin(), line.rend());
        std::vector<float> lengths{0};
        for (std::size_t i = 1; i < way.size(); ++i)
            lengths.push_back(lengths.back() + glm::distance(way[i - 1], way[i]));
        const float total = lengths.back();
        if (total < 9) return;
        const auto at = [&](float along) {
            const auto next = std::size_t(std::clamp<std::ptrdiff_t>(
                std::ranges::upper_bound(lengths, along) - lengths.begin(), 1, std::ptrdiff_t(way.size()) - 1));
            return glm::mix(way[next - 1], way[next],
                            std::clamp((along - lengths[next - 1]) / (lengths[next] - lengths[next - 1]), 0.0f, 1.0f));
        };
        for (float from = 0; from < total - 1;) {
            float to = from + _dice.Between(18, 32);
            if (total - to < 14) to = total;
            if (to - from > 40) to = from + (to - from) / 2;
            Lot lot;
            std::vector<Vec2> front{at(from)};
            for (std::size_t i = 0; i < way.size(); ++i)
                if (lengths[i] > from + 1.5f && lengths[i] < to - 1.5f) front.push_back(way[i]);
            front.push_back(at(to));
            Straighten(front);
            const float depth = depthAt(at((from + to) / 2));
            float least = depth;
            for (std::size_t i = 0; i < front.size(); ++i) {
                const Vec2 before = front[i == 0 ? 0 : i - 1], after = front[std::min(i + 1, front.size() - 1)];
                const Vec2 in = -RightOf(glm::normalize(after - before));
                lot.front.push_back({front[i].x, _shape.Height(front[i]) + _shape.PavementStep(front[i]), front[i].y});
                // Not onto the next road.
                float own = depth;
                while (own > 1 &&
                       (_shape.Wall(front[i] + in * own) < 1 || _shape.Wall(front[i] + in * (own * 0.6f)) < 0))
                    own -= 1;
                least = std::min(least, own);
                lot.back.push_back(front[i] + in * own);
                if (i > 0) lot.length += glm::distance(front[i - 1], front[i]);
            }
            if (least < 4)
                BuildGardenWall(lot);
            else
                Build(lot, frontageAt(at((from + to) / 2)));
            from = to;
        }
    }

    // A house by itself, on a base where the ground falls, and no lower than the street that it belongs to. Nothing
    // where it would stand on a road, in the sea or in another one.
    bool BuildAlone(Vec2 middle, Vec2 forward, Vec2 size, float street = -1e9f) {
        const Vec2 aside = RightOf(forward) * (size.x / 2), ahead = forward * (size.y / 2);
        const Vec2 corners[] = {middle - aside - ahead, middle + aside - ahead, middle + aside + ahead,
                                middle - aside + ahead};
        float low = 1e9f, high = -1e9f;
        for (Vec2 corner : corners) {
            if (_shape.Wall(corner) < 0.8f || _shape.Kerb(corner) < 6 || _shape.Sea(corner) > -4) return false;
            low = std::min(low, _landHeight(corner)), high = std::max(high, _landHeight(corner));
        }
        if (high - low > 8 || _shape.Wall(middle) < 2) return false;
        // Mountain roads keep their view.
        if (_shape.Kerb(middle) < 48 && _shape.EdgeAt(middle).kind == EdgeKind::GuardRail) return false;
        for (const auto& [place, radius] : _taken)
            if (glm::distance(place, middle) < radius + glm::length(size) * 0.42f) return false;
        Lot lot;
        const float ground = std::max(glm::mix(low, high, 0.7f), street + 0.9f);
        lot.front = {{corners[0].x, ground, corners[0].y}, {corners[1].x, ground, corners[1].y}};
        lot.back = {corners[3], corners[2]};
        lot.foot = low - 2;
        lot.length = size.x;
        _model.GoTo(middle);
        HouseLook look = Choose({.Shops = 0});
        Raise(lot, look);
        Take(middle, glm::length(size) * 0.42f);
        return true;
    }

    void Take(Vec2 middle, float radius) { _taken.push_back({middle, radius}); }

private:
    // As few corners as the bend allows.
    static void Straighten(std::vector<Vec2>& line) {
        for (std::size_t i = 1; i + 1 < line.size();) {
            const Vec2 way = glm::normalize(line[i + 1] - line[i - 1]);
            if (std::abs(glm::dot(line[i] - line[i - 1], RightOf(way))) < 0.35f &&
                glm::distance(line[i + 1], line[i - 1]) < 22)
                line.erase(line.begin() + std::ptrdiff_t(i));
            else
                ++i;
        }
    }

    HouseLook Choose(const FrontagePlan& frontage) {
        const float chance = _dice.Share();
        HouseLook look;
        look.facade = chance < frontage.Houses.x                       ? CityLayer::Homes
                      : chance < frontage.Houses.x + frontage.Houses.y ? CityLayer::Works
                                                                       : CityLayer::Halls;
        look.height = 8 + float(_dice.Below(frontage.Floors)) * Floor + _dice.Between(0, 1.2f);
        look.cellWidth = 3.2f;
        look.hasShops = _dice.Falls(frontage.Shops);
        if (_style == WallStyle::Brick) {
            look.tint = Vec3(_dice.Between(0.7f, 1.25f), _dice.Between(0.7f, 1.15f), _dice.Between(0.75f, 1.25f));
            look.slope = look.facade == CityLayer::Works ? 0.35f : 0;
        } else {
            const Vec3 plasters[] = {
                {1.1f, 1.05f, 0.95f}, {1.15f, 0.95f, 0.8f}, {1.1f, 0.85f, 0.82f}, {0.9f, 1.0f, 1.05f}};
            look.tint = plasters[_dice.Below(4)] * _dice.Between(0.8f, 1.1f);
            look.slope = 0.55f;
        }
        return look;
    }

    void Build(Lot& lot, const FrontagePlan& frontage) {
        lot.foot = GroundOf(lot) - 1.5f;
        for (Vec2 corner : lot.back) lot.foot = std::min(lot.foot, _landHeight(corner) - 1);
        Vec2 middle{0};
        for (std::size_t i = 0; i < lot.front.size(); ++i) middle += OnGround(lot.front[i]) + lot.back[i];
        middle /= float(lot.front.size() * 2);
        _model.GoTo(middle);
        const HouseLook look = Choose(frontage);
        Raise(lot, look);
        Take(middle, lot.length * 0.42f);
        if (look.hasShops)
            AddShops(lot, look);
        else
            AddDoors(lot, look);
        AddSigns(lot, look, frontage);
        DressRoof(lot, look);
    }

    // Where the land is too narrow for a house.
    void BuildGardenWall(const Lot& lot) {
        for (std::size_t i = 0; i + 1 < lot.front.size(); ++i) {
            const Vec3 a = lot.front[i], b = lot.front[i + 1], top(0, 3, 0);
            _model.GoTo(a);
            const float width = glm::distance(a, b) / 9.6f;
            const Vec3 in = glm::cross(glm::normalize(Vec3(b.x - a.x, 0, b.z - a.z)), Up) * 0.4f;
            _model.QuadBothSides(a, b, b + top, a + top, {CityLayer::Stone, Vec3(1.1f), {0, 0}, {width, 0.3f}});
            _model.Quad(a + top, b + top, b + top + in, a + top + in, CityModel::Painted(0xC8BEC4));
        }
    }

    // Whole windows only.
    static float WindowsAcross(float length, const HouseLook& look) {
        return std::max(std::round(length / look.cellWidth), 1.0f);
    }
    static float StoreysIn(float height) { return std::max(std::round(height / Floor), 1.0f); }

    void Raise(const Lot& lot, const HouseLook& look) {
        const float ground = GroundOf(lot), top = ground + look.height;
        const auto up = [](Vec2 place, float height) { return Vec3(place.x, height, place.y); };
        const int column = _dice.Below(16), row = _dice.Below(16);
        const auto wall = [&](Vec2 a, Vec2 b, float low, float start) {
            const float across = WindowsAcross(glm::distance(a, b), look);
            const Vec2 uv = Vec2(float(column) + start, float(row)) / 16.0f;
            _model.Quad(up(a, low), up(b, low), up(b, top), up(a, top),
                        {look.facade, look.tint, uv, uv + Vec2(across, StoreysIn(top - low)) / 16.0f});
            return across;
        };
        // Windows begin above the land, whichever way that slopes; below them is stone.
        const auto wallOnStone = [&](Vec2 a, Vec2 b, float start) {
            float low = ground + Plinth;
            for (Vec2 place : {a, (a + b) * 0.5f, b})
                while (_landHeight(place) > low + 0.3f && low + Floor * 1.7f < top) low += Floor;
            _model.Quad(up(a, lot.foot), up(b, lot.foot), up(b, low), up(a, low),
                        Stone(glm::distance(a, b), low - lot.foot));
            return wall(a, b, low, start);
        };
        float start = 0;
        for (std::size_t i = 0; i + 1 < lot.front.size(); ++i) {
            const Vec2 a = OnGround(lot.front[i]), b = OnGround(lot.front[i + 1]);
            start += look.hasShops ? wall(a, b, ground + ShopHeight, start) : wallOnStone(a, b, start);
        }
        const Vec2 left = OnGround(lot.front.front()), right = OnGround(lot.front.back());
        _model.footprints.push_back({left, right, lot.back.back(), lot.back.front()});
        wallOnStone(lot.back.front(), left, 3);
        wallOnStone(right, lot.back.back(), 5);
        wallOnStone(lot.back.back(), lot.back.front(), 7);
        Roof(lot, look, top);
    }

    void Roof(const Lot& lot, const HouseLook& look, float top) {
        constexpr float RoofSize = 12;
        const Vec3 tint = _style == WallStyle::Brick ? Vec3(1) : Vec3(1.15f);
        const auto up = [](Vec2 place, float height) { return Vec3(place.x, height, place.y); };
        for (std::size_t i = 0; i + 1 < lot.front.size(); ++i) {
            const Vec2 a = OnGround(lot.front[i]), b = OnGround(lot.front[i + 1]), c = lot.back[i + 1], d = lot.back[i];
            const float width = glm::distance(a, b), depth = glm::distance(a, d);
            const CityModel::Look slates{CityLayer::Roof, tint, {0, 0}, Vec2(width, depth / 2) / RoofSize};
            if (look.slope <= 0) {
                // Set into a parapet.
                _model.Quad(up(a, top - 0.7f), up(b, top - 0.7f), up(c, top - 0.7f), up(d, top - 0.7f),
                            {CityLayer::Roof, tint, {0, 0}, Vec2(width, depth) / RoofSize}, Up);
                continue;
            }
            const float rise = depth / 2 * look.slope;
            const Vec3 left = up((a + d) * 0.5f, top + rise), right = up((b + c) * 0.5f, top + rise);
            const Vec2 eaves = glm::normalize(a - d) * 0.5f;
            _model.Quad(up(a + eaves, top - 0.2f), up(b + eaves, top - 0.2f), right, left, slates);
            _model.Quad(up(c - eaves, top - 0.2f), up(d - eaves, top - 0.2f), left, right, slates);
        }
        if (look.slope <= 0) return;
        const auto gable = [&](Vec2 a, Vec2 b) {
            const float rise = glm::distance(a, b) / 2 * look.slope;
            _model.Triangle(up(a, top), up(b, top), up((a + b) * 0.5f, top + rise),
                            {look.facade, look.tint, {0.01f, 0.004f}, {0.012f, 0.006f}});
        };
        gable(lot.back.front(), OnGround(lot.front.front()));
        gable(OnGround(lot.front.back()), lot.back.back());
    }

    // The widest straight piece of a house's front.
    struct Face {
        Vec3 left, way, front;
        float width = 0, shops = 0, top = 0;
        Vec3 At(float along, float height, float out) const {
            return Vec3(left.x, height, left.z) + way * along + front * out;
        }
    };
    static float GroundOf(const Lot& lot) {
        return std::ranges::max(lot.front, {}, [](Vec3 foot) { return foot.y; }).y;
    }
    static Face FaceOf(const Lot& lot, const HouseLook& look) {
        Face face;
        for (std::size_t i = 0; i + 1 < lot.front.size(); ++i) {
            const Vec3 a = lot.front[i], b = lot.front[i + 1];
            const float width = glm::distance(OnGround(a), OnGround(b));
            if (width <= face.width) continue;
            face.left = a, face.width = width;
            face.way = glm::normalize(Vec3(b.x - a.x, 0, b.z - a.z));
            face.front = glm::cross(Up, face.way);
        }
        face.shops = GroundOf(lot) + ShopHeight, face.top = GroundOf(lot) + look.height;
        return face;
    }

    void AddShops(const Lot& lot, const HouseLook& look) {
        const float shops = GroundOf(lot) + ShopHeight;
        const float width = lot.length / std::max(std::round(lot.length / 6.4f), 1.0f);
        float along = 0, end = 0;  // on the front, of the shop
        int shop = 0;
        for (std::size_t i = 0; i + 1 < lot.front.size(); ++i) {
            const Vec3 a = lot.front[i], b = lot.front[i + 1];
            const float length = glm::distance(OnGround(a), OnGround(b));
            const Vec3 way = Vec3(b.x - a.x, 0, b.z - a.z) / length, front = glm::cross(Up, way);
            for (float from = 0; from < length - 0.05f;) {
                if (along + from > end - 0.05f)
                    shop = _shops.Take(OnGround(glm::mix(a, b, from / length)), _dice), end += width;
                const float to = std::min(end - along, length);
                const Vec3 left = glm::mix(a, b, from / length), right = glm::mix(a, b, to / length);
                const Vec2 corner = Vec2(shop % 4, shop / 4 % 4) * 0.25f;
                const auto u = [&](float at) { return corner.x + 0.25f * (1 - (end - along - at) / width); };
                _model.Quad(left, right, {right.x, shops, right.z}, {left.x, shops, left.z},
                            {shop < 16 ? CityLayer::Shops : CityLayer::MoreShops,
                             Vec3(1),
                             {u(from) + 0.0015f, corner.y + 0.003f},
                             {u(to) - 0.0015f, corner.y + 0.247f}});
                from = to;
            }
            // A ledge above them.
            const Vec3 ledge = front * 0.4f, rise(0, 0.4f, 0), left = Vec3(a.x, shops, a.z) + ledge,
                       right = Vec3(b.x, shops, b.z) + ledge;
            const CityModel::Look stone{CityLayer::Plain, look.tint * 0.9f};
            _model.Quad(left, right, right + rise, left + rise, stone);
            _model.Quad(left + rise, right + rise, right + rise - ledge, left + rise - ledge, stone);
            for (float at = 3; at < length; at += 6.4f) {
                const Vec3 light = _dice.Falls(0.6f) ? Linear(0xFFB066) * 0.8f : Neon(_dice.Below(8)) * 1.1f;
                _model.Light(a + way * at + front * 2.5f, light, 7.5f);
            }
            along += length;
        }
    }

    // Where people live or work: a lamp over each door, which takes the place of whole windows.
    void AddDoors(const Lot& lot, const HouseLook& look) {
        const Face face = FaceOf(lot, look);
        const bool isWorks = look.facade == CityLayer::Works && _style == WallStyle::Brick;
        const float window = face.width / WindowsAcross(face.width, look), low = GroundOf(lot) + Plinth,
                    storey = low + (face.top - low) / StoreysIn(face.top - low);
        const float width = isWorks ? window * 2 - 0.56f : 1.7f, height = isWorks ? 4 : 2.9f,
                    every = isWorks ? 11.0f : 9.6f;
        const Vec3 tint = isWorks ? Linear(NeonHex[std::size_t(_dice.Below(8))]) * 0.9f + 0.4f : Vec3(1);
        for (float along = every / 2; along + 1 < face.width; along += every) {
            const float at = (std::floor(along / window) + (isWorks ? 0 : 0.5f)) * window;
            const float ground = _shape.Height(OnGround(face.At(at, 0, 0.5f))) + GroundShape::KerbHeight;
            const auto panel = [&](float half, float high, float out, const CityModel::Look& cover) {
                _model.Quad(face.At(at - half, ground, out), face.At(at + half, ground, out),
                            face.At(at + half, ground + high, out), face.At(at - half, ground + high, out), cover);
            };
            if (isWorks) {
                panel(window, storey - ground, 0.05f, CityModel::Painted(0x2A3440));
            } else {
                panel(window / 2, storey - ground, 0.05f, Stone(window, storey - ground));
                panel(width / 2 + 0.28f, height + 0.34f, 0.1f, CityModel::Painted(0x6A5A5C));
            }
            panel(width / 2, height, 0.15f, CityModel::Of(isWorks ? Detail::RollerDoor : Detail::Door, tint));
            const Vec3 lamp = face.At(at, ground + height + 0.6f, 0.35f), light = Linear(isWorks ? 0xBFE6FF : 0xFFB45E);
            _model.Halo(lamp, 0.9f, light * 0.8f, WorldLook::Lamp);
            _model.Light(face.At(at, ground, 2), light * 0.85f, 7);
            const CityModel::AsProps props(_model);
            const Frame3 onWall{lamp, OnGround(face.front)};
            _model.Box(onWall, {-0.1f, -0.12f, -0.1f}, {0.1f, 0.1f, 0.1f}, CityModel::Lit(light));
            _model.Box(onWall, {-0.14f, 0.1f, -0.3f}, {0.14f, 0.15f, 0.14f}, CityModel::Painted(0x2A2632), true);
        }
    }

    void AddSigns(const Lot& lot, const HouseLook& look, const FrontagePlan& frontage) {
        const Face face = FaceOf(lot, look);
        // In the colours of the street, unless its signs would all be the same.
        const auto choose = [&](Assortment& signs, Vec3 place, auto&& neonOf) {
            return signs.Take(OnGround(place), _dice, [&](int sign) {
                return std::ranges::find(frontage.Neon, neonOf(sign)) != frontage.Neon.end();
            });
        };
        float left = 1e9f, right = -1e9f;
        if (_dice.Falls(look.hasShops ? 0.6f : 0.25f)) {
            const float width = _dice.Between(4.5f, 8), height = width / 2;
            if (face.width > width + 2 && face.top > face.shops + height + 1) {
                const float at = _dice.Between(1, face.width - width - 1);
                left = at - 1.5f, right = at + width + 1.5f;
                const int sign = choose(_wideSigns, face.At(at, 0, 0), WideSignNeon);
                const Vec2 uv = Vec2(sign % 2 * 0.5f, sign / 2 * 0.25f);
                Sign(face.At(at, face.shops + 0.8f, 0.45f), face.way * width, {0, height, 0},
                     {CityLayer::WideSigns, Vec3(0.95f), uv, uv + Vec2(0.5f, 0.25f), true}, false);
                Glow(face.At(at + width / 2, face.shops + 0.8f + height / 2, 0.45f), face.front, WideSignNeon(sign),
                     width * 0.95f, 11);
            }
        }
        const int blades = _dice.Falls(look.hasShops ? 0.75f : 0.2f) ? 1 + _dice.Falls(0.4f) : 0;
        float last = -1e9f;
        for (int k = 0; k < blades; ++k) {
            const float height = std::min(look.height - 5.8f, _dice.Between(4.5f, 8)),
                        at = _dice.Between(0.5f, face.width - 0.5f);
            if (height < 2.5f || (at > left && at < right) || std::abs(at - last) < 5) continue;
            last = at;
            const int sign = choose(_tallSigns, face.At(at, 0, 0), TallSignNeon);
            const float width = height / 4, bottom = std::min(face.shops + 0.8f, face.top - height - 0.2f);
            const Vec2 uv = Vec2(sign % 8, sign / 8) / Vec2(8, 2);
            Sign(face.At(at, bottom, 0.3f), face.front * width, {0, height, 0},
                 {CityLayer::TallSigns, Vec3(0.95f), uv, uv + Vec2(0.125f, 0.5f), true}, true);
            Glow(face.At(at, bottom + height / 2, 0.3f + width / 2), face.front, TallSignNeon(sign), height * 0.6f, 9);
        }
    }

    void DressRoof(const Lot& lot, const HouseLook& look) {
        if (look.slope > 0) return;
        const Face face = FaceOf(lot, look);
        const float top = face.top;
        if (face.width > 13 && _dice.Falls(0.3f)) {
            const float width = std::min(face.width - 2, _dice.Between(11, 16)), height = width / 2,
                        at = (face.width - width) / 2;
            const int board = _boards.Take(OnGround(face.left), _dice);
            const Vec2 uv = Vec2(board % 2 * 0.5f, board / 2 * 0.25f);
            Sign(face.At(at, top + 1.6f, -1.2f), face.way * width, {0, height, 0},
                 {CityLayer::Boards, Vec3(1.05f), uv, uv + Vec2(0.5f, 0.25f), true}, false);
            for (const float share : {0.15f, 0.5f, 0.85f})
                _model.Beam(face.At(at + width * share, top - 0.8f, -1.6f),
                            face.At(at + width * share, top + height + 1.6f, -1.6f), 0.12f,
                            CityModel::Painted(0x3A3644));
            _model.Light(face.At(at + width / 2, top, 11), Linear(0xFF8A70) * 0.25f, 20);
        }
        const CityModel::AsProps props(_model);
        const int things = 1 + _dice.Below(3);
        for (int k = 0; k < things; ++k) {
            const float share = _dice.Between(0.2f, 0.8f);
            const Vec2 spot = glm::mix(glm::mix(OnGround(lot.front.front()), OnGround(lot.front.back()), share),
                                       glm::mix(lot.back.front(), lot.back.back(), share), _dice.Between(0.3f, 0.7f));
            const Frame3 frame{{spot.x, top - 0.7f, spot.y}, {face.way.x, face.way.z}};
            if (_dice.Falls(0.3f)) {  // a water tank on legs
                _model.Drum(frame, 2.2f, 5.2f, 1.7f, 1.7f, 8, CityModel::Painted(0x9A6A55), false);
                _model.Drum(frame, 5.2f, 6.4f, 1.9f, 0.02f, 8, CityModel::Painted(0x6A5560), false);
                for (const auto& leg : {Vec2(1.1f, 1.1f), {-1.1f, 1.1f}, {1.1f, -1.1f}, {-1.1f, -1.1f}})
                    _model.Cable(frame.At(leg.x, 0, leg.y), frame.At(leg.x, 2.3f, leg.y), 0.09f,
                                 CityModel::Painted(0x3A3644), frame.Way(0.7f, 0, 0.7f));
            } else {
                const Vec3 size(_dice.Between(1, 2.6f), _dice.Between(1.2f, 2.4f), _dice.Between(0.8f, 2));
                _model.Box(frame, {-size.x, 0, -size.z}, size,
                           {CityLayer::Plain, Vec3(0.55f, 0.5f, 0.6f) * _dice.Between(0.7f, 1.2f)});
            }
        }
    }

    void Sign(Vec3 corner, Vec3 across, Vec3 up, const CityModel::Look& look, bool hasTwoSides) {
        const Vec3 front = glm::normalize(glm::cross(up, across)) * 0.14f;
        _model.Quad(corner + front, corner + across + front, corner + across + up + front, corner + up + front, look);
        if (hasTwoSides)
            _model.Quad(corner + across - front, corner - front, corner + up - front, corner + across + up - front,
                        look);
        const CityModel::AsProps props(_model);
        const auto edge = CityModel::Painted(0x2A2632);
        _model.Quad(corner - front, corner + front, corner + up + front, corner + up - front, edge);
        const Vec3 right = corner + across;
        _model.Quad(right + front, right - front, right + up - front, right + up + front, edge);
        _model.Quad(right + front, corner + front, corner - front, right - front, edge);
    }

    void Glow(Vec3 middle, Vec3 front, int neon, float size, float reach) {
        _model.Light(middle + front * 3.5f, Neon(neon) * 0.95f, reach);
        _model.Halo(middle + front * 0.4f, size, Neon(neon) * 0.08f);
    }

    CityModel& _model;
    const GroundShape& _shape;
    WallStyle _style;
    std::function<float(Vec2)> _landHeight;
    Dice _dice{20261};
    Assortment _shops{32}, _wideSigns{8}, _tallSigns{16}, _boards{8};
    std::vector<std::pair<Vec2, float>> _taken;
};

void District::BuildHouses() {
    HouseBuilder houses(_model, _shape, _plan.Town.Walls, [&](Vec2 place) { return LandHeight(place); });
    for (const auto& landmark : _plan.Landmarks) houses.Take(landmark.Centre, glm::length(landmark.Size) / 2 + 3);
    const auto depthAt = [&](Vec2 place) {
        // As deep as the land behind allows.
        const Vec2 out = [&] {
            const float step = 0.5f;
            const Vec2 slope(_shape.Kerb(place + Vec2(step, 0)) - _shape.Kerb(place - Vec2(step, 0)),
                             _shape.Kerb(place + Vec2(0, step)) - _shape.Kerb(place - Vec2(0, step)));
            return glm::length(slope) > 0 ? glm::normalize(slope) : Vec2(0, 1);
        }();
        float depth = 18;
        while (depth > 5 && _shape.Wall(place + out * (depth + 1)) < 3) depth -= 1.5f;
        return depth;
    };
    const auto frontageAt = [&](Vec2 place) -> const FrontagePlan& {
        static const FrontagePlan plain;
        std::vector<RoadHit> hits;
        _roads.FindNear(place, hits);
        const auto nearest = std::ranges::min_element(hits, {}, &RoadHit::distance);
        return nearest == hits.end() ? plain : _roads.Roads()[std::size_t(nearest->road)].plan->Frontage;
    };
    for (const auto& line : _ground.walls) {
        // Runs of house fronts, each from where another edge ends to where the next begins.
        const std::size_t count = line.size();
        const auto place = [&](std::size_t i) { return _ground.points[std::size_t(line[i % count])].place; };
        const auto isFront = [&](std::size_t i) {
            return _shape.EdgeAt((place(i) + place(i + 1)) * 0.5f).kind == EdgeKind::HouseFront;
        };
        std::size_t first = 0;
        while (first < count && isFront(first)) ++first;
        std::vector<Vec2> run;
        for (std::size_t i = first; i <= first + count; ++i) {
            if (i < first + count && isFront(i)) {
                if (run.empty()) run.push_back(place(i));
                run.push_back(place(i + 1));
            } else if (!run.empty()) {
                houses.BuildRow(run, depthAt, frontageAt);
                run.clear();
            }
        }
    }
    Dice dice(4);
    // Single houses along the other edges, facing the road.
    for (const auto& line : _ground.walls) {
        float since = 30;
        for (std::size_t i = 0; i < line.size(); ++i) {
            const Vec2 from = _ground.points[std::size_t(line[i])].place;
            const Vec2 to = _ground.points[std::size_t(line[(i + 1) % line.size()])].place;
            since += glm::distance(from, to);
            const Edge edge = _shape.EdgeAt((from + to) * 0.5f);
            if (since < 27 || edge.kind == EdgeKind::HouseFront || edge.kind == EdgeKind::Rock ||
                edge.kind == EdgeKind::Containers)
                continue;
            const Vec2 out = RightOf(glm::normalize(to - from));
            const float depth = dice.Between(12, 17);
            if (houses.BuildAlone(from + out * (6.6f - edge.offset + depth / 2), out, {dice.Between(18, 25), depth},
                                  edge.kind == EdgeKind::GuardRail ? -1e9f : _shape.Height(from)))
                since = 0;
        }
    }
    const Vec2 low = _roads.Low() - 150.0f, high = _roads.High() + 150.0f;
    for (float y = low.y; y < high.y; y += 34)
        for (float x = low.x; x < high.x; x += 34) {
            const float angle = dice.Between(-0.25f, 0.25f) + std::floor(dice.Between(0, 4)) * 1.5708f;
            houses.BuildAlone(Vec2(x, y) + Vec2(dice.Between(-7, 7), dice.Between(-7, 7)),
                              {std::sin(angle), std::cos(angle)}, {dice.Between(18, 30), dice.Between(14, 22)});
        }
}

}  // namespace cook
