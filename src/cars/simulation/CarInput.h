// One physics step's worth of driver input: five channels of sixteen levels and two switches. It travels packed in
// three bytes, because every recorded and streamed frame holds one.
#pragma once
#include "foundation/Nybble.h"
#include "foundation/Percent.h"

// One analogue channel: 0 released, 15 fully pressed.
class SmoothInput {
public:
    constexpr SmoothInput() = default;
    static SmoothInput FromPercent(Percent activation);
    static SmoothInput FromBool(bool isPressed) { return FromNybble(isPressed ? 15 : 0); }
    static constexpr SmoothInput FromNybble(Nybble value) {
        SmoothInput input;
        input._value = value;
        return input;
    }

    Percent Activation() const { return Percent::FromZeroToOne(float(int(_value)) / 15); }
    void SetActivation(Percent activation);  // rounds down to a level
    Nybble Value() const { return _value; }
    bool Activated() const { return _value > 0; }

    friend bool operator==(SmoothInput a, SmoothInput b) { return int(a._value) == int(b._value); }
    std::size_t GetHashCode() const { return _value.GetHashCode(); }
    FIELDS(SmoothInput, _value)

private:
    Nybble _value;
};

struct CarInput {
    SmoothInput Acceleration;
    SmoothInput Brake;
    SmoothInput Reverse;
    SmoothInput Left;
    SmoothInput Right;
    bool Handbrake = false;
    bool TriggerNitro = false;

    float Steering() const { return Right.Activation().Value0To1() - Left.Activation().Value0To1(); }  // -1 full left
    bool IsSteering() const { return Left.Activated() || Right.Activated(); }
    bool IsBraking() const { return Brake.Activated(); }
    bool IsAccelerating() const { return Acceleration.Activated(); }
    bool IsReversing() const { return Reverse.Activated(); }

    // The stronger of each channel, and every switch that one of them holds. A channel at level 13 comes out at 12:
    // recordings rely on this rounding.
    static CarInput Merge(const CarInput& inputA, const CarInput& inputB);

    friend bool operator==(const CarInput&, const CarInput&) = default;
    std::size_t GetHashCode() const;
    FIELDS(CarInput, Acceleration, Brake, Reverse, Left, Right, Handbrake, TriggerNitro)
};

// Least significant byte first: acceleration and brake; left and right; the switches (handbrake 1, nitro 2) and
// reverse. The first of each pair lies in the low four bits.
class CarInputPacker {
public:
    static int Pack(const CarInput& input);
    static CarInput Unpack(int packed);
};
