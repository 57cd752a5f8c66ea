// Walls, floors and the view of the rooms.
#include "cooker/Parallel.h"
#include "cooker/city/Sky.h"
#include "cooker/city/paint/CityTextures.h"
#include "cooker/city/paint/Lettering.h"
#include "cooker/rooms/Room.h"

namespace cook {
namespace {

constexpr int Size = 1024;

// The town at dusk as the windows show it: three rows of houses, each deeper in the haze.
Canvas PaintTown(const LightPlan& dusk, const std::vector<TownPlan>& towns) {
    Canvas canvas(Size, Size);
    // One front for each layer of each town, so two towns give four. A house picks one of them
    // below, which takes at least one town.
    const std::vector<Canvas> fronts = [&] {
        std::vector<Canvas> all;
        for (const auto layer : {CityLayer::Homes, CityLayer::Halls})
            for (const auto& town : towns) all.push_back(PaintFacade(layer, town));
        return all;
    }();
    const Vec3 haze = AsSeen(0xF07A70);
    const float heading = glm::radians(dusk.SunHeading);
    canvas.Paint(canvas.All(), [&](int x, int y, Vec4) {
        // The sun's heading lies at 0.62 of the width, and the picture spans 1.3 radians. Height
        // is 0 at row 286 or so, as rows count upwards; below that the sky is asked for at the
        // horizon.
        const float around = heading + (float(x) / Size - 0.62f) * 1.3f, height = (float(y) / Size - 0.28f) * 0.62f;
        const float across = std::sqrt(std::max(1 - height * height, 0.0f));
        const Vec3 sky =
            SkyColour(dusk, {std::sin(around) * across, std::max(height, 0.0f), std::cos(around) * across});
        return Vec4(Vec3(std::pow(sky.r, 2.2f), std::pow(sky.g, 2.2f), std::pow(sky.b, 2.2f)) * 0.62f, 1);
    });
    // One stream of throws serves all three rows, so a throw added or left out changes each house
    // after it.
    Dice dice(8);
    for (int row = 0; row < 3; ++row) {
        // The farthest row comes first and the nearer ones are painted over it.
        const float scale = row == 0 ? 0.22f : row == 1 ? 0.42f : 0.8f;
        for (int x = -20; x < Size;) {
            const int width = int(dice.Between(90, 180) * scale) + 14;  // it is shown wide
            // Houses are filled from row 0 and not from their base, so no sky shows below a far
            // row. The base only says where the front's picture starts.
            const int base = row == 0   ? 330
                             : row == 1 ? 220
                                        : 0,
                      top = base + int(dice.Between(190, 560) * scale) + (row == 2 ? 130 : 40);
            const auto& front = fronts[std::size_t(dice.Below(int(fronts.size())))];
            const int shiftX = dice.Below(16) * 64, shiftY = dice.Below(16) * 64;
            const float near = row == 0 ? 0.3f : row == 1 ? 0.62f : 0.92f;
            // The width has to be added here too, or the loop would stay on this spot for another
            // throw.
            if (row == 2 && dice.Falls(0.3f)) {  // the near row leaves gaps
                x += width;
                continue;
            }
            canvas.Paint({x, 0, x + width, top}, [&](int px, int py, Vec4 behind) {
                // The smaller the scale, the more of the front goes into a pixel: 1.4 / 0.22 is
                // about 6 texels in the far row, 1.75 in the near one. The mask wraps at 1024,
                // also for the negative values below the base.
                const int u = (int(float(px - x) / scale * 1.4f) + shiftX) & 1023;
                const int v = (int(float(py - base) / scale * 0.5f) + shiftY) & 1023;
                const Vec4 texel = front.At(u, v);
                // The front's alpha says what shines: at 1 it keeps 0.85 of its colour, at 0 it
                // sinks into a dark violet.
                const Vec3 colour = glm::mix(Vec3(texel) * Vec3(0.16f, 0.12f, 0.26f), Vec3(texel) * 0.85f, texel.a);
                (void)behind;
                // Squaring the haze roughly makes it linear, as the power of 2.2 does for the sky.
                // The far row is 0.7 haze, the near one 0.08.
                return Vec4(glm::mix(Vec3(haze.r * haze.r, haze.g * haze.g, haze.b * haze.b) * 0.3f, colour, near), 1);
            });
            if (row == 1 && dice.Falls(0.35f)) {
                const Canvas::Area sign{x + width / 4, top, x + width * 3 / 4, top + width / 5};
                canvas.Fill(sign, Neon(dice.Below(8)) * 0.8f, 1);
            }
            x += width;
        }
    }
    return canvas;
}

// A boat at anchor and its mirror picture. Places are shares of its size about the middle of its waterline.
float BoatAt(Vec2 at, bool hasSail) {
    // The bow leans forward: 1.35 at the waterline, about 1.73 at the deck, 0.42 up. Hull, cabin
    // and mast cover fully, the sail by 0.55, so that the sky shines through it. Below the
    // waterline the answer is 0, hence the caller flips places there before asking.
    const float hull = 1.35f + at.y * 0.9f;
    if (at.y >= 0 && at.y < 0.42f && at.x > -1.3f && at.x < hull) return 1;
    if (at.y >= 0.42f && at.y < 0.85f && at.x > -0.9f && at.x < 0.05f) return 1;
    if (at.y >= 0.42f && at.y < 2.9f && std::abs(at.x - 0.3f) < 0.035f) return 1;
    if (hasSail && at.y > 0.62f && at.y < 2.7f && at.x > 0.4f && at.x < 0.4f + (2.7f - at.y) * 0.42f) return 0.55f;
    return 0;
}

// Open water under the sun, with boats at anchor and the port on the far side. It is shown three times as wide as high.
Canvas PaintHarbour(const LightPlan& dusk) {
    Canvas canvas(Size, Size);
    const float heading = glm::radians(dusk.SunHeading);
    constexpr int Horizon = 330;
    constexpr float Wide = 3, Glow = 0.25f;
    const auto skyAt = [&](float x, float y) {
        // Rows below the horizon give the colour at the horizon, which lets the water ask for any
        // row that its waves lead to.
        const float around = heading + (x / Size - 0.42f) * 1.2f, height = std::max(y - Horizon, 0.0f) / Size * 0.6f;
        const float across = std::sqrt(std::max(1 - height * height, 0.0f));
        return glm::pow(SkyColour(dusk, {std::sin(around) * across, height, std::cos(around) * across}), Vec3{2.2f}) *
               0.27f;
    };
    canvas.Paint(canvas.All(), [&](int x, int y, Vec4) {
        if (y >= Horizon) return Vec4(skyAt(float(x), float(y)), Glow);
        // The sky again, broken by waves that grow towards the eye.
        const float depth = float(Horizon - y) / Horizon;
        // Depth goes from 0 at the horizon to 1 at the lower edge. Multiplying x by Wide makes up
        // for the stretching when the picture is shown.
        const float wave = Noise(float(x) * Wide / (30 + depth * 90), float(y) / (2 + depth * 9), 512, 3) - 0.5f;
        // Row 230, 100 below the horizon, mirrors the sky 130 above it, give or take the wave. The
        // sideways shift vanishes at the horizon, where the water has to meet the sky.
        const Vec3 mirrored = skyAt(float(x) + wave * 90 * depth, Horizon + float(Horizon - y) * 1.3f + wave * 150);
        return Vec4(glm::mix(mirrored * 0.75f, Linear(0x14163A) * 0.7f, depth * 0.75f), Glow);
    });
    // Sheds, chimneys and cranes in the haze, the nearer ones darker, with a few lit windows.
    Dice dice(12);
    for (const float near : {0.45f, 0.8f})
        for (int x = 0; x < Size;) {
            const int width = 5 + dice.Below(16);
            // About one in eight is tall, 40 to 69 pixels. The others reach 33 in the far row and
            // 26 in the near one, so that sheds behind still show.
            const int height = dice.Falls(0.12f) ? 40 + dice.Below(30) : 7 + dice.Below(int(36 - near * 20));
            // Above 40 it is a chimney, 3 wide, but x still moves on by the full width and leaves
            // air beside it.
            const int right = x + (height > 40 ? 3 : width);
            const std::uint32_t seed = dice.Next() & 1023;
            canvas.Paint({x, Horizon, right, Horizon + height}, [&](int px, int py, Vec4 behind) {
                // A window can be only in every third column and fifth row. Chance comes from the
                // pixel and the shed's seed, not from the dice, so the number of pixels does not
                // change the throws that follow.
                if (height < 40 && py % 5 == 2 && px % 3 == 1 && ChanceAt(px + int(seed), py) < 0.13f * near)
                    return Vec4(Shining(0xFFB860) * 0.5f, 0.8f);
                return Vec4(glm::mix(Vec3(behind), Linear(0x3A2450) * 0.45f, near), Glow);
            });
            x += width + (dice.Falls(0.2f) ? dice.Below(14) : 0);
        }
    for (const int x : {300, 338, 660, 705}) {
        const Vec3 steel = Linear(0x4A2A52) * 0.4f;
        const auto stand = [&](int left, int bottom, int right, int top) {
            canvas.Fill({x + left, Horizon + bottom, x + right, Horizon + top}, steel, Glow);
        };
        // Two legs 84 high, the boom across their top, a brace half way up, and the mast above the
        // boom up to 112.
        stand(0, 0, 1, 84), stand(8, 0, 9, 84), stand(-13, 80, 22, 84), stand(0, 40, 9, 42), stand(4, 84, 5, 112);
        for (int k = 0; k < 26; ++k) {  // stays from the top of the mast
            // Goes from 0 to 16 while k goes from 0 to 25, so the stays end at row 86, just above
            // the boom and within its ends.
            const int away = k * 17 / 26;
            stand(4 - away, 111 - k, 5 - away, 112 - k), stand(4 + away, 111 - k, 5 + away, 112 - k);
        }
        canvas.Fill({x + 4, Horizon + 112, x + 6, Horizon + 116}, Shining(0xFF4030), 1);
    }
    for (int boat = 0; boat < 8; ++boat) {  // the nearest last
        // From row 316 down to 197. Size grows with the distance from the horizon, from about 15
        // to 39, so lower boats look nearer.
        const int y = Horizon - 14 - boat * 17;
        const float x = 190 + float(dice.Below(660)), size = 12 + float(Horizon - y) * 0.2f;
        const bool hasSail = dice.Falls(0.6f);
        // Two sizes to each side, enough for the bow at 1.73, but divided by Wide as the boat is
        // painted narrow and stretched later.
        const auto reach = int(size * 2 / Wide);
        canvas.Paint({int(x) - reach, y - int(size * 1.6f), int(x) + reach, y + int(size * 3)},
                     [&](int px, int py, Vec4 behind) {
                         Vec2 at = Vec2((float(px) + 0.5f - x) * Wide, float(py) + 0.5f - float(y)) / size;
                         // The cabin's lit window comes before the mirroring below, so it has no
                         // picture in the water.
                         if (at.y > 0.52f && at.y < 0.74f && at.x > -0.75f && at.x < -0.1f)
                             return Vec4(Shining(0xFFC070) * 0.7f, 0.9f);
                         float share = 1;
                         if (at.y < 0) {
                             // Waves pull the mirror picture apart the more, the deeper it lies.
                             // This needs the negative at.y, so it has to come before the flip,
                             // which also squeezes the picture to 1 / 1.7 of the boat's height.
                             at.x += (Noise(float(px) / 4, float(py) / 2.5f, 512, 2) - 0.5f) * 1.6f * -at.y;
                             at.y *= -1.7f, share = 0.6f;
                         }
                         share *= BoatAt(at, hasSail);
                         return Vec4(glm::mix(Vec3(behind), Linear(0x2A1A3A) * 0.35f, share * 0.92f), Glow);
                     });
    }
    return canvas;
}

// Alpha is 1 for Shine and 0 for all other surfaces here.
Canvas PaintWall(RoomLayer layer) {
    Canvas canvas(Size, Size);
    canvas.Paint(canvas.All(), [&](int x, int y, Vec4) {
        const float noise = Noise(float(x) / 64, float(y) / 64, 16, 5);
        switch (layer) {
            case RoomLayer::Shine:
                return Vec4(1);
            case RoomLayer::Timber: {
                // Boards one above the other, with their grain and nails.
                const int board = y / 64;
                // Stretched along the board, and shifted by 3 for each one, so that the grain does
                // not run on into the next.
                const float grain = Noise(float(x) / 200 + float(board) * 3, float(y) / 7, 147, 3);
                Vec3 colour = Linear(0xA87A50) * (0.55f + 0.75f * grain) * (0.8f + 0.4f * ChanceAt(board, 3));
                if (y % 64 < 3) colour *= 0.3f;
                // Joints lie 512 apart and move by 170 from board to board: at 0 in the first, at
                // 342 in the second. The nails sit 12 pixels to either side of them.
                if ((x + board * 170) % 512 < 3) colour *= 0.4f;
                const int nail = (x + board * 170) % 512;
                if ((nail == 12 || nail == 500) && (y % 64 == 14 || y % 64 == 50)) colour *= 0.25f;
                return Vec4(colour, 0);
            }
            case RoomLayer::Tiles: {
                const int column = x / 32, row = y / 32;
                // Rows 5, 13, 21 and 29 of the 32 are coloured bands.
                const bool isBand = row % 8 == 5;
                Vec3 colour = isBand ? Linear((column & 1) ? 0x2E8C98 : 0xE8B04A) : Linear(0xDCE4E0);
                colour *= 0.82f + 0.25f * ChanceAt(column, row) + 0.1f * noise;
                if (x % 32 < 2 || y % 32 < 2) colour *= 0.42f;
                return Vec4(colour, 0);
            }
            case RoomLayer::Marble: {
                // Slabs from one block, each laid as the mirror picture of its neighbour.
                const int slab = x % (Size / 2);
                // Columns 511 and 512 both give 511, and columns 0 and 1023 both give 0, so the
                // veins meet at the middle seam and where the picture repeats.
                const float across = float(x < Size / 2 ? slab : Size / 2 - 1 - slab);
                const float cloud = Noise(across / 128, float(y) / 128, 8, 5);
                // A vein runs where the fraction of this is near 0.5. Over the full height y adds
                // exactly 2, which leaves the fraction as it was. The second factor below lets
                // veins fade out in places.
                const float way = across / 340 + float(y) / (Size / 2) + cloud * 0.5f;
                const float vein = Smoothly(0.03f, 0.004f, std::abs(way - std::floor(way) - 0.5f)) *
                                   Smoothly(0.3f, 0.5f, Noise(across / 256 + 2, float(y) / 256, 4, 2));
                Vec3 colour = glm::mix(Linear(0xDCD4D4), Linear(0xF2ECE6), Smoothly(0.2f, 0.8f, cloud));
                colour = glm::mix(colour, Linear(0x8C7658), 0.8f * vein) * (0.94f + 0.1f * noise);
                if (slab < 2 || y < 2) colour *= 0.6f;
                return Vec4(colour, 0);
            }
            case RoomLayer::Brick: {
                // Odd rows are shifted by half a brick. The remainder of 16 gives the half brick
                // at the right edge the same number, and so the same shade, as its other half at
                // the left.
                const int row = y / 20, shifted = x + (row & 1) * 32, brick = shifted / 64 % 16;
                Vec3 colour = Linear(0x6A5660) * (0.6f + 0.5f * ChanceAt(brick, row)) * (0.7f + 0.6f * noise);
                if (y % 20 < 2 || shifted % 64 < 2) colour *= 0.45f;
                const float damp = Smoothly(0.45f, 0.7f, Noise(float(x) / 90, float(y) / 200, 11, 3));
                return Vec4(glm::mix(colour, Linear(0x1E3A3E) * 0.6f, damp * 0.6f), 0);
            }
            // Plain comes here, a grey of about 0.5. Covering::Look and Site::Painted double their
            // colours to make up for it.
            default:
                return Vec4(Vec3(0.5f) * (0.8f + 0.4f * noise), 0);
        }
    });
    return canvas;
}

Canvas PaintSigns(const std::vector<SignPicture>& signs) {
    Canvas canvas(Size, Size);
    const IVec2 size(SignShare * float(Size));
    for (std::size_t number = 0; number < signs.size(); ++number) {
        const auto& [text, letters, frame] = signs[number];
        // Two signs side by side, four rows, each 512 x 256: number 3 starts at (512, 256), number
        // 7 ends at (1024, 1024). A ninth would lie outside, hence the limit in CookRooms.
        const IVec2 low(SignCorner(number) * float(Size)), high = low + size;
        const Canvas::Area area{low.x, low.y, high.x, high.y};
        const Vec3 neon = Shining(letters);
        // The dim panel has to be filled before the letters and the frame, or it would cover them.
        canvas.Fill(area, neon * 0.04f + 0.004f, 0.8f);
        WriteWithin(canvas, text, area, 96, {neon, 8, 40, 1});
        Draw(canvas, Frame(area, 18), {Shining(frame), 4.4f, 20, 1, area});
    }
    return canvas;
}

}  // namespace

std::vector<Canvas> PaintRoomLayers(const LightPlan& dusk, const std::vector<TownPlan>& towns,
                                    const std::vector<SignPicture>& signs) {
    // All places exist before the work is shared out, and each task replaces only its own, so none
    // has to wait for another. The order is that of RoomLayer.
    std::vector<Canvas> layers(std::size_t(RoomLayer::Count), Canvas(1, 1));
    EachAtOnce(layers.size(), [&](std::size_t i) {
        switch (RoomLayer(i)) {
            case RoomLayer::Town:
                layers[i] = PaintTown(dusk, towns);
                break;
            case RoomLayer::Harbour:
                layers[i] = PaintHarbour(dusk);
                break;
            case RoomLayer::Signs:
                layers[i] = PaintSigns(signs);
                break;
            case RoomLayer::Details:
                layers[i] = PaintDetails(WallStyle::Brick);
                break;
            default:
                layers[i] = PaintWall(RoomLayer(i));
                break;
        }
    });
    return layers;
}

std::vector<Canvas> PaintFloorLayers() {
    std::vector<Canvas> layers;
    // In the order of FloorKind, so that a kind's value is also its layer's number.
    for (const auto kind : {FloorKind::Planks, FloorKind::Tiles, FloorKind::Marble, FloorKind::Water}) {
        Canvas canvas(512, 128);
        canvas.Paint(canvas.All(), [&](int px, int py, Vec4) {
            // Both run from 0 to 1 although the picture is four times as wide as high, so a pixel
            // covers four times as much along y as along x.
            const float x = (float(px) + 0.5f) / 512, y = (float(py) + 0.5f) / 128;
            const float noise = Noise(x * 16, y * 16, 16, 4);
            switch (kind) {
                case FloorKind::Planks: {  // 4 m x 4 m, boards along z
                    const int board = int(x * 16);
                    Vec3 colour = Linear(0x7A5C44) * (0.6f + 0.6f * Noise(x * 128, y * 3 + float(board) * 5, 128, 3)) *
                                  (0.75f + 0.5f * ChanceAt(board, 2));
                    if (std::fmod(x * 16, 1.0f) < 0.05f) colour *= 0.3f;
                    return Vec4(colour, 0.5f);
                }
                case FloorKind::Tiles: {
                    const int column = int(x * 8), row = int(y * 8);
                    Vec3 colour = Linear((column + row) & 1 ? 0x2A4A52 : 0xC8D0CC) * (0.8f + 0.3f * noise);
                    // A tile is 64 x 16 pixels. The first pixel's middle lies at 0.5 / 16 = 0.031
                    // along y, so a limit of 0.03 would miss it and lose the joint; 0.06 catches
                    // one row. Marble doubles its limit for the same reason.
                    if (std::fmod(x * 8, 1.0f) < 0.03f || std::fmod(y * 8, 1.0f) < 0.06f) colour *= 0.5f;
                    return Vec4(colour, 0.75f);
                }
                case FloorKind::Marble: {
                    const float vein = std::abs(std::fmod(x * 2 + y + Noise(x * 4, y * 4, 4, 5), 1.0f) - 0.5f);
                    Vec3 colour =
                        glm::mix(Linear(0x746E86), Linear(0x8E88A0), Smoothly(0, 0.05f, vein)) * (0.8f + 0.3f * noise);
                    if (std::fmod(x * 2, 1.0f) < 0.006f || std::fmod(y * 2, 1.0f) < 0.012f) colour *= 0.5f;
                    return Vec4(colour, 0.85f);
                }
                default:
                    return Vec4(Linear(0x0A1A26), 1);
            }
        });
        layers.push_back(std::move(canvas));
    }
    return layers;
}

}  // namespace cook
