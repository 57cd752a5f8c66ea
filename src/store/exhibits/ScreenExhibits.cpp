// The store's screens for tools/picture, with a sample player: "offer", "offer/topup", "rewards" from its beginning,
// "items" with a few cards and "items/many".
#include "engine/showcase/Showcase.h"
#include "gamedata/GameDatabase.h"
#include "store/OfferScreenBuilder.h"
#include "store/RewardPresenterScreenBuilder.h"
#include "store/ShowItemListScreenBuilder.h"
#include "store/exhibits/SamplePlayer.h"

namespace {

const GameData& Player() {
    static auto& player = *new Owned<GameData>(MakeSamplePlayer());
    return *player;
}

std::shared_ptr<RewardBase> Cash(int amount) {
    return std::make_shared<CurrencyReward>(GameDatabase::First<CurrencyTypes>().Cash->CreateBundle(amount));
}
std::shared_ptr<RewardBase> Item(const char* id) {
    const auto reward = std::make_shared<CarItemReward>();
    reward->ItemDefinition = GameDatabase::Lookup<CarEarnableDefinition>(id);
    return reward;
}
std::shared_ptr<RewardBase> Experience(int amount) {
    const auto reward = std::make_shared<CarXpReward>();
    reward->Amount = amount;
    return reward;
}

bool Add(const char* name, void (*show)()) {
    return Showcase::Add(name, [show](this auto, std::string, Pose) -> Task<> {
        co_await GameDatabase::LoadDatabaseFromContentPacks({});
        show();
    });
}

OfferScreenBuilder Offer(int credits) {
    return OfferScreenBuilder::Create(Player()).WithCurrencyCost(
        GameDatabase::First<CurrencyTypes>().Credits->CreateBundle(credits));
}

const bool AreShown =
    Add("offer",
        [] {
            Offer(85)
                .SetItems({GameDatabase::Lookup<EarnableDefinition>("rasuno")})
                .SetRewards({Cash(2000)})
                .Show()
                .Forget();
        }) &&
    Add("offer/topup", [] { Offer(11).AsPreTransactionApproval(false).SetRewards({Cash(5000)}).Show().Forget(); }) &&
    Add("rewards",
        [] {
            const RewardList rewards{Item("yorune_hood_scoop"), Experience(300), Cash(5000)};
            const Ref<Car> car = Player().ActiveCar();
            RewardPresenterScreenBuilder::Create(
                Player(), RewardStageInput::GenerateStagesFromUnappliedRewards(rewards, Player(), car))
                .WithCarContext(car)
                .Show()
                .Forget();
        }) &&
    Add("items",
        [] {
            ShowItemListScreenBuilder::Create(Player())
                .WithAdditionalText("Ducktail")
                .WithRewards({Item("yorune_hood_scoop"), Experience(300)})
                .Show()
                .Forget();
        }) &&
    Add("items/many", [] {
        ShowItemListScreenBuilder::Create(Player())
            .WithItemList(CarItems::GetAllCompatibleItems<ModDefinition>(*Player().ActiveCar()->CarDefinition))
            .Show()
            .Forget();
    });

}  // namespace
