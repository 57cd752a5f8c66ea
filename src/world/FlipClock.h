// A split-flap display of date and time. Each digit flips from the old one to the new.
#pragma once
#include <array>

#include "engine/render/Renderer.h"
#include "engine/tween/AnimationSequence.h"

class FlipClockNumber final : public Component {
public:
    std::array<Ref<Material>, 10> Numbers;  // the faces of 0 to 9
    // The first two materials of both show the old and the new digit while it flips.
    Ref<Renderer> Rotator, Still;
    Ref<AnimationSequence> FlipAnimation;
    FIELDS(FlipClockNumber, Numbers, Rotator, Still, FlipAnimation)

    void ShowNumber(int number, bool instant);
    int NumberToDisplay() const { return _currentNumber; }

    void Start() override { ShowNumber(0, true); }
    void LateUpdate() override;

private:
    void ShowOnStill(int first, int second);
    int _currentNumber = -1;
    bool _appliedPostAnim = true;
};

class FlipClock final : public Component {
public:
    Ref<FlipClockNumber> YearThousands, YearHundreds, YearTens, YearOnes;
    Ref<FlipClockNumber> MonthTens, MonthOnes, DayTenths, DayOnes;
    Ref<FlipClockNumber> HourTenths, HourOnes, MinuteTens, MinuteOnes, SecondTenths, SecondOnes;
    int HardcodedYear = 1998;  // here it is always this year
    FIELDS(FlipClock, YearThousands, YearHundreds, YearTens, YearOnes, MonthTens, MonthOnes, DayTenths, DayOnes,
           HourTenths, HourOnes, MinuteTens, MinuteOnes, SecondTenths, SecondOnes, HardcodedYear)

    void Update() override;
};
