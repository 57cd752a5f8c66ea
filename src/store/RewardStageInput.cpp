/*
 * Turns a list of rewards into stages, with values before and after where a reward has them.
 * Generate walks the rewards with its own copy of the wallet and, if there is a car, of its
 * experience and keys. For rewards not yet granted these start at the present state; for granted
 * ones the rewards are first taken out again. Experience and money run on from stage to stage, so
 * the order of the rewards decides which step each stage shows.
 */
#include "store/RewardStageInput.h"

#include "model/RewardUtility.h"

namespace {

template<class T>
const T* As(const std::shared_ptr<RewardBase>& reward) {
    // Null both for another type and for an empty pointer, so a missing reward ends in the
    // fallback stage.
    return dynamic_cast<const T*>(reward.get());
}

// The car as it stood before the rewards.
struct CarContext {
    int cumulativeXp = 0;
    Ref<LevelProgressionPathDefinition> path;
    std::map<const DistrictDefinition*, int> keys;  // none for a district that the car has never been near

    // Copies the numbers, so the stages can move them on without touching the car itself.
    explicit CarContext(const Car& car)
        : cumulativeXp(car.LevelInfo().CumulativeXp()), path(car.LevelInfo().LevelProgressionPathDefinition) {
        for (const auto& state : car.DistrictAccessStates())
            keys[state->DistrictDefinition.Get()] = int(state->EarnedKeyIds().size());
    }
    // Works back from a state that holds the rewards already: 1000 experience with rewards of 150
    // and 100 becomes 750, from which the stages then run 750 to 900 and 900 to 1000.
    void TakeBack(const RewardList& rewards) {
        for (const auto& reward : rewards) {
            if (const auto* xp = As<CarXpReward>(reward)) cumulativeXp -= xp->Amount;
            // The count stops at 0 and so never turns negative; a district that the map lacks is
            // added with 0.
            if (const auto* key = As<DistrictKeyReward>(reward))
                if (int& count = keys[key->DistrictDefinition.Get()]; count > 0) --count;
        }
    }
};

template<class Input>
std::shared_ptr<Input> Stage(const std::shared_ptr<RewardBase>& reward) {
    const auto stage = std::make_shared<Input>();
    stage->Reward = reward;
    return stage;
}

std::shared_ptr<const RewardStageInput> ItemStage(const std::shared_ptr<RewardBase>& reward,
                                                  const Ref<EarnableDefinition>& item) {
    const auto stage = Stage<EarnableItemRewardStageInput>(reward);
    stage->EarnedItem = item;
    return stage;
}

// Each reward of experience begins where the last one ended.
std::shared_ptr<const RewardStageInput> XpStage(const std::shared_ptr<RewardBase>& reward, int amount,
                                                CarContext& car) {
    const auto stage = Stage<CarXpRewardStageInput>(reward);
    stage->EarnedXp = amount;
    stage->CumulativeXp = {car.cumulativeXp, car.cumulativeXp + amount};
    stage->LevelIndex = {car.path->DetermineLevelIndexForCumulativeXp(stage->CumulativeXp.Before),
                         car.path->DetermineLevelIndexForCumulativeXp(stage->CumulativeXp.After)};
    car.cumulativeXp = stage->CumulativeXp.After;
    return stage;
}

std::shared_ptr<const RewardStageInput> MoneyStage(const std::shared_ptr<RewardBase>& reward,
                                                   const CurrencyBundle& earned, CurrencyBundle& wallet) {
    const auto stage = Stage<CurrencyRewardStageInput>(reward);
    stage->EarnedCurrency = earned;
    stage->WalletContents = {wallet, wallet + earned};
    // The next money stage starts here: a wallet of 500 with rewards of 200 and 50 of the same
    // currency shows 500 to 700, then 700 to 750.
    wallet = stage->WalletContents.After;
    return stage;
}

std::shared_ptr<const RewardStageInput> KeyStage(const std::shared_ptr<RewardBase>& reward,
                                                 const DistrictKeyReward& key, CarContext& car) {
    const auto stage = Stage<DistrictKeyRewardStageInput>(reward);
    stage->DistrictDefinition = key.DistrictDefinition;
    // The lookup gives 0 for a district without an entry, so its first key shows as 0 to 1.
    const int before = car.keys[key.DistrictDefinition.Get()];
    stage->KeyCount = {before, before + 1};
    return stage;
}

RewardStageInput::List Generate(const RewardList& rewards, CurrencyBundle wallet, std::optional<CarContext> car) {
    RewardStageInput::List stages;
    for (const auto& reward : RewardUtility::UngroupCurrencyBundleRewards(rewards)) {
        const auto* xp = As<CarXpReward>(reward);
        const auto* key = As<DistrictKeyReward>(reward);
        // The first match wins. Experience and keys also need a car for their before and after,
        // and without one they fall through to the last branch.
        if (const auto* item = As<CarItemReward>(reward))
            stages.push_back(ItemStage(reward, item->ItemDefinition));
        else if (xp && car)
            stages.push_back(XpStage(reward, xp->Amount, *car));
        else if (const auto* money = As<CurrencyReward>(reward))
            stages.push_back(MoneyStage(reward, money->CurrencyBundle, wallet));
        else if (const auto* earned = As<CarReward>(reward))
            stages.push_back(ItemStage(reward, earned->CarDefinition));
        else if (key && car)
            stages.push_back(KeyStage(reward, *key, *car));
        else
            stages.push_back(Stage<FallbackStageInput>(reward));
    }
    return stages;
}

std::optional<CarContext> ContextOf(const Ref<Car>& car) {
    return car ? std::optional<CarContext>(*car) : std::nullopt;
}

}  // namespace

RewardStageInput::List RewardStageInput::GenerateStagesFromUnappliedRewards(const RewardList& rewards,
                                                                            const GameData& gameData, Ref<Car> car) {
    return GenerateStagesFromUnappliedRewards(rewards, gameData.Wallet().CurrencyBundle(), car);
}

RewardStageInput::List RewardStageInput::GenerateStagesFromUnappliedRewards(const RewardList& rewards,
                                                                            const CurrencyBundle& walletContents,
                                                                            Ref<Car> car) {
    return Generate(rewards, walletContents, ContextOf(car));
}

RewardStageInput::List RewardStageInput::GenerateStagesFromAppliedRewards(const RewardList& rewards,
                                                                          const GameData& gameData, Ref<Car> car) {
    auto context = ContextOf(car);
    if (context) context->TakeBack(rewards);
    // A copy, so Subtract leaves the player's wallet alone. With 500 in it and a reward of 200,
    // the stages start at 300 and end at 500.
    auto wallet = gameData.Wallet().CurrencyBundle();
    for (const auto& reward : rewards)
        if (const auto* money = As<CurrencyReward>(reward)) wallet.Subtract(money->CurrencyBundle);
    return Generate(rewards, std::move(wallet), std::move(context));
}
