// The room with the player's cars: the one that is shown, those that are parked around it, the camera, and what is
// tried on before it is bought. Garage and black market have one each; screens share it.
#pragma once
#include "backend/GameServerClient.h"
#include "cameras/BeautyCameraController.h"
#include "cars/spawning/StationaryCarSpawner.h"
#include "customisation/CustomisationState.h"
#include "foundation/Seconds.h"
#include "gamedata/storage/LocalJsonStorage.h"

// Shows values on the car without changing its build. They stay, even on another car, until they are cleared.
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

class GarageState final : public Object {
public:
    GarageState(const CarBuild& visibleCar, const Ref<GameServerClient>& gameServerClient, CancelToken ct);
    ~GarageState() override;

    Event<Ref<CarManager>, CarBuild> CarSpawned;  // no car where it failed, and the build that was asked for
    FileHandle<CustomisationState>& CustomisationSessionFileHandle() const;
    BeautyCameraController& CameraController() const;

    void SetCar(const CarBuild& build);  // it takes a while:
    bool IsSpawningCar() const;
    Task<> WaitUntilCarSpawned(Seconds timeout = {}, CancelToken ct = {});  // without a limit where it is 0
    Ref<CarManager> GetCar() const;

    void SetFocusSlot(const Ref<SlotDefinition>& slot);
    void ClearFocusSlot();
    ICarOverrideController& CarOverrides() const;

private:
    struct State;
    std::shared_ptr<State> _state;
};
