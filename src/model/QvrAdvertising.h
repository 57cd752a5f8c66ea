// Advertisements that pay. The game has one place for them: waiting for race passes.
#pragma once
#include <memory>

#include "engine/core/Event.h"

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
};
