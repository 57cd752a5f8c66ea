// Where somebody lends a special car to whoever comes near.
#pragma once
#include "challenges/NearbyScreen.h"
#include "hud/PortalScreens.h"

// Setup gives it the car to watch and CleanUp takes it away; between them, Update opens and closes
// the screen.
class AprilFoolsCarEnterZone final : public Component {
public:
    // CleanUp removes all listeners, so they must subscribe again for the next use.
    Event<Ref<CarDefinition>, AprilFools::DriveMode> OnDriveClicked;

    const Ref<AprilFoolsCarEnterPortalScreen>& PortalScreenInstance() const { return _screen.Get(); }

    void Setup(const Ref<CarManager>& carManager);
    void CleanUp();

    void Update() override;
    void OnDisable() override { _screen.Close(); }
    FIELDS(AprilFoolsCarEnterZone, _activationRange, _carDefinition)

private:
    AprilFoolsCarEnterPortalScreen& OpenScreen();

    // The limit itself is outside: at 9.9 the screen opens, at 10 it closes.
    float _activationRange = 10;  // metres
    Ref<CarDefinition> _carDefinition;
    Ref<CarManager> _carManager;
    NearbyScreen<AprilFoolsCarEnterPortalScreen> _screen;
};
