// What players read at the end of a race.
#include "hud/tests/HudFixture.h"
#include "races/RaceKind.h"

namespace {

// Is there at once, with the score that the test gave it.
class QuickRunner final : public RaceRunner {
public:
    QuickRunner(::CarManager& car, float score) : RaceRunner(car), _score(score) {}
    float ScoringValue() const override { return _score; }

private:
    Task<> RunRace(CancelToken) override { co_return; }
    Task<> FollowCourse(CancelToken) override { co_return; }
    const float _score;
};

class QuickRace final : public RaceKind {
public:
    float Own = 0, Rivals = 0;
    PosAndRot GetSpawnPoint() const override { return {}; }
    Owned<RaceRunner> MakeRunner(CarManager& car, const Ghost&) const override {
        return MakeOwned<QuickRunner>(car, &car == Config.PlayerCar ? Own : Rivals);
    }

private:
    bool IsPlayerFirst() const override { return true; }
    void Describe(RaceHudScreenBuilder&) const override {}
    Subscription Announce(const RaceNotifications&) const override { return {}; }
};

class RaceEnd : public HudFixture {
protected:
    std::string ResultOf(const char* type, float own, float rivals, bool givesUp = false) {
        ContractDto contract;
        contract.ExpiresAt = DeviceUtcNow() + std::chrono::hours(1);
        for (const auto& race : GameDatabase::GetAllElements<RaceDefinition>())
            if (race->RaceType->GetId() == type && contract.Races.empty()) contract.Races = {{race, 0, false, ""}};
        const auto signedContract = MakeUp(std::move(contract));
        auto& race = SceneObject::Create("race").AddComponent<QuickRace>();
        race.Own = own, race.Rivals = rivals;
        RaceOpponent rival;
        rival.OpponentFound = true;
        rival.Account = MakeOwned<Account>(Uuid("rival"));
        rival.CarBuild = OwnCar().Build();
        auto& car = SpawnCar();
        auto& rivalCar = SpawnCar();
        std::string result;
        {
            const auto untilKnown = CancelOnDisposeCts::Create();
            const auto run =
                race.Run(RaceGameplayProcessConfig::Create(client, signedContract->Races().front().get(), &car)
                             .WithOpponent(std::move(rival), &rivalCar),
                         untilKnown.Token());
            if (givesUp) Scenes::FindFirst<RaceHudScreen>()->OnForfeit();
            Until([&] {
                for (const char* text : {"YOU WON", "YOU LOST", "YOU GAVE UP"})
                    if (Shows(text)) result = text;
                return !result.empty();
            });
        }
        App::Pump(60);
        Destroy(&race.Owner()), Destroy(&car.Owner()), Destroy(&rivalCar.Owner());
        return result;
    }
};

TEST_F(RaceEnd, TheTypeOfTheRaceSaysWhoWins) {
    struct Case {
        const char* type;
        float own, rivals;
        const char* result;
    };
    for (const auto& [type, own, rivals, result] : {Case{"type_sprint", 61, 62.5f, "YOU WON"},
                                                    {"type_sprint", 62.5f, 61, "YOU LOST"},
                                                    {"type_circuit", 61, 61, "YOU WON"},
                                                    {"type_markerhunt", 62.5f, 61, "YOU LOST"},
                                                    {"type_driftattack", 1200, 1199, "YOU WON"},
                                                    {"type_driftattack", 1199, 1200, "YOU LOST"},
                                                    {"type_driftsprint", 1200, 1200, "YOU WON"}})
        EXPECT_EQ(ResultOf(type, own, rivals), result) << type << ": " << own << " against " << rivals;
}

TEST_F(RaceEnd, WhoGivesUpBeforeTheLightsAreGreenHasGivenUp) {
    EXPECT_EQ(ResultOf("type_sprint", 61, 62.5f, true), "YOU GAVE UP");
}

}  // namespace
