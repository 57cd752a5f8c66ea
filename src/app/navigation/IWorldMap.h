// The world map for those who need it without knowing its screen. There is none before the player has a car.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "model/player/Contract.h"

class IWorldMap {
public:
    virtual ~IWorldMap() = default;
    static inline Ref<IWorldMap> Instance;

    Event<QvrNavigationRequestRef> OnNavRequestGenerated;  // the player chose where to go
    Event<> OnClose;

    virtual bool IsOpen() const = 0;
    virtual void Open() = 0;
    virtual void Close(bool skipAnimation) = 0;
    virtual void SelectDistrict(DistrictDefinition& district, bool snapCamera) = 0;

    // Each opens the map for itself where it is closed, and ends with its animation.
    virtual Task<> PlayContractIntroAnimation(Ref<Contract>) { return Finished(); }
    virtual Task<> PlayKeyEarnedAnimation(Ref<DistrictDefinition>, int /*keyCount*/) { return Finished(); }
};
