// Whether one car may enter one district, and which of its keys the car has earned.
#pragma once
#include "engine/core/Event.h"
#include "model/wire/CarDto.h"

class DistrictAccessState final : public Object {
public:
    explicit DistrictAccessState(Ref<::DistrictDefinition> district) : DistrictDefinition(district) {}

    Event<Ref<DistrictAccessState>> OnChange, OnUnlocked;
    const Ref<::DistrictDefinition> DistrictDefinition;
    bool Unlocked() const { return _unlocked; }
    const std::vector<std::string>& EarnedKeyIds() const { return _earnedKeyIds; }
    // All keys are there: the server opens the district when it is asked.
    bool IsReadyToUnlock() const {
        return !_unlocked && _earnedKeyIds.size() == DistrictDefinition->KeyContracts.size();
    }

    void SetData(const DistrictAccessStateDto& dto);

private:
    bool _unlocked = false;
    std::vector<std::string> _earnedKeyIds;
};
