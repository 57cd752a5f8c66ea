#include "challenges/kinds/AprilFoolsCarEnterZone.h"

REGISTER_TYPE(AprilFoolsCarEnterZone);

void AprilFoolsCarEnterZone::Setup(const Ref<CarManager>& carManager) {
    _carManager = carManager;
    Owner().SetActive(true);
}

void AprilFoolsCarEnterZone::CleanUp() {
    Owner().SetActive(false);
    OnDriveClicked.RemoveAll();
    _carManager = {};
}

void AprilFoolsCarEnterZone::Update() {
    const bool isNear =
        _carManager && glm::distance(_carManager->Rigidbody().Position(), Owner().Position()) < _activationRange;
    isNear ? OpenScreen() : CloseScreen();
}

void AprilFoolsCarEnterZone::OpenScreen() {
    if (std::exchange(_screenOpen, true)) return;
    _portalScreenInstance = &AprilFoolsCarEnterPortalScreen::Instantiate(_carDefinition);
    _portalScreenInstance->OnDriveClicked.Add(
        this, [this](AprilFools::DriveMode driveMode) { OnDriveClicked(_carDefinition, driveMode); });
}

void AprilFoolsCarEnterZone::CloseScreen() {
    if (!std::exchange(_screenOpen, false)) return;
    DisposeDestroyAsync(_portalScreenInstance).Forget();
    _portalScreenInstance = {};
}
