#include "cooker/city/near/Heads.h"

#include <numbers>

namespace cook {
namespace {

using Look = CityModel::Look;
using Ring = CityModel::Ring;
using Corner = CityModel::Corner;

constexpr float Pi = std::numbers::pi_v<float>;

constexpr Girth Skull[] = {{-0.121f, 0.004f, 0.004f, 0.045f}, {-0.118f, 0.032f, 0.03f, 0.042f},
                           {-0.1f, 0.056f, 0.056f, 0.028f},   {-0.07f, 0.076f, 0.08f, 0.012f},
                           {-0.03f, 0.09f, 0.096f, 0.004f},   {0.015f, 0.098f, 0.105f, 0},
                           {0.055f, 0.097f, 0.105f, -0.003f}, {0.09f, 0.082f, 0.09f, -0.005f},
                           {0.113f, 0.056f, 0.062f, -0.006f}, {0.126f, 0.003f, 0.003f, -0.006f}};

class Shape {
public:
    Shape(CityModel& model, const HeadLook& look) : _model(model), _look(look) {}

    void Add() {
        constexpr int Sides = 16;
        std::vector<Corner> head;
        for (const auto& row : Skull)
            for (int side = 0; side < Sides; ++side)
                head.push_back(
                    {OnHead(float(side) * 2 * Pi / Sides, row.height, 0), Vec3(row.height < -0.09f ? 0.88f : 1)});
        _model.Sheet(head, Sides, true, In(Skin));
        AddFace();
        AddHair();
    }

private:
    // A place on it: angle from its right over the front, height from its middle.
    Vec3 OnHead(float angle, float up, float out) const {
        const Girth girth = GirthAt(Skull, up);
        return Turned({std::cos(angle) * (girth.wide + out), up, girth.ahead + std::sin(angle) * (girth.deep + out)});
    }
    Vec3 OnFace(float x, float up, float out) const {
        const Girth girth = GirthAt(Skull, up);
        return Turned(
            {x, up, girth.ahead + girth.deep * std::sqrt(std::max(1 - x * x / (girth.wide * girth.wide), 0.0f)) + out});
    }
    Vec3 Turned(Vec3 place) const {
        const float bow = _look.bowed, turn = _look.turned;
        place = {place.x, place.y * std::cos(bow) - place.z * std::sin(bow),
                 place.z * std::cos(bow) + place.y * std::sin(bow)};
        place = {place.x * std::cos(turn) + place.z * std::sin(turn), place.y,
                 place.z * std::cos(turn) - place.x * std::sin(turn)};
        return place + Vec3(0, 1.616f - bow * 0.03f, 0.012f + bow * 0.05f);
    }

    // An oval on the face, half as wide and high; its upper edge may be cut off by a lid.
    void Oval(float x, float up, float wide, float high, float lid, float out, const Look& look) {
        std::vector<Corner> corners;
        for (const float over : {-1.0f, 0.0f, 1.0f})
            for (const float aside : {1.0f, 0.72f, 0.0f, -0.72f, -1.0f}) {
                const float bow = std::abs(aside) == 1 ? 0.15f : aside == 0 ? 1 : 0.74f;
                corners.push_back({OnFace(x + aside * wide, up + std::min(over * high * bow, lid), out)});
            }
        _model.Sheet(corners, 5, false, look);
    }
    void Stroke(std::initializer_list<Vec2> line, float thick, float out, const Look& look) {
        std::vector<Corner> corners;
        for (const float over : {-0.5f, 0.5f})
            for (const auto& point : line) corners.push_back({OnFace(point.x, point.y + over * thick, out)});
        _model.Sheet(corners, int(line.size()), false, look);
    }

    void AddFace() {
        const Look dark = CityModel::Painted(0x241A24, 0.9f), lips = CityModel::Given(Skin, {0.62f, 0.32f, 0.34f});
        for (const float side : {-1.0f, 1.0f}) {
            const float x = side * 0.037f, lid = _look.bowed > 0.2f ? 0.002f : 0.0085f;
            Oval(x, 0, 0.0165f, 0.0125f, lid, 0.0028f, CityModel::Painted(0xF4ECE8, 0.95f));
            Oval(x - side * 0.001f, -0.0005f, 0.0095f, 0.0125f, lid, 0.0042f, dark);
            const auto from = [&](float out, float up) { return Vec2(x + side * out, up); };
            // Lashes and brows run from their right to their left.
            const Vec2 lash[] = {from(0.019f, lid * 0.5f), from(0.01f, lid + 0.0015f), from(-0.008f, lid + 0.0015f),
                                 from(-0.017f, lid * 0.4f)};
            const Vec2 brow[] = {from(0.024f, 0.0265f), from(0.008f, 0.0325f), from(-0.016f, 0.029f)};
            if (side > 0)
                Stroke({lash[0], lash[1], lash[2], lash[3]}, 0.0035f, 0.005f, dark),
                    Stroke({brow[0], brow[1], brow[2]}, 0.0065f, 0.005f, In(Hair, 0.8f));
            else
                Stroke({lash[3], lash[2], lash[1], lash[0]}, 0.0035f, 0.005f, dark),
                    Stroke({brow[2], brow[1], brow[0]}, 0.0065f, 0.005f, In(Hair, 0.8f));
            // An ear.
            std::vector<Ring> ear;
            for (const auto& [up, out, wide, deep] : {std::array{-0.034f, 0.001f, 0.004f, 0.006f},
                                                      {-0.02f, 0.004f, 0.009f, 0.013f},
                                                      {0.008f, 0.006f, 0.011f, 0.02f},
                                                      {0.024f, 0.003f, 0.004f, 0.008f}})
                ear.push_back({OnHead(side > 0 ? -0.12f : Pi + 0.12f, up, out), wide, deep});
            _model.Limb(ear, 7, {1, 0, 0}, In(Skin, 0.95f), Up);
            if (_look.hasGlasses) {
                const Look frame = CityModel::Painted(0x2A2028);
                for (const float up : {0.0165f, -0.0195f})
                    Stroke({{x + 0.023f, up}, {x, up}, {x - 0.023f, up}}, 0.004f, 0.011f, frame);
                for (const float end : {-0.0225f, 0.0225f})
                    Stroke({{x + end + 0.002f, -0.0015f}, {x + end - 0.002f, -0.0015f}}, 0.034f, 0.011f, frame);
                Stroke({{0.015f, 0.006f}, {0, 0.008f}, {-0.015f, 0.006f}}, 0.004f, 0.012f, frame);
            }
        }
        // A nose, and a mouth that smiles a little.
        std::vector<Corner> nose;
        for (const auto& [up, half, out] : {std::array{-0.037f, 0.012f, 0.0f},
                                            {-0.032f, 0.0155f, 0.016f},
                                            {-0.024f, 0.013f, 0.022f},
                                            {-0.008f, 0.0085f, 0.013f},
                                            {0.012f, 0.007f, 0.004f}})
            for (const float side : {1.0f, 0.0f, -1.0f})
                nose.push_back({OnFace(side * half, up, side == 0 ? out : -0.001f), Vec3(side == 0 ? 1.05f : 0.9f)});
        _model.Sheet(nose, 3, false, In(Skin));
        if (_look.hasBeard) {
            std::vector<Corner> beard;
            for (const auto& [up, reach, out] : {std::array{-0.119f, 0.9f, 0.006f},
                                                 {-0.1f, 1.0f, 0.011f},
                                                 {-0.085f, 1.05f, 0.01f},
                                                 {-0.052f, 1.1f, 0.006f},
                                                 {-0.046f, 1.1f, 0.001f}})
                for (int k = 0; k <= 8; ++k) {
                    const float angle = Pi / 2 + (float(k) / 4 - 1) * 1.5f * reach, cheek = std::abs(float(k) / 4 - 1);
                    beard.push_back({OnHead(angle, up < -0.06f ? up : up + cheek * cheek * 0.045f, out)});
                }
            _model.Sheet(beard, 9, false, In(Hair, 0.9f));
        }
        Stroke({{0.024f, -0.0615f}, {0.012f, -0.066f}, {0, -0.067f}, {-0.012f, -0.066f}, {-0.024f, -0.0615f}}, 0.0065f,
               _look.hasBeard ? 0.0125f : 0.003f, lips);
    }

    // A shell over the head: it ends at the forehead, at the ears and in the neck.
    void AddHair() {
        struct Cut {
            float front, side, back, thick;
            Clothes colour;
        };
        const auto cut = [&]() -> Cut {
            switch (_look.head) {
                case Head::ShortHair:
                    return {0.068f, 0.004f, -0.06f, 0.012f, Hair};
                case Head::LongHair:
                    return {0.07f, -0.17f, -0.22f, 0.016f, Hair};
                case Head::Bob:
                    return {0.052f, -0.09f, -0.1f, 0.019f, Hair};
                case Head::Bun:
                    return {0.074f, 0.012f, -0.055f, 0.009f, Hair};
                case Head::WoollenHat:
                    return {0.05f, 0.008f, -0.02f, 0.017f, Second};
                case Head::Cap:
                    return {0.052f, 0.03f, 0.005f, 0.012f, Second};
            }
        };
        const auto [front, side, back, thick, colour] = cut();
        const bool isHat = colour == Second;
        Shell(front, side, back, thick, In(colour), isHat);
        if (isHat) Shell(0.06f, -0.01f, -0.06f, 0.007f, In(Hair), true);  // hair looks out below it
        if (_look.head == Head::Bun) Ball({0, 0.085f, -0.105f}, 0.047f, In(Hair, 1.05f));
        if (_look.head == Head::WoollenHat) {
            Ball({0, 0.16f, -0.008f}, 0.033f, CityModel::Painted(0xF2E6D4, 0.9f));
            std::vector<Corner> brim;  // turned up
            for (const auto& [rise, out, shade] : {std::array{0.0f, 0.012f, 0.6f},
                                                   {0.003f, 0.023f, 0.9f},
                                                   {0.034f, 0.023f, 1.0f},
                                                   {0.037f, 0.013f, 0.6f}})
                for (int k = 0; k < 18; ++k) {
                    const float angle = float(k) * 2 * Pi / 18;
                    brim.push_back({OnHead(angle, LowEdge(angle, front, side, back) + rise, out),
                                    Vec3(shade * (k % 2 ? 0.85f : 1.05f))});
                }
            _model.Sheet(brim, 18, true, In(Second));
        }
        if (_look.head == Head::Cap) {
            std::vector<Corner> brim;
            for (const auto& [out, drop, shade] :
                 {std::array{0.0f, 0.0f, 0.4f}, {0.07f, -0.022f, 0.45f}, {0.073f, -0.017f, 0.9f}, {0.0f, 0.01f, 0.85f}})
                for (int k = 0; k <= 8; ++k) {
                    const float share = float(k) / 4 - 1, angle = Pi / 2 + share * 0.95f;
                    brim.push_back({OnHead(angle, 0.055f, 0.008f) +
                                        (OnHead(angle, 0.055f, 1) - OnHead(angle, 0.055f, 0)) *
                                            (out * std::sqrt(1 - share * share * 0.98f)) +
                                        Up * (drop - share * share * 0.012f),
                                    Vec3(shade)});
                }
            _model.Sheet(brim, 9, false, In(Second));
        }
    }
    static float LowEdge(float angle, float front, float side, float back) {
        const float ahead = std::sin(angle);
        return ahead > 0 ? glm::mix(side, front, Smoothly(0.3f, 0.72f, ahead))
                         : glm::mix(side, back, Smoothly(0, 0.6f, -ahead));
    }
    void Shell(float front, float side, float back, float thick, const Look& look, bool isSmooth) {
        constexpr int Columns = 20, Rows = 7;
        const float top = 0.126f;
        std::vector<Corner> corners;
        for (int row = 0; row <= Rows; ++row)
            for (int column = 0; column < Columns; ++column) {
                const float angle = float(column) * 2 * Pi / Columns, low = LowEdge(angle, front, side, back);
                const float share = std::max(float(row - 1), 0.0f) / float(Rows - 1),
                            up = glm::mix(low, top, 1 - std::pow(1 - share, 1.7f));
                // Below the ears it hangs; the neck is narrower.
                const Girth girth = GirthAt(Skull, std::max(up, 0.01f));
                const float hang = up < 0 ? -up * 0.05f : 0;
                const float out = (row == 0 ? 0.001f : thick) + hang, lock = isSmooth ? 1 : column % 2 ? 0.94f : 1.04f;
                const float rise = share > 0.99f ? thick * 1.2f : thick * 0.9f * share;
                corners.push_back({Turned({std::cos(angle) * (girth.wide + out), up + rise,
                                           girth.ahead + std::sin(angle) * (girth.deep + out)}),
                                   Vec3((row == 0 ? 0.5f : 0.85f + 0.2f * share) * lock)});
            }
        _model.Sheet(corners, Columns, true, look);
    }
    void Ball(Vec3 middle, float radius, const Look& look) {
        std::vector<Ring> rings;
        for (int k = 0; k <= 6; ++k) {
            const float angle = Pi * float(k) / 6;
            rings.push_back({Turned(middle - Vec3(0, std::cos(angle) * radius, 0)),
                             std::max(std::sin(angle) * radius, 0.001f), std::max(std::sin(angle) * radius, 0.001f)});
        }
        _model.Limb(rings, 10, {1, 0, 0}, look, Up);
    }

    CityModel& _model;
    const HeadLook& _look;
};

}  // namespace

void AddHead(CityModel& model, const HeadLook& look) { Shape(model, look).Add(); }

}  // namespace cook
