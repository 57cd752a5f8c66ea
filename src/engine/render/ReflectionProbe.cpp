/*
 * Computes a probe's world box, which neither turns nor scales with its object.
 */
#include "engine/render/ReflectionProbe.h"

REGISTER_TYPE(ReflectionProbe);

Bounds ReflectionProbe::WorldBounds() const {
    const Vec3 centre = Owner().Position() + Centre;
    return {centre - Size * 0.5f, centre + Size * 0.5f};
}
