// What single definitions work out.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/Build.h"
#include "foundation/QvrTime.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "gamedata/cars/AccessRestrictionLocalisations.h"
#include "gamedata/contracts/RandomContractBlueprintGenerator.h"
#include "gamedata/json/JsonSerialisation.h"
#include "gamedata/progression/LevelProgressionPathDefinition.h"
#include "gamedata/tests/TestDatabase.h"
#include "gamedata/texts/NewsFeed.h"
#include "gamedata/texts/QvrRestApiErrorTypes.h"

namespace {
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

template<class T>
Ref<T> Find(const char* id) {
    return GameDatabase::Lookup<T>(id);
}

TEST(CarDefinition, EverythingAtOnceCostsByWhatIsMissing) {
    const TestDatabase database(R"({ "CurrencyDefinition": { "cash": {} } })");
    auto& cash = GameDatabase::First<CurrencyDefinition>();
    UnlockAllRegularItemsCostConfig config{50, 5, cash.CreateBundle(1000)};
    // The full price of 1000 is spread over 50 items, so 7 missing cost 7 * 20 = 140. With 60
    // missing the price is held at 1000, and with none missing it is nothing.
    for (const auto& [missing, cost] : {std::pair{7, 140}, {60, 1000}, {0, 0}})
        EXPECT_EQ(config.GetCost(missing).AmountOf(&cash), cost);
    config.MaxCost = cash.CreateBundle(333);
    // 7 / 50 of 333 is 46.62, and the result is the next multiple of 5 above it, 50, not the
    // nearer 45.
    EXPECT_EQ(config.GetCost(7).AmountOf(&cash), 50);

    CarDefinition& car = *Object::New<CarDefinition>();
    const Owned<CarDefinition> owned(&car);
    car.EarlyAccess = {true, QvrTime::UtcNow() - std::chrono::hours(1), QvrTime::UtcNow() + std::chrono::hours(1),
                       cash.CreateBundle(9)};
    // Cost returns a reference to one of the two prices, so comparing addresses tells which one
    // was chosen. The window runs from an hour ago to an hour from now, so it is the early one.
    EXPECT_EQ(&car.Cost(), &car.CostEarlyAccess());
    // Moves the start to 23 hours from now: early access has not begun, and the regular price
    // holds.
    car.EarlyAccess.EarlyAccessStartDate.AddDay();
    EXPECT_EQ(&car.Cost(), &car.CostRegular());
}

TEST(ServerErrors, AreToldInThePlayersWords) {
    const auto message = [](const char* id) { return QvrRestApiErrorTypes::MessageOf(id, {"Teska"}); };
    // Without a database there are no error types to search, so the answer is the general text
    // with the bare id.
    EXPECT_EQ(message("taken"), "Something went wrong.\n\nError Id: taken");
    const TestDatabase database(
        R"({ "QvrRestApiErrorTypes": { "e": { "ErrorTypes": [{ "ErrorId": "taken", "ErrorText": "T.taken" }] } } })",
        R"({ "taken": "{0} is taken." })");
    // This id is listed, so its text is used, with the first argument put in for {0}. The next one
    // is not listed, and the general text then calls it unknown.
    EXPECT_EQ(message("taken"), "Teska is taken.");
    EXPECT_EQ(message("other"), "Something went wrong.\n\nUnknown Error Id: other");
}

TEST(ItemFileName, TellsNameAndMaker) {
    const TestDatabase database(R"({
        "CompanyDefinition": { "q": { "Name": { "text": "Quen Nick" } } },
        "TireDefinition": { "Tyre_quennick_SlabLetter2": {}, "plain": {} }
    })");
    for (const auto& tyre : GameDatabase::GetAllElements<TireDefinition>()) {
        // The name comes from the last part of the id, split before the inner capital while the
        // digit stays attached. The company is found by the middle part without regard to case and
        // spaces, so quennick meets Quen Nick; an id without such parts leaves it empty.
        tyre->SetNameFromFileName();
        tyre->TrySetCompanyFromFileName();
    }
    EXPECT_EQ(Find<TireDefinition>("Tyre_quennick_SlabLetter2")->Name().ToString(), "Slab Letter2");
    EXPECT_EQ(Find<TireDefinition>("Tyre_quennick_SlabLetter2")->Company(), Find<CompanyDefinition>("q"));
    EXPECT_FALSE(Find<TireDefinition>("plain")->Company());
}

// Entries near the car come before those it inherits; a group is walked once, also when it is met again.
TEST(CarItemCompatibilityGroup, InheritsFromOthers) {
    const TestDatabase database(R"({
        "TireDefinition": { "x": {}, "y": {} },
        "CurrencyDefinition": { "cash": {} },
        "CarItemCompatibilityGroup": {
            "a": { "Inherits": ["b", "c"], "BlackMarket": { "x": { "cash": 1 } } },
            "b": { "Inherits": ["d", "a"], "AsReward": { "4": ["x"] } },
            "c": { "Inherits": ["d"] },
            "d": { "ByContract": { "2": ["y"] } }
        },
        "CarDefinition": { "car": { "ItemCompatibility": "a", "TierDefinition": "top" } },
        "TierDefinition": { "low": { "Name": "T.low" }, "mid": { "Name": "T.mid" }, "top": {
            "CarPurchaseRequirements": { "HasRequirements": true, "RequiredCarCount": 3,
                "OnlyCountCarsAboveLevelIndex": 9, "AllowCarsFromAnyTier": false,
                "OnlyCountCarsFromTiers": ["low", "mid"] }
        } },
        "AccessRestrictionLocalisations": { "texts": {
            "EarnThroughRewardPool": "T.reward", "BlackmarketItem": "T.sold", "Incompatible": "T.no",
            "EarnThroughContracts": "T.earn", "NeedToOwnXCarsAtLevelYFromTiersZ": "T.tiers"
        } }
    })",
                                R"({ "low": "Low", "mid": "Mid", "reward": "Level {0}", "sold": "Sold", "no": "No",
                                     "earn": "Earn", "tiers": "{0} at {1}: {2}" })");
    // Has to exist before the groups are walked, as the walk writes the message that is checked
    // below.
    const LogLines log;
    auto& car = *Find<CarDefinition>("car");
    std::vector<std::string> entries;
    for (const auto* entry : car.ItemCompatibility->GetAllCompatibilities())
        entries.push_back(entry->Item()->GetId() + std::to_string(int(entry->AcquireMethod)));
    // Group a sells x and b gives it as a reward; a is nearer to the car, so only its entry for x
    // is kept. The y comes from d, by contract. The digit is the number of the acquire method.
    EXPECT_THAT(entries, ElementsAre("x1", "y3"));
    // The list of groups has the car's own group last, after those it inherits.
    EXPECT_EQ(car.ItemCompatibility->GetAllCompatibilityGroups().back(), car.ItemCompatibility);
    // d is first reached through b; meeting it again through c is what logs this message.
    EXPECT_THAT(log.lines,
                Contains(HasSubstr("Cyclical CarItemCompatibilityGroup inheritance detected between c and d.")));

    const auto* texts = dynamic_cast<AccessRestrictionLocalisations*>(GameDatabase::FindAsset("texts"));
    EXPECT_EQ(texts->GetForCarEarnable(car, Find<CarEarnableDefinition>("x")), "Sold");
    EXPECT_EQ(texts->GetForCarEarnable(car, nullptr), "No");
    // Level indexes count from 0 but are shown from 1: 9 reads as 10 here, and the reward index 4
    // below reads as level 5.
    EXPECT_EQ(texts->GetForCar(car), "3 at 10: Low or Mid");
    CarItemCompatibility reward;
    reward.AcquireMethod = ItemAcquireMethod::RewardPool;
    reward.RewardPoolInclusionCarLevelIndex = 4;
    EXPECT_EQ(texts->GetForItemCompatibility(&reward), "Level 5");
}

TEST(RandomContractBlueprintGenerator, SpendsItsPoints) {
    const auto generator = MakeOwned<RandomContractBlueprintGenerator>();
    generator->LowLevelMinPoints = generator->LowLevelMaxPoints = 100;
    generator->HighLevelMinPoints = generator->HighLevelMaxPoints = 400;
    generator->LowLevelActivityRatioRaces = generator->LowLevelActivityRatioChallenge = 1;
    generator->HighLevelActivityRatioRaces = 1;
    generator->LowLevelNumActivitiesMin = 2, generator->LowLevelNumActivitiesMax = 4;
    generator->HighLevelNumActivitiesMin = generator->HighLevelNumActivitiesMax = 5;
    generator->HighLevelChanceForFreeRaces = Percent::OneHundred;
    // The total goes from 2 to 4 with the first percentage: 33% gives 2.66, rounded to 3, and
    // 16.5% gives 2.33, rounded to 2. At a ratio of 1 to 1, the odd activity becomes a race.
    for (const auto& [fill, races, challenges] : {std::tuple{33.0f, 2, 1}, {16.5f, 1, 1}, {100.0f, 2, 2}}) {
        const auto count = generator->GetActivityCountForLevelRangeProgress(Percent::OfTotal(fill, 100), Percent::Zero);
        EXPECT_EQ(count.Races, races);
        EXPECT_EQ(count.Challenges, challenges);
    }
    const LogLines log;
    std::set<ContractDifficulty> difficulties;
    int sudden = 0;
    ::Random::Seed(7);
    // The fixed seed above makes the draws repeat from run to run, so the tallies checked after
    // the loop do not depend on luck.
    for (int i = 0; i < 200; ++i) {
        const auto low = generator->Generate("CarItem_x", Percent::Zero);
        EXPECT_EQ(low.SourceId, "CarItem_x");
        EXPECT_TRUE(low.Races + low.Challenges >= 2 && low.Races + low.Challenges <= 4);
        // Free races are certain at the high end only; at progress zero the low-level chance
        // applies, which this test leaves at its default.
        EXPECT_FALSE(low.Features.FreeRaces);
        // 100 points buy the hardest contract or the harshest rule, never both.
        EXPECT_FALSE(low.Features.SuddenDeath && low.Features.Difficulty != ContractDifficulty::Easy);
        difficulties.insert(low.Features.Difficulty);
        sudden += low.Features.SuddenDeath;
        const auto high = generator->Generate("", Percent::OneHundred);
        // This test gives only races a share at the high level, so all 5 activities are races.
        EXPECT_EQ(high.Races, 5);
    }
    EXPECT_EQ(difficulties.size(), 3u);
    EXPECT_TRUE(sudden > 0 && sudden < 150);
}

TEST(ActivityUiData, SamplesItsWay) {
    const auto line = [](float length) { return Spline::Through({{0, 0, 0}, {length / 2, 3, 0}, {length, 0, 0}}); };
    const auto path = ActivityUiData::RacePathData::Generate(line(99.8f), true);
    // The way is about 100 long, which 20 points cut into 19 steps of a little over 5. The true
    // passed above turns the direction round, so the first point lies at the far end.
    EXPECT_EQ(path.Positions.size(), 20u);
    EXPECT_NEAR(path.Positions.front().x, 99.8f, 0.01f);
    EXPECT_NEAR(path.Positions.back().x, 0, 0.01f);
    // A way only 2 long is too short to yield points.
    EXPECT_TRUE(ActivityUiData::RacePathData::Generate(Spline::Through({{0, 0, 0}, {2, 0, 0}})).Positions.empty());
    const auto ring = Spline::Through({{0, 0, 0}, {25, 0, 0}, {25, 0, 25}, {0, 0, 25}}, true);
    const auto closed = ActivityUiData::RacePathData::Generate(ring);
    // On a closed ring the last point stops short of the first instead of repeating it.
    EXPECT_GT(glm::distance(closed.Positions.front(), closed.Positions.back()), 3);
}

TEST(DistrictDefinition, NumbersItsKeys) {
    const TestDatabase database(R"({ "DistrictDefinition": { "docks": { "KeyContracts": [{}, {}] }, "hill": {} } })");
    const auto& key = Find<DistrictDefinition>("docks")->KeyContracts.back();
    // Keys are numbered from 1, so the second one is Key2; the source id puts DistrictKey_ in
    // front of the key's id.
    EXPECT_EQ(key.KeyId, "docks_Key2");
    EXPECT_EQ(key.ContractBlueprint.SourceId, "DistrictKey_docks_Key2");
    EXPECT_TRUE(Find<DistrictDefinition>("hill")->AlwaysAccessible());
}

TEST(LevelProgressionPathDefinition, FindsTheLevel) {
    const TestDatabase database(R"({ "LevelProgressionPathDefinition": { "none": {}, "path": {
        "Levels": [{ "XpToLevelUp": 100 }, { "XpToLevelUp": 200 }, { "XpToLevelUp": 300 }] } } })");
    // XpToLevelUp counts per level, so the thresholds add up: 100 ends level 0, and 100 + 200 =
    // 300 ends level 1. The last level is never left: 10000 is beyond the full sum of 600 and
    // still gives index 2.
    for (const auto& [xp, level] : {std::pair{0, 0}, {99, 0}, {100, 1}, {299, 1}, {300, 2}, {10000, 2}})
        EXPECT_EQ(Find<LevelProgressionPathDefinition>("path")->DetermineLevelIndexForCumulativeXp(xp), level);
    // Without levels there is no valid index, and -1 says so; check for it before indexing.
    EXPECT_EQ(Find<LevelProgressionPathDefinition>("none")->DetermineLevelIndexForCumulativeXp(5), -1);
}

TEST(DecalCategory, IsThatOfTheNearestPart) {
    const TestDatabase database(R"({ "DecalCategoryMetadataList": { "all": { "Entries": [
        { "DecalCategory": "Roof", "Name": { "text": "Top" } }, { "DecalCategory": "Roof", "Name": { "text": "Other" } }
    ] } } })");
    // Of two entries for the same category the first wins; a category without an entry gets its
    // own name as text.
    EXPECT_EQ(DecalCategoryUtility::GetMetadata(DecalCategory::Roof)->Name.ToString(), "Top");
    EXPECT_EQ(DecalCategoryUtility::GetMetadata(DecalCategory::WindowsRear)->Name.ToString(), "WindowsRear");
    EXPECT_EQ(SlotDefinition::GetDecalCategories().size(), 20u);

    struct Provider final : Component, IDecalCategoryProvider {
        ::DecalCategory category = ::DecalCategory::None;
        ::DecalCategory DecalCategory() const override { return category; }
    };
    auto& car = SceneObject::Create("car");
    auto& door = SceneObject::Create("door", &car);
    auto& handle = SceneObject::Create("handle", &door);
    EXPECT_EQ(DecalCategoryUtility::DetermineCategory(handle), DecalCategory::None);
    car.AddComponent<Provider>().category = DecalCategory::Body;
    // This provider keeps None, which does not end the climb from the handle: the search goes on
    // to the car and finds Body.
    door.AddComponent<Provider>();
    EXPECT_EQ(DecalCategoryUtility::DetermineCategory(handle), DecalCategory::Body);
    App::Reset();
}

TEST(NewsFeed, ShowsWhatIsOutInEnglish) {
    std::string content = R"({
        "PackVersion": { "version": { "Version": "1.4.0" } },
        "NewsFeed": { "news": { "NewsItems": [
            { "Title": "old", "Timestamp": "{release - 3}" },
            { "Title": "new", "Timestamp": "{release - 1}", "HasPackVersionRequirement": true,
              "PackVersionRequirement": { "Compare": "GreaterThanOrEqualTo", "Version": "1.4.0" } },
            { "Title": "other pack", "Timestamp": "{release}", "HasPackVersionRequirement": true,
              "PackVersionRequirement": { "Compare": "LessThan", "Version": "1.4.0" } },
            { "Title": "this program", "Timestamp": "{release - 2}", "HasBuildVersionRequirement": true,
              "BuildVersionRequirement": { "Compare": "EqualTo", "Version": "PROGRAM" } },
            { "Title": "to come", "Timestamp": "{release + 24000}" }
        ] } }
    })";
    // The version of the running program is known only at run time, so it is put into the text
    // before parsing.
    content.replace(content.find("PROGRAM"), 7, Build::Version());
    const TestDatabase database(content);
    const auto& feed = GameDatabase::First<NewsFeed>();
    const auto day = [](int number) {
        return DateTime{} + std::chrono::days(number);
    };  // the test's release is in 1970
    const auto titles = [](const auto& items) {
        std::string all;
        for (const auto* item : items) all += item->Title + "; ";
        return all;
    };
    // The limit itself is excluded, so the item at day -3 is not new. The one for another pack
    // fails its LessThan check against 1.4.0, and the one to come lies 24000 days, some 65 years,
    // after 1970. The result is newest first, whatever the order in the feed.
    EXPECT_EQ(titles(feed.GetNew(day(-3))), "new; this program; ");
    EXPECT_EQ(titles(feed.GetOld(day(0))), "new; this program; old; ");
    EXPECT_EQ(feed.GetNewestItemDate(), day(-1));
    // Day -9 lies before the items found above, so only the change of language can leave nothing
    // new. The setting outlives the test, which is why English is put back at the end.
    LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::Polish);
    EXPECT_FALSE(feed.AnyNew(day(-9)));
    EXPECT_EQ(feed.GetNewestItemDate(), NoDate);
    LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::English);
}

}  // namespace
