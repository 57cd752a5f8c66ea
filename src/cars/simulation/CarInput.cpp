/*
 * Holds a car's controls in coarse steps, so that inputs can be merged, hashed and packed into the
 * low 24 bits of an int. Pack and Unpack must agree on the place of each control.
 */
#include "cars/simulation/CarInput.h"

#include "foundation/MathUtility.h"

SmoothInput SmoothInput::FromPercent(Percent activation) {
    SmoothInput input;
    input.SetActivation(activation);
    return input;
}

void SmoothInput::SetActivation(Percent activation) {
    // The cast drops the fraction: a share of 0.5 gives 7.5 and is stored as 7, and below a
    // fifteenth nothing is left. NaN fails the comparison and becomes 0.
    const float share = activation.Value0To1();
    _value = share > 0 ? int(MathUtility::Clamp01(share) * 15) : 0;
}

// Left and right are merged apart, so opposite keys both stay pressed.
CarInput CarInput::Merge(const CarInput& inputA, const CarInput& inputB) {
    const auto stronger = [](SmoothInput a, SmoothInput b) {
        return SmoothInput::FromPercent(Percent::Max(a.Activation(), b.Activation()));
    };
    return {stronger(inputA.Acceleration, inputB.Acceleration),
            stronger(inputA.Brake, inputB.Brake),
            stronger(inputA.Reverse, inputB.Reverse),
            stronger(inputA.Left, inputB.Left),
            stronger(inputA.Right, inputB.Right),
            inputA.Handbrake || inputB.Handbrake,
            inputA.TriggerNitro || inputB.TriggerNitro};
}

std::size_t CarInput::GetHashCode() const {
    std::uint32_t hash = std::uint32_t(Acceleration.GetHashCode());
    // Unsigned arithmetic lets the product wrap around without undefined behaviour.
    for (const auto next : {Brake.GetHashCode(), Reverse.GetHashCode(), Left.GetHashCode(), Right.GetHashCode(),
                            std::size_t(Handbrake), std::size_t(TriggerNitro)})
        hash = hash * 397 ^ std::uint32_t(next);
    return hash;
}

int CarInputPacker::Pack(const CarInput& input) {
    // Handbrake is bit 0 and nitro bit 1, so both together make 3.
    const int switches = int(input.Handbrake) | int(input.TriggerNitro) << 1;
    return Nybble::PackIntoByte(input.Acceleration.Value(), input.Brake.Value()) |
           Nybble::PackIntoByte(input.Left.Value(), input.Right.Value()) << 8 |
           Nybble::PackIntoByte(switches, input.Reverse.Value()) << 16;
}

CarInput CarInputPacker::Unpack(int packed) {
    const auto [acceleration, brake] = Nybble::UnpackFromByte(std::uint8_t(packed));
    const auto [left, right] = Nybble::UnpackFromByte(std::uint8_t(packed >> 8));
    // Reverse shares the third byte with the switches, yet comes third in the result.
    const auto [switches, reverse] = Nybble::UnpackFromByte(std::uint8_t(packed >> 16));
    return {SmoothInput::FromNybble(acceleration),
            SmoothInput::FromNybble(brake),
            SmoothInput::FromNybble(reverse),
            SmoothInput::FromNybble(left),
            SmoothInput::FromNybble(right),
            (switches & 1) != 0,
            (switches & 2) != 0};
}
