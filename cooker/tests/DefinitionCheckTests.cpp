/*
 * Runs all registered checks over one small database full of mistakes and compares the complete
 * list of problems. The definitions lean on each other, so a change to one can add or remove
 * messages about others. Each problem that is found must be listed, and each one listed must be
 * found, which also shows that the sound definitions beside the broken ones raise no complaint.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "cooker/Checks.h"
#include "gamedata/tests/TestDatabase.h"

TEST(DefinitionChecks, SayWhatTheRulesWouldStumbleOver) {
    // Many mistakes stand next to a counterpart that is right: "good" is sold by a dealer and has
    // one default colour, where "lonely" has no dealer and two colours without a default. "moon"
    // is in a pack and "star" is not, and "sprint" has scoring and counters where "relay" has
    // neither. Two pairs refer to each other in a circle, the groups "circle" and "other" and the
    // tiers "low" and "high". "lonely" reaches the black market through the group that its own one
    // inherits.
    const TestDatabase database(R"({
        "CarDefinition": {
            "lonely": { "StockColorOptions": [{}, {}], "ItemCompatibility": "circle", "Icon": "nowhere/car",
                "EarlyAccess": { "HasEarlyAccessPeriod": true, "EarlyAccessStartDate": "{release}" } },
            "good": { "StockColorOptions": [{}, { "IsDefault": true }] }
        },
        "CarDrivingDefinition": { "good_driving": { "Car": "good", "Size": "good_size" } },
        "CarSizeDefinition": { "good_size": {} },
        "CarDealerDefinition": { "dealer": { "SoldCars": ["good"] } },
        "CarItemCompatibilityGroup": { "circle": { "Inherits": ["other"] }, "other": {
            "Inherits": ["circle"], "BlackMarket": { "road": {}, "susp": {} } } },
        "TireDefinition": { "road": {} },
        "TierDefinition": { "low": { "PreviousTier": "high" }, "high": { "PreviousTier": "low", "TextIcon": "x" } },
        "DecalDefinition": { "star": {}, "moon": {} },
        "DecalPackDefinition": { "sky": { "DecalDefinitions": ["moon"] } },
        "RaceDefinition": { "race": { "WorldLocation": [1, 0, 0] } },
        "MetagameData": { "metagame": { "PerformanceRankRangeStart": 5, "PerformanceRankRangeEnd": 5 } },
        "LiveryData": { "livery": {} },
        "SuspensionDefinition": { "susp": {} },
        "SuspensionTypes": { "suspensions": { "Stock": "susp", "Slammed": "susp" } },
        "PaintFinishDefinition": { "gold": {} },
        "BodyPaintFinishTypes": { "body": {
            "Solid": "gold", "Metallic": "gold", "Chrome": "gold", "Pearlescent": "gold", "Matte": "gold",
            "Custom": "gold" } },
        "WheelPaintFinishTypes": { "wheels": {
            "Solid": "gold", "Metallic": "gold", "Chrome": "gold", "Pearlescent": "gold", "Matte": "gold",
            "Custom": "gold" } },
        "RaceTypeDefinition": { "relay": {}, "sprint": {} },
        "RaceScoring": { "scoring": { "RaceType": "sprint" } },
        "ActivityCounters": { "counters": { "Kind": "sprint" } },
        "MilestoneDefinition": { "stray": {} },
        "NewsFeed": { "news": { "NewsItems": [{ "Title": "Undated" }] } },
        "ChatSettings": { "chat": { "CensoredPhrases": { "PartialPhrases": ["(("] } } }
    })");
    // The checks are handed only the findings, not the database, so it has to stay alive until
    // they are done.
    cook::Findings findings;
    // Takes whatever is registered, so a new check runs here too and may need an entry in the list
    // below.
    for (const auto& check : cook::Checks()) check(findings);
    std::vector<std::string> problems;
    for (const auto& problem : findings.problems) problems.push_back(problem.text);
    // The order of the checks does not matter, but the number of messages does. An empty rank
    // range is one from 5 to 5, and "gold" gets two messages, for its double use and for being out
    // of reach. The last entry fixes only the beginning, as the rest explains what is wrong with
    // the phrase "((" and its wording is left open.
    EXPECT_THAT(
        problems,
        testing::UnorderedElementsAre(
            "lonely (CarDefinition): Icon: there is no asset \"nowhere/car\"",
            "lonely (CarDefinition): 0 of its colours are the default", "lonely (CarDefinition): it is sold nowhere",
            "lonely (CarDefinition): its early access has no start before its end",
            "lonely (CarDefinition): the groups of its items run in a circle",
            "lonely (CarDefinition): it lacks a template, one CarDrivingDefinition with a size, wheels that come with "
            "it, tyres that come with it",
            "good (CarDefinition): it lacks a template, wheels that come with it, tyres that come with it",
            "lonely (CarDefinition): the black market cannot sell susp (SuspensionDefinition)",
            "high (TierDefinition): the tiers before it run in a circle",
            "low (TierDefinition): the tiers before it run in a circle", "low (TierDefinition): there is no icon \"\"",
            "high (TierDefinition): there is no icon \"x\"", "star (DecalDefinition): it is in no pack",
            "race (RaceDefinition): it is in no district", "race (RaceDefinition): it has no RaceType",
            "metagame (MetagameData): the performance rank range is empty",
            "livery (LiveryData): MaxLiveryComplexity must be above 0",
            "suspensions (SuspensionTypes): Lowered is empty",
            "relay (RaceTypeDefinition): no RaceScoring says what decides it",
            "relay (RaceTypeDefinition): no ActivityCounters count it",
            "stray (MilestoneDefinition): it is not in MilestoneTypes",
            "gold (PaintFinishDefinition): it is for bodies and for wheels",
            "gold (PaintFinishDefinition): no car can get it, as no CarItemCompatibilityGroup has it",
            "sky (DecalPackDefinition): no car can get it, as no CarItemCompatibilityGroup has it",
            "news (NewsFeed): \"Undated\" has no date", testing::StartsWith("chat (ChatSettings): CensoredPhrases: ")));
}
