// Advertisements that pay. The game has one place for them: waiting for race passes. No network delivers any yet, so
// the unit is one that never has an advertisement, and the game never offers one.
#pragma once
#include <memory>

#include "engine/core/Event.h"
#include "engine/render/Camera.h"

enum class QvrAdWatchResolution { NotYetDetermined, Error, CompleteSkipped, CompleteRewarded };

class QvrAdvertising {
public:
    class IRewardedAdUnit {
    public:
        virtual ~IRewardedAdUnit() = default;
        Event<bool> OnAvailableChange;
        virtual bool IsAvailable() const = 0;
        virtual void LoadAd() = 0;
        virtual Task<QvrAdWatchResolution> ShowAd(std::string userId, std::string viewId, CancelToken ct) = 0;
    };
    // None until advertising is set up.
    static inline std::unique_ptr<IRewardedAdUnit> SkipRacePassTimer;

    static Task<> InitAndLoad(CancelToken ct);  // once for the program; later runs keep the unit
    static void RefreshAds();
    // The game need not be drawn while an advertisement covers it.
    static void SetCamActiveState(bool cameraEnabled);

private:
    class DisabledAdUnit;
    static inline bool _hasInitBefore = false;
    static inline bool _initSuccessfully = false;  // for a network's own set-up to say
    static inline bool _cameraEnabled = true;
    static inline Ref<Camera> _disabledCamera;
};
