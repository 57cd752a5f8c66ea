/*
 * Tests how rewards become the stages of a presentation. Describe turns a list of stages into a
 * line of text, so order, values and merging are compared at once.
 * GenerateStagesFromUnappliedRewards counts forward from the player's present state, and
 * GenerateStagesFromAppliedRewards reckons xp and cash back from it.
 */
#include "store/RewardStageInput.h"
#include "store/tests/StoreFixture.h"

namespace {

class RewardStages : public StoreFixture {
protected:
    static std::shared_ptr<RewardBase> Xp(int amount) {
        const auto reward = std::make_shared<CarXpReward>();
        reward->Amount = amount;
        return reward;
    }
    static std::shared_ptr<RewardBase> Part(const char* id) {
        const auto reward = std::make_shared<CarItemReward>();
        reward->ItemDefinition = Get<CarEarnableDefinition>(id);
        return reward;
    }
    static std::shared_ptr<RewardBase> Key() {
        const auto reward = std::make_shared<DistrictKeyReward>();
        reward->DistrictDefinition = Get<DistrictDefinition>("hill");
        return reward;
    }
    static std::shared_ptr<RewardBase> Cash(int amount) {
        return std::make_shared<CurrencyReward>(Money("cash", amount));
    }
    // "item turbo", "xp 0-100 level 0-1", "cash 40-120", "keys 0-1"
    static std::string Describe(const RewardStageInput::List& stages) {
        std::string text;
        // A stage of none of the four kinds below becomes a question mark.
        for (const auto& stage : stages) {
            if (const auto* item = dynamic_cast<const EarnableItemRewardStageInput*>(stage.get()))
                text += "item " + item->EarnedItem->GetId();
            else if (const auto* xp = dynamic_cast<const CarXpRewardStageInput*>(stage.get()))
                text += "xp " + Way(xp->CumulativeXp) + " level " + Way(xp->LevelIndex);
            else if (const auto* money = dynamic_cast<const CurrencyRewardStageInput*>(stage.get()))
                text += "cash " + Way({money->WalletContents.Before.AmountOf(Get<CurrencyDefinition>("cash")),
                                       money->WalletContents.After.AmountOf(Get<CurrencyDefinition>("cash"))});
            else if (const auto* key = dynamic_cast<const DistrictKeyRewardStageInput*>(stage.get()))
                text += "keys " + Way(key->KeyCount) + (key->HasJustUnlocked() ? " open" : "");
            else
                text += "?";
            text += "; ";
        }
        return text;
    }
    static std::string Way(const IntBeforeAfter& values) {
        // A negative start reads oddly: -10-0 is from -10 to 0.
        return std::to_string(values.Before) + "-" + std::to_string(values.After);
    }
};

TEST_F(RewardStages, HoldWhatWasBeforeAndAfter) {
    const RewardList rewards{Part("turbo"), Xp(100), Cash(50), Key(), Xp(200), Cash(30)};
    // The two cash rewards merge into one stage at the end: 40 + 50 + 30 = 120. The XP rewards
    // stay apart and carry on from each other, 0 to 100 and 100 to 300.
    EXPECT_EQ(Describe(RewardStageInput::GenerateStagesFromUnappliedRewards(rewards, *player, &OwnCar())),
              "item turbo; xp 0-100 level 0-1; keys 0-1 open; xp 100-300 level 1-2; cash 40-120; ");
    // Without a car, the two XP rewards and the key give stages of another kind; cash works as
    // before.
    EXPECT_EQ(Describe(RewardStageInput::GenerateStagesFromUnappliedRewards(rewards, *player, {})),
              "item turbo; ?; ?; ?; cash 40-120; ");
    // The present 40 cash and 0 XP are now the values after: 40 - 30 = 10, and 0 - 10 = -10, with
    // the level held at 0.
    EXPECT_EQ(Describe(RewardStageInput::GenerateStagesFromAppliedRewards({Cash(30), Xp(10)}, *player, &OwnCar())),
              "xp -10-0 level 0-0; cash 10-40; ");
    // A key is not reckoned below zero: the stage is 0 to 1, as for an unapplied key.
    EXPECT_EQ(Describe(RewardStageInput::GenerateStagesFromAppliedRewards({Key()}, *player, &OwnCar())),
              "keys 0-1 open; ");
    // A null reward still gives a stage, while cash of 0 gives none.
    EXPECT_EQ(Describe(RewardStageInput::GenerateStagesFromUnappliedRewards({nullptr, Cash(0)}, *player, {})), "?; ");
}

}  // namespace
