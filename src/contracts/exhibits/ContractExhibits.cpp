// The screens of contracts for tools/picture, with a sample player: "contracts" and "contracts/money" with what is on
// offer, "contracts/kinds", "contracts/running" with one in each state and "contracts/long" with as much to drive as
// can be, "contracts/rows" as garage and map show those, "contracts/progress" after a race, "contract/wheel_turbine"
// with one item's, "contract/key", "missions", "passes", and "locked/yorune_front_track" with the way to such an item.
#include "contracts/ContractsProcess.h"
#include "contracts/MissionsAndMilestonesScreen.h"
#include "contracts/UnlockRequirement.h"
#include "contracts/flow/ActiveContractsScreen.h"
#include "contracts/offers/CurrencyContractListScreen.h"
#include "contracts/offers/RacePassExplainerScreen.h"
#include "contracts/offers/RegularContractListScreen.h"
#include "contracts/offers/SingleContractScreens.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/showcase/Showcase.h"
#include "foundation/QvrTime.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/progression/MissionDefinition.h"
#include "shell/exhibits/SampleClient.h"
#include "shell/exhibits/SamplePlayer.h"
#include "ui/PanelBackdrop.h"

namespace {

// Builds an offer with the given number of goals and two rewards, the item and 50 experience. The
// Id is made from the item name, so the same item gives the same Id each time, and two contracts
// in one list need different items.
ContractDto Contract(ContractColor color, const char* item, int races, int challenges) {
    ContractDto contract{.Id = Uuid(std::string("on offer ") + item), .Color = color, .Type = ContractType::Regular};
    contract.Features.Difficulty = ContractDifficulty(color);
    // Counted from now, so the time left looks the same whenever the picture is taken: 331 hours
    // are 13 days and 19 hours.
    contract.ExpiresAt = QvrTime::UtcNow() + std::chrono::hours(331);
    const auto& all = GameDatabase::GetAllElementsNonAlloc<RaceDefinition>();
    const auto& others = GameDatabase::First<DistrictDefinition>().ChallengeDefinitions;
    // The first race counts as completed and the rest as open: with three races, index 0 is done
    // and 1 and 2 are not. The remainder starts the definitions over when more races are wanted
    // than exist, so there has to be at least one definition. The challenges below wrap in the
    // same way.
    for (int i = 0; i < races; ++i)
        contract.Races.push_back({.RaceDefinition = all[std::size_t(i) % all.size()], .Completed = i == 0});
    for (int i = 0; i < challenges; ++i)
        contract.Challenges.push_back({.ChallengeDefinition = others[std::size_t(i) % others.size()], .Target = 31});
    const auto reward = std::make_shared<CarItemReward>();
    reward->ItemDefinition = GameDatabase::Lookup<CarEarnableDefinition>(item);
    const auto experience = std::make_shared<CarXpReward>();
    experience->Amount = 50;
    contract.Rewards = {reward, experience};
    return contract;
}

// Fills a copy of the sample data and hands it to the client in one go at the end. The contracts
// replace those of the last car in the list, so the sample needs at least one car.
Ref<GameServerClient> ClientWith(std::vector<ContractDto> contracts) {
    const auto client = SampleClient();
    auto data = SamplePlayerData();
    data.Cars.back().ContractsInfo.Contracts = std::move(contracts);
    data.DailyMissions.EndAt = QvrTime::UtcNow() + std::chrono::hours(9);
    // Falls by one with each mission added, so that they show different progress: 3, then 2, then
    // 1. The size check stops the adding once the list holds three.
    int done = 3;
    for (const auto& mission : GameDatabase::GetAllElementsNonAlloc<MissionDefinition>())
        if (data.DailyMissions.Missions.size() < 3)
            data.DailyMissions.Missions.push_back(
                {.MissionDefinition = mission,
                 .Current = done--,
                 .Target = mission->Target,
                 .Rewards = {
                     std::make_shared<CurrencyReward>(GameDatabase::First<CurrencyTypes>().Cash->CreateBundle(2000))}});
    // The size is read before the new milestone is in the list, so it serves as a running index.
    // Starting from an empty list, the fifth one has index 4 and gets 4 % 3 = 1 and 4 * 40 = 160.
    for (const auto& milestone : GameDatabase::GetAllElementsNonAlloc<MilestoneDefinition>())
        data.Milestones.push_back({milestone, int(data.Milestones.size()) % 3, int(data.Milestones.size()) * 40});
    client->GameData().SetData(data);
    return client;
}

Ref<GameServerClient> Client() { return ClientWith({Contract(ContractColor::Blue, "yorune_hood_scoop", 2, 1)}); }

using Show = std::function<void(const std::string&)>;
// Wraps a plain function into a showcase entry. The lambda takes itself by value, which puts its
// copy of show into the coroutine frame, where it outlasts the awaits.
bool Add(Showcase::Name name, Show show) {
    return Showcase::Add(std::move(name), [show = std::move(show)](this auto, std::string rest, Pose) -> Task<> {
        // Has to be finished before show runs, as the samples look up their definitions in the
        // database.
        co_await GameDatabase::LoadDatabaseFromContentPacks({});
        // Made when the first entry is shown and kept by all later ones. It is allocated and never
        // deleted, so no destructor runs for it at exit.
        [[maybe_unused]] static const auto& backdrop = *new PanelBackdropGroup(
            PanelBackdropGroup::Create(&Assets::LoadNow<CanvasSortingOrder>("ui/layers/contracts")));
        show(rest);
        // Gives the screen a second to build up and play its intro. Unscaled time passes even
        // where the game's time is slowed or stopped.
        co_await Delay(1, Clock::Unscaled);
    });
}

// Nobody waits for the answer of the screen, so it simply stays open for the picture.
void ShowRunning(const Ref<GameServerClient>& client) {
    ActiveContractsScreen::Show(client, &client->GameData().ActiveCar()->ContractsInfo(), {}).Forget();
}

// For parts that are no screens of their own: they need a canvas to lie on, and the high sorting
// order lifts it above the backdrop.
SceneObject& ViewOverBackdrop() {
    auto& screen = InstantiateAsset("ui/kit/View");
    screen.GetComponent<CanvasManager>()->SetCustomSortingOrder(1000);
    return screen;
}

// Puts both list sizes side by side. A list that is the sole child of the view gets inset 100 and
// width 496, any later one inset 700 and width 424. The first thus ends at 596, which leaves 104
// free between them.
void ShowRows(const Ref<GameServerClient>& client) {
    auto& screen = ViewOverBackdrop();
    for (const char* list : {"ui/contracts/List", "ui/contracts/SmallList"}) {
        auto& rows = InstantiateAsset<ActiveContractListDisplay>(list, &screen);
        rows.SetupWithCar(client->GameData().ActiveCar(), client->GameData());
        rows.Owner().GetComponent<RectTransform>()->SetInset(RectEdge::Left, screen.Children().size() == 1 ? 100 : 700,
                                                             screen.Children().size() == 1 ? 496 : 424);
    }
}

// The first has 4 + 5 = 9 goals. The second is sequential, and ShowProgress relies on its index,
// so the order matters.
std::vector<ContractDto> LongOnes() {
    auto inOrder = Contract(ContractColor::Blue, "wheel_turbine", 3, 2);
    inOrder.Features.Sequential = true;
    return {Contract(ContractColor::Orange, "yorune_hood_scoop", 4, 5), inOrder,
            Contract(ContractColor::Pink, "yorune_front_track", 2, 1)};
}

// Shows the contract at index 1, which is the sequential one of LongOnes. The client needs at
// least two contracts.
void ShowProgress(const Ref<GameServerClient>& client) {
    const auto& contracts = client->GameData().ActiveCar()->ContractsInfo().Contracts();
    InstantiateAsset<ActiveContractDisplay>("ui/contracts/ProgressCard", &ViewOverBackdrop())
        .Setup(client->GameData(), contracts[1]);
}

// Initialising this constant is what registers the entries, before any of them is asked for. The
// chain goes on only while Add returns true: a false would leave out all entries after it.
const bool AreShown =
    Add("contracts/rows", [](const auto&) { ShowRows(ClientWith(LongOnes())); }) &&
    Add("contracts/progress", [](const auto&) { ShowProgress(ClientWith(LongOnes())); }) &&
    Add("contracts",
        [](const auto&) {
            const auto client = Client();
            RegularContractListScreen::Instantiate(client->GameData(), client->GameData().ActiveCar(), false);
        }) &&
    Add("contracts/money", [](const auto&) { CurrencyContractListScreen::Instantiate(Client()->GameData(), false); }) &&
    Add("contracts/kinds",
        [](const auto&) { ContractsProcess::Run(Client(), std::make_shared<ActivateContractMode>()).Forget(); }) &&
    Add("contracts/running",
        [](const auto&) {
            // Of the three contracts this one is given a state to collect and the next a lost one
            // with its reason, while the orange one keeps the state that a new ContractDto starts
            // with.
            auto ready = Contract(ContractColor::Blue, "wheel_turbine", 3, 2);
            ready.State = ContractState::ReadyToCollect;
            auto lost = Contract(ContractColor::Pink, "tier_crown_turbo", 2, 2);
            lost.State = ContractState::Failed;
            lost.FailureReason = ContractFailureReason::SuddenDeath;
            ShowRunning(ClientWith({Contract(ContractColor::Orange, "yorune_hood_scoop", 2, 1), ready, lost}));
        }) &&
    Add("contracts/long", [](const auto&) { ShowRunning(ClientWith(LongOnes())); }) &&
    Add({"contract/", {"wheel_turbine", "key"}},
        [](const std::string& item) {
            // Held in a local because player refers into its data.
            const auto client = Client();
            const auto& player = client->GameData();
            const Ref district = GameDatabase::Lookup<DistrictDefinition>("vesperfell");
            // The name after the slash picks the screen: "key" takes the first key contract of the
            // district, which must have one, and anything else is looked up as an item.
            if (item == "key")
                DistrictKeyContractScreen::Instantiate(player, player.ActiveCar(), district,
                                                       district->KeyContracts.front());
            else
                RegularContractScreen::Instantiate(player, player.ActiveCar(),
                                                   GameDatabase::Lookup<CarEarnableDefinition>(item));
        }) &&
    Add("missions", [](const auto&) { MissionsAndMilestonesScreen::Show(Client()).Forget(); }) &&
    Add("passes", [](const auto&) { RacePassExplainerScreen::ShowIfNeeded(Client()).Forget(); }) &&
    Add({"locked/", {"yorune_front_track", "wheel_turbine", "neon_full"}}, [](const std::string& item) {
        // The item decides which sentence and buttons appear, since Setup chooses by its acquire
        // method. The client is passed on by reference and kept there as a Ref.
        const auto client = Client();
        InstantiateAsset<UnlockRequirement>("ui/contracts/UnlockRequirement", &ViewOverBackdrop())
            .Setup(client->GameData().ActiveCar(), GameDatabase::Lookup<CarEarnableDefinition>(item), *client);
    });

}  // namespace
