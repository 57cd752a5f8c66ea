/*
 * Renders pictures on the processor, without a graphics device. Add turns meshes into posed
 * triangles, each with the index of its coat; Photograph projects them into a grid finer than the
 * picture and keeps the nearest triangle for each sample. Only then are samples coloured, by Shade
 * where a triangle was found and by Backdrop elsewhere, so hidden surfaces cost no shading.
 * Meshes, footprint, glow and sidewall must be set before Photograph, which changes none of them
 * and can be called for several shots.
 */
#include "cooker/cars/Studio.h"

#include <algorithm>
#include <cmath>

#include "cooker/cars/MeshPacking.h"
#include "engine/graphics/Texture.h"

namespace cook {
namespace {

constexpr int Fine = 4;  // samples along each side of a pixel
constexpr int Columns = Studio::Width * Fine, Rows = Studio::Height * Fine;
constexpr float Distance = 5;  // of the camera, in reaches

constexpr Vec3 KeyColour{1.75f, 1.65f, 1.5f}, Sky{0.26f, 0.31f, 0.45f}, Floor{0.05f, 0.06f, 0.1f};
constexpr Vec3 RimColour{0.55f, 0.8f, 1.5f};

float Step(float from, float to, float value) {
    const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

// What shines back from things: a large soft box overhead, a strip along the walls, a dark floor.
Vec3 Room(Vec3 direction, float roughness) {
    // Roughness widens the edges of box and strip and dims them, in place of blurring a real
    // reflection. At 0 the box fades in between heights 0.64 and 0.8; at 0.25 between about 0.42
    // and 1.03, with 0.85 of its strength.
    const float soft = 0.08f + roughness * 0.9f;
    const float box = Step(0.72f - soft, 0.72f + soft, direction.y) * (1 - 0.6f * roughness);
    const float strip = Step(0.16f + soft, 0, std::abs(direction.y - 0.2f)) * (1 - 0.7f * roughness);
    return glm::mix(Vec3{0.015f, 0.018f, 0.03f}, Vec3{0.1f, 0.12f, 0.19f}, Step(-soft, soft, direction.y)) +
           box * Vec3{1.5f, 1.5f, 1.55f} + strip * Vec3{0.34f, 0.4f, 0.6f};
}

// From linear light to what a screen shows, with a gentle shoulder.
Vec3 Develop(Vec3 light) {
    // Light of 1 becomes 0.66 here and 0.81 after the power; from about 1.84 on it is plain white.
    // The clamp also keeps the power away from negative light.
    const Vec3 toned = light * (1.0f + light * 0.16f) / (1.0f + light * 0.75f);
    return glm::pow(glm::clamp(toned, Vec3{0}, Vec3{1}), Vec3{1 / 1.95f});
}

struct Substance {
    float metalness = 0, smoothness = 0.4f;
    Vec3 glow{0};
};

// `colour` must already carry the coat, as lamps and neon glow in a share of it.
Substance SubstanceOf(CarSurface surface, const Coat& coat, Vec3 colour) {
    switch (surface) {
        case CarSurface::Paint:
            return {coat.metalness, coat.smoothness};
        case CarSurface::Glass:
            return {0, 0.95f};
        case CarSurface::Metal:
        case CarSurface::Exhaust:
            return {0.8f, 0.6f};
        case CarSurface::Chrome:
            return {1, 0.92f};
        case CarSurface::Rim:
        case CarSurface::Spoke:
            return {0.6f, 0.7f};
        case CarSurface::Headlight:
            return {0.2f, 0.9f, colour * 0.5f};
        case CarSurface::Taillight:
        case CarSurface::BrakeLight:
            return {0, 0.9f, colour * 0.3f};
        case CarSurface::Neon:
            return {0, 0.5f, colour * 1.4f};
        case CarSurface::Tyre:
            return {0, 0.25f};
        case CarSurface::Dark:
        case CarSurface::Gap:
            return {0, 0};
        default:
            return {0, 0.4f};
    }
}

}  // namespace

struct Studio::Sample {
    float nearness = 0;  // one through the depth; 0 where nothing is
    const Piece* piece = nullptr;
    Vec3 weights{0};
};

// An approximate power curve; alpha is dropped.
Vec3 LinearOf(const Colour& colour) { return glm::pow(colour.Rgb(), Vec3{2.2f}); }

void Studio::Add(const CarMesh& mesh, const Coat& coat, std::span<const float> light, const Pose& pose, Vec3 scale) {
    // One normal for each corner, in the order of faces and their corners. `light` follows the
    // same order, so `corner` must advance with every vertex, whether light was given or not.
    const auto normals = NormalsOf(mesh);
    _coats.push_back(coat);
    std::size_t corner = 0;
    for (const auto& face : mesh.faces) {
        Piece piece{.finish = face.finish, .coat = int(_coats.size()) - 1};
        for (auto& vertex : piece.corners) {
            const auto& from = face.corners[&vertex - piece.corners];
            // Normals are divided by the scale so that they stay upright on stretched faces; no
            // part of the scale may be 0. `metres` stays unscaled, so prints stretch along with
            // the mesh.
            vertex = {pose * (from.position * scale), pose.rotation * glm::normalize(normals[corner] / scale),
                      from.metres, from.light * (light.empty() ? 1.0f : light[corner])};
            ++corner;
        }
        // An odd number of mirrored axes turns the winding round, and Photograph would take the
        // front of such a face for its back. Swapping two corners restores it.
        if (scale.x * scale.y * scale.z < 0) std::swap(piece.corners[1], piece.corners[2]);
        _pieces.push_back(piece);
    }
}

Vec3 Studio::Shade(const Sample& sample, Vec3 eye, Vec3 key) const {
    const auto& [a, b, c] = sample.piece->corners;
    const auto mix = [&](auto part) {
        return part(a) * sample.weights.x + part(b) * sample.weights.y + part(c) * sample.weights.z;
    };
    const auto surface = sample.piece->finish.surface;
    const auto& coat = _coats[std::size_t(sample.piece->coat)];
    const Vec3 normal = glm::normalize(mix([](const Vertex& v) { return v.normal; }));
    const Vec3 toEye = glm::normalize(eye - mix([](const Vertex& v) { return v.position; }));
    const float light = mix([](const Vertex& v) { return v.light; });
    Vec3 colour = sample.piece->finish.colour;
    if (surface == CarSurface::Paint) colour *= coat.paint;
    if (surface == CarSurface::Glass) colour = Vec3{0.012f, 0.014f, 0.02f};
    if (surface == CarSurface::Rim) colour *= coat.rim;
    if (surface == CarSurface::Spoke) colour *= coat.spoke;
    if (surface == CarSurface::Calliper) colour *= coat.calliper;
    if (surface == CarSurface::Tyre && TyreSidewall) {
        // The print's alpha decides how much rubber it covers.
        const Colour print = TyreSidewall(mix([](const Vertex& v) { return v.metres; }));
        colour = glm::mix(colour, LinearOf(print), print.a);
    }
    if (surface == CarSurface::Trim || surface == CarSurface::Plain || surface == CarSurface::Tyre) colour += coat.trim;
    const auto substance = SubstanceOf(surface, coat, colour);

    // An interpolated normal can point away from the eye although its face doesn't; the clamp
    // keeps both powers of 1 - facing within 0 to 1.
    const float facing = std::max(glm::dot(normal, toEye), 0.0f), edge = std::pow(1 - facing, 5.0f);
    if (surface == CarSurface::Paint && coat.pearlescence > 0)
        colour = glm::mix(colour, Vec3{colour.z, colour.x, colour.y} * 0.8f + 0.1f,
                          coat.pearlescence * Step(0.85f, 0.2f, facing));
    const Vec3 back = glm::reflect(-toEye, normal);
    const float roughness = 1 - substance.smoothness;
    // Seen head on, what isn't metal mirrors 1 to 4 percent in white, while metal mirrors in its
    // own colour. Towards the edge the next line raises this to the smoothness, so rough things
    // get no bright rim from it.
    const Vec3 mirror = glm::mix(Vec3{0.01f + 0.03f * substance.smoothness}, colour, substance.metalness);
    const Vec3 shine = mirror + (glm::max(Vec3{substance.smoothness}, mirror) - mirror) * edge;
    const float spark =
        std::pow(std::max(glm::dot(back, key), 0.0f), 4 + 300 * substance.smoothness * substance.smoothness);

    // Metal has no diffuse part. The baked light dims the sky fully but the key only down to 35
    // percent, so hollows keep some shape.
    Vec3 seen = colour * (1 - substance.metalness) *
                (KeyColour * std::max(glm::dot(normal, key), 0.0f) * (0.35f + 0.65f * light) +
                 glm::mix(Floor, Sky, 0.5f + 0.5f * normal.y) * light);
    seen += shine * (Room(back, roughness) + spark * KeyColour * substance.smoothness) * light;
    // Lacquer and glass show the lamp itself.
    if (substance.smoothness > 0.5f) seen += 0.5f * spark * KeyColour * substance.smoothness * light;
    // The light behind stands opposite the camera: only edges catch it.
    seen += RimColour * std::pow(1 - facing, 3.0f) * std::max(normal.y * 0.7f + 0.3f, 0.0f) *
            (0.03f + 0.35f * substance.smoothness) * light;
    // Added last, so that neither baked light nor angle dims what glows.
    return seen + substance.glow;
}

// A plate of the interface, lit from above; `place` runs from the top left to 1, 1.
Vec3 Studio::Backdrop(Vec2 place, Vec3 eye, Vec3 direction) const {
    Vec3 plate = glm::mix(LinearOf(Colour::FromHex(0x1B2544)), LinearOf(Colour::FromHex(0x0B1020)), place.y);
    plate *= 1 + 1.1f * Step(0.62f, 0, glm::length((place - Vec2{0.5f, 0.42f}) * Vec2{1, 0.8f}));
    // Level and rising rays never meet the ground, and the division below needs a direction that
    // falls.
    if (direction.y >= 0) return plate;
    const Vec3 ground = eye - direction * (eye.y / direction.y);
    if (Footprint.x > 0) {
        // Signed distance to a rectangle with rounded corners, below 0 inside. For a footprint of
        // 1 by 2 the corners have a radius of 0.5, and the shade grows from 0.45 outside to 0.25
        // inside, where a tenth of the plate's light remains.
        const float round = std::min(Footprint.x, Footprint.y) * 0.5f;
        const Vec2 off = glm::abs(Vec2{ground.x, ground.z}) - Footprint + round;
        const float distance = glm::length(glm::max(off, Vec2{0})) + std::min(std::max(off.x, off.y), 0.0f) - round;
        plate *= 1 - 0.9f * Step(Footprint.x * 0.45f, -Footprint.x * 0.25f, distance);
    }
    // The glow comes after the shade, so it shows at full strength below the car.
    return Glow ? plate + Glow({ground.x, ground.z}) : plate;
}

Owned<Texture> Studio::Photograph(const Shot& shot) const {
    const float turn = glm::radians(shot.turn), raise = glm::radians(shot.raise);
    const Vec3 from{std::sin(turn) * std::cos(raise), std::sin(raise), std::cos(turn) * std::cos(raise)};
    const Vec3 eye = shot.target + from * (shot.reach * Distance), ahead = -from;
    // `raise` must stay short of 90 degrees, where Up and `ahead` line up and give no direction to
    // the right.
    const Vec3 right = glm::normalize(glm::cross(Up, ahead)), up = glm::cross(ahead, right);
    // Built from the camera's own axes, the key turns with the shot and lights each angle alike.
    const Vec3 key = glm::normalize(from * 0.55f + up * 0.85f - right * 0.5f);
    // Makes the lens fit `reach`: a point that far beside the target, five reaches away, lands 512
    // samples from the middle, at the picture's edge.
    constexpr float Zoom = Distance * Columns / 2;

    std::vector<Sample> samples(std::size_t(Columns) * Rows);
    for (const auto& piece : _pieces) {
        const Vec3 a = piece.corners[0].position, b = piece.corners[1].position, c = piece.corners[2].position;
        // Leaves out faces that show their back.
        if (glm::dot(glm::cross(b - a, c - a), eye - a) <= 0) continue;
        Vec2 on[3];
        float nearness[3];
        for (int i = 0; i < 3; ++i) {
            const Vec3 seen = piece.corners[i].position - eye;
            // Nothing is clipped in depth, so all pieces have to lie in front of the eye.
            nearness[i] = 1 / glm::dot(seen, ahead);
            on[i] =
                Vec2{glm::dot(seen, right), -glm::dot(seen, up)} * (nearness[i] * Zoom) + Vec2{Columns, Rows} * 0.5f;
        }
        const auto cross = [](Vec2 u, Vec2 v) { return u.x * v.y - u.y * v.x; };
        const float area = cross(on[1] - on[0], on[2] - on[0]);
        if (std::abs(area) < 1e-9f) continue;
        const Vec2 low = glm::min(on[0], glm::min(on[1], on[2])), high = glm::max(on[0], glm::max(on[1], on[2]));
        for (int y = std::max(int(low.y), 0); y <= std::min(int(high.y), Rows - 1); ++y) {
            for (int x = std::max(int(low.x), 0); x <= std::min(int(high.x), Columns - 1); ++x) {
                const Vec2 place = Vec2(x, y) + 0.5f;
                // Shares of the three corners, adding up to 1. Dividing by the signed area makes
                // them positive inside for either winding on the picture.
                const Vec3 share = Vec3{cross(on[1] - place, on[2] - place), cross(on[2] - place, on[0] - place),
                                        cross(on[0] - place, on[1] - place)} /
                                   area;
                if (std::min({share.x, share.y, share.z}) < 0) continue;
                // Shares are even on the picture but not on the surface, so nearness weighs them.
                // Half way between corners at depths 2 and 4 the weights are 2/3 and 1/3.
                const Vec3 weights = share * Vec3{nearness[0], nearness[1], nearness[2]};
                const float near = weights.x + weights.y + weights.z;
                auto& sample = samples[std::size_t(y * Columns + x)];
                // On equal nearness the piece added first stays.
                if (near > sample.nearness) sample = {near, &piece, weights / near};
            }
        }
    }

    auto picture = MakeOwned<Texture>(TextureShape{.width = Width, .height = Height, .hasMips = true});
    auto pixel = picture->Pixels().begin();
    for (int y = 0; y < Height; ++y) {
        for (int x = 0; x < Width; ++x) {
            Vec3 sum{0};
            for (int i = 0; i < Fine * Fine; ++i) {
                const int column = x * Fine + i % Fine, row = y * Fine + i / Fine;
                const auto& sample = samples[std::size_t(row * Columns + column)];
                if (sample.piece) {
                    // Samples are developed before they are averaged. Otherwise one very bright
                    // sample would outweigh its 15 neighbours and leave jagged highlights.
                    sum += Develop(Shade(sample, eye, key));
                    continue;
                }
                const Vec2 place = Vec2(column, row) + 0.5f, off = place - Vec2{Columns, Rows} * 0.5f;
                // Undoes the projection above, so ground and car share one perspective.
                sum += Develop(Backdrop(place / Vec2{Columns, Rows}, eye,
                                        glm::normalize(ahead * Zoom + right * off.x - up * off.y)));
            }
            // Develop ends at 1, so the mean fits a byte.
            for (int i = 0; i < 3; ++i) *pixel++ = std::uint8_t(std::lround(sum[i] / (Fine * Fine) * 255));
            *pixel++ = 255;
        }
    }
    return picture;
}

}  // namespace cook
