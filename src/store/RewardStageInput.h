// What each stage of a reward presentation shows: the reward, and the player's values before and after it.
//
// Make the stages before the call that grants the rewards: they hold the state of now, so that the presentation is the
// same whether the server's answer comes before, during or after it. Money always comes last, one stage for each
// currency.
#pragma once
#include "foundation/BeforeAfter.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "model/player/GameData.h"

struct RewardStageInput {
    std::shared_ptr<RewardBase> Reward;  // may be none
    virtual ~RewardStageInput() = default;

    using List = std::vector<std::shared_ptr<const RewardStageInput>>;
    // For rewards that the server is yet to grant. Without a car, experience and keys are shown as what they are.
    static List GenerateStagesFromUnappliedRewards(const RewardList& rewards, const GameData& gameData, Ref<Car> car);
    static List GenerateStagesFromUnappliedRewards(const RewardList& rewards, const CurrencyBundle& walletContents,
                                                   Ref<Car> car);
    // For rewards that the player's progress holds already: what was before is worked out.
    static List GenerateStagesFromAppliedRewards(const RewardList& rewards, const GameData& gameData, Ref<Car> car);
};

struct EarnableItemRewardStageInput final : RewardStageInput {
    Ref<EarnableDefinition> EarnedItem;
};
struct CarXpRewardStageInput final : RewardStageInput {
    int EarnedXp = 0;
    IntBeforeAfter LevelIndex, CumulativeXp;
};
struct CurrencyRewardStageInput final : RewardStageInput {
    CurrencyBundle EarnedCurrency;
    CurrencyBundleBeforeAfter WalletContents;
};
struct DistrictKeyRewardStageInput final : RewardStageInput {
    Ref<::DistrictDefinition> DistrictDefinition;
    IntBeforeAfter KeyCount;
    bool HasJustUnlocked() const {  // it was the last one
        const int all = int(DistrictDefinition->KeyContracts.size());
        return KeyCount.Before < all && KeyCount.After >= all;
    }
};
struct FallbackStageInput final : RewardStageInput {};
