// The player's own controls: keyboard, gamepad, the tilt of the device, and on-screen controls, which write to the same
// keys.
//
// Who stands still and holds the brake for 0.3 s drives backwards from then on, with the pedals swapped; braking to a
// stop swaps them back. Nitro fires when its key is let go.
#pragma once
#include "cars/input/DrivingControls.h"
#include "cars/input/ICarInputGenerator.h"
#include "engine/controls/Focus.h"
#include "engine/input/InputAction.h"

class GlobalInputSystemInputSource final : public ICarInputGenerator {
public:
    static constexpr float TimeToSwapToReverse = 0.3f;
    static constexpr float MaxSpeedToBeConsideredStationary = 4;  // km/h

    GlobalInputSystemInputSource();

    int Priority() const override { return 0; }
    void OnAttach() override;
    void OnDetach() override;
    CarInput GenerateFrameInput(const CarSimulator& carSimulator, const CarInput& currentFrameInput) override;

private:
    CarInput GetReversibleInput(bool isReverse) const;
    void OnMobileControlTypeChanged(DrivingControls::MobileControlTypes type);

    bool _reverse = false;
    float _stationaryBrakeTime = 0;
    bool _gyroEnabled = false;
    InputActionMap _inputActionMap{"Car Input"};
    InputAction& _forwards = _inputActionMap.Add("forwards");
    InputAction& _backwards = _inputActionMap.Add("backwards");
    InputAction& _steer = _inputActionMap.Add("steer");
    InputAction& _handbrake = _inputActionMap.Add("handbrake");
    InputAction& _triggerNitro = _inputActionMap.Add("nitro");
    Subscription _controlTypeChanges;
    std::optional<SteeringScope> _steering;  // the same keys move the interface's focus
};
