// After a race or a challenge that moved its contract: shows how.
//
//   if (breakdown.AnyChange())
//       co_await ContractProgressScreenBuilder::Create(gameData, contract, breakdown).ShowForRace(ct);
#pragma once
#include "backend/ContractActivitySubmissionBreakdown.h"
#include "foundation/FilledInAbove.h"
#include "model/player/GameData.h"

class ContractProgressScreenBuilder {
public:
    Ref<const ::GameData> GameData;
    Ref<::Contract> Contract;
    ContractActivitySubmissionBreakdown SubmissionBreakdown;

    static ContractProgressScreenBuilder Create(const ::GameData& gameData, const Ref<::Contract>& contract,
                                                const ContractActivitySubmissionBreakdown& submissionBreakdown) {
        return {&gameData, contract, submissionBreakdown};
    }

    // The two screens come with what is driven, and derive from ContractProgressScreenBase.
    using Screen = std::function<Task<>(ContractProgressScreenBuilder builder, CancelToken ct)>;
    struct Screens : FilledInAbove<Screens> {
        Screen AfterRace, AfterChallenge;
    };
    Task<> ShowForRace(CancelToken ct = {}) const { return ShowOn(Screens::All().AfterRace, std::move(ct)); }
    Task<> ShowForChallenge(CancelToken ct = {}) const { return ShowOn(Screens::All().AfterChallenge, std::move(ct)); }

private:
    Task<> ShowOn(const Screen& screen, CancelToken ct) const {
        return screen ? screen(*this, std::move(ct)) : Finished();
    }
};
