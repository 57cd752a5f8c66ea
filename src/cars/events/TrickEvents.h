// What happens with a car's tricks.
#pragma once
#include "cars/events/CarEvent.h"
#include "gamedata/tricks/TrickDefinition.h"

class TrickOneShotEvent final : public CarEvent {
public:
    TrickOneShotEvent() = default;
    TrickOneShotEvent(std::int32_t id, Ref<::TrickDefinition> definition, float score, float quality)
        : Id(id), TrickDefinition(definition), Score(score), Quality(quality) {}
    std::int32_t Id = 0;
    Ref<::TrickDefinition> TrickDefinition;
    float Score = 0;
    float Quality = 0;
    FIELDS_OF_DERIVED(TrickOneShotEvent, CarEvent, Id, TrickDefinition, Score, Quality)
};

// The running trick was completed, or cancelled.
class TrickOngoingEndedEvent final : public CarEvent {
public:
    TrickOngoingEndedEvent() = default;
    TrickOngoingEndedEvent(bool success, float score, float quality)
        : Success(success), Score(score), Quality(quality) {}
    bool Success = false;
    float Score = 0;
    float Quality = 0;
    FIELDS_OF_DERIVED(TrickOngoingEndedEvent, CarEvent, Success, Score, Quality)
};

class TrickOngoingStartedEvent final : public CarEvent {
public:
    TrickOngoingStartedEvent() = default;
    TrickOngoingStartedEvent(std::int32_t id, Ref<::TrickDefinition> definition)
        : Id(id), TrickDefinition(definition) {}
    std::int32_t Id = 0;
    Ref<::TrickDefinition> TrickDefinition;
    FIELDS_OF_DERIVED(TrickOngoingStartedEvent, CarEvent, Id, TrickDefinition)
};
