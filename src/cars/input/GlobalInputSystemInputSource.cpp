#include "cars/input/GlobalInputSystemInputSource.h"

#include "cars/simulation/CarSimulator.h"
#include "engine/core/Time.h"

GlobalInputSystemInputSource::GlobalInputSystemInputSource() {
    _forwards.AddBinding("<Keyboard>/w").AddBinding("<Keyboard>/upArrow").AddBinding("<Gamepad>/rightTrigger");
    _backwards.AddBinding("<Keyboard>/s").AddBinding("<Keyboard>/downArrow").AddBinding("<Gamepad>/leftTrigger");
    _steer.AddComposite("1DAxis")
        .With("Positive", "<Keyboard>/d")
        .With("Positive", "<Keyboard>/rightArrow")
        .With("Positive", "<Gamepad>/leftStick/right")
        .With("Negative", "<Keyboard>/a")
        .With("Negative", "<Keyboard>/leftArrow")
        .With("Negative", "<Gamepad>/leftStick/left");
    _handbrake.AddBinding("<Keyboard>/space").AddBinding("<Gamepad>/buttonWest").AddBinding("<Gamepad>/buttonEast");
    _triggerNitro.AddBinding("<Keyboard>/leftShift")
        .AddBinding("<Keyboard>/rightShift")
        .AddBinding("<Gamepad>/buttonSouth");
    _controlTypeChanges = DrivingControls::OnMobileControlTypeChanged.Subscribe(
        [this](DrivingControls::MobileControlTypes type) { OnMobileControlTypeChanged(type); });
    OnMobileControlTypeChanged(DrivingControls::MobileControlType());
}

void GlobalInputSystemInputSource::OnAttach() {
    _inputActionMap.Enable();
    _steering.emplace();
}
void GlobalInputSystemInputSource::OnDetach() {
    _inputActionMap.Disable();
    _steering.reset();
}

CarInput GlobalInputSystemInputSource::GenerateFrameInput(const CarSimulator& carSimulator,
                                                          const CarInput& currentFrameInput) {
    CarInput input = CarInput::Merge(currentFrameInput, GetReversibleInput(_reverse));
    const float speed = std::abs(carSimulator.Body().GetState().Dynamic.Speed);
    if (_steering) _steering->IsStill = speed < MaxSpeedToBeConsideredStationary;
    if (!input.IsBraking() || speed >= MaxSpeedToBeConsideredStationary) {
        _stationaryBrakeTime = 0;
        return input;
    }
    _stationaryBrakeTime += Time::DeltaTime();
    if (_reverse) {
        _stationaryBrakeTime = 0;
        _reverse = false;
        input.Brake = input.Reverse = {};
    } else if (_stationaryBrakeTime > TimeToSwapToReverse) {
        _stationaryBrakeTime = 0;
        _reverse = true;  // from the next frame on
    }
    return input;
}

CarInput GlobalInputSystemInputSource::GetReversibleInput(bool isReverse) const {
    const auto level = [](float value) { return SmoothInput::FromPercent(Percent::FromZeroToOne(value)); };
    const float steering = _steer.Value();
    CarInput input;
    input.Left = level(std::max(-steering, 0.0f));
    input.Right = level(std::max(steering, 0.0f));
    (isReverse ? input.Brake : input.Acceleration) = level(_forwards.Value());
    (isReverse ? input.Reverse : input.Brake) = level(_backwards.Value());
    input.Handbrake = _handbrake.IsPressed();
    input.TriggerNitro = _triggerNitro.WasReleased() && !Focus::TookKey();
    return input;
}

void GlobalInputSystemInputSource::OnMobileControlTypeChanged(DrivingControls::MobileControlTypes type) {
    const bool isGyro = type == DrivingControls::MobileControlTypes::Gyro;
    if (std::exchange(_gyroEnabled, isGyro) == isGyro) return;
    if (isGyro)
        _steer.AddComposite("GravityToRoll").With("gravity", "<GravitySensor>/gravity");
    else
        _steer.EraseComposite("GravityToRoll");
}
