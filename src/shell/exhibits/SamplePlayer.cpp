#include "shell/exhibits/SamplePlayer.h"

#include "foundation/QvrTime.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/items/CarItems.h"

namespace {

template<class T>
std::vector<Ref<T>> All(std::initializer_list<const char*> ids) {
    std::vector<Ref<T>> found;
    for (const char* id : ids) {
        found.emplace_back(GameDatabase::Lookup<T>(id));
        if (!found.back()) throw std::runtime_error("The sample player's " + std::string(id) + " does not exist");
    }
    return found;
}

CarDto OwnedCar(const char* id, int level) {
    CarDto car;
    car.CarDefinition = GameDatabase::Lookup<CarDefinition>(id);
    const auto& path = GameDatabase::First<MetagameData>().CarLevelProgressionPath;
    int experience = 1240;
    for (int i = 0; i < level; ++i) experience += path->Levels()[std::size_t(i)].XpToLevelUp;
    car.LevelInfo = {path, level, experience};
    car.Build = CarBuild::Stock(car.CarDefinition);
    return car;
}

ContractDto Running(const Ref<CarDefinition>& car, const char* id) {
    const Ref item = GameDatabase::Lookup<CarEarnableDefinition>(id);
    ContractDto contract{.Id = Uuid(id), .Color = ContractColor::Blue, .Type = ContractType::Regular};
    contract.SourceId = CarItems::GetItemCompatibility(*car, item)->ContractBlueprint.SourceId;
    contract.ExpiresAt = QvrTime::UtcNow() + std::chrono::hours(21);
    const auto& races = GameDatabase::GetAllElementsNonAlloc<RaceDefinition>();
    contract.Races = {{.RaceDefinition = races.at(0), .Completed = true}, {.RaceDefinition = races.at(1)}};
    contract.Challenges = {
        {.ChallengeDefinition = GameDatabase::First<DistrictDefinition>().ChallengeDefinitions.at(0), .Target = 31}};
    const auto reward = std::make_shared<CarItemReward>();
    reward->ItemDefinition = item;
    contract.Rewards = {reward};
    return contract;
}

}  // namespace

static bool areRich = false;
void MakeSamplePlayersRich() { areRich = true; }

CurrencyBundle SampleWallet() {
    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    const auto part = [](const auto& currency, int usual) { return currency->CreatePart(areRich ? 9'999'999 : usual); };
    return part(currencies.Cash, 48250).AsBundle() + part(currencies.RacePasses, 7) + part(currencies.Credits, 1320) +
           part(currencies.ContractTokens, 14);
}

GameDataDto SamplePlayerData() {
    GameDataDto dto;
    dto.Wallet.CurrencyBundle = SampleWallet();
    dto.Wallet.RacePassLastRefreshedAt = QvrTime::UtcNow() - std::chrono::seconds(66);
    dto.Cars = {OwnedCar("nibbet", 4), OwnedCar("rasuno", 2), OwnedCar("yorune", 6)};
    for (const auto& car : dto.Cars) dto.Player.EarnedDefinitions.emplace_back(car.CarDefinition);

    auto& car = dto.Cars.back();
    dto.Player.ActiveCarDefinition = car.CarDefinition;
    car.EarnedDefinitions = All<CarEarnableDefinition>(
        {"yorune_hood_vent", "yorune_front_lip", "yorune_spoiler_duck", "yorune_spoiler_wing", "wheel_bun",
         "wheel_dish",       "wheel_reed",       "tyre_white",          "paint_metallic",      "paint_pearl",
         "neon_sides",       "neon_full",        "neon_ends",           "pulse_breathe",       "dual_split",
         "susp_low",         "susp_slam",        "camber_neg_s",        "tier_crown_intake",   "tier_crown_diff",
         "dp_numbers"});
    car.Build.InstalledModDefinitions.emplace_back(GameDatabase::Lookup<ModDefinition>("yorune_hood_vent"));
    car.Build.CullOutOverlappingMods();
    car.Build.InstalledUpgradeDefinitions = All<UpgradeDefinition>({"tier_crown_intake"});
    car.Build.Neons.NeonLayoutDefinition = GameDatabase::Lookup<NeonLayoutDefinition>("neon_full");
    car.Build.Neons.PrimaryColor = ColorHsv::FromColor(Colour::FromHex(0xC8FF2E));
    car.Build.BasePaint.Color = Colour::FromHex(0x1E3FD8);
    car.ContractsInfo.Contracts = {Running(car.CarDefinition, "yorune_hood_scoop")};
    dto.NewAlerts.GetOrCreateCarNewAlerts(car.CarDefinition).NewEarnableDefinitions =
        All<EarnableDefinition>({"yorune_spoiler_wing", "wheel_reed", "paint_pearl", "dual_split"});
    return dto;
}

Owned<GameData> MakeSamplePlayer() {
    auto player = MakeOwned<GameData>();
    player->SetData(SamplePlayerData());
    return player;
}
