// The world of bodies and colliders: what can be asked of it, and its steps.
//
// A step runs at the frame's Physics point, after the components' fixed updates. Contacts and triggers are told right
// after it, so what a component learns from them counts in the next step. During fixed updates every object stands at
// its simulated pose; between them interpolated bodies show a pose between the last two steps.
#pragma once
#include <span>

#include "engine/scene/SceneObject.h"

struct RaycastCommand {
    Vec3 origin{0};
    Vec3 direction{0, 0, 1};  // of length 1
    float length = 0;
    LayerMask layers = 0;
    int maxHits = 1;  // more than one is not built
};

struct RaycastHit {
    std::uint32_t colliderId = 0;  // for Collider::Find; 0 where nothing was hit
    float distance = 0;
    Vec3 point{0};
    Vec3 normal{0};  // points against the ray

    explicit operator bool() const { return colliderId != 0; }
};

class Physics {
public:
    // The nearest collider on the way, triggers left out. May run on any thread while no step does.
    static RaycastHit Raycast(const RaycastCommand& command);
    static RaycastHit Raycast(Vec3 origin, Vec3 direction, float length, LayerMask layers) {
        return Raycast({origin, direction, length, layers});
    }
    // A ball moved along the way; the distance is the one that it travelled. Main thread only.
    static RaycastHit SphereCast(Vec3 origin, float radius, Vec3 direction, float length, LayerMask layers);

    // Objects moved by code are taken over at the start of a step. This does it at once.
    static void SyncPoses();

    // The frame calls these.
    static void BeginStep();  // objects stand at their simulated poses
    static void Step();
    static void Interpolate();
    static void Reset();
};
