// Cards and prices as the game shows them, over the small garage: its player owns the car at level 2, with a part on it
// that is new and another one at home.
#pragma once
#include "gamedata/json/JsonSerialisation.h"
#include "gamedata/tests/TestDatabase.h"
#include "model/CustomisationState.h"
#include "model/player/GameData.h"
#include "model/tests/SmallGarage.h"
#include "ui/tests/ViewFixture.h"

// Builds a player from JSON over the small garage's definitions and gives store tests short ways
// to find definitions, make sums and read labels. SetUp needs the database member, which exists
// from construction on, before it can parse Player and fit a part to the car. TearDown goes the
// other way: the player is dropped before the view fixture, and the database lasts until the
// fixture itself is destroyed.
class StoreFixture : public ViewFixture {
protected:
    // The levelIndex counts from zero, so 1 is level 2. Of the three earned parts two are also
    // listed as new, and spinner is the one that is not. The missions end far ahead, so that the
    // date is not past when the tests run.
    static constexpr const char* Player = R"({
        "player": { "earnedDefinitionIds": ["car"], "activeCarDefinitionId": "car" },
        "wallet": { "currencyBundle": { "contents": [
            { "currencyDefinitionId": "cash", "amount": 40 }, { "currencyDefinitionId": "credit", "amount": 30 }] } },
        "dailyMissions": { "endAt": "2100-01-01T00:00:00Z" },
        "cars": [{
            "carDefinitionId": "car",
            "levelInfo": { "progressionPathDefinitionId": "path", "levelIndex": 1 },
            "earnedDefinitionIds": ["turbo", "vented_hood", "spinner"]
        }],
        "newAlerts": { "carNewAlerts": [
            { "carDefinitionId": "car", "newEarnableDefinitionIds": ["turbo", "vented_hood"] }] }
    })";

    void SetUp() override {
        ViewFixture::SetUp();
        player = MakeOwned<GameData>();
        player->SetData(JsonSerialisation::Deserialize<GameDataDto>(Player));
        // The JSON says only what is earned; what is fitted is set here, as the stock build plus
        // turbo.
        auto build = CarBuild::Stock(Get<CarDefinition>("car"));
        build.InstalledUpgradeDefinitions.emplace_back(Get<UpgradeDefinition>("turbo"));
        OwnCar().SetDataPartial(build);
    }
    void TearDown() override {
        player.reset();
        ViewFixture::TearDown();
    }
    Car& OwnCar() { return player->GetCar(Get<CarDefinition>("car")); }
    template<class T>
    static T* Get(std::string_view id) {
        return GameDatabase::Lookup<T>(id);
    }
    static Ref<EarnableDefinition> Item(std::string_view id) { return Get<EarnableDefinition>(id); }
    static CurrencyBundle Money(const char* currency, int amount) {
        return Get<CurrencyDefinition>(currency)->CreateBundle(amount);
    }
    // All texts that show below an object, in their order.
    static std::string TextsIn(SceneObject& object) {
        // Labels without visible text are skipped before the separator is added, so "A", "" and
        // "B" give "A|B".
        std::string texts;
        for (auto* label : object.GetAllInChildren<Label>())
            if (const auto text = label->VisibleText(); !text.empty()) texts += (texts.empty() ? "" : "|") + text;
        return texts;
    }

    TestDatabase database{SmallGarage};
    Owned<GameData> player;
};
