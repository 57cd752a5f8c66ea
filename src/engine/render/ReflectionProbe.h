// A box in the scene with a picture of what lies around it. Shiny things within the box mirror that picture.
#pragma once
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"

class ReflectionProbe final : public Component {
public:
    Vec3 Centre{0};  // of the box, from the object
    Vec3 Size{10};
    bool UsesBoxProjection = false;
    float BlendDistance = 1;  // metres over which it fades in within its box
    Ref<Texture> Baked;       // a cube
    Ref<Texture> Custom;      // used in its place where there is one
    FIELDS(ReflectionProbe, Centre, Size, UsesBoxProjection, BlendDistance, Baked, Custom)

    Bounds WorldBounds() const;
    Texture* Picture() const { return Custom ? Custom.Get() : Baked.Get(); }
    // How shaders turn its colours into light: (factor, exponent, 0, 0).
    static Vec4 HdrDecodeValues() { return {1.67f, 2, 0, 0}; }
};
