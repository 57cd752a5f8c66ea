#include "cooker/city/paint/shops/People.h"

#include <cmath>

namespace cook {
namespace {

using namespace shades;

// A person of 1.75 m stands with the feet at 0.
class Figure {
public:
    Figure(Stage& stage, Vec2 foot, const Outfit& outfit)
        : _stage(stage), _foot(foot), _scale(outfit.height / 1.75f), _outfit(outfit) {}

    void Legs() const {
        for (const float side : {-1.0f, 1.0f}) {
            const Vec2 hip(side * 0.08f, 0.86f), knee(side * 0.095f, 0.47f), ankle(side * 0.11f, 0.07f);
            const Vec3 cover = _outfit.hasSkirt ? _outfit.skin * 0.8f : _outfit.legs * (side > 0 ? 1.0f : 0.85f);
            Limb(hip, knee, 0.09f, 0.062f, cover), Limb(knee, ankle, 0.062f, 0.045f, cover);
            Disc({side * 0.125f, 0.035f}, {0.07f, 0.038f}, Dark);
        }
        if (_outfit.hasSkirt) _stage.Turned(At({0, 0.46f}), 0.5f * _scale, 0.25f * _scale, "98877665", _outfit.legs);
    }
    void Thighs() const {  // of who sits
        Disc({0, 0.84f}, {0.2f, 0.1f}, _outfit.legs);
        for (const float side : {-1.0f, 1.0f}) {
            Limb({side * 0.11f, 0.8f}, {side * 0.14f, 0.5f}, 0.075f, 0.055f, _outfit.legs * 0.8f);
            Disc({side * 0.14f, 0.43f}, {0.06f, 0.045f}, Dark);
        }
    }
    void Body() const { _stage.Turned(At({0, 0.82f}), 0.7f * _scale, 0.2f * _scale, "787766778889852", _outfit.top); }

    // The elbow finds its place between shoulder and hand.
    void Arm(float side, Vec2 hand) const {
        constexpr float Part = 0.285f;
        const Vec2 shoulder(side * 0.165f, 1.375f), way = hand - shoulder;
        const float reach = std::min(glm::length(way), 2 * Part) / 2;
        const float aside = std::min(std::sqrt(Part * Part - reach * reach), 0.1f);  // the rest points at the street
        Vec2 out(way.y, -way.x);
        if (out.x * side < 0) out = -out;
        const Vec2 elbow = shoulder + way * 0.5f + out / std::max(glm::length(out), 0.01f) * aside;
        const Vec3 sleeve = _outfit.top * 0.82f;
        Disc(hand, {0.042f, 0.045f}, _outfit.skin);
        Limb(elbow, hand, 0.045f, 0.034f, sleeve), Limb(shoulder, elbow, 0.062f, 0.048f, sleeve);
    }

    void Head(bool isFromBehind) const {
        const auto& [height, top, legs, skin, hair, hasLongHair, hasSkirt] = _outfit;
        if (hasLongHair && !isFromBehind) Disc({0, 1.58f}, {0.115f, 0.16f}, hair);
        Limb({0, 1.42f}, {0, 1.56f}, 0.055f, 0.048f, skin * 0.88f);
        if (isFromBehind) {
            Disc({0, 1.64f}, {0.085f, 0.115f}, hair, 0.3f);
            if (hasLongHair) Limb({0, 1.62f}, {0, 1.42f}, 0.1f, 0.085f, hair);
            return;
        }
        Disc({0, 1.62f}, {0.078f, 0.108f}, skin, 0.2f);
        Disc({0, 1.705f}, {0.09f, 0.055f}, hair, 0), Disc({-0.07f, 1.66f}, {0.025f, 0.05f}, hair, 0);
        for (const float side : {-1.0f, 1.0f}) Disc({side * 0.032f, 1.625f}, {0.014f, 0.014f}, Dark, 0);
    }

private:
    Vec2 At(Vec2 place) const { return _foot + place * _scale; }
    void Disc(Vec2 middle, Vec2 radii, Vec3 cover, float round = 0.3f) const {
        _stage.Disc(At(middle), radii * _scale, cover, round);
    }
    void Limb(Vec2 from, Vec2 to, float halfFrom, float halfTo, Vec3 cover) const {
        _stage.Limb(At(from), At(to), halfFrom * _scale, halfTo * _scale, cover);
    }

    Stage& _stage;
    Vec2 _foot;
    float _scale;
    const Outfit& _outfit;
};

}  // namespace

Outfit OutfitOf(int number) {
    static const std::array<std::uint32_t, 2> looks[] = {
        {0xF0B490, 0x6A3C22}, {0xC88660, 0x241C28}, {0x8A5840, 0x1E1620}, {0xE8A47C, 0xB86A30}, {0xF4C0A0, 0xE0B468}};
    static const std::uint32_t tops[] = {0xB84838, 0x2E7A78, 0x4A5A98, 0xD89040, 0x7A4A80, 0xC8B090},
                               legs[] = {0x2E3450, 0x4A3A44, 0x5A4A3A};
    const auto pick = [&](const auto& colours, int salt) {
        return AsSeen(colours[HashOf(number, salt) % std::size(colours)]);
    };
    const auto [skin, hair] = looks[HashOf(number, 3) % std::size(looks)];
    const bool isWoman = HashOf(number, 5) % 2;
    return {isWoman ? 1.67f : 1.78f,
            AsSeen(tops[std::size_t(number) % std::size(tops)]),
            pick(legs, 2),
            AsSeen(skin),
            AsSeen(hair),
            isWoman,
            isWoman && HashOf(number, 6) % 2};
}

void PaintPerson(Stage& stage, Vec2 foot, const Outfit& outfit, Stance stance) {
    const bool isFromBehind = stance == Stance::Looks || stance == Stance::Sits;
    const Figure figure(stage, stance == Stance::Sits ? foot - Vec2(0, 0.8f * outfit.height / 1.75f) : foot, outfit);
    stance == Stance::Sits ? figure.Thighs() : figure.Legs();
    if (stance == Stance::Sits)
        for (const float side : {-1.0f, 1.0f}) figure.Arm(side, {side * 0.1f, 1.22f});
    figure.Body();
    figure.Head(isFromBehind);
    switch (stance) {
        case Stance::Stands:
            figure.Arm(-1, {-0.25f, 0.84f}), figure.Arm(1, {0.24f, 0.86f});
            break;
        case Stance::Serves:
            figure.Arm(-1, {-0.25f, 0.98f}), figure.Arm(1, {0.29f, 0.99f});
            break;
        case Stance::Offers:
            figure.Arm(-1, {-0.25f, 0.98f}), figure.Arm(1, {0.5f, 1.2f});
            break;
        case Stance::Looks:
            figure.Arm(-1, {-0.17f, 0.94f}), figure.Arm(1, {0.17f, 0.94f});
            break;
        case Stance::Sits:
            break;
    }
}

void PaintCook(Stage& stage, Vec2 foot, int number) {
    Outfit outfit = OutfitOf(number);
    outfit.top = White * 0.95f, outfit.height = 1.75f, outfit.hasLongHair = false;
    PaintPerson(stage, foot, outfit, Stance::Offers);
    const auto at = [&](float x, float y) { return foot + Vec2(x, y); };
    stage.Turned(at(0, 1.67f), 0.1f, 0.1f, "99", White), stage.Turned(at(0, 1.75f), 0.2f, 0.16f, "7999987", White);
    stage.Shape(std::array{at(-0.08f, 1.46f), at(0.08f, 1.46f), at(0, 1.36f)}, Red);
    for (int i = 0; i < 3; ++i) stage.Disc(at(0.05f, 1.1f + 0.1f * float(i)), {0.018f, 0.015f}, Dark, 0);
}

}  // namespace cook
