// One trick that runs or has just ended.
#pragma once
#include "gamedata/tricks/TrickDefinition.h"

enum class TrickPhase : std::int32_t { Inactive, Ongoing, Completed, Cancelled };
ENUM_NAMES(TrickPhase, Inactive, Ongoing, Completed, Cancelled)

struct TrickState {
    std::int32_t Id = 0;  // of this one time
    Ref<::TrickDefinition> TrickDefinition;
    TrickPhase Phase = TrickPhase::Inactive;
    float Score = 0;
    float Quality = 0;  // 0 to 1

    friend bool operator==(const TrickState&, const TrickState&) = default;
    FIELDS(TrickState, Id, TrickDefinition, Phase, Score, Quality)
};
