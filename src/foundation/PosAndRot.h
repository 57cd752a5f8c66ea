// Where something stands in the world and where it faces.
#pragma once
#include "engine/scene/SceneObject.h"

struct PosAndRot {
    Vec3 Position{0};
    Quat Rotation{1, 0, 0, 0};

    PosAndRot() = default;
    PosAndRot(Vec3 position, Quat rotation) : Position(position), Rotation(rotation) {}
    PosAndRot(const SceneObject& object) : PosAndRot(object.Position(), object.Rotation()) {}
    PosAndRot(const Pose& pose) : PosAndRot(pose.position, pose.rotation) {}
    operator Pose() const { return {Position, Rotation}; }

    // Stays between the two.
    static PosAndRot Lerp(const PosAndRot& a, const PosAndRot& b, float t);
    friend bool operator==(const PosAndRot&, const PosAndRot&) = default;

    FIELDS(PosAndRot, Position, Rotation)
};
