#include "cooker/city/near/Stalls.h"

namespace cook {

using Look = CityModel::Look;

namespace {

// Its paints.
constexpr int Cloth = 1, FirstGoods = 2;

// A strip of the roof: it sags a little between its ridge and its edge, and hangs down there in a scallop.
void AddStripe(CityModel& model, float left, float right, const Look& look) {
    constexpr int Steps = 4;
    for (const float side : {-1.0f, 1.0f}) {
        const auto place = [&](float x, int step) {
            const float share = float(step) / Steps;
            return Vec3(x, 3.06f - 0.7f * share - 0.1f * std::sin(share * 3.1415927f), side * 1.62f * share);
        };
        for (int step = 0; step < Steps; ++step)
            model.QuadBothSides(place(left, step + 1), place(right, step + 1), place(right, step), place(left, step),
                                look);
        const auto edge = [&](float share, float drop) {
            return Vec3(glm::mix(left, right, share), 2.36f - drop, side * 1.62f);
        };
        Look hem = look;
        hem.tint *= 0.88f;
        model.QuadBothSides(edge(0, 0.17f), edge(1, 0.17f), edge(1, 0), edge(0, 0), hem);
        model.QuadBothSides(edge(0.22f, 0.27f), edge(0.78f, 0.27f), edge(1, 0.17f), edge(0, 0.17f), hem);
    }
}

// Round fruit, light above.
void AddFruit(CityModel& model, Vec3 middle, float radius, const Look& look) {
    const auto ring = [&](float height, float width) {
        return CityModel::Ring{middle + Up * (radius * height), radius * width, radius * width};
    };
    const CityModel::Ring rings[] = {ring(-0.5f, 0.85f), ring(0.1f, 1), ring(0.65f, 0.76f), ring(0.95f, 0.01f)};
    model.Limb(rings, 8, {1, 0, 0}, look, Up);
}

// Boxes lean towards whoever buys; a board names the price.
void AddBox(CityModel& model, float left, int goods, Dice& dice) {
    constexpr float Width = 1.1f, Front = 1.16f, Back = 0.26f, Low = 0.97f, High = 1.2f;
    const Look wood = CityModel::Of(Detail::Slats, Vec3(1.05f)), board = CityModel::Painted(0x2A2632);
    const auto shelf = [&](float x, float depth, float rise) {
        return Vec3(left + x, glm::mix(Low, High, depth) + rise, glm::mix(Front, Back, depth));
    };
    for (const float x : {0.0f, Width}) {
        const float inner = x > 0 ? x - 0.04f : 0.04f;
        const float low = std::min(x, inner), high = std::max(x, inner);
        model.QuadBothSides(shelf(x, 0, -0.05f), shelf(x, 1, -0.05f), shelf(x, 1, 0.14f), shelf(x, 0, 0.14f), wood);
        model.Quad(shelf(high, 0, 0.14f), shelf(low, 0, 0.14f), shelf(low, 1, 0.14f), shelf(high, 1, 0.14f), wood);
    }
    model.QuadBothSides(shelf(Width, 0, -0.07f), shelf(0, 0, -0.07f), shelf(0, 0, 0.14f), shelf(Width, 0, 0.14f), wood);
    model.QuadBothSides(shelf(0, 1, -0.25f), shelf(Width, 1, -0.25f), shelf(Width, 1, 0.16f), shelf(0, 1, 0.16f), wood);
    model.Quad(shelf(Width, 0, 0.02f), shelf(0, 0, 0.02f), shelf(0, 1, 0.02f), shelf(Width, 1, 0.02f),
               CityModel::Given(goods, Vec3(0.35f)));
    for (int row = 0; row < 3; ++row)
        for (int k = 0; k < 4 - row % 2; ++k) {
            const float x = 0.16f + 0.26f * (float(k) + 0.5f * float(row % 2)) + dice.Between(-0.015f, 0.015f);
            AddFruit(model, shelf(x, 0.17f + 0.32f * float(row), 0.13f + dice.Between(0, 0.03f)),
                     dice.Between(0.135f, 0.155f), CityModel::Given(goods, Vec3(dice.Between(0.72f, 1.05f))));
        }
    const float middle = left + Width / 2 + dice.Between(-0.15f, 0.15f);
    const Frame3 sign{{middle, 1.02f, Front + 0.05f}, {dice.Between(-0.08f, 0.08f), 1}};
    model.Box(sign, {-0.2f, 0, 0}, {0.2f, 0.26f, 0.02f}, board);
    for (const float line : {0.0f, 0.09f})
        model.Quad(sign.At(0.14f, 0.06f + line, 0.025f), sign.At(-0.14f + line, 0.06f + line, 0.025f),
                   sign.At(-0.14f + line, 0.1f + line, 0.025f), sign.At(0.14f, 0.1f + line, 0.025f),
                   CityModel::Painted(CreamCloth, 1.3f));
}

}  // namespace

void AddCloseStall(CityModel& model) {
    Dice dice(3);
    const Look wood = CityModel::Of(Detail::Slats, Vec3(0.8f)), post = CityModel::Painted(0x6A5048, 1.1f);
    model.Box({}, {-1.9f, 0, 0.2f}, {1.9f, 0.96f, 1.2f}, wood);
    for (int k = 0; k < 3; ++k) AddBox(model, -1.75f + 1.2f * float(k), FirstGoods + k, dice);
    // Three broad stripes, as from afar, with narrow ones in them.
    for (int k = 0; k < 9; ++k) {
        const float left = -2.2f + 4.38f / 9 * float(k), right = left + 4.38f / 9;
        const bool isCream = k / 3 == 1, isNarrow = k % 3 == 1;
        const Look look = isCream ? CityModel::Painted(CreamCloth, isNarrow ? 1.25f : 1.05f)
                                  : CityModel::Given(Cloth, Vec3(isNarrow ? 1.3f : 1.02f));
        AddStripe(model, left, right, look);
    }
    // A cloth over the counter's front, in folds.
    constexpr int Folds = 12;
    for (int k = 0; k < Folds; ++k) {
        const float left = -1.92f + 3.84f / Folds * float(k), right = left + 3.84f / Folds;
        const Look look = k % 2 ? CityModel::Painted(CreamCloth, 1.05f) : CityModel::Given(Cloth);
        model.Quad({right, 0.62f, 1.25f}, {left, 0.62f, 1.25f}, {left, 0.97f, 1.215f}, {right, 0.97f, 1.215f}, look);
        const float middle = (left + right) / 2;
        model.Triangle({right, 0.62f, 1.25f}, {middle, 0.52f, 1.26f}, {left, 0.62f, 1.25f}, look);
    }
    for (const float x : {-1.95f, 1.95f})
        for (const float z : {-1.3f, 1.3f}) {
            const CityModel::Ring rings[] = {{{x, 0, z}, 0.06f, 0.06f, Vec3(0.7f)}, {{x, 2.4f, z}, 0.05f, 0.05f}};
            model.Limb(rings, 6, {1, 0, 0}, post);
        }
    // Bulbs along the edge, and a lamp over the counter.
    const Look bulb = CityModel::Lit(Shining(0xFFC070) * 1.5f), dark = CityModel::Painted(0x2A2632);
    for (int k = 0; k < 9; ++k) {
        const float x = -1.9f + 3.8f / 8 * float(k);
        AddFruit(model, {x, 2.13f - 0.06f * std::sin(float(k % 4) * 0.7854f), 1.52f}, 0.045f, bulb);
    }
    model.Box({{0, 2.28f, 0.6f}, {0, 1}}, {-0.012f, 0, -0.012f}, {0.012f, 0.42f, 0.012f}, dark);
    model.Spire({{0, 2.2f, 0.6f}, {0, 1}}, 0, 0.2f, 0.24f, 10, dark);
    AddFruit(model, {0, 2.18f, 0.6f}, 0.09f, bulb);
}

}  // namespace cook
