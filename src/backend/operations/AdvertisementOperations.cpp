/*
 * Lets the player skip the race pass timer by watching an ad. The server hands out a watch key,
 * the ad is shown with it, and the same key claims the reward once the ad was watched to its end.
 */
#include "backend/GameServerClient.h"
#include "backend/QvrFirebase.h"
#include "engine/core/Waits.h"

// It was watched: the reward is asked for until the server has heard of it.
Task<QvrAdWatchResolution> GameServerClient::ClaimSkipRacePassTimer(std::string watchKey, CancelToken ct) {
    constexpr int mostCalls = 4;
    for (int calls = 1;; ++calls) {
        const auto claim = Send(Operations::EndSkipRacePassTimerAd({watchKey}), ct);
        co_await claim.Ended();
        if (!claim.HasFailed()) break;
        claim.MarkObserved();
        // The fourth failure gives Error instead of an exception; before that, each failure is
        // followed by a wait of two seconds.
        if (calls == mostCalls) co_return QvrAdWatchResolution::Error;
        co_await Delay(2, Clock::Scaled, ct);
    }
    QvrFirebase::LogEvent("rewarded_ad_view", {{"item_id", "TopUpRacePasses"}, {"ad_unit_id", "TopUpRacePasses"}});
    co_return QvrAdWatchResolution::CompleteRewarded;
}

Task<QvrAdWatchResolution> GameServerClient::WatchSkipRacePassTimerAd(CancelToken ct) {
    if (!GameData().Wallet().CanSkipTimerWithAd()) co_return QvrAdWatchResolution::Error;
    const auto started = co_await Send(Operations::StartSkipRacePassTimerAd(), ct);
    const auto resolution =
        co_await QvrAdvertising::SkipRacePassTimer->ShowAd(Account().Id.ToString(), started.WatchKey, ct);
    if (resolution != QvrAdWatchResolution::CompleteRewarded) co_return resolution;
    // The claim gets an empty token, so cancelling ct does not cancel the claim itself.
    co_return co_await Attach(ClaimSkipRacePassTimer(started.WatchKey, {}), ct);
}
