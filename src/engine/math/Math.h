// Vectors, rotations and matrices. x is right, y up, z forward; angles are degrees.
#pragma once

// The generic code paths alone: every machine gets the same result.
#define GLM_FORCE_PURE
#define GLM_FORCE_LEFT_HANDED
#define GLM_FORCE_CTOR_INIT
#define GLM_ENABLE_EXPERIMENTAL
#include <cmath>
#include <cstdint>
#include <glm/glm.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/gtc/type_ptr.hpp>

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using IVec2 = glm::ivec2;
using Quat = glm::quat;
using Mat4 = glm::mat4;
using Mat3x2 = glm::mat3x2;  // a flat transform: two axes, then the origin

inline constexpr Vec3 Right{1, 0, 0};
inline constexpr Vec3 Up{0, 1, 0};
inline constexpr Vec3 Forward{0, 0, 1};
inline const Quat NoRotation{1, 0, 0, 0};

// Linear or sRGB components from 0 to 1, as the user of the colour says.
struct Colour {
    float r = 1, g = 1, b = 1, a = 1;

    static constexpr Colour FromHex(std::uint32_t rgb, float alpha = 1) {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
    }
    constexpr Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    Vec3 Rgb() const { return {r, g, b}; }
    Vec4 ToVec4() const { return {r, g, b, a}; }
    friend constexpr bool operator==(const Colour&, const Colour&) = default;
};

inline Colour Mix(const Colour& from, const Colour& to, float share) {
    return {from.r + (to.r - from.r) * share, from.g + (to.g - from.g) * share, from.b + (to.b - from.b) * share,
            from.a + (to.a - from.a) * share};
}

inline constexpr Colour operator*(const Colour& colour, const Colour& tint) {
    return {colour.r * tint.r, colour.g * tint.g, colour.b * tint.b, colour.a * tint.a};
}

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vec2 Min() const { return {x, y}; }
    Vec2 Max() const { return {x + width, y + height}; }
    Vec2 Size() const { return {width, height}; }
    Vec2 Centre() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vec2 point) const {
        return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
    }
    friend bool operator==(const Rect&, const Rect&) = default;
};

struct Bounds {
    Vec3 min{INFINITY}, max{-INFINITY};

    bool IsEmpty() const { return min.x > max.x; }
    Vec3 Centre() const { return (min + max) * 0.5f; }
    Vec3 Size() const { return IsEmpty() ? Vec3{0} : max - min; }
    void Add(Vec3 point) { min = glm::min(min, point), max = glm::max(max, point); }
    void Add(const Bounds& other) { min = glm::min(min, other.min), max = glm::max(max, other.max); }
    bool Touches(const Bounds& other) const {
        return glm::all(glm::lessThanEqual(min, other.max)) && glm::all(glm::lessThanEqual(other.min, max));
    }
    friend bool operator==(const Bounds&, const Bounds&) = default;
};

struct Ray {
    Vec3 origin{0};
    Vec3 direction{0, 0, 1};
};

// A place and a rotation. As a transform it turns, then moves.
struct Pose {
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};

    Vec3 operator*(Vec3 point) const { return position + rotation * point; }
    Pose operator*(const Pose& local) const { return {*this * local.position, rotation * local.rotation}; }
    Pose Inverse() const {
        const Quat back = glm::conjugate(rotation);
        return {back * -position, back};
    }
    friend bool operator==(const Pose&, const Pose&) = default;
};

// Degrees to a rotation: roll about z first, then pitch about x, then yaw about y.
Quat FromEuler(Vec3 degrees);
// The same angles back, each from 0 up to 360.
Vec3 ToEuler(Quat rotation);
// Turns Forward to the direction, with Up as near to up as it can be. A direction of no length gives no rotation.
Quat LookRotation(Vec3 forward, Vec3 up = Up);
Mat4 ToMatrix(const Pose& pose, Vec3 scale = Vec3{1});
// Degrees from one direction to another, positive where the turn about the axis is. 0 where one has no length.
float SignedAngle(Vec3 from, Vec3 to, Vec3 axis);
