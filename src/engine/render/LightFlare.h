// The light that spreads around a lamp which moves: headlights, brake lights, flames. All of them are drawn at once.
#pragma once
#include "engine/scene/SceneObject.h"

class DrawList;
class Mesh;

class LightFlare final : public Component {
public:
    Colour Light;             // linear
    float Intensity = 1;      // may be above 1
    float Radius = 0.7f;      // metres
    bool IsDirected = true;   // bright only for those whom the object looks at
    bool IsFarLight = false;  // never smaller than two pixels
    FIELDS(LightFlare, Light, Intensity, Radius, IsDirected, IsFarLight)

    static void DrawAll(Vec3 eye);

    void OnEnable() override;
    void OnDisable() override;
};
