/*
 * Checks the rules that decide what a player may buy, use or try on, and which race a tutorial
 * picks. The fixture loads the SmallGarage definitions, a test puts owned cars and money into
 * GameData, and the utilities are then asked about that state. Definitions are looked up by id and
 * shared within a test, so an edit to one is seen by the rule that is asked next.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "gamedata/tests/TestDatabase.h"
#include "model/CarUtilities.h"
#include "model/TutorialUtilities.h"
#include "model/tests/SmallGarage.h"

namespace {
using testing::ElementsAre;

class PlayerRules : public testing::Test {
protected:
    template<class T>
    static Ref<T> Get(std::string_view id) {
        return GameDatabase::Lookup<T>(id);
    }
    static std::vector<std::string> Ids(const auto& items) {
        std::vector<std::string> ids;
        for (const auto& item : items) ids.push_back(item->GetId());
        return ids;
    }
    // The level index counts from zero, and the build is the stock one until a test changes it.
    static CarDto Owned(const char* car, int levelIndex = 0) {
        CarDto dto;
        dto.CarDefinition = Get<CarDefinition>(car);
        dto.LevelInfo = {Get<LevelProgressionPathDefinition>("path"), levelIndex};
        dto.Build = CarBuild::Stock(dto.CarDefinition);
        return dto;
    }
    // Replaces the whole player state, so a second call does not add to the cars of the first. The
    // first car becomes the active one; an empty list leaves none.
    void Own(std::vector<CarDto> cars) {
        GameDataDto dto;
        dto.Cars = std::move(cars);
        // The parameter has been moved from by now, so the first car is read from the DTO.
        dto.Player.ActiveCarDefinition = dto.Cars.empty() ? nullptr : dto.Cars.front().CarDefinition.Get();
        _gameData->SetData(dto);
    }
    static DecalLayer Layer(const char* id, const char* decal) {
        DecalLayer layer;
        layer.LayerId = id;
        layer.DecalDefinition = Get<DecalDefinition>(decal);
        return layer;
    }
    // Declared before the game data, so it is built first and destroyed last. The type on the next
    // line needs its leading colons because the function Owned hides it inside this class.
    TestDatabase _database{SmallGarage};
    ::Owned<GameData> _gameData = MakeOwned<GameData>();
};

TEST_F(PlayerRules, TiersAskForCarsThatWereDriven) {
    const auto isMet = [&](const char* car) {
        return CarUtilities::PurchaseRequirementsMet(*Get<CarDefinition>(car), *_gameData);
    };
    // Without any cars, the tiers of these two already ask for nothing.
    EXPECT_TRUE(isMet("car") && isMet("gift"));
    // Two cars are not enough by themselves: level indexes 4 and 3 fail, 4 and 4 pass.
    Own({Owned("car", 4), Owned("bare", 3)});
    EXPECT_FALSE(isMet("fast"));
    Own({Owned("car", 4), Owned("bare", 4)});
    EXPECT_TRUE(isMet("fast"));
}

// The wallet stands in the way last: more money can be had at once.
TEST_F(PlayerRules, CarsAreSoldOrRefusedWithAReason) {
    // A fixed time keeps the early access window independent of the day on which the test runs.
    const auto now = FromIso8601("2026-03-01T18:00Z");
    const auto day = std::chrono::days(1);
    const auto answer = [&](const char* car, DateTime time) {
        const auto refusal = CarUtilities::WhyNot(*Get<CarDefinition>(car), *_gameData, time);
        return refusal ? refusal->ErrorId : "sold";
    };
    GameDataDto dto;
    dto.Cars = {Owned("car", 4)};
    dto.Player.ActiveCarDefinition = Get<CarDefinition>("car");
    dto.Wallet.CurrencyBundle = Get<CurrencyDefinition>("cash")->CreateBundle(100);
    _gameData->SetData(dto);

    // The price is one more than the 100 in the wallet, so within the window money is the only
    // obstacle left. The definition is edited in place, and the answers below see the change.
    Get<CarDefinition>("gift")->EarlyAccess = {true, now, now + day,
                                               Get<CurrencyDefinition>("cash")->CreateBundle(101)};
    EXPECT_EQ(answer("car", now), Refusal::AlreadyOwned);
    EXPECT_EQ(answer("fast", now), Refusal::RequirementsNotMet);  // its tier asks for two cars
    EXPECT_EQ(answer("bare", now), Refusal::RequirementsNotMet);  // no dealer has it
    // A day before the window opens the car is refused for its requirements, before its price
    // matters.
    EXPECT_EQ(answer("gift", now - day), Refusal::RequirementsNotMet);
    EXPECT_EQ(answer("gift", now), Refusal::InsufficientFunds);
    EXPECT_EQ(answer("gift", now + 2 * day), "sold");  // for nothing, after its early access
}

TEST_F(PlayerRules, SharedBuildsAreTakenOverWithWhatIsOwned) {
    auto dto = Owned("car");
    // Only these two are earned; stars covers the star decal used below.
    dto.EarnedDefinitions = {Get<CarEarnableDefinition>("wide_bumper"), Get<CarEarnableDefinition>("stars")};
    Own({dto});

    auto shared = dto.Build;
    shared.InstalledModDefinitions = {Get<ModDefinition>("vented_hood"), Get<ModDefinition>("wide_bumper")};
    shared.InstalledUpgradeDefinitions = {Get<UpgradeDefinition>("turbo")};
    shared.BasePaint = {Get<PaintFinishDefinition>("matte"), Colour{1, 0, 0}};
    shared.DecalLayers = {Layer("a", "star"), Layer("b", "moon"), Layer("c", "moon")};
    shared.Wheels.SetRims({Get<WheelDefinition>("spinner"), 1, 1, 1}, true);
    shared.Neons.NeonLayoutDefinition = Get<NeonLayoutDefinition>("bright");

    // The two moon layers give one entry, moons. The earned bumper and the star layer do not
    // appear, but parts that the build has from stock, such as solid, do when the player has not
    // earned them.
    EXPECT_THAT(Ids(CarUtilities::GetMissingItemsFromBuild(*_gameData, shared)),
                ElementsAre("vented_hood", "turbo", "matte", "spinner", "solid", "flat", "high", "moons", "bright",
                            "steady", "single"));
    const auto build = CarUtilities::GetBuildWithOnlyOwnedItems(*_gameData, shared);
    // The hood that is not owned gives way to the stock one, and the stock parts that the shared
    // build lacks are filled in. The earned bumper follows after them.
    EXPECT_THAT(Ids(build.InstalledModDefinitions),
                ElementsAre("stock_hood", "stock_spoiler", "sticker", "wide_bumper"));
    EXPECT_TRUE(build.InstalledUpgradeDefinitions.empty());
    EXPECT_EQ(build.BasePaint.PaintFinishDefinition->GetId(), "solid");
    // Only the finish falls back to stock; the colour of the shared build stays.
    EXPECT_EQ(build.BasePaint.Color, (Colour{1, 0, 0}));
    EXPECT_EQ(build.DecalLayers.size(), 1u);
    EXPECT_TRUE(build.Wheels.RearRims().IsSameAs(CarWheelRims::Stock(Get<WheelDefinition>("rim"))));
    EXPECT_EQ(build.Wheels.RearPaint().RimPaint().PaintFinishDefinition->GetId(), "rim_metallic");
    EXPECT_EQ(build.Neons.NeonLayoutDefinition->GetId(), "dark");
    // The shared build itself must keep its three layers, as the reduced one is a copy.
    EXPECT_EQ(shared.DecalLayers.size(), 3u);

    // The player does not own this car, so there is nothing to compare the build with and the call
    // throws.
    shared.CarDefinition = Get<CarDefinition>("fast");
    EXPECT_THROW(CarUtilities::GetMissingItemsFromBuild(*_gameData, shared), std::logic_error);
}

TEST_F(PlayerRules, ItemsAreTriedOnACopy) {
    auto build = CarBuild::Stock(Get<CarDefinition>("car"));
    // A hue unlike the stock one shows further down whether a new layout replaces the colour or
    // keeps it.
    build.Neons.PrimaryColor.h = 0.9f;
    build.Wheels.SetTiresLinked(false);
    const auto apply = [&](std::initializer_list<const char*> ids) {
        // The list starts with a reward that holds no item, which has to be passed over.
        RewardList rewards{std::make_shared<CarXpReward>()};
        for (const auto* id : ids) {
            rewards.push_back(std::make_shared<CarItemReward>());
            // The cast fits because the element pushed on the line before is a CarItemReward.
            static_cast<CarItemReward&>(*rewards.back()).ItemDefinition = Get<CarEarnableDefinition>(id);
        }
        return CarUtilities::ApplyRewardsToBuild(build, rewards);
    };
    const auto changed = apply({"vented_hood", "turbo", "turbo", "spinner", "matte", "rim_solid", "low", "bright"});
    // The new hood takes out the stock hood but is appended at the end, so the order changes.
    EXPECT_THAT(Ids(changed.InstalledModDefinitions), ElementsAre("stock_spoiler", "sticker", "vented_hood"));
    // turbo was given twice and is installed once.
    EXPECT_THAT(Ids(changed.InstalledUpgradeDefinitions), ElementsAre("turbo"));
    EXPECT_EQ(changed.BasePaint.PaintFinishDefinition->GetId(), "matte");
    EXPECT_EQ(changed.Stance.SuspensionDefinition->GetId(), "low");
    EXPECT_TRUE(changed.Wheels.TiresLinked());
    EXPECT_EQ(changed.Wheels.RearRims().SpinnerSpeed, 0.5f);  // the spinner's own
    EXPECT_EQ(changed.Wheels.RearRims().RimSize, 0.5f);       // as before
    EXPECT_EQ(changed.Wheels.RearPaint().SpokePaint().PaintFinishDefinition->GetId(), "rim_solid");
    EXPECT_EQ(changed.Neons.PrimaryColor.h, 0.5f);  // from the stock layout on
    // Now bright is already installed, so applying it again must leave the hue of 0.9 alone. The
    // lambda refers to build and therefore sees the new one.
    build = changed;
    build.Neons.PrimaryColor.h = 0.9f;
    EXPECT_EQ(apply({"bright"}).Neons.PrimaryColor.h, 0.9f);
}

TEST_F(PlayerRules, NewPlayersGetTheEasiestRace) {
    const auto contract = [](const char* id, DateTime end, std::initializer_list<const char*> races) {
        ContractDto dto;
        dto.Id = id;
        dto.ExpiresAt = end;
        for (const auto* race : races) dto.Races.push_back({Get<RaceDefinition>(race)});
        return dto;
    };
    const DateTime tomorrow = DeviceUtcNow() + std::chrono::hours(24);
    // The first case picks among running contracts. The other two hold a contract that ends at
    // NoDate, whose races are passed over: search comes from the contract that still runs, and
    // with no such contract there is no race.
    const std::pair<std::vector<ContractDto>, const char*> cases[] = {
        {{contract("a", tomorrow, {"ring", "quay_sprint"}), contract("b", tomorrow, {"hill_sprint"})}, "quay_sprint"},
        {{contract("c", NoDate, {"quay_sprint"}), contract("d", tomorrow, {"search"})}, "search"},
        {{contract("e", NoDate, {"ring"})}, nullptr}};
    for (const auto& [contracts, wanted] : cases) {
        auto dto = Owned("car");
        dto.ContractsInfo.Contracts = contracts;
        Own({dto});
        const auto race = TutorialUtilities::SelectRaceForTutorial(_gameData->GetCar(dto.CarDefinition));
        // No race becomes an empty id on both sides, so a missing race and an unexpected one both
        // fail with a readable difference.
        EXPECT_EQ(race ? race->RaceDefinition->GetId() : "", wanted ? wanted : "");
    }
}

}  // namespace
