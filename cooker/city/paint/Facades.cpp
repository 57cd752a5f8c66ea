// Walls with windows, 16 by 16. Some are lit: flats one by one, offices in runs.
#include "cooker/city/paint/CityTextures.h"

namespace cook {
namespace {

constexpr int Cells = 16, Cell = 64;

struct FacadeLook {
    Canvas::Area window;  // within a cell
    bool isLitInRuns = false;
    bool isArched = false;
    int bars = 1;  // upright ones in a window
    bool hasShutters = false, hasBalconies = false, hasSills = true;
    Vec3 wall{}, trim{}, frame{};
};

FacadeLook ShapeOf(CityLayer layer, WallStyle style) {
    if (style == WallStyle::Brick) {
        if (layer == CityLayer::Homes) return {{17, 14, 47, 54}};
        if (layer == CityLayer::Works)
            return {.window = {2, 26, 62, 50}, .isLitInRuns = true, .bars = 4, .hasSills = false};
        return {.window = {12, 8, 52, 56}, .isArched = true, .bars = 2};
    }
    if (layer == CityLayer::Homes) return {.window = {21, 12, 43, 54}, .hasShutters = true};
    if (layer == CityLayer::Works) return {.window = {18, 5, 46, 56}, .hasBalconies = true};
    return {.window = {16, 4, 48, 60}, .isArched = true, .bars = 2};
}

const FacadePlan& PlanOf(CityLayer layer, const TownPlan& town) {
    return layer == CityLayer::Homes ? town.Homes : layer == CityLayer::Works ? town.Works : town.Halls;
}

Vec3 WallAt(CityLayer layer, WallStyle style, Vec3 colour, int x, int y) {
    colour *= 0.72f + 0.55f * Noise(float(x) / 64, float(y) / 64, 16, 5);
    if (style == WallStyle::Brick && layer != CityLayer::Works) {
        const int row = y / 5, brick = (x + (row & 1) * 6) / 12;
        return y % 5 == 0 || (x + (row & 1) * 6) % 12 == 0 ? colour * 0.72f
                                                           : colour * (0.88f + 0.24f * ChanceAt(brick, row));
    }
    if (style == WallStyle::Brick) {
        // Sheet metal: ribs, a seam at every floor, rust running down from it.
        const int rib = x % 8;
        colour *= rib < 2 ? 1.25f : rib > 5 ? 0.72f : 1.0f;
        if (y % 128 < 2) return colour * 0.5f;
        const float rust =
            Smoothly(0.55f, 0.8f, Noise(float(x) / 10, float(y) / 90, 100, 3)) * Smoothly(10, 128, float(y % 128));
        return glm::mix(colour, Linear(0x8A4E30), rust * 0.7f);
    }
    if (layer == CityLayer::Halls) {
        const int row = y / 16, block = (x + (row & 1) * 16) / 32;
        return y % 16 == 0 || (x + (row & 1) * 16) % 32 == 0 ? colour * 0.7f
                                                             : colour * (0.9f + 0.2f * ChanceAt(block, row));
    }
    // Plaster, darker where the rain runs.
    return colour * (1 - 0.16f * Smoothly(0.5f, 0.8f, Noise(float(x) / 12, float(y) / 120, 85, 3)));
}

// A window, and who lives behind it.
struct Window {
    Window(const FacadeLook& look, const std::vector<Colour>& lights, bool isLit, Dice& dice)
        : look(look),
          isLit(isLit),
          light(Shining(lights[std::size_t(dice.Below(int(lights.size())))])),
          brightness(dice.Between(0.45f, 1)),
          blind(dice.Falls(0.35f) ? dice.Between(0.3f, 0.8f) : 0),
          someone(dice.Below(6)) {}

    static constexpr int ArchBorder = 3;  // of stone

    // From its lower left corner.
    Vec4 At(int x, int y, Vec4 wall) const {
        if (!look.isArched) return PaneAt(x, y);
        // From the arch outwards: frame, stone, wall. Its edge runs through pixels.
        const float radius = float(look.window.right - look.window.left) / 2;
        const float over = float(y + look.window.bottom) + 0.5f - (float(look.window.top) - radius),
                    side = float(x) + 0.5f - radius;
        const float out = (over > 0 ? std::sqrt(over * over + side * side) : std::abs(side)) - radius;
        const auto upTo = [&](Vec4 inside, Vec4 outside, float edge) {
            return glm::mix(inside, outside, std::clamp(out - edge + 0.5f, 0.0f, 1.0f));
        };
        const Vec4 framed = upTo(PaneAt(std::max(x, 0), y), Vec4(look.frame, 0), -2.5f);
        return upTo(upTo(framed, Vec4(look.trim, 0), 0), wall, ArchBorder - 0.5f);
    }

    Vec4 PaneAt(int x, int y) const {
        const int width = look.window.right - look.window.left, height = look.window.top - look.window.bottom;
        const float u = float(x) / float(width), v = float(y) / float(height);
        const bool isFrame = x < 2 || y < 2 || x >= width - 2 || (!look.isArched && y >= height - 2) ||
                             x % (width / (look.bars + 1)) < 2 || std::abs(v - 0.55f) < 0.025f;
        if (isFrame) return Vec4(look.frame * 0.8f, 0);
        if (!isLit) return Vec4(glm::mix(Linear(0x1A2140), Linear(0x5A4A78), v) * 0.85f, 0.1f);
        float shade = brightness * (0.55f + 0.6f * v * v);
        if (v > 1 - blind) shade *= 0.55f;
        if (someone == 0 && u > 0.2f && u < 0.45f && v < 0.6f) shade *= 0.35f;
        if (someone == 1 && v < 0.25f) shade *= 0.4f;
        if (someone == 2 && u > 0.6f && v < 0.45f) shade *= 0.45f;
        return Vec4(light * shade, 0.95f);
    }

    const FacadeLook& look;
    bool isLit;
    Vec3 light;
    float brightness, blind;
    int someone;
};

class FacadePainter {
public:
    FacadePainter(CityLayer layer, const TownPlan& town)
        : _layer(layer),
          _style(town.Walls),
          _plan(PlanOf(layer, town)),
          _look(ShapeOf(layer, _style)),
          _dice(std::uint32_t(layer) * 31 + std::uint32_t(_style) * 7 + 5) {
        _look.wall = Linear(_plan.Wall), _look.trim = Linear(_plan.Trim), _look.frame = Linear(_plan.Frame);
    }

    Canvas Paint() {
        _canvas.Paint(_canvas.All(),
                      [&](int x, int y, Vec4) { return Vec4(WallAt(_layer, _style, _look.wall, x, y), 0); });
        for (int row = 0; row < Cells; ++row) PaintFloor(row);
        if (_style == WallStyle::Brick && _layer == CityLayer::Homes)  // drain pipes
            for (int x = 255; x < _canvas.width; x += 512)
                _canvas.Fill({x, 0, x + 4, _canvas.height}, Linear(0x3A3040));
        return std::move(_canvas);
    }

private:
    Canvas::Area Within(int left, int bottom, int right, int top) const {
        return {_x + left, _y + bottom, _x + right, _y + top};
    }

    void PaintFloor(int row) {
        bool isRunLit = false;
        const float lit = _look.isLitInRuns ? (_dice.Falls(0.45f) ? 0.8f : 0.12f) : _plan.Lit;
        for (int column = 0; column < Cells; ++column) {
            _x = column * Cell, _y = row * Cell;
            if (_look.isLitInRuns && (column % 3 == 0 || _dice.Falls(0.15f))) isRunLit = _dice.Falls(lit);
            const Window window(_look, _plan.Lights, _look.isLitInRuns ? isRunLit : _dice.Falls(lit), _dice);
            const auto [left, bottom, right, top] = _look.window;
            const int border = _look.isArched ? Window::ArchBorder : 0;
            _canvas.Paint(Within(left - border, bottom, right + border, top + border),
                          [&](int x, int y, Vec4 wall) { return window.At(x - _x - left, y - _y - bottom, wall); });
            if (_look.hasSills && !_look.hasBalconies) AddSill();
            if (_look.hasShutters) AddShutters(column);
            if (_look.hasBalconies) AddBalcony(column % 4 == 1 || column % 4 == 2);
        }
        // A ledge at every floor of the finer houses.
        if (_layer == CityLayer::Halls || _style == WallStyle::Plaster) {
            _canvas.Fill({0, _y, _canvas.width, _y + 2}, _look.trim * 1.1f);
            _canvas.Fill({0, _y + 2, _canvas.width, _y + 4}, _look.wall * 0.55f);
        }
    }

    void AddSill() {
        const auto [left, bottom, right, top] = _look.window;
        _canvas.Fill(Within(left - 4, bottom - 5, right + 4, bottom), _look.trim);
        _canvas.Fill(Within(left - 4, bottom - 8, right + 4, bottom - 5), _look.wall * 0.5f);
        if (!_look.isArched) _canvas.Fill(Within(left - 4, top, right + 4, top + 5), _look.trim);
    }

    void AddShutters(int column) {
        const auto [left, bottom, right, top] = _look.window;
        const Vec3 shutter = Linear(column % 5 < 3 ? 0x3E6E66 : 0x4A5E8A) * _dice.Between(0.8f, 1.1f);
        for (const int side : {left - 13, right + 2})
            _canvas.Paint(Within(side, bottom, side + 11, top),
                          [&](int, int y, Vec4) { return Vec4(shutter * (y % 4 == 0 ? 0.55f : 1.0f), 0); });
        if (_dice.Falls(0.3f))  // a box of flowers
            _canvas.Paint(Within(left - 2, bottom - 1, right + 2, bottom + 6), [&](int x, int y, Vec4) {
                const float chance = ChanceAt(x / 2, y / 2);
                return Vec4(chance < 0.35f ? Linear(0xE0566E) : Linear(0x3F7A4A) * (0.6f + chance), 0);
            });
    }

    void AddBalcony(bool isWide) {
        const int from = isWide ? 2 : _look.window.left - 5, to = isWide ? 62 : _look.window.right + 5;
        _canvas.Fill(Within(from, 2, to, 6), _look.trim);
        _canvas.Fill(Within(from, 21, to, 23), Linear(0x241E2A));
        for (int x = from; x < to; x += 5) _canvas.Fill(Within(x, 6, x + 1, 22), Linear(0x241E2A));
    }

    CityLayer _layer;
    WallStyle _style;
    const FacadePlan& _plan;
    FacadeLook _look;
    Dice _dice;
    Canvas _canvas{Cells * Cell, Cells* Cell};
    int _x = 0, _y = 0;  // of the cell that is being painted
};

}  // namespace

Canvas PaintFacade(CityLayer layer, const TownPlan& town) { return FacadePainter(layer, town).Paint(); }

}  // namespace cook
