// From where, and how far, something is looked at.
#pragma once
#include <array>

#include "engine/render/Camera.h"

struct View {
    Mat4 toCamera{1}, projection{1};
    Vec3 eye{0};
    std::array<Vec4, 6> planes{};  // what is inside lies on the positive side of all
    LayerMask layers = ~0u;
    std::array<float, 32> layerReach{};
    CameraKind kind = CameraKind::Game;
    float lodScale = 1;         // of the distances at which coarser shapes follow
    float reach = 0;            // 0: everything
    float pixel = 0;            // its size a metre away, in metres: nothing smaller is drawn
    bool isMirrored = false;    // only what wet roads and water show
    bool goesAnywhere = false;  // as its camera

    static View Of(const Camera& camera);
    // The same through a mirror that lies in the plane (a normal and a height along it).
    View Mirrored(const Vec4& plane) const;

    bool Sees(const Bounds& bounds) const;
    float DistanceTo(const Bounds& bounds) const;

private:
    void FindPlanes();
};
