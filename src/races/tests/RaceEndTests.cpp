// What players read at the end of a race.
#include "contracts/ContractProgressScreenBase.h"
#include "hud/tests/HudFixture.h"
#include "races/RaceKind.h"

namespace {

// Is there at once, with the score that the test gave it. The maps see it meanwhile.
class QuickRunner final : public RaceRunner {
public:
    QuickRunner(::CarManager& car, float score) : RaceRunner(car), _score(score) {}
    float ScoringValue() const override { return _score; }

private:
    Task<> RunRace(CancelToken ct) override {
        using Icons = MinimapIconCollection;
        const auto place = std::make_shared<TransformMinimapIconLocationProvider>(&CarManager().Owner(), true);
        const auto icon = Icons::Instance().AddScope(std::make_shared<Icons::IconEntry>(
            GameDatabase::First<MinimapIconTemplates>().OpponentIcon, place, Icons::Visibility::Minimap));
        co_await NextFrame(ct);
    }
    Task<> FollowCourse(CancelToken) override { co_return; }
    const float _score;
};

class QuickRace final : public RaceKind {
public:
    float Own = 0, Rivals = 0;
    bool HasBegun() const { return Player<QuickRunner>().Started(); }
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
    enum class GivesUp { Never, BeforeTheStart, AtTheStart };
    std::string ResultOf(const char* type, float own, float rivals, GivesUp gives = GivesUp::Never,
                         const std::function<void(const Task<RaceResult>&)>& goOn = {}) {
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
            if (gives == GivesUp::AtTheStart) Until([&] { return race.HasBegun(); });
            if (gives != GivesUp::Never) Scenes::FindFirst<RaceHudScreen>()->OnForfeit();
            Until([&] {
                for (const char* text : {"YOU WON", "YOU LOST", "YOU GAVE UP"})
                    if (Shows(text)) result = text;
                return !result.empty();
            });
            if (goOn) goOn(run);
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

TEST_F(RaceEnd, WhoGivesUpAtTheLightsHasGivenUp) {
    for (const auto when : {GivesUp::BeforeTheStart, GivesUp::AtTheStart})
        EXPECT_EQ(ResultOf("type_sprint", 61, 62.5f, when), "YOU GAVE UP");
}

TEST_F(RaceEnd, OnlyAWinBringsTheContractOn) {
    for (const auto& [own, answer, bringsOn] : {std::tuple(61.0f, "CONTINUE", true), {63.0f, "Quit", false}})
        ResultOf("type_sprint", own, 62, GivesUp::Never, [&](const Task<RaceResult>& run) {
            Choose(answer);
            const auto isShown = [] { return Scenes::FindFirst<ContractProgressScreenBase>() != nullptr; };
            Until([&] { return run.IsDone() || isShown(); });
            EXPECT_EQ(isShown(), bringsOn) << answer;
        });
}

}  // namespace
