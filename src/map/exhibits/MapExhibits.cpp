// The map for tools/picture, of the sample player: "map", "map/race" and "map/garage" with one chosen, "map/full" with
// everything at once, "map/waits" with a race whose turn has not come, "map/district" and "map/locked" with a district,
// "map/key" and "map/contract" while something new is shown. "minimap" is the small one in a race, best with
// in=brinehook.
#include "cars/spawning/CarFactory.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/showcase/Showcase.h"
#include "foundation/InstancingStage.h"
#include "foundation/QvrTime.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/progression/MissionDefinition.h"
#include "map/Minimap.h"
#include "map/WorldMapScreen.h"
#include "map/places/ContractIcons.h"
#include "map/places/LocationIcons.h"
#include "shell/exhibits/SampleClient.h"
#include "shell/exhibits/SamplePlayer.h"

namespace {

using Icons = MinimapIconCollection;

// Reads the district from the database on each call and dereferences it at once. The exhibits
// therefore await LoadDatabaseFromContentPacks before anything here calls it.
DistrictDefinition& Brinehook() { return *GameDatabase::Lookup<DistrictDefinition>("brinehook"); }

// With these of the district's races and challenges.
ContractDto Contract(ContractColor color, std::shared_ptr<RewardBase> reward, std::initializer_list<std::size_t> races,
                     std::initializer_list<std::size_t> challenges, bool isDone) {
    // The id is made from the colour's number, so contracts of one car need different colours to
    // have different ids.
    ContractDto contract{.Id = Uuid("contract " + std::to_string(int(color))), .Color = color};
    // Asked before the reward is moved into the contract at the end; after that move the pointer
    // would be empty and no contract would count as money.
    const bool isMoney = std::dynamic_pointer_cast<CurrencyReward>(reward) != nullptr;
    contract.Type = isMoney ? ContractType::Currency : ContractType::Regular;
    // Counted from now, so the time left looks the same whenever the picture is taken.
    contract.ExpiresAt = QvrTime::UtcNow() + std::chrono::hours(331);
    // The numbers are positions in the district's own list, from 0. A finished contract has all
    // its races completed, an unfinished one none.
    for (const std::size_t i : races)
        contract.Races.push_back({.RaceDefinition = Brinehook().RaceDefinitions.at(i), .Completed = isDone});
    for (const std::size_t i : challenges)
        contract.Challenges.push_back(
            {.ChallengeDefinition = Brinehook().ChallengeDefinitions.at(i), .Target = 31, .Completed = isDone});
    // An unfinished contract keeps the state that a new ContractDto starts with.
    if (isDone) contract.State = ContractState::ReadyToCollect;
    contract.Rewards = {std::move(reward)};
    return contract;
}

std::shared_ptr<RewardBase> Item(const char* id) {
    const auto reward = std::make_shared<CarItemReward>();
    reward->ItemDefinition = GameDatabase::Lookup<CarEarnableDefinition>(id);
    return reward;
}

// Works on a local copy of the sample player's data, changes its last car and its daily missions,
// and hands the whole to the client at the end. The database has to be loaded, as currencies,
// rewards and missions are looked up in it.
Ref<GameServerClient> Client(bool isFull) {
    const auto client = SampleClient();
    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    auto data = SamplePlayerData();
    data.Cars.back().DistrictAccessStates = {{&Brinehook(), true, {}}};
    // A reference into the last car. Adding another car to data while it is in use could leave it
    // dangling.
    auto& contracts = data.Cars.back().ContractsInfo.Contracts;
    const auto passes = std::make_shared<CurrencyReward>(currencies.RacePasses->CreateBundle(10));
    if (isFull) {
        // Race 0 belongs to both the orange and the pink contract, race 5 to both the blue and the
        // pink one, so the full map also shows races shared by two contracts. The challenges do
        // not overlap. Blue is the finished one, ready to collect.
        contracts = {Contract(ContractColor::Orange, Item("yorune_hood_scoop"), {0, 1, 2, 3}, {0, 1, 2}, false),
                     Contract(ContractColor::Blue, passes, {4, 5}, {3}, true),
                     Contract(ContractColor::Pink, Item("wheel_turbine"), {0, 5}, {4, 5}, false)};
        // Pink, the last in the list, is the sequential one. The exhibit "map/waits" searches for
        // exactly this flag, so without it nothing would be clicked there.
        contracts.back().Features.Sequential = true;
    } else {
        contracts = {Contract(ContractColor::Orange, Item("yorune_hood_scoop"), {0}, {0}, false),
                     Contract(ContractColor::Blue, passes, {1}, {1}, true)};
    }
    data.DailyMissions.EndAt = QvrTime::UtcNow() + std::chrono::hours(9);
    // Counts down over the missions: the first has 3 done, the second 2, the third 1, each against
    // its own target.
    int done = 3;
    for (const auto& mission : GameDatabase::GetAllElementsNonAlloc<MissionDefinition>() | std::views::take(3))
        data.DailyMissions.Missions.push_back(
            {.MissionDefinition = mission, .Current = done--, .Target = mission->Target});
    client->GameData().SetData(data);
    return client;
}

// The name also picks the data: "map/full" and "map/waits" get the full set of contracts, other
// names the short one. As choose is a plain function pointer, the lambdas given to it cannot
// capture anything.
bool AddMap(const char* name, void (*choose)(WorldMapScreen& map)) {
    // isFull is worked out here, while the name is at hand, and kept in the closure. The closure
    // is passed by value as the coroutine's own object, so what it captured outlives the first
    // co_await.
    return Showcase::Add(
        name,
        [choose, isFull = std::string_view(name) == "map/full" || std::string_view(name) == "map/waits"](
            this auto, std::string, Pose) -> Task<> {
            // Comes first, since the client's data and the district are both looked up in the
            // database.
            co_await GameDatabase::LoadDatabaseFromContentPacks({});
            auto& map = WorldMapScreen::Instantiate(Client(isFull));
            map.Open();
            // The map gets time to open before the district is entered. Only then does choose run,
            // because several choices look for icons among the map's children.
            co_await Delay(1, Clock::Scaled, {});
            map.EnteredDistrict(Brinehook());
            choose(map);
            co_await Delay(1.5, Clock::Scaled, {});
        });
}

void SelectDistrict(WorldMapScreen& map, const char* id) {
    map.SelectDistrict(*GameDatabase::Lookup<DistrictDefinition>(id), false);
}

// Initialising this constant is what registers the exhibits. The chain stops at the first AddMap
// that returns false, and those after it would not be added.
const bool IsMapShown =
    AddMap("map", [](auto&) {}) && AddMap("map/full", [](auto&) {}) &&
    AddMap("map/race", [](auto& map) { map.Owner().template GetInChildren<WorldMapRaceIcon>()->OnQvrClick(); }) &&
    AddMap("map/waits",
           [](auto& map) {
               // In the full data only the pink contract is sequential, so this reaches its races
               // whose turn has not come and passes over the open ones.
               for (auto* icon : map.Owner().template GetAllInChildren<WorldMapRaceIcon>())
                   if (icon->Contract()->Features.Sequential && !icon->IsOpen()) icon->OnQvrClick();
           }) &&
    AddMap("map/garage", [](auto& map) { map.Owner().template GetInChildren<WorldMapGarageIcon>()->OnQvrClick(); }) &&
    AddMap("map/district", [](auto& map) { SelectDistrict(map, "brinehook"); }) &&
    AddMap("map/locked", [](auto& map) { SelectDistrict(map, "vesperfell"); }) &&
    AddMap("map/key", [](auto& map) { map.PlayRandomKeyEarnedAnim(); }) &&
    AddMap("map/contract", [](auto& map) { map.PlayRandomContractIntroAnim(); });

std::shared_ptr<IMinimapIconLocationProvider> At(Vec3 place) {
    return std::make_shared<StaticMinimapIconLocationProvider>(place, false, NoRotation);
}

// The closure is taken by value here, too. Car, icons and path are all in place before the minimap
// is created, and the icons reach it through the shared collection rather than through Setup.
const bool IsMinimapShown = Showcase::Add("minimap", [](this auto, std::string, Pose spot) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    const Ref<CarDefinition> definition = GameDatabase::Lookup<CarDefinition>("yorune");
    // Awaited before the icons are made, as the player's icon follows this car's object and the
    // minimap's Setup needs the car.
    const auto car = co_await CarFactory::Spawn(CarBuild::Stock(definition), true, spot.position, spot.rotation, {});
    const auto& templates = GameDatabase::First<MinimapIconTemplates>();
    const auto show = [](const TemplateReference<MinimapIcon>& icon, auto place) {
        Icons::Instance().Add(std::make_shared<Icons::IconEntry>(icon, std::move(place), Icons::Visibility::Minimap));
    };
    // Turns an offset from the spot into a place in the world: ahead(-70, 20) is 70 to the
    // negative side and 20 forward, however the spot is turned.
    const auto ahead = [&](float aside, float along) { return At(spot * Vec3(aside, 0, along)); };
    // Follows the car's transform, while the icons below stand at fixed places.
    show(templates.PlayerIcon, std::make_shared<TransformMinimapIconLocationProvider>(&car->Owner(), true));
    show(templates.TargetCheckpointIcon.Blue, ahead(0, 45));
    show(templates.NextCheckpointIcon.Blue, ahead(0, 90));
    show(templates.ChallengeActivityIcon.Pink, ahead(-70, 20));
    // About 390 away from the car, where the other fixed icons are within 90, so it is by far the
    // most distant one.
    show(templates.RaceActivityIcon.Orange, ahead(300, 250));
    // The 300 is the distance between the first point below, at -100, and the last, at 200.
    ActivityUiData::RacePathData way{true, false, false, {}, 300};
    // Steps of 5 give 61 points with both ends included, starting 100 behind the car.
    for (float along = -100; along <= 200; along += 5) {
        const Vec3 point = spot * Vec3(0, 0, along);
        // The path is flat: the world's x and z become its two coordinates, and the height is
        // dropped.
        way.Positions.emplace_back(point.x, point.z);
    }
    const Ref<DistrictDefinition> district = GameDatabase::Lookup<DistrictDefinition>("brinehook");
    // The empty tracker means that there is no progress to follow; RacePathMapLine shows such a
    // path in full.
    Icons::Instance().Add(std::make_shared<Icons::RacePathEntry>(way, district, Icons::Visibility::Minimap,
                                                                 Ref<RacePathEntityTracker>(), ContractColor::Blue));

    auto& view = InstantiateAsset("ui/kit/View");
    static const HeldAsset<Template> held("ui/map/Minimap");  // its pictures are still drawn afterwards
    auto& minimap = InstancingStage::InstantiateUi(*held->Root().GetComponent<Minimap>(), &view, [&](Minimap& minimap) {
        minimap.Setup(*district, *car, true, true);
    });
    minimap.ShowOutline(true);
    co_await Delay(1, Clock::Scaled, {});
});

}  // namespace
