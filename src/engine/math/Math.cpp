#include "engine/math/Math.h"

#include <algorithm>

Quat FromEuler(Vec3 degrees) {
    const Vec3 half = glm::radians(degrees) * 0.5f;
    const Quat pitch{std::cos(half.x), std::sin(half.x), 0, 0};
    const Quat yaw{std::cos(half.y), 0, std::sin(half.y), 0};
    const Quat roll{std::cos(half.z), 0, 0, std::sin(half.z)};
    return yaw * pitch * roll;
}

Vec3 ToEuler(Quat q) {
    const float sinPitch = std::clamp(2 * (q.w * q.x - q.y * q.z), -1.0f, 1.0f);
    Vec3 angles{std::asin(sinPitch), 0, 0};
    if (std::abs(sinPitch) > 0.99999f) {
        // Straight up or down: yaw and roll are one turn, given as yaw.
        angles.y = std::atan2(2 * (q.w * q.y - q.x * q.z), 1 - 2 * (q.y * q.y + q.z * q.z));
    } else {
        angles.y = std::atan2(2 * (q.w * q.y + q.x * q.z), 1 - 2 * (q.x * q.x + q.y * q.y));
        angles.z = std::atan2(2 * (q.w * q.z + q.x * q.y), 1 - 2 * (q.x * q.x + q.z * q.z));
    }
    angles = glm::degrees(angles);
    for (int axis = 0; axis < 3; ++axis) {
        if (angles[axis] < 0) angles[axis] += 360;
        if (angles[axis] >= 360) angles[axis] = 0;
    }
    return angles;
}

Quat LookRotation(Vec3 forward, Vec3 up) {
    const float length = glm::length(forward);
    if (!(length > 1e-6f)) return NoRotation;
    const Vec3 z = forward / length;
    Vec3 x = glm::cross(up, z);
    if (glm::dot(x, x) < 1e-10f) x = glm::cross(std::abs(z.y) > 0.9f ? Forward : Up, z);
    x = glm::normalize(x);
    return glm::normalize(glm::quat_cast(glm::mat3{x, glm::cross(z, x), z}));
}

Mat4 ToMatrix(const Pose& pose, Vec3 scale) {
    Mat4 matrix = glm::mat4_cast(pose.rotation);
    matrix[0] *= scale.x;
    matrix[1] *= scale.y;
    matrix[2] *= scale.z;
    matrix[3] = Vec4{pose.position, 1};
    return matrix;
}

float SignedAngle(Vec3 from, Vec3 to, Vec3 axis) {
    const Vec3 turn = glm::cross(from, to);
    const float angle = glm::degrees(std::atan2(glm::length(turn), glm::dot(from, to)));
    return glm::dot(axis, turn) >= 0 ? angle : -angle;
}
