// The drive that finds out, once, whether this device needs low quality.
#pragma once
#include "foundation/Seconds.h"
#include "gamedata/activities/DistrictDefinition.h"

class BenchmarkData : public GameDatabaseElement {
public:
    Ref<DistrictDefinition> BenchmarkDistrict;
    Seconds BenchmarkDuration;
    std::int32_t LowQualityFrameRateThreshold = 45;  // below it quality is lowered

    bool Skip() const { return false; }
    FIELDS_OF_DERIVED(BenchmarkData, GameDatabaseElement, BenchmarkDistrict, BenchmarkDuration,
                      LowQualityFrameRateThreshold)
};
