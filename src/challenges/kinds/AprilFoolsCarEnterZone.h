// Where somebody lends a special car to whoever comes near.
#pragma once
#include "cars/CarManager.h"
#include "hud/PortalScreens.h"

class AprilFoolsCarEnterZone final : public Component {
public:
    Event<Ref<CarDefinition>, AprilFools::DriveMode> OnDriveClicked;

    const Ref<AprilFoolsCarEnterPortalScreen>& PortalScreenInstance() const { return _portalScreenInstance; }

    void Setup(const Ref<CarManager>& carManager);
    void CleanUp();

    void Update() override;
    void OnDisable() override { CloseScreen(); }
    FIELDS(AprilFoolsCarEnterZone, _activationRange, _carDefinition)

private:
    void OpenScreen();
    void CloseScreen();

    float _activationRange = 10;  // metres
    Ref<CarDefinition> _carDefinition;
    Ref<CarManager> _carManager;
    Ref<AprilFoolsCarEnterPortalScreen> _portalScreenInstance;
    bool _screenOpen = false;
};
