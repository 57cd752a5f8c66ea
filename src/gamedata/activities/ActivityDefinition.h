// A race or a challenge that stands in a district.
#pragma once
#include "gamedata/GameDatabaseElement.h"
#include "gamedata/activities/ActivityUiData.h"

// From which level of a car on its contracts may draw the activity.
struct ActivityPoolInclusionData {
    bool HasCarLevelIndexRequirement = false;
    std::int32_t RequiredCarLevelIndex = 0;
    FIELDS(ActivityPoolInclusionData, HasCarLevelIndexRequirement, RequiredCarLevelIndex)
};

class ActivityDefinition : public GameDatabaseElement {
public:
    Vec3 WorldLocation{0};  // of its portal
    ::ActivityPoolInclusionData ActivityPoolInclusionData;

    const ActivityUiData& Ui() const { return _hasExternalUiData ? _externalUiData : _uiData; }
    void SetCustomUiData(ActivityUiData data) { _externalUiData = std::move(data), _hasExternalUiData = true; }
    void ClearCustomUiData() { _externalUiData = {}, _hasExternalUiData = false; }
    void SeedPortalLocation() { _uiData.PortalLocation = _externalUiData.PortalLocation = WorldLocation; }

    FIELDS_OF_DERIVED(ActivityDefinition, GameDatabaseElement, WorldLocation, ActivityPoolInclusionData, _uiData)

protected:
    ActivityDefinition() = default;

private:
    ActivityUiData _uiData;
    bool _hasExternalUiData = false;  // given at run time, for races that no content knows
    ActivityUiData _externalUiData;
};
