// The dealers and the black market for tools/picture, with a sample player: "dealer" on arrival, "dealer/drovarr" with
// a car that is looked at, "bought/nibbet" with one that is the player's now, "reel/drovarr" two seconds into its reel,
// "market" on arrival, "market/neon_full" and "market/pack_rims" with something that is tried on, "market/nothing" with
// an empty shelf.
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/physics/Physics.h"
#include "engine/services/Folders.h"
#include "engine/showcase/Showcase.h"
#include "engine/ui/Canvas.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/storage/LocalJsonStorage.h"
#include "garage/CarDealerProcess.h"
#include "garage/GarageExhibit.h"
#include "garage/dealer/CarDealerHomeScreen.h"
#include "garage/dealer/CarDealerPurchaseScreen.h"
#include "garage/market/BlackmarketHomeScreen.h"
#include "garage/market/BrowsePremiumItemsScreen.h"
#include "garage/market/CarItemPackPurchasesScreen.h"
#include "garage/market/TryOn.h"
#include "model/CarUtilities.h"
#include "shell/HeaderBar.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "shell/exhibits/SampleClient.h"
#include "store/RewardPresenterScreenBuilder.h"
#include "world/sound/SoundController.h"

namespace {

// Loads only when nothing has been loaded yet, so callers may ask again: EnterDealer does so once
// itself and once more through Enter. The exhibit settings are set up on each call.
Task<> LoadDefinitions() {
    if (!GameDatabase::IsDatabaseLoadedFromContentPacks()) co_await GameDatabase::LoadDatabaseFromContentPacks({});
    SetUpExhibitSettings();
}

Task<> Enter(std::string room) {
    co_await LoadDefinitions();
    InstantiateAsset("world/rooms/" + room);
    Physics::SyncPoses();
    SampleClient();
    // The scope is released instead of kept in a local, since the header has to stay when this
    // task has ended.
    HeaderBarShowRequestBuilder::Create().WithStoreButton().ShowScope().Release();
}

// Takes the first dealer that lists the car and throws when none does, so callers need no check
// for null.
Ref<CarDealerDefinition> DealerOf(const Ref<CarDefinition>& car) {
    for (const auto& dealer : GameDatabase::GetAllElements<CarDealerDefinition>())
        if (std::ranges::count(dealer->SoldCars, car)) return dealer;
    throw std::runtime_error("Nobody sells this car");
}

// With the car in the middle.
Task<Ref<CarDealerState>> EnterDealer(std::string car) {
    // The lookups need the definitions before Enter gets to load them, because the room is named
    // after the id of the dealer who sells the car.
    co_await LoadDefinitions();
    const Ref<CarDefinition> chosen = GameDatabase::Lookup<CarDefinition>(car);
    co_await Enter(DealerOf(chosen)->GetId());
    // Kept in a static that is never destroyed, so the state outlives this task and the Ref handed
    // back stays good until the next call replaces it.
    static auto& state = *new Owned<CarDealerState>();
    state = MakeOwned<CarDealerState>(std::vector{chosen}, CarDealerPurchaseSelection(chosen), CancelToken());
    co_await state->WaitUntilSetup({});
    co_return state.get();
}

const bool IsDealerShown = Showcase::Add("dealer", [](this auto, std::string, Pose) -> Task<> {
    const auto state = co_await EnterDealer("rasuno");
    // The room follows from the car and the screen from this fixed id, so a change to one of the
    // two calls for a look at the other.
    CarDealerHomeScreen::Instantiate(*state, *GameDatabase::Lookup<CarDealerDefinition>("dealer_slipway"));
    state->CameraController().SnapToTargetOffset();
});

// Puts the purchase screen over a state from EnterDealer and returns it, which lets the bought
// exhibit hide it again. The cars on sale are those of the present moment, so the strip may differ
// from one day to the next.
Ref<CarDealerPurchaseScreen> LookAt(const Ref<CarDealerState>& state) {
    using enum ItemDisplayFeatures;
    auto& screen = CarDealerPurchaseScreenBuilder::Create(DealerOf(state->Selection().CarDefinition), state)
                       .WithInitialSelection(state->Selection())
                       .WithOverridenCarList(CarDealerProcess::CarsOnSale(QvrTime::UtcNow()))
                       .WithQueryResolver(std::make_shared<GameDataItemDisplayQueryResolver>(
                           SampleClient()->GameData(), nullptr, New | Owned | Locked | Cost | EarlyAccess))
                       .Instantiate();
    state->CameraController().SnapToTargetOffset();
    return &screen;
}

const std::vector<std::string> CarsAtDealers{"drovarr", "rasuno", "obelant"};
const bool AreCarsShown = Showcase::Add(
    {"dealer/", CarsAtDealers}, [](this auto, std::string car, Pose) -> Task<> { LookAt(co_await EnterDealer(car)); });

const std::vector<std::string> FirstCar{"nibbet"};
const bool IsPurchaseShown = Showcase::Add({"bought/", FirstCar}, [](this auto, std::string car, Pose) -> Task<> {
    const Ref<CarDealerState> state = co_await EnterDealer(car);
    // LookAt still frames the car, but its canvas is switched off to leave the picture to the
    // reward.
    LookAt(state)->Owner().GetComponent<Canvas>()->SetEnabled(false);
    SoundController::Setup(LocalJsonStorage(Folders::TemporaryCache()));
    HeaderBar::Instance()->HideScope().Release();
    // No purchase is made: the reward is put together by hand from the selected car.
    const auto reward = std::make_shared<CarReward>();
    reward->CarDefinition = state->Selection().CarDefinition;
    const auto& player = SampleClient()->GameData();
    RewardPresenterScreenBuilder::Create(
        player, RewardStageInput::GenerateStagesFromUnappliedRewards({reward}, player, player.ActiveCar()))
        .WithoutBlackout()
        .Show()
        .Forget();
    // Show was not awaited, so this wait gives the presentation its five seconds, counted on a
    // clock that ignores time scaling.
    co_await Delay(5, Clock::Unscaled);
});

const bool IsReelShown = Showcase::Add("reel/", [](this auto, std::string car, Pose) -> Task<> {
    const auto state = co_await EnterDealer(car);
    state->PlayHypeReelForSelection();
    // The two seconds must start after loading, or a slow load would eat into the part of the reel
    // that is seen.
    co_await WaitWhile([state] { return state->HypeCamSequence().Loading(); });
    co_await Delay(2);
});

// ------------------------------------------------------------------------------------------------------- black market

Task<Ref<GarageState>> EnterMarket(CarBuild build) {
    co_await Enter("blackmarket_undertow");
    static auto& state = *new Owned<GarageState>();
    state = MakeOwned<GarageState>(build, SampleClient(), CancelToken());
    co_await state->WaitUntilCarSpawned();
    co_return state.get();
}

const bool IsMarketShown = Showcase::Add("market", [](this auto, std::string, Pose) -> Task<> {
    // ActiveCar is read for the argument below before EnterMarket starts, so its own loading would
    // come too late.
    co_await LoadDefinitions();
    const auto state = co_await EnterMarket(SampleClient()->GameData().ActiveCar()->Build());
    BlackmarketHomeScreen::Instantiate(*state);
    state->CameraController().SnapToTargetOffset();
});

template<class T>
std::vector<Ref<T>> Offers(const Car& car) {
    std::vector<Ref<T>> offers;
    for (const auto& offer : car.PurchasableFromBlackmarket())
        if (auto* match = dynamic_cast<T*>(offer.Get())) offers.emplace_back(match);
    return offers;
}

const std::vector<std::string> ThingsOnOffer{"neon_full", "pack_rims"};
const bool AreOffersShown = Showcase::Add({"market/", ThingsOnOffer}, [](this auto, std::string id, Pose) -> Task<> {
    co_await LoadDefinitions();
    const auto client = SampleClient();
    const auto& car = client->GameData().ActiveCar();
    // Dealt with before the lookup, as this word stands for an empty shelf and not for a
    // definition.
    if (id == "nothing") {
        BrowsePremiumItemsScreenBuilder::Create(car->CarDefinition, client, co_await EnterMarket(car->Build()))
            .Instantiate();
        co_return;
    }
    const Ref offer = GameDatabase::Lookup<EarnableDefinition>(id);
    if (const Ref pack = dynamic_cast<CarItemPackPurchaseDefinition*>(offer.Get())) {
        // The pack's rewards go into the build before the state is made, so the car is spawned
        // with them on.
        const auto state = co_await EnterMarket(CarUtilities::ApplyRewardsToBuild(car->Build(), pack->Rewards));
        BrowseCarItemPackPurchasesBuilder::Create(car->CarDefinition, client, state)
            .WithPackList(car->CarDefinition->CarItemPackPurchaseDefinitions)
            .WithInitialSelection(pack)
            .Instantiate();
        state->CameraController().SnapToTargetOffset();
    } else {
        // An id that is not a pack has to name a CarEarnableDefinition, since the item goes
        // straight into the build.
        const Ref item = dynamic_cast<CarEarnableDefinition*>(offer.Get());
        const auto state = co_await EnterMarket(BuildWithItem(*car, item));
        BrowsePremiumItemsScreenBuilder::Create(car->CarDefinition, client, state)
            .WithItemList(Offers<CarEarnableDefinition>(*car))
            .WithInitialSelection(item)
            .Instantiate();
        state->CameraController().SnapToTargetOffset();
    }
});

}  // namespace
