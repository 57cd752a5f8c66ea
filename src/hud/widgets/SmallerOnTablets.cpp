#include "hud/widgets/SmallerOnTablets.h"

#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"

REGISTER_TYPE(SmallerOnTablets);

void SmallerOnTablets::Awake() {
    static constexpr float Share = 0.85f, NarrowestPhone = 1.5f;
    const Vec2 screen = Devices::ScreenSize();
    if (screen.x >= screen.y * NarrowestPhone) return;
    auto& scaler = *Owner().GetComponent<CanvasScaler>();
    scaler.ReferenceResolution /= Share;
    scaler.Apply();
}
