#include "garage/StageScreen.h"

#include "engine/frame/App.h"

void StageScreen::EnterStage(const Ref<GameServerClient>& gameServerClient, const Ref<GarageState>& garageState) {
    _gameServerClient = gameServerClient;
    _garageState = garageState;
}

void StageScreen::Appear() {
    Appear(HeaderBarShowRequestBuilder::Create().WithStoreButton().AddBackHandler([this] { OnBackClicked(); }));
}

void StageScreen::Appear(const HeaderBarShowRequestBuilder& header) {
    _headerShowRequest = header.ShowScope();
    PlayIntro();
}

void StageScreen::CloseInspector() { DisposeDestroyAsync(std::exchange(_activeInspector, {})).Forget(); }

Task<> StageScreen::PreDisposeDestroyAsync() {
    _headerShowRequest.Dispose();
    CloseInspector();
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    if (_hasLookedAtPart && _garageState && App::IsPlaying()) ReleaseCamera();
}

// ---------------------------------------------------------------------------------------------------------------------
// The camera

void StageScreen::Frame(const CameraFramingPlacementPair& offset) {
    auto& camera = _garageState->CameraController();
    camera.OffsetTarget = offset;
    camera.ForceSyncPosition();
}

void StageScreen::LookAt(const Ref<SlotDefinition>& slot, const CameraFramingPlacementPair& from,
                         const CameraFramingPlacementPair& to) {
    auto& camera = _garageState->CameraController();
    const auto settings = camera.GetActiveSettings();
    _hasLookedAtPart = true;
    _garageState->SetFocusSlot(slot);
    if (camera.GetActiveSettings() != settings) {
        camera.OffsetTarget = from;
        camera.SnapToTargetOffset();
    }
    Frame(to);
}

Task<> StageScreen::WhenBuilt(std::function<void()> look) {
    const auto spawned = _garageState->WaitUntilCarSpawned(0.3f, DestroyToken());
    co_await spawned.Ended();
    spawned.MarkObserved();
    if (_garageState && IsAlive()) look();
}

void StageScreen::ReleaseCamera() {
    auto& camera = _garageState->CameraController();
    const auto settings = camera.GetActiveSettings();
    _garageState->ClearFocusSlot();
    if (camera.GetActiveSettings() == settings) return;
    camera.OffsetTarget = {};
    camera.SnapToTargetOffset();
    camera.ClearNonOrbitPositionHistory();
}
