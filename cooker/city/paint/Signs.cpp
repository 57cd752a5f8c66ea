// Neon signs and billboards with names of Port Duskerry.
#include "cooker/city/paint/CityTextures.h"
#include "cooker/city/paint/Lettering.h"

namespace cook {

Vec3 Neon(int index) {
    static const auto colours = [] {
        std::array<Vec3, 8> all;
        for (std::size_t i = 0; i < 8; ++i) all[i] = Shining(NeonHex[i]);
        return all;
    }();
    return colours[std::size_t(index) % 8];
}

int WideSignNeon(int sign) { return (sign * 3) % 8; }
int TallSignNeon(int sign) { return (sign * 5 + 2) % 8; }

Canvas PaintWideSigns(const TownPlan& town) {
    constexpr int Width = 512, Height = 256;
    Canvas canvas(Width * 2, Height * 4);
    for (int sign = 0; sign < 8; ++sign) {
        const int left = sign % 2 * Width, bottom = sign / 2 * Height;
        const Canvas::Area area{left, bottom, left + Width, bottom + Height};
        const Vec3 neon = Neon(WideSignNeon(sign)), other = Neon(WideSignNeon(sign) + 3);
        const bool isFilled = sign % 3 == 2;
        canvas.Fill(area, isFilled ? neon * 0.85f : neon * 0.05f + Vec3(0.006f, 0.005f, 0.012f), isFilled ? 1 : 0.8f);
        if (isFilled) {
            WriteWithin(canvas, town.WideSigns[std::size_t(sign)], area, 104, {Vec3(0.01f), 9, 0, 0});
            continue;
        }
        WriteWithin(canvas, town.WideSigns[std::size_t(sign)], area, 104, {neon, 8.5f, 40, 1});
        Draw(canvas, Frame(area, 18), {other, 4.4f, 20, 1, area});
    }
    return canvas;
}

Canvas PaintTallSigns(const TownPlan& town) {
    // They are four times as high as wide.
    constexpr int Width = 256, Height = 1024;
    Canvas canvas(Width / 2 * 8, Height / 2 * 2);
    for (int sign = 0; sign < 16; ++sign) {
        Canvas upright(Width, Height);
        const std::string_view name = town.TallSigns[std::size_t(sign)];
        const Vec3 neon = Neon(TallSignNeon(sign)), other = Neon(TallSignNeon(sign) + 3);
        const bool isFilled = (sign + sign / 8) % 2;
        upright.Fill(upright.All(), isFilled ? neon * 0.8f : neon * 0.05f + 0.008f, 0.9f);
        const float height = std::min(132.0f, 880 / (float(name.size()) * 1.3f));
        const float top = Height / 2 + float(name.size()) * height * 0.65f - height * 0.15f;
        Draw(upright, StackText(name, {Width / 2, top}, height),
             {isFilled ? Shining(0xFFF3E0) : neon, height * 0.07f + 2, isFilled ? 16.0f : 44.0f, 1});
        Draw(upright, Frame(upright.All(), 16), {isFilled ? Shining(0xFFE9C0) : other, 4.8f, 18, 1});
        const int left = sign % 8 * Width / 2, bottom = sign / 8 * Height / 2;
        canvas.Paint({left, bottom, left + Width / 2, bottom + Height / 2}, [&](int x, int y, Vec4) {
            const int u = (x - left) * 2, v = (y - bottom) * 2;
            return (upright.At(u, v) + upright.At(u + 1, v) + upright.At(u, v + 1) + upright.At(u + 1, v + 1)) * 0.25f;
        });
    }
    return canvas;
}

Canvas PaintBoards(const TownPlan& town) {
    constexpr int Width = 512, Height = 256;
    Canvas canvas(Width * 2, Height * 4);
    for (int k = 0; k < 8; ++k) {
        const auto& board = town.Boards[std::size_t(k)];
        const int left = k % 2 * Width, bottom = k / 2 * Height;
        const Canvas::Area area{left, bottom, left + Width, bottom + Height};
        const Vec3 from = Shining(board.From), to = Shining(board.To);
        canvas.Paint(area, [&](int px, int py, Vec4) {
            const float x = float(px - left), y = float(py - bottom);
            if (x < 6 || y < 6 || x >= Width - 6 || y >= Height - 6) return Vec4(0.02f, 0.02f, 0.03f, 0);
            Vec3 colour = glm::mix(from, to, y / Height);
            if (board.Picture == BoardPicture::Sunset) {
                const float distance = glm::length(Vec2(x - 380, y - 120));
                if (distance < 84 && !(std::fmod(y, 22.0f) < (120 - y) * 0.09f + 3))
                    colour = glm::mix(Shining(0xFFE08A), Shining(0xFF6A5A), std::clamp((150 - y) / 120, 0.0f, 1.0f));
                if (y < 52 + 22 * std::sin(x * 0.021f) + 12 * std::sin(x * 0.057f + 1)) colour = Shining(0x1A0F2E);
            } else if (board.Picture == BoardPicture::Stripes) {
                if (std::sin((x + y * 0.7f) * 0.09f) > 0.55f) colour = glm::mix(colour, Vec3(0.6f, 0.8f, 0.78f), 0.3f);
            } else if (board.Picture == BoardPicture::Disc) {
                const float distance = glm::length(Vec2(x - 455, y - 214));  // above the letters
                if (std::abs(distance - 29) < 4 || std::abs(distance - 18) < 2.5f) colour = Shining(0xFFE9F4);
                if (distance < 10) colour = Shining(0xFFD24A);
            } else {
                if (int((x + y) / 40) & 1) colour *= 0.8f;
                if (y < 46) colour = Shining(0x1B1420);
            }
            return Vec4(colour * 0.9f, 0.85f);
        });
        WriteWithin(canvas, board.Name, {left + 16, bottom + 96, left + Width - 16, bottom + 190}, 62,
                    {Vec3(1), 6, 0, 1}, 0.12f);
        WriteWithin(canvas, board.Line, {left + 16, bottom + 10, left + Width - 90, bottom + 44}, 21,
                    {Shining(0xFFF0D0), 2.3f, 0, 1});
    }
    return canvas;
}

}  // namespace cook
