// The character of an engine that only the ear knows: the physics has no gears. Authored twice, for a car as it is
// bought and for one with every upgrade; the car's own lies between.
#pragma once
#include <vector>

#include "foundation/Percent.h"

struct GearConfig {
    float SpeedForMaxRpmMultiplier = 1;  // of the engine's top speed
    float RpmOutputValueMultiplier = 1;  // of what the loaded loop hears
    Percent RpmRangeShiftAt = Percent::OfTotal(92, 100);
    Percent RpmRangeShiftDownAt = Percent::OfTotal(45, 100);
    FIELDS(GearConfig, SpeedForMaxRpmMultiplier, RpmOutputValueMultiplier, RpmRangeShiftAt, RpmRangeShiftDownAt)

    static GearConfig Lerp(const GearConfig& a, const GearConfig& b, float t);
};

struct EngineSoundCharacter {
    float SpeedForMaxRpm = 240;       // km/h
    float EngineLoadChangeRate = 12;  // rates are per second
    float RpmChangeRate = 7;
    float RpmChangeRateShifting = 14;
    float RpmMultiplierWithNoDriftAngle = 0.95f;
    float RpmMultiplierWithGoodDriftAngle = 1.1f;
    float GoodDriftAngle = 35;  // degrees
    Percent RpmGainRateWhenJumping = Percent::OfTotal(120, 100);
    Percent RevLimiterActivateRpm = Percent::OfTotal(97, 100);
    float RevLimiterApplyRate = 6;
    float RevLimiterPitch = 1;
    Percent RevLimiterFlutterRange = Percent::OfTotal(7, 100);
    float RevLimiterFlutterRate = 1.4f;
    float PitchOffset = 0;
    float MinTimeOnGear = 0.45f;  // seconds
    float ShiftTime = 0.16f;
    float ShiftDownRpmMultiplier = 1.15f;
    float HighRpmToTargetRpmTimeOnShiftDown = 0.35f;
    FIELDS(EngineSoundCharacter, SpeedForMaxRpm, EngineLoadChangeRate, RpmChangeRate, RpmChangeRateShifting,
           RpmMultiplierWithNoDriftAngle, RpmMultiplierWithGoodDriftAngle, GoodDriftAngle, RpmGainRateWhenJumping,
           RevLimiterActivateRpm, RevLimiterApplyRate, RevLimiterPitch, RevLimiterFlutterRange, RevLimiterFlutterRate,
           PitchOffset, MinTimeOnGear, ShiftTime, ShiftDownRpmMultiplier, HighRpmToTargetRpmTimeOnShiftDown)

    static EngineSoundCharacter Lerp(const EngineSoundCharacter& a, const EngineSoundCharacter& b, float t);
};

struct EngineSoundConfigLerpResult : EngineSoundCharacter {
    GearConfig Gear;
};

struct EngineSoundConfig : EngineSoundCharacter {
    std::vector<GearConfig> GearConfigs;  // first gear first
    GearConfig DriftingGear;
    FIELDS_OF_DERIVED(EngineSoundConfig, EngineSoundCharacter, GearConfigs, DriftingGear)

    static int TopGear(const EngineSoundConfig& a, const EngineSoundConfig& b);
    static GearConfig LerpGear(const EngineSoundConfig& a, const EngineSoundConfig& b, float t, int gear);
    static EngineSoundConfigLerpResult Lerp(const EngineSoundConfig& a, const EngineSoundConfig& b, Percent t, int gear,
                                            bool drifting);
};
