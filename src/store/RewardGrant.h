// Shows what the player gets while the server still grants it: a purchase, a collected contract, a mail.
//
//   const auto stages = RewardStageInput::GenerateStagesFromUnappliedRewards(rewards, gameData, car);
//   const bool isCollected = co_await RewardGrant::PresentOrTell(
//       RewardPresenterScreenBuilder::Create(gameData, stages).WithCarContext(car),
//       [=] { return client->CollectContract(contract); }, ct);
//
// The call is watched to its end, also when the presentation is cancelled: what the server did counts. When it refuses,
// the presentation ends at once.
#pragma once
#include "foundation/Scopes.h"
#include "store/RewardPresenterScreenBuilder.h"

class RewardGrant {
public:
    using Call = std::function<Task<>()>;
    using Waiting = std::function<Scope()>;  // what shows where the server takes longer than the presentation
    static Waiting LoadingIndicatorWith(std::optional<std::string> text = {});

    // Fails with what the call fails with.
    static Task<> Present(RewardPresenterScreenBuilder presentation, Call grant, CancelToken ct,
                          Waiting waiting = LoadingIndicatorWith());
    // The player is told instead. Whether the server granted it.
    static Task<bool> PresentOrTell(RewardPresenterScreenBuilder presentation, Call grant, CancelToken ct,
                                    Waiting waiting = LoadingIndicatorWith());
};
