// The pedals on the right half of a touch screen. A finger keeps the pedal on which it began. One on the accelerator
// that slides over to the handbrake pulls that too, and one that slides onto the brake fires the nitro, once each time.
#pragma once
#include "cars/controls/GameplayPointers.h"
#include "engine/ui/Graphic.h"

class UIAccelDeccelInput final : public GameplayPointerReceiver {
public:
    Ref<Graphic> AccelGraphic, DeccelGraphic, HandbrakeGraphic;
    Colour ActiveColor, InactiveColor;
    FIELDS(UIAccelDeccelInput, AccelGraphic, DeccelGraphic, HandbrakeGraphic, ActiveColor, InactiveColor)

    bool Accelerate = false, BrakeDown = false, HandbrakeDown = false, NitroTriggered = false;
    bool AnyInput() const { return !_activePointers.empty(); }

    Rect PointerArea() const override { return RightHalf(); }
    void OnGameplayPointerStart(const std::shared_ptr<GameplayPointer>& pointer) override;
    void OnGameplayPointerEnd(const std::shared_ptr<GameplayPointer>& pointer) override;
    void Update() override { Recompute(); }

private:
    enum class InputType { Accelerate, Deccelerate, Handbrake };
    struct AccelDeccelPointer {
        std::shared_ptr<GameplayPointer> Pointer;
        InputType InitialInputType;
        bool NitroExitRequired = false;  // it has fired and must leave the brake first
    };
    InputType NearestPedal(Vec2 screenPosition) const;
    void Recompute();

    std::vector<AccelDeccelPointer> _activePointers;
};
