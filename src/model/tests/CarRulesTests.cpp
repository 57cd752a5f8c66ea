/*
 * Checks the rules about cars against the small database SmallGarage: which items fit and in what
 * order they are listed, how parts displace each other, what a factory build holds, and how rank,
 * livery complexity and the price of changes are worked out. The fixture's helpers turn ids into
 * definitions and results back into ids or amounts of cash, so that expectations read as plain
 * lists and numbers.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "gamedata/currency/Currency.h"
#include "gamedata/tests/TestDatabase.h"
#include "model/CarBuildDelta.h"
#include "model/CarUtilities.h"
#include "model/PerformanceRankUtility.h"
#include "model/tests/SmallGarage.h"

namespace {
using testing::ElementsAre;
using testing::IsEmpty;

class CarRules : public testing::Test {
protected:
    template<class T>
    static Ref<T> Get(std::string_view id) {
        return GameDatabase::Lookup<T>(id);
    }
    static CarItems::Mods Mods(std::initializer_list<const char*> ids) {
        CarItems::Mods mods;
        for (const auto* id : ids) mods.push_back(Get<ModDefinition>(id));
        return mods;
    }
    // A null reference shows up as an empty string instead of crashing, so one left in a result
    // makes the comparison fail readably.
    static std::vector<std::string> Ids(const auto& items) {
        std::vector<std::string> ids;
        for (const auto& item : items) ids.push_back(item ? item->GetId() : "");
        return ids;
    }
    // Looks at cash only; an amount in another currency would not show in these tests.
    static int Cost(const CurrencyBundle& bundle) { return bundle.AmountOf(GameDatabase::First<CurrencyTypes>().Cash); }
    // All layers use the same decal, so they differ by id and width alone. A negative size mirrors
    // the layer.
    static DecalLayer Layer(const char* id, float size = 1) {
        DecalLayer layer;
        layer.LayerId = id;
        layer.DecalDefinition = Get<DecalDefinition>("star");
        layer.Scale = Vec3{size, 1, 1};
        return layer;
    }
    // Must be declared before _car: members are initialised in order of declaration, and the
    // lookup for _car needs the database to be there.
    TestDatabase _database{SmallGarage};
    const CarDefinition& _car = *Get<CarDefinition>("car");
};

TEST_F(CarRules, ItemsFitByTheCarsOwnEntriesFirst) {
    EXPECT_EQ(CarUtilities::GetItemCompatibility(_car, Get<UpgradeDefinition>("turbo"))->AcquireMethod,
              ItemAcquireMethod::Contract);
    EXPECT_THAT(Ids(CarUtilities::GetAllCompatibleItems<UpgradeDefinition>(_car)), ElementsAre("turbo", "intake"));
    // The turbo fits the car too but is got by contract, so it does not appear among the rewards.
    EXPECT_THAT(Ids(CarUtilities::GetItemsInRewardPoolForLevelIndexRange(_car, 2, 3)), ElementsAre("intake"));
    const auto contracts = CarUtilities::GetContractItemsAtSpecificLevelIndex<ModDefinition>(_car, 3);
    ASSERT_EQ(contracts.size(), 1u);
    EXPECT_EQ(contracts[0].Item->GetId(), "wide_bumper");
    EXPECT_FALSE(CarUtilities::IsCompatible(*Get<CarDefinition>("bare"), Get<UpgradeDefinition>("turbo")));
}

TEST_F(CarRules, ListsShowWhatIsOwnedThenWhatComesSoonest) {
    // Owns the spinner alone, which therefore has to lead the sorted list below.
    struct Owner final : IItemOwnership {
        bool IsOwned(const Ref<EarnableDefinition>& item) const override { return item->GetId() == "spinner"; }
    };
    EXPECT_THAT(Ids(CarUtilities::GetAllCompatibleItemsSorted<CarEarnableDefinition>(_car, Owner())),
                ElementsAre("spinner", "stock_hood", "stock_front", "stock_spoiler", "sticker", "rim", "tire",
                            "vented_hood", "turbo", "intake", "wide_bumper"));
    // Given in the opposite order, the two come out as they stand in the full list above.
    EXPECT_THAT(Ids(CarUtilities::OrderForItemListDisplay(Mods({"stock_spoiler", "stock_hood"}), _car, Owner())),
                ElementsAre("stock_hood", "stock_spoiler"));
}

TEST_F(CarRules, PartsThatWantOneSlotGiveWay) {
    EXPECT_THAT(Ids(CarUtilities::GetOemMods(_car)), ElementsAre("stock_hood", "stock_spoiler", "sticker"));
    auto mods = Mods({"stock_hood", "stock_front"});
    // An empty reference, to show that culling drops it along with the overlapping part.
    mods.emplace_back();
    CarUtilities::CullOverlappingMods(mods, true);
    // The hood and the front want the same slot. Here the later one stays, whereas the factory set
    // above keeps the hood.
    EXPECT_THAT(Ids(mods), ElementsAre("stock_front"));

    const auto hood = Get<ModDefinition>("vented_hood");
    auto fitted = CarUtilities::AddModToModList(hood, _car, Mods({"wide_bumper"}));
    // The spoiler and sticker come from the factory set, which fills the slots left open. The
    // stock hood stays away because the vented one takes its place.
    EXPECT_THAT(Ids(fitted), ElementsAre("stock_spoiler", "sticker", "wide_bumper", "vented_hood"));
    // Parts without a slot are no more after the next change.
    fitted = CarUtilities::AddModToModList(hood, _car, fitted);
    EXPECT_THAT(Ids(fitted), ElementsAre("stock_spoiler", "sticker", "wide_bumper", "vented_hood"));
}

TEST_F(CarRules, CarsLeaveTheFactoryWhole) {
    const auto build = CarBuild::Stock(Get<CarDefinition>("car"));
    EXPECT_TRUE(build.InstalledUpgradeDefinitions.empty() && build.DecalLayers.empty());
    EXPECT_EQ(build.BasePaint.Color, Colour::FromHex(0x102030));
    EXPECT_EQ(build.Wheels.RearRims().RimSize, 0.5f);
    EXPECT_TRUE(build.Wheels.RearPaint().SpokeRimLinked());
    EXPECT_TRUE(build.Wheels.FrontTires().TireDefinition);
    EXPECT_TRUE(build.Badges.EngineBadges());
    // A car without wheels in its data still gives a build, with the definition left null.
    EXPECT_FALSE(CarBuild::Stock(Get<CarDefinition>("bare")).Wheels.FrontRims().WheelDefinition);

    StockColorOption option;
    option.HasLivery = true;
    option.DecalLayers = {Layer("a")};
    EXPECT_EQ(CarBuild::StockWithColorOption(Get<CarDefinition>("car"), option).DecalLayers.size(), 1u);
}

TEST_F(CarRules, RankAddsUpTierAndUpgrades) {
    auto build = CarBuild::Stock(Get<CarDefinition>("car"));
    // The 150 of the stock car and the 220 with all upgrades mean that the upgrades bring 70
    // together.
    EXPECT_EQ(PerformanceRankUtility::CalculatePerformanceRank(build), 150);
    build.LoadAllUpgrades();
    EXPECT_EQ(PerformanceRankUtility::CalculatePerformanceRank(build), 220);
    EXPECT_EQ(PerformanceRankUtility::ComputeStockAndMaxPrForCar(_car), std::pair(150, 220));
    // The pairs lie on a line where rank 100 is 0 percent and 600 is 100 percent, so 350 is
    // halfway. Ranks outside run below 0 and above 100 instead of being clamped.
    const std::pair<int, float> cases[] = {{350, 50}, {50, -10}, {700, 120}};
    for (const auto& [rank, share] : cases)
        EXPECT_FLOAT_EQ(PerformanceRankUtility::GetProgressThroughPrRange(rank).Value0To100(), share);
    EXPECT_EQ(PerformanceRankUtility::CalculatePerformanceRank(CarBuild()), 0);  // of a car unknown here
}

TEST_F(CarRules, LiveriesWeighTheirAreas) {
    // The values sit close to the borders: anything above 0 is already Low, Medium begins between
    // 33 and 33.33, and 100 is still High while 101 is too much.
    const std::pair<float, LiveryComplexity> cases[] = {
        {0, LiveryComplexity::None},        {0.01f, LiveryComplexity::Low},     {33, LiveryComplexity::Low},
        {33.33f, LiveryComplexity::Medium}, {66, LiveryComplexity::Medium},     {67, LiveryComplexity::High},
        {100, LiveryComplexity::High},      {101, LiveryComplexity::TooComplex}};
    for (const auto& [share, wanted] : cases)
        EXPECT_EQ(CarUtilities::ComplexityValueToComplexity(Percent::OfTotal(share, 100)), wanted) << share;
    EXPECT_FLOAT_EQ(CarUtilities::CalculateLiveryComplexityValue({Layer("a")}).Value0To100(), 20);
    // The mirrored layer adds another 20 like the first; were its sign kept, the two would cancel
    // out to 0.
    EXPECT_FLOAT_EQ(CarUtilities::CalculateLiveryComplexityValue({Layer("a"), Layer("b", -1)}).Value0To100(), 40);
    const auto matte = Get<PaintFinishDefinition>("matte");
    EXPECT_EQ(Cost(CarUtilities::CalculateLiveryCost(matte, LiveryComplexity::Low)), 5200);
    EXPECT_EQ(Cost(CarUtilities::CalculateLiveryCost(matte, LiveryComplexity::TooComplex)), 7200);
    // Without a livery the finish costs nothing either, even though one is passed in.
    EXPECT_EQ(Cost(CarUtilities::CalculateLiveryCost(matte, LiveryComplexity::None)), 0);
}

TEST_F(CarRules, ChangesAreCountedAndPriced) {
    const auto stock = CarBuild::Stock(Get<CarDefinition>("car"));
    // The baseline of every case: the stock car with one upgrade and three decal layers. A case
    // changes a copy of it, so cases do not affect each other.
    auto tuned = stock;
    tuned.InstalledUpgradeDefinitions = {Get<UpgradeDefinition>("turbo")};
    tuned.DecalLayers = {Layer("a"), Layer("b"), Layer("c")};
    // The count depends on the kind of change. Exchanging a mod is one change, but exchanging an
    // upgrade is two, one removed and one added. Taking a mod off counts 0 and taking an upgrade
    // off counts 1, both for free. The decal layers count as one livery, so clearing all three is
    // a single change.
    const struct {
        const char* name;
        std::function<void(CarBuild&)> change;
        int count, cost;
    } cases[] = {
        {"nothing", [](CarBuild&) {}, 0, 0},
        {"a part for another",
         [&](CarBuild& b) {
             // The vented hood pushes out the stock hood, and the pair counts as one change.
             b.InstalledModDefinitions =
                 CarItems::AddModToModList(Get<ModDefinition>("vented_hood"), _car, b.InstalledModDefinitions);
         },
         1, 2},
        {"a part less", [](CarBuild& b) { b.InstalledModDefinitions.pop_back(); }, 0, 0},
        {"an upgrade for another",
         [](CarBuild& b) { b.InstalledUpgradeDefinitions = {Get<UpgradeDefinition>("intake")}; }, 2, 20},
        {"an upgrade less", [](CarBuild& b) { b.InstalledUpgradeDefinitions.clear(); }, 1, 0},
        {"another colour", [](CarBuild& b) { b.BasePaint.Color.r = 1; }, 1, 100},
        {"tyres and rear rims",
         [](CarBuild& b) {
             // Tyres and rims both change, yet one change is expected, since the wheels count as a
             // whole. The rims are unlinked before the rear ones are set, so that front and rear
             // may differ.
             b.Wheels.SetFrontTires({});
             b.Wheels.SetRimsLinked(false);
             b.Wheels.SetRearRims({});
         },
         1, 10000},
        {"another camber", [](CarBuild& b) { b.Stance.CamberDefinition = Get<CamberDefinition>("leaning"); }, 1, 1000},
        {"neons in another colour", [](CarBuild& b) { b.Neons.PrimaryColor.v = 0.5f; }, 1, 2000},
        {"no livery", [](CarBuild& b) { b.DecalLayers.clear(); }, 1, 0},
        {"two layers swapped", [](CarBuild& b) { std::swap(b.DecalLayers[0], b.DecalLayers[1]); }, 1, 6100},
        {"a badge", [](CarBuild& b) { b.Badges.SetRearBadges(false); }, 1, 20000},
    };
    for (const auto& [name, change, count, cost] : cases) {
        auto changed = tuned;
        change(changed);
        const auto delta = CarBuildDelta::Calculate(tuned, changed);
        EXPECT_EQ(delta.ChangeCount(), count) << name;
        EXPECT_EQ(Cost(delta.CalculateCostToApply()), cost) << name;
        // The string makes this compare text and not pointers. A change is expected even for "a
        // part less", whose count is 0, so the count cannot stand in for AnyChanges.
        EXPECT_EQ(delta.AnyChanges(), name != std::string("nothing")) << name;
    }
    auto shorter = tuned;
    // Without "a", layers "b" and "c" move from places 1 and 2 to 0 and 1. A layer's place is part
    // of what is compared, so both count as modified.
    shorter.DecalLayers.erase(shorter.DecalLayers.begin());
    const auto delta = CarBuildDelta::Calculate(tuned, shorter);
    EXPECT_EQ(delta.RemovedDecals.size(), 1u);
    EXPECT_EQ(delta.AddedOrModifiedDecals.size(), 2u);  // they moved
}

}  // namespace
