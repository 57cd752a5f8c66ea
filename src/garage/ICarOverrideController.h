// Shows values on the car without changing its build. They stay, even on another car, until they are cleared.
#pragma once
#include "gamedata/carbuild/CarBuild.h"

class ICarOverrideController {
public:
    virtual ~ICarOverrideController() = default;
    virtual void OverrideNeons(const CarNeons& neons) = 0;
    virtual void OverrideCarWheels(const CarWheels& wheels) = 0;
    virtual void OverrideSuspension(const Ref<SuspensionDefinition>& suspension) = 0;
    virtual void OverrideCamber(const Ref<CamberDefinition>& camber) = 0;
    virtual void OverrideBasePaint(const Paint& paint) = 0;
    virtual void OverrideBadges(const CarBadges& badges) = 0;
    virtual void ClearAllOverrides() = 0;
};
