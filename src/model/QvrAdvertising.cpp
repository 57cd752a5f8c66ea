/*
 * Provides an advertisement unit that is never available, and turns the main camera off and on
 * again.
 */
#include "model/QvrAdvertising.h"

class QvrAdvertising::DisabledAdUnit final : public IRewardedAdUnit {
public:
    bool IsAvailable() const override { return false; }
    void LoadAd() override {}
    Task<QvrAdWatchResolution> ShowAd(std::string userId, std::string viewId, CancelToken ct) override {
        return Finished(QvrAdWatchResolution::Error);
    }
};

Task<> QvrAdvertising::InitAndLoad(CancelToken ct) {
    // The exchange returns the old value, so only the first call makes a unit.
    if (!std::exchange(_hasInitBefore, true)) SkipRacePassTimer = std::make_unique<DisabledAdUnit>();
    return Finished();
}

void QvrAdvertising::RefreshAds() {
    // The flag may be true only once a unit exists, as it is dereferenced here.
    if (_initSuccessfully) SkipRacePassTimer->LoadAd();
}

void QvrAdvertising::SetCamActiveState(bool cameraEnabled) {
    if (cameraEnabled == std::exchange(_cameraEnabled, cameraEnabled)) return;
    // Remembered, so that the same camera comes back on even if another has become the main one.
    if (!cameraEnabled) _disabledCamera = Camera::Main();
    if (_disabledCamera) _disabledCamera->SetEnabled(cameraEnabled);
    if (cameraEnabled) _disabledCamera = nullptr;
}
