// The store's screens for tools/picture, with a sample player: "offer", "offer/topup", "rewards/4" after four
// seconds, "payday", "payday/levelup", "payday/pack" and "payday/money" for tools/film, "items" with a few cards and
// "items/many"; and under their header bar "store", "unlock", "unlocked", "mailbox", "mailbox/2" with the
// second letter, "news" and "music".
#include "engine/core/Waits.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Folders.h"
#include "engine/showcase/Showcase.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/storage/LocalJsonStorage.h"
#include "shell/exhibits/SampleClient.h"
#include "store/RewardPresenterScreenBuilder.h"
#include "store/ShowItemListScreenBuilder.h"
#include "store/UnlockAllItemsScreen.h"
#include "store/mail/MailboxScreen.h"
#include "store/screens/MusicPlayerScreen.h"
#include "store/screens/NewsFeedScreen.h"
#include "store/screens/StoreScreen.h"
#include "store/screens/UnlockAllItemsConfirmationScreen.h"
#include "store/transactions/OfferScreenBuilder.h"
#include "ui/CommonTemplates.h"
#include "world/sound/MusicPlayer.h"
#include "world/sound/SoundController.h"

namespace {

// The data belongs to the sample client, so the reference is good only as long as that client
// lives.
const GameData& Player() { return SampleClient()->GameData(); }

// Needs a loaded database, as Item does, so neither may be called while the exhibits are being
// registered. Inside a function handed to Add the database is already there.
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

// Puts the loading of the database before show, which may then look up definitions freely. The
// closure is taken by value (this auto), so the coroutine frame has its own copy of show and can
// still call it after the wait. It takes a plain function pointer, so the lambdas passed in cannot
// capture anything.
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

void Present(const RewardList& rewards) {
    SoundController::Setup(LocalJsonStorage(Folders::TemporaryCache()));
    // The same car goes into the stages and into the screen's context, so that both speak of one
    // car's progress.
    const Ref<Car> car = Player().ActiveCar();
    RewardPresenterScreenBuilder::Create(Player(),
                                         RewardStageInput::GenerateStagesFromUnappliedRewards(rewards, Player(), car))
        .WithCarContext(car)
        .Show()
        .Forget();
}

// What the presentation looks like after so many seconds.
const std::vector<std::string> SecondsShown{"1", "4"};
const bool AreRewardsShown =
    Showcase::Add({"rewards/", SecondsShown}, [](this auto, std::string seconds, Pose) -> Task<> {
        co_await GameDatabase::LoadDatabaseFromContentPacks({});
        Present({Item("yorune_hood_scoop"), Experience(300), Cash(5000)});
        // Runs on unscaled time, so slowing or pausing the game does not stretch it, and the
        // exhibit's task ends only afterwards. The text is parsed as a number, "4" giving 4.0;
        // other text throws.
        co_await Delay(std::stod(seconds), Clock::Unscaled);
    });

const std::vector<std::string> LettersShown{"1", "2", "4"};
const bool IsLetterShown = Showcase::Add({"mailbox/", LettersShown}, [](this auto, std::string number, Pose) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    MailboxScreen::Show(SampleClient()).Forget();
    // Show must have created the list entries before it first waits, because they are searched for
    // right after the call. Numbers start at 1 and follow the order of FindAll: "2" opens index 1.
    // A number beyond the last letter throws from at, and so does "0", whose index wraps round to
    // the largest value.
    Scenes::FindAll<MailListEntry>().at(std::stoul(number) - 1)->OnClick();
});

// The chain only serves to run each Add once at start-up, from top to bottom. It stops at the
// first one that returns false, and the exhibits after that would not be registered.
const bool AreShown =
    Add("payday", [] { Present({Item("yorune_hood_scoop"), Experience(50)}); }) &&
    Add("payday/levelup", [] { Present({Item("yorune_hood_scoop"), Experience(300), Cash(5000)}); }) &&
    Add("payday/pack",
        [] { Present(GameDatabase::Lookup<CarItemPackPurchaseDefinition>("pack_showtime")->Rewards); }) &&
    Add("payday/money", [] { Present({Cash(8000)}); }) &&
    Add("offer",
        [] {
            Offer(85)
                .SetItems({GameDatabase::Lookup<EarnableDefinition>("rasuno")})
                .SetRewards({Cash(2000)})
                .Show()
                .Forget();
        }) &&
    Add("offer/tokens",
        [] {
            // The pre-approval form of the offer with true, and with contract tokens in the
            // payment; "offer/topup" shows the same form with false and a cash reward.
            Offer(18)
                .AsPreTransactionApproval(true)
                .Paying(GameDatabase::First<CurrencyTypes>().ContractTokens->CreateBundle(6))
                .Show()
                .Forget();
        }) &&
    Add("offer/topup", [] { Offer(11).AsPreTransactionApproval(false).SetRewards({Cash(5000)}).Show().Forget(); }) &&
    Add("items",
        [] {
            // Mixes a line of bare text, which needs no definition in the database, with rewards
            // that have cards of their own.
            ShowItemListScreenBuilder::Create(Player())
                .WithAdditionalText("Ducktail")
                .WithRewards({Item("yorune_hood_scoop"), Experience(300)})
                .Show()
                .Forget();
        }) &&
    Add("items/many",
        [] {
            ShowItemListScreenBuilder::Create(Player())
                .WithItemList(CarItems::GetAllCompatibleItems<ModDefinition>(*Player().ActiveCar()->CarDefinition))
                .Show()
                .Forget();
        }) &&
    Add("store", [] { StoreScreen::Show(SampleClient(), {}, {}).Forget(); }) &&
    Add("store/tokens",
        [] { StoreScreen::Show(SampleClient(), GameDatabase::First<CurrencyTypes>().ContractTokens, {}).Forget(); }) &&
    Add("unlock",
        [] {
            // Kept in a variable because the screen needs the client as well as a car from that
            // same client's data.
            const auto client = SampleClient();
            UnlockAllItemsScreen::Show(client, client->GameData().ActiveCar()).Forget();
        }) &&
    Add("unlocked",
        [] {
            const auto client = SampleClient();
            // Goes straight to the confirmation: no offer is shown and nothing is bought, so the
            // list holds what the car could still unlock at this moment.
            UnlockAllItemsConfirmationScreen::Show(client->GameData().ActiveCar()->GetUnlockAllRegularItemsOfferItems(),
                                                   {})
                .Forget();
        }) &&
    Add("mailbox", [] { MailboxScreen::Show(SampleClient()).Forget(); }) &&
    Add("news",
        [] {
            // The news builder is given no client, so this call is made only for what creating the
            // sample client sets up.
            SampleClient();
            NewsFeedScreenBuilder::Create()
                .WithItemsConsideringLastLook(QvrTime::UtcNow() - std::chrono::days(2))
                .Show()
                .Forget();
        }) &&
    Add("music", [] {
        // Static because the screen is left running with Forget and this function returns at once;
        // a local track would be gone while the screen is still open. It is filled on the first
        // call, not at start-up, so the sprite is loaded only when needed.
        static const Track track{.AlbumArt = &Assets::LoadNow<Sprite>("ui/icons/nitro"),
                                 .Name = "Low Tide, High Beams",
                                 .Artist = "The Brinehook Quay Orchestra",
                                 .Link = "https://duskline.example/music"};
        MusicPlayerScreen::Show(track, {}).Forget();
    });

}  // namespace
