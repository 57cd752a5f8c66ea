#include "cooker/city/near/People.h"

#include <numbers>

#include "cooker/city/near/Heads.h"

namespace cook {
namespace {

using Look = CityModel::Look;
using Ring = CityModel::Ring;
using Corner = CityModel::Corner;

constexpr float Pi = std::numbers::pi_v<float>;

enum class Top { LongCoat, Jacket, Quilted };
enum class Hand { Hangs, Pocket, Talks, Cup, Phone, Bag, Umbrella, Folded };

struct Person {
    Top top = Top::LongCoat;
    Head head = Head::ShortHair;
    Hand right = Hand::Hangs, left = Hand::Hangs;
    bool isSlim = false, hasSkirt = false, hasScarf = false, hasBeard = false, hasGlasses = false, hasPack = false;
    float turned = 0, bowed = 0;  // the head, to their right and down
};

constexpr Person Talking[] = {
    {.right = Hand::Talks, .left = Hand::Pocket, .hasScarf = true, .hasBeard = true, .turned = 0.08f},
    {.head = Head::LongHair, .right = Hand::Cup, .left = Hand::Pocket, .isSlim = true, .hasScarf = true},
    {.top = Top::Quilted, .head = Head::WoollenHat, .right = Hand::Cup, .left = Hand::Pocket, .turned = -0.1f},
    {.top = Top::Jacket,
     .head = Head::Bob,
     .right = Hand::Pocket,
     .left = Hand::Talks,
     .isSlim = true,
     .hasSkirt = true,
     .turned = 0.06f},
    {.top = Top::Jacket, .head = Head::ShortHair, .right = Hand::Folded, .left = Hand::Folded, .hasGlasses = true},
    {.top = Top::Quilted, .head = Head::Bun, .right = Hand::Talks, .left = Hand::Hangs, .isSlim = true}};
constexpr Person Waiting[] = {
    {.top = Top::Jacket, .right = Hand::Phone, .left = Hand::Pocket, .hasPack = true, .bowed = 0.35f},
    {.head = Head::LongHair, .right = Hand::Bag, .left = Hand::Hangs, .isSlim = true, .turned = 0.15f},
    {.right = Hand::Pocket, .left = Hand::Pocket, .hasScarf = true, .hasGlasses = true, .turned = -0.12f},
    {.top = Top::Jacket,
     .head = Head::WoollenHat,
     .right = Hand::Bag,
     .left = Hand::Cup,
     .isSlim = true,
     .hasSkirt = true},
    {.top = Top::Quilted, .head = Head::Cap, .right = Hand::Pocket, .left = Hand::Hangs, .hasBeard = true},
    {.top = Top::Jacket,
     .head = Head::Bun,
     .right = Hand::Hangs,
     .left = Hand::Pocket,
     .isSlim = true,
     .hasPack = true}};
constexpr Person InRain[] = {
    {.right = Hand::Umbrella, .left = Hand::Pocket, .hasScarf = true},
    {.head = Head::LongHair, .right = Hand::Umbrella, .left = Hand::Bag, .isSlim = true},
    {.top = Top::Quilted, .head = Head::Bob, .right = Hand::Umbrella, .left = Hand::Pocket, .isSlim = true}};

const Person& Who(Doing doing, std::uint32_t which) {
    return doing == Doing::Talks ? Talking[which] : doing == Doing::Waits ? Waiting[which] : InRain[which];
}

class Figure {
public:
    Figure(CityModel& model, const Person& person) : _model(model), _person(person) {}

    void Add() {
        for (const float side : {-1.0f, 1.0f}) AddLeg(side, side > 0);
        AddTop();
        AddNeck();
        AddArm(1, _person.right);
        AddArm(-1, _person.left);
        if (_person.hasPack) AddPack();
        AddHead(_model, {_person.head, _person.hasBeard, _person.hasGlasses, _person.turned, _person.bowed});
    }

private:
    // Rings that lie level, one above the other.
    struct Level {
        Girth girth;
        float shade = 1;
    };
    void Stack(Vec2 place, std::span<const Level> levels, int sides, const Look& look) {
        std::vector<Ring> rings;
        for (const auto& [girth, shade] : levels)
            rings.push_back({{place.x, girth.height, place.y + girth.ahead}, girth.wide, girth.deep, Vec3(shade)});
        _model.Limb(rings, sides, {1, 0, 0}, look, Up);
    }
    void Stack(Vec2 place, std::initializer_list<Level> levels, int sides, const Look& look) {
        Stack(place, std::span(levels.begin(), levels.size()), sides, look);
    }

    // Their weight rests on the left leg, the other foot is ahead and turned out.
    void AddLeg(float side, bool isFree) {
        const float thin = _person.isSlim ? 0.86f : 1;
        const Vec3 hip(side * 0.085f * thin, 0.86f, 0),
            ankle(side * (isFree ? 0.125f : 0.075f), 0.085f, isFree ? 0.055f : -0.015f),
            knee = glm::mix(ankle, hip, 0.5f) + Vec3(0, 0, isFree ? 0.045f : 0.008f);
        AddShoe(ankle, side * (isFree ? 0.42f : 0.16f));
        const auto ring = [&](Vec3 middle, float wide, float deep, float shade) {
            return Ring{middle, wide * thin, deep * thin, Vec3(shade)};
        };
        if (_person.hasSkirt) {  // tights, and boots up to the calf
            const Look tights = CityModel::Painted(0x2E2A3A, 0.9f), leather = CityModel::Painted(0x4A2E2A, 1.1f);
            _model.Limb(std::array{ring(glm::mix(ankle, knee, 0.7f), 0.05f, 0.055f, 1),
                                   ring(knee, 0.052f, 0.055f, 1.05f), ring(hip, 0.08f, 0.085f, 0.6f)},
                        8, {1, 0, 0}, tights);
            _model.Limb(std::array{ring(ankle - Vec3(0, 0.03f, 0), 0.045f, 0.05f, 0.8f),
                                   ring(ankle + Vec3(0, 0.04f, 0), 0.042f, 0.046f, 0.95f),
                                   ring(glm::mix(ankle, knee, 0.6f), 0.058f, 0.063f, 1),
                                   ring(glm::mix(ankle, knee, 0.78f), 0.06f, 0.065f, 1.25f),
                                   ring(glm::mix(ankle, knee, 0.785f), 0.045f, 0.05f, 0.5f)},
                        8, {1, 0, 0}, leather);
            return;
        }
        _model.Limb(
            std::array{ring(ankle - Vec3(0, 0.035f, 0.005f), 0.05f, 0.055f, 0.5f),
                       ring(ankle - Vec3(0, 0.03f, 0.005f), 0.059f, 0.066f, 0.8f),
                       ring(glm::mix(ankle, knee, 0.55f), 0.062f, 0.07f, 0.95f), ring(knee, 0.064f, 0.07f, 1.08f),
                       ring(glm::mix(knee, hip, 0.5f), 0.076f, 0.084f, 1), ring(hip, 0.092f, 0.1f, 0.6f)},
            9, {1, 0, 0}, In(Trousers));
    }

    void AddShoe(Vec3 ankle, float turned) {
        // Half of its sole, from the heel to the toes: along, across, and how high the shoe is there.
        constexpr Vec3 Outline[] = {{-0.078f, 0, 0.1f},       {-0.064f, 0.03f, 0.105f}, {-0.02f, 0.039f, 0.11f},
                                    {0.035f, 0.039f, 0.092f}, {0.085f, 0.047f, 0.062f}, {0.13f, 0.046f, 0.05f},
                                    {0.163f, 0.031f, 0.044f}, {0.176f, 0, 0.04f}};
        constexpr int Half = int(std::size(Outline)) - 1, Columns = 2 * Half;
        const Vec3 ahead(std::sin(turned), 0, std::cos(turned)), aside(ahead.z, 0, -ahead.x);
        const auto add = [&](std::initializer_list<Vec3> rows, const Look& look) {
            std::vector<Corner> corners;
            for (const auto& row : rows)  // height from the sole to its top, width, shade
                for (int column = 0; column < Columns; ++column) {
                    const bool isRight = column <= Half;
                    const Vec3& at = Outline[isRight ? column : Columns - column];
                    corners.push_back({Vec3(ankle.x, 0, ankle.z) + ahead * (at.x * (0.85f + 0.15f * row.y)) +
                                           aside * ((isRight ? at.y : -at.y) * row.y) +
                                           Up * (row.x < 0 ? 0 : 0.016f + row.x * (at.z - 0.016f)),
                                       Vec3(row.z)});
                }
            _model.Sheet(corners, Columns, true, look);
        };
        const bool isBright = !_person.hasSkirt && _person.top != Top::LongCoat;
        add({{0, 0.96f, 0.75f}, {0.35f, 1, 0.95f}, {0.7f, 0.86f, 1}, {0.92f, 0.55f, 1.05f}, {1, 0, 1}},
            _person.hasSkirt ? CityModel::Painted(0x4A2E2A, 1.1f)
            : isBright       ? CityModel::Painted(0xE0DAD8, 0.9f)
                             : CityModel::Painted(0x4A3230, 1.1f));
        add({{-1, 1.04f, 0.7f}, {0.02f, 1.07f, 1}, {0.03f, 0.9f, 0.8f}},
            isBright ? CityModel::Painted(0xF6F2EC, 1) : CityModel::Painted(0x1C161C));
    }

    void AddTop() {
        const float slim = _person.isSlim ? 0.88f : 1;
        std::vector<Level> levels;
        const auto level = [&](float height, float wide, float deep, float shade, float ahead = 0) {
            levels.push_back({{height, wide * slim, deep * (0.5f + slim * 0.5f), ahead}, shade});
        };
        if (_person.hasSkirt)
            Stack({0, 0},
                  {{{0.58f, 0.16f, 0.13f}, 0.1f},
                   {{0.55f, 0.2f, 0.17f}, 0.65f},
                   {{0.57f, 0.205f, 0.175f}, 0.95f},
                   {{0.78f, 0.165f, 0.13f}, 1.05f},
                   {{0.9f, 0.14f, 0.11f}, 0.8f}},
                  14, In(Trousers));
        else if (_person.top != Top::LongCoat)
            Stack({0, 0},
                  {{{0.76f, 0.03f, 0.03f}, 0.3f},
                   {{0.77f, 0.12f * slim, 0.095f}, 0.5f},
                   {{0.84f, 0.162f * slim, 0.12f}, 0.95f},
                   {{0.95f, 0.15f * slim, 0.115f}, 0.8f}},
                  12, In(Trousers));
        switch (_person.top) {
            case Top::LongCoat:
                level(0.66f, 0.13f, 0.1f, 0.1f), level(0.6f, 0.205f, 0.16f, 0.5f), level(0.603f, 0.22f, 0.172f, 0.8f);
                level(0.625f, 0.222f, 0.174f, 0.95f), level(0.82f, 0.196f, 0.152f, 0.98f);
                level(1.02f, 0.17f, 0.128f, 0.92f), level(1.12f, 0.18f, 0.134f, 1),
                    level(1.22f, 0.192f, 0.14f, 1.03f, 0.004f);
                break;
            case Top::Jacket:
                level(0.86f, 0.13f, 0.1f, 0.1f), level(0.845f, 0.168f, 0.128f, 0.5f),
                    level(0.85f, 0.176f, 0.134f, 0.75f);
                level(0.895f, 0.174f, 0.132f, 0.7f), level(0.9f, 0.188f, 0.146f, 0.9f), level(0.95f, 0.192f, 0.15f, 1);
                level(1.08f, 0.184f, 0.142f, 1), level(1.2f, 0.192f, 0.144f, 1.03f, 0.004f);
                break;
            case Top::Quilted:
                level(0.82f, 0.13f, 0.1f, 0.1f), level(0.8f, 0.17f, 0.13f, 0.5f);
                for (int fold = 0; fold < 6; ++fold) {
                    const float foot = 0.8f + 0.082f * float(fold), full = 1 + 0.02f * float(fold % 2);
                    level(foot + 0.006f, 0.184f, 0.14f, 0.66f),
                        level(foot + 0.026f, 0.202f * full, 0.158f * full, 1.02f);
                    level(foot + 0.058f, 0.202f * full, 0.158f * full, 1.06f);
                }
                level(1.292f, 0.188f, 0.142f, 0.7f);
                break;
        }
        level(1.33f, 0.206f, 0.132f, 1.05f), level(1.375f, 0.192f, 0.117f, 1.08f, -0.004f);
        level(1.415f, 0.142f, 0.094f, 1.05f, -0.006f), level(1.445f, 0.085f, 0.075f, 0.85f, -0.004f);
        _body.clear();
        for (const auto& each : levels)
            if (_body.empty() || each.girth.height > _body.back().height) _body.push_back(each.girth);
        Stack({0, 0}, levels, 16, In(Coat));

        if (_person.top == Top::LongCoat) {
            AddLapels();
            for (const float y : {0.93f, 1.03f, 1.12f}) Spot(0.028f, y, 0.0095f, In(Second, 0.55f));
            if (_person.isSlim) AddBelt();
        } else {  // a zip
            Strip(0.007f, 0.86f, _person.top == Top::Jacket ? 1.3f : 1.41f, 0.004f, CityModel::Painted(0x3A3644, 0.8f));
            if (_person.top == Top::Jacket) AddLapels();
        }
        for (const float side : {-1.0f, 1.0f}) {  // pockets
            const float y = _person.top == Top::LongCoat ? 0.86f : 0.97f;
            Patch(side * 0.075f, side * 0.135f, y, y + 0.016f, 0.005f, In(Coat, 0.62f));
        }
    }

    // On the front of the body, out from it.
    Vec3 Front(float x, float y, float out) const {
        const Girth girth = GirthAt(_body, y);
        return {x, y,
                girth.ahead + girth.deep * std::sqrt(std::max(1 - x * x / (girth.wide * girth.wide), 0.02f)) + out};
    }
    void Spot(float x, float y, float radius, const Look& look) {
        std::vector<Corner> corners;
        for (const float up : {-1.0f, 0.0f, 1.0f})
            for (const float side : {1.0f, 0.0f, -1.0f})
                corners.push_back({Front(x + side * radius * (up == 0 ? 1 : 0.7f), y + up * radius,
                                         side == 0 && up == 0 ? 0.009f : 0.003f)});
        _model.Sheet(corners, 3, false, look);
    }
    void Patch(float from, float to, float low, float high, float out, const Look& look) {
        const float right = std::max(from, to), left = std::min(from, to);
        std::vector<Corner> corners;
        for (const float y : {low, high})
            for (const float x : {right, (right + left) / 2, left}) corners.push_back({Front(x, y, out)});
        _model.Sheet(corners, 3, false, look);
    }
    void Strip(float half, float low, float high, float out, const Look& look) {
        std::vector<Corner> corners;
        const auto add = [&](float y) {
            for (const float x : {half, -half}) corners.push_back({Front(x, y, out)});
        };
        add(low);
        for (const auto& girth : _body)
            if (girth.height > low + 0.004f && girth.height < high - 0.004f) add(girth.height);
        add(high);
        _model.Sheet(corners, 2, false, look);
    }

    // What they wear below it shows between them.
    void AddLapels() {
        constexpr float Foot = 1.17f;
        std::vector<Corner> shirt;
        for (const float y : {Foot, 1.22f, 1.29f, 1.33f, 1.375f, 1.415f, 1.44f})
            for (const float side : {1.0f, 0.0f, -1.0f})
                shirt.push_back(
                    {Front(side * 0.056f * (y - Foot + 0.01f) / 0.26f, y, 0.004f), Vec3(y > 1.43f ? 0.7f : 1)});
        _model.Sheet(shirt, 3, false, In(Second));
        for (const float side : {-1.0f, 1.0f}) {
            std::vector<Corner> lapel;
            const auto add = [&](float y, float inner, float outer) {
                const Vec3 in = Front(side * inner, y, 0.01f), out = Front(side * outer, y, 0.014f);
                lapel.push_back({side > 0 ? out : in, Vec3(side > 0 ? 1.1f : 0.8f)});
                lapel.push_back({side > 0 ? in : out, Vec3(side > 0 ? 0.8f : 1.1f)});
            };
            add(Foot - 0.01f, 0, 0.006f), add(1.22f, 0.01f, 0.044f), add(1.29f, 0.024f, 0.074f);
            add(1.33f, 0.032f, 0.088f), add(1.375f, 0.042f, 0.08f), add(1.425f, 0.052f, 0.068f);
            _model.Sheet(lapel, 2, false, In(Coat, 0.92f));
        }
    }

    void AddBelt() {
        std::vector<Level> levels;
        for (const auto& [y, out, shade] : {std::array{0.99f, -0.002f, 0.5f},
                                            {0.994f, 0.007f, 0.8f},
                                            {1.034f, 0.007f, 0.95f},
                                            {1.038f, -0.002f, 0.6f}}) {
            const Girth girth = GirthAt(_body, y);
            levels.push_back({{y, girth.wide + out, girth.deep + out, girth.ahead}, shade});
        }
        Stack({0, 0}, levels, 16, In(Second, 0.75f));
        Patch(-0.022f, 0.022f, 0.988f, 1.04f, 0.012f, CityModel::Painted(0xE8C070, 0.9f));
    }

    void AddNeck() {
        Stack({0, 0},
              {{{1.4f, 0.058f, 0.058f, 0}, 0.5f},
               {{1.45f, 0.052f, 0.055f, 0.002f}, 0.65f},
               {{1.54f, 0.05f, 0.055f, 0.012f}, 0.7f}},
              10, In(Skin));
        if (_person.hasScarf) {
            Stack({0, 0},
                  {{{1.395f, 0.085f, 0.08f, 0}, 0.5f},
                   {{1.41f, 0.112f, 0.104f, 0.006f}, 0.85f},
                   {{1.435f, 0.118f, 0.112f, 0.01f}, 1},
                   {{1.455f, 0.104f, 0.1f, 0.008f}, 0.75f},
                   {{1.475f, 0.108f, 0.104f, 0.01f}, 1.02f},
                   {{1.5f, 0.094f, 0.092f, 0.01f}, 1.05f},
                   {{1.505f, 0.06f, 0.06f, 0.005f}, 0.5f}},
                  14, In(Second));
            // One end hangs in front, with fringes.
            const auto ring = [&](float x, float y, float wide, float deep, float shade) {
                return Ring{Front(x, y, 0.014f), wide, deep, Vec3(shade)};
            };
            _model.Limb(std::array{ring(0.066f, 1.08f, 0.03f, 0.003f, 0.7f), ring(0.066f, 1.085f, 0.036f, 0.01f, 0.95f),
                                   ring(0.06f, 1.22f, 0.036f, 0.013f, 1), ring(0.052f, 1.33f, 0.034f, 0.017f, 1.02f),
                                   ring(0.042f, 1.42f, 0.03f, 0.02f, 0.95f)},
                        6, {1, 0, 0}, In(Second));
            for (const float x : {0.042f, 0.058f, 0.074f, 0.09f})
                _model.Quad(Front(x + 0.005f, 1.055f, 0.014f), Front(x - 0.005f, 1.055f, 0.014f),
                            Front(x - 0.005f, 1.085f, 0.016f), Front(x + 0.005f, 1.085f, 0.016f), In(Second, 0.85f));
            return;
        }
        // A collar.
        const bool isHigh = _person.top == Top::Quilted;
        const Look look = isHigh ? In(Coat) : In(Coat, 0.95f);
        Stack({0, 0},
              {{{1.4f, 0.1f, 0.085f, -0.004f}, 0.7f},
               {{1.435f, 0.092f, 0.086f, -0.002f}, 0.95f},
               {{isHigh ? 1.5f : 1.475f, isHigh ? 0.08f : 0.076f, 0.078f, 0}, 1.1f},
               {{isHigh ? 1.5f : 1.472f, 0.06f, 0.062f, 0.002f}, 0.45f},
               {{1.44f, 0.054f, 0.056f, 0.002f}, 0.35f}},
              14, look);
    }

    void AddArm(float side, Hand hand) {
        Vec3 elbow(0.258f, 1.095f, -0.02f), wrist(0.262f, 0.865f, 0.04f);
        switch (hand) {
            case Hand::Hangs:
            case Hand::Bag:
                break;
            case Hand::Pocket:
                elbow = {0.285f, 1.09f, -0.06f}, wrist = {0.165f, 0.91f, 0.05f};
                break;
            case Hand::Cup:
                elbow = {0.25f, 1.1f, 0}, wrist = {0.16f, 1.165f, 0.2f};
                break;
            case Hand::Phone:
                elbow = {0.25f, 1.1f, 0.02f}, wrist = {0.105f, 1.2f, 0.22f};
                break;
            case Hand::Talks:
                elbow = {0.275f, 1.11f, 0.01f}, wrist = {0.262f, 1.2f, 0.22f};
                break;
            case Hand::Umbrella:
                elbow = {0.265f, 1.1f, -0.03f}, wrist = {0.19f, 1.17f, 0.16f};
                break;
            case Hand::Folded:
                elbow = {0.262f, 1.1f, 0.03f}, wrist = {0.03f, side > 0 ? 1.165f : 1.13f, side > 0 ? 0.2f : 0.17f};
                break;
        }
        const float slim = _person.isSlim ? 0.9f : 1;
        elbow.x *= slim, wrist.x *= slim;
        const auto at = [&](Vec3 place) { return Vec3(place.x * side, place.y, place.z); };
        const Vec3 shoulder(0.188f * slim, 1.34f, -0.002f);
        std::vector<Ring> sleeve;
        const auto ring = [&](Vec3 place, float radius, float shade) {
            sleeve.push_back({at(place), radius * slim, radius * slim, Vec3(shade)});
        };
        ring(glm::mix(wrist, elbow, 0.1f), 0.03f, 0.15f), ring(wrist, 0.034f, 0.3f);
        if (_person.top == Top::Quilted) {
            for (int fold = 0; fold < 5; ++fold) {
                const auto along = [&](float share) {
                    const float whole = (float(fold) + share) / 5;
                    return whole < 0.5f ? glm::mix(wrist, elbow, whole * 2) : glm::mix(elbow, shoulder, whole * 2 - 1);
                };
                const float radius = 0.048f + 0.004f * float(fold);
                ring(along(0.06f), radius * 0.88f, 0.7f), ring(along(0.35f), radius * 1.12f, 1),
                    ring(along(0.72f), radius * 1.12f, 1.05f);
            }
        } else {
            ring(wrist + (elbow - wrist) * 0.01f, 0.043f, 0.75f), ring(glm::mix(wrist, elbow, 0.14f), 0.044f, 0.82f);
            ring(glm::mix(wrist, elbow, 0.17f), 0.046f, 0.95f), ring(glm::mix(wrist, elbow, 0.85f), 0.051f, 0.95f);
            ring(glm::mix(elbow, shoulder, 0.12f), 0.053f, 0.98f), ring(glm::mix(elbow, shoulder, 0.8f), 0.057f, 1.02f);
        }
        ring(shoulder + Vec3(-0.012f, 0.004f, 0), 0.05f, 1.05f),
            ring(shoulder + Vec3(-0.032f, 0.026f, 0), 0.034f, 1.08f);
        ring(shoulder + Vec3(-0.05f, 0.048f, 0), 0.004f, 1.08f);
        _model.Limb(sleeve, 9, {side * 0.8f, 0, 0.6f}, In(Coat));
        if (hand != Hand::Pocket) AddHand(at, wrist, elbow, hand);
    }

    void AddHand(const auto& at, Vec3 wrist, Vec3 elbow, Hand hand) {
        const Vec3 way = glm::normalize(glm::normalize(wrist - elbow) + Vec3(0, hand == Hand::Talks ? 0.45f : 0, 0));
        const bool isOpen = hand == Hand::Hangs || hand == Hand::Talks || hand == Hand::Folded;
        const auto palm = [&](float out, float wide, float deep, float shade) {
            return Ring{at(wrist + way * out), wide, deep, Vec3(shade)};
        };
        const float reach = isOpen ? 0.14f : 0.095f;
        const Vec3 right = hand == Hand::Talks ? Vec3(1, 0, 0.2f) : Vec3(0.3f, 0.02f, 0.95f);
        _model.Limb(std::array{palm(reach, 0.008f, 0.006f, 0.95f), palm(reach * 0.93f, 0.024f, 0.015f, 1),
                               palm(reach * 0.6f, 0.038f, isOpen ? 0.019f : 0.032f, 1.04f),
                               palm(reach * 0.3f, 0.039f, isOpen ? 0.021f : 0.03f, 1.02f),
                               palm(0.005f, 0.027f, 0.022f, 0.9f), palm(-0.02f, 0.025f, 0.021f, 0.5f)},
                    8, right, In(Skin));
        const Vec3 root = wrist + way * 0.035f,
                   thumb = hand == Hand::Talks ? Vec3(-0.03f, 0.005f, 0) : Vec3(-0.012f, 0, 0.03f);
        _model.Limb(std::array{Ring{at(root + way * 0.062f + thumb * 1.5f), 0.001f, 0.001f},
                               Ring{at(root + way * 0.05f + thumb * 1.45f), 0.011f, 0.011f},
                               Ring{at(root + thumb * 0.6f), 0.014f, 0.014f}},
                    6, {0.8f, 0.1f, 0.6f}, In(Skin));
        const Vec3 grip = at(wrist + way * 0.055f);
        if (hand == Hand::Cup) AddCup(grip + Vec3(0, 0, 0.03f));
        if (hand == Hand::Phone) AddPhone(grip + Vec3(0, 0.035f, 0.012f));
        if (hand == Hand::Bag) AddBag(grip);
        if (hand == Hand::Umbrella) AddUmbrella(grip + Vec3(0, 0, 0.022f));
    }

    void AddCup(Vec3 at) {
        const auto levels = [&](std::initializer_list<std::array<float, 3>> rings) {
            std::vector<Level> all;
            for (const auto& [y, radius, shade] : rings) all.push_back({{at.y + y, radius, radius}, shade});
            return all;
        };
        Stack({at.x, at.z}, levels({{-0.055f, 0.001f, 0.5f}, {-0.055f, 0.028f, 0.85f}, {0.055f, 0.037f, 1}}), 12,
              CityModel::Painted(0xF4EADC, 0.95f));
        Stack({at.x, at.z}, levels({{-0.026f, 0.0315f, 0.9f}, {0.022f, 0.036f, 1}}), 12, In(Second));
        Stack({at.x, at.z},
              levels({{0.052f, 0.03f, 0.5f},
                      {0.053f, 0.04f, 0.9f},
                      {0.062f, 0.04f, 1.2f},
                      {0.064f, 0.034f, 1},
                      {0.073f, 0.032f, 1.3f},
                      {0.073f, 0.001f, 1}}),
              12, CityModel::Painted(0x3A2E34, 1.3f));
    }

    void AddPhone(Vec3 at) {
        const Vec3 over(0, 0.066f, 0.038f), aside(0.034f, 0, 0),
            out = glm::normalize(Vec3(0, 0.038f, -0.066f)) * 0.0045f;
        const Look shell = CityModel::Painted(0x2A2838);
        _model.Quad(at - aside - over + out, at + aside - over + out, at + aside + over + out, at - aside + over + out,
                    shell);
        _model.Quad(at - (aside + over) * 0.9f + out * 1.3f, at + (aside - over) * 0.9f + out * 1.3f,
                    at + (aside + over) * 0.9f + out * 1.3f, at - (aside - over) * 0.9f + out * 1.3f,
                    CityModel::Lit(Linear(0xBFE6FF) * 1.1f));
        _model.Quad(at + aside - over - out, at - aside - over - out, at - aside + over - out, at + aside + over - out,
                    shell);
    }

    void AddBag(Vec3 grip) {
        const float foot = 0.43f, top = 0.68f;
        Stack({grip.x, grip.z},
              {{{foot, 0.002f, 0.002f}, 0.4f},
               {{foot, 0.052f, 0.13f}, 0.6f},
               {{foot + 0.012f, 0.06f, 0.148f}, 0.85f},
               {{foot + 0.13f, 0.062f, 0.155f}, 1},
               {{top, 0.05f, 0.145f}, 1.08f},
               {{top, 0.04f, 0.135f}, 0.4f},
               {{top - 0.03f, 0.002f, 0.002f}, 0.2f}},
              12, In(Second));
        for (const float x : {-0.035f, 0.035f}) {
            std::vector<Ring> strap;
            for (int k = 0; k <= 6; ++k) {
                const float angle = Pi * float(k) / 6;
                strap.push_back({{grip.x + x * (1 - 0.8f * std::sin(angle)),
                                  top - 0.01f + (grip.y - top) * std::sin(angle), grip.z - std::cos(angle) * 0.07f},
                                 0.0065f,
                                 0.0065f});
            }
            _model.Limb(strap, 5, {1, 0, 0}, In(Second, 0.55f));
        }
    }

    void AddPack() {
        Stack({0, -0.2f},
              {{{0.98f, 0.002f, 0.002f}, 0.4f},
               {{0.98f, 0.1f, 0.06f}, 0.6f},
               {{1.0f, 0.13f, 0.08f}, 0.9f},
               {{1.14f, 0.135f, 0.088f}, 1},
               {{1.15f, 0.128f, 0.08f}, 0.6f},
               {{1.16f, 0.134f, 0.084f}, 1},
               {{1.34f, 0.12f, 0.07f}, 1.05f},
               {{1.4f, 0.08f, 0.045f}, 1.1f},
               {{1.42f, 0.002f, 0.002f}, 1.1f}},
              14, In(Second));
        for (const float side : {-1.0f, 1.0f}) {
            std::vector<Ring> strap;
            for (const float y : {1.06f, 1.14f, 1.22f, 1.3f, 1.36f})
                strap.push_back({Front(side * (0.095f + (1.36f - y) * 0.12f), y, 0.008f), 0.019f, 0.009f});
            strap.push_back({{side * 0.1f, 1.412f, 0.01f}, 0.019f, 0.009f});
            strap.push_back({{side * 0.098f, 1.37f, -0.13f}, 0.019f, 0.009f});
            _model.Limb(strap, 6, {1, 0, 0}, In(Second, 0.7f));
        }
    }

    // Eight ribs; its edge hangs between them.
    void AddUmbrella(Vec3 grip) {
        constexpr float Top = UmbrellaTop, Reach = 0.66f;
        const Look steel = CityModel::Painted(0x3A3848, 1.2f);
        const Vec3 up = glm::normalize(Vec3(0.16f, Top, 0.08f) - grip);
        const Vec3 top = grip + up * ((Top - grip.y) / up.y);
        const auto ring = [&](float along, float radius) { return Ring{grip + up * along, radius, radius}; };
        _model.Limb(std::array{ring(0.05f, 0.007f), ring(Top - grip.y, 0.007f)}, 6, {1, 0, 0}, steel);
        _model.Limb(std::array{ring(-0.1f, 0.004f), ring(-0.095f, 0.015f), ring(0.045f, 0.014f), ring(0.05f, 0.004f)},
                    8, {1, 0, 0}, CityModel::Painted(0x7A4A34, 1.2f));
        _model.Limb(std::array{ring(Top - grip.y - 0.01f, 0.012f), ring(Top - grip.y + 0.05f, 0.005f)}, 6, {1, 0, 0},
                    steel);
        constexpr int Sides = 16;
        constexpr std::array<Vec2, 5> Rows{{{1, -0.3f}, {0.86f, -0.205f}, {0.62f, -0.1f}, {0.32f, -0.026f}, {0, 0}}};
        std::vector<Corner> outside, inside;
        for (const auto& row : Rows)
            for (int side = 0; side < Sides; ++side) {
                const float angle = float(side) * 2 * Pi / Sides, pull = side % 2 ? 0.95f : 1,
                            lift = side % 2 ? 0.012f : 0;
                outside.push_back({top + Vec3(std::cos(angle) * row.x * Reach * pull, row.y + lift * row.x,
                                              std::sin(angle) * row.x * Reach * pull),
                                   Vec3(side % 2 ? 1.02f : 0.8f)});
            }
        for (std::size_t row = Rows.size(); row-- > 0;)
            for (std::size_t side = 0; side < Sides; ++side) {
                const auto& corner = outside[row * Sides + side];
                inside.push_back({corner.place - Vec3(0, 0.004f, 0), corner.shade * 0.8f});
            }
        _model.Sheet(outside, Sides, true, In(Second));
        _model.Sheet(inside, Sides, true, In(Second));
    }

    CityModel& _model;
    const Person& _person;
    std::vector<Girth> _body;
};

}  // namespace

void AddPerson(CityModel& model, Doing doing, std::uint32_t which) { Figure(model, Who(doing, which)).Add(); }

bool WearsHat(Doing doing, std::uint32_t which) {
    const Head head = Who(doing, which).head;
    return head == Head::WoollenHat || head == Head::Cap;
}

float HemOf(Doing doing, std::uint32_t which) {
    const Top top = Who(doing, which).top;
    return top == Top::LongCoat ? 0.61f : top == Top::Jacket ? 0.85f : 0.8f;
}

}  // namespace cook
