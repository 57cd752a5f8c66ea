// A player who is signed in to a small game.
#pragma once
#include "backend/tests/TestClient.h"
#include "gamedata/tests/TestDatabase.h"

class ClientFixture : public testing::Test, protected TestDatabase, protected TestClient {
protected:
    static constexpr auto Definitions = R"({
        "CurrencyDefinition": { "pass": {}, "token": {}, "cash": {}, "credit": {} },
        "CurrencyTypes": { "c": { "RacePasses": "pass", "ContractTokens": "token", "Cash": "cash", "Credits": "credit" } },
        "MetagameData": { "m": { "RacePassCapacity": 10, "RacePassRegenerateMinutes": 30, "RaceEntryCost": { "pass": 1 } } },
        "LiveryData": { "l": { "MaxLiveryComplexity": 10 } },
        "LevelProgressionPathDefinition": { "path": { "Levels": [{ "XpToLevelUp": 100 }, { "XpToLevelUp": 200 }] } },
        "MilestoneDefinition": { "jumps": { "Levels": [{ "CumulativeProgressToFinish": 5 }] } },
        "MilestoneTypes": { "ms": { "Jumps": "jumps" } },
        "RaceDefinition": { "race": { "MinScoreForValidReplay": 10, "MaxScoreForValidReplay": 100 } },
        "ChallengeDefinition": { "trial": {} },
        "DistrictDefinition": { "harbour": { "KeyContracts": [{}] } },
        "TireDefinition": { "tyre": {}, "slick": {}, "wide": {} },
        "LobbyCodeValidationRules": { "lobby": {} },
        "TutorialStepDefinition": { "steering": {}, "nitro": {} },
        "CurrencyBundlePurchase": { "purse": {} },
        "OfferCashPortion": { "some_cash": {} },
        "CarItemPackPurchaseDefinition": { "tyres": { "Rewards": ["tyre"] } },
        "CarItemCompatibilityGroup": { "items": { "ByContract": { "0": ["tyre"] } } },
        "CarDefinition": {
            "kei": { "ItemCompatibility": "items", "StockColorOptions": [{}, {}] },
            "van": {}
        },
        "QvrRestApiErrorTypes": { "errors": { "ErrorTypes": [{ "ErrorId": "poor", "ErrorText": "T.Poor" }] } }
    })";
    static constexpr auto Texts = R"({ "Poor": "You need {0} more" })";

    ClientFixture() : TestDatabase((App::Reset(), Definitions), Texts) {}
};
