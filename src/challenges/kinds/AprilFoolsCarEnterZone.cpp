/*
 * Offers a special car on a screen near the zone, and passes the choice on with the car's
 * definition.
 */
#include "challenges/kinds/AprilFoolsCarEnterZone.h"

REGISTER_TYPE(AprilFoolsCarEnterZone);

void AprilFoolsCarEnterZone::Setup(const Ref<CarManager>& carManager) {
    _carManager = carManager;
    Owner().SetActive(true);
}

void AprilFoolsCarEnterZone::CleanUp() {
    // Deactivating the zone also closes an open screen, through OnDisable.
    Owner().SetActive(false);
    OnDriveClicked.RemoveAll();
    _carManager = {};
}

void AprilFoolsCarEnterZone::Update() {
    _screen.ShowNear(_carManager, Owner().Position(), _activationRange, [this]() -> auto& { return OpenScreen(); });
}

AprilFoolsCarEnterPortalScreen& AprilFoolsCarEnterZone::OpenScreen() {
    auto& screen = AprilFoolsCarEnterPortalScreen::Instantiate(_carDefinition);
    // The screen reports only the drive mode; the zone adds which car it is.
    screen.OnDriveClicked.Add(this,
                              [this](AprilFools::DriveMode driveMode) { OnDriveClicked(_carDefinition, driveMode); });
    return screen;
}
