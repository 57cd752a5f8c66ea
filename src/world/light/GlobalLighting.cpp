/*
 * Publishes the light's axes and the wetness of surfaces as global shader values, which hold for
 * all materials that read them.
 */
#include "world/light/GlobalLighting.h"

#include "engine/graphics/Graphics.h"

REGISTER_TYPE(LightDirection);
REGISTER_TYPE(WetSurfaceSettings);

// The axes are written only on enabling, so turning the object later has no effect until it is
// enabled again.
void LightDirection::OnEnable() {
    static const PropertyId Forwards = "LightDirectionForward", Upwards = "LightDirectionUp",
                            Aside = "LightDirectionRight";
    auto& globals = Graphics::Globals();
    globals.SetVector(Forwards, Vec4(Owner().ForwardAxis(), 0));
    globals.SetVector(Upwards, Vec4(Owner().UpAxis(), 0));
    globals.SetVector(Aside, Vec4(Owner().RightAxis(), 0));
}

// Written at every update, so a field changed during play reaches the shaders without further
// calls.
void WetSurfaceSettings::Update() {
    static const PropertyId Amount = "WetSurface_Amount", Smoothness = "WetSurface_Smoothness",
                            NormalAmount = "WetSurface_NormalAmount";
    auto& globals = Graphics::Globals();
    globals.SetFloat(Amount, WetSurfaceAmount);
    globals.SetFloat(Smoothness, WetSurfaceSmoothness);
    globals.SetFloat(NormalAmount, WetSurfaceNormalAmount);
}
