// Attempts in which nothing goes wrong, from the press on play: their target alone decides them.
#include "app/TempCarProvider.h"
#include "cars/drivers/Chassis.h"
#include "challenges/ChallengeGameplayProcess.h"
#include "contracts/tests/ContractsFixture.h"
#include "hud/PortalScreens.h"
#include "hud/RaceScreens.h"
#include "ui/BlackoutScreen.h"

namespace {

class Targets : public ContractsFixture {
protected:
    void SetUp() override {
        ContractsFixture::SetUp();
        Assets::Add("test/run", Template::Read("test/run", R"({
            "base": "gameplay/SprintTrialRun",
            "SprintTrialAttemptRunner": { "Course": {
                "Path": [{ "Position": [0, 0, 0], "TangentOut": [0, 0, 10] }, { "Position": [0, 0, 30], "TangentIn": [0, 0, -10] }],
                "Length": 30, "Checkpoints": [0, 0.5, 1] } } })"));
    }
    void TearDown() override {
        ContractsFixture::TearDown();
        Assets::Remove("test/run");
    }

    // Of somebody who drives straight on, without a slide.
    std::string ResultOf(const std::string& process, const char* challenge, float target) {
        ContractDto terms;
        terms.ExpiresAt = DeviceUtcNow() + std::chrono::hours(1);
        terms.Challenges = {{Get<ChallengeDefinition>(challenge), target, false, 0}};
        const auto contract = MakeUp(std::move(terms));
        const Owned<Template> place(Template::Read("place", R"({ "name": "Trial", )" + process + "}"));
        auto& trial = *Instantiate(place->Root()).GetComponent<ChallengeGameplayProcessBase>();
        Wait(client->CompleteTutorialStep(trial.ChallengeDefinition()->ChallengeType()->InstructionsTutorialStep));
        const Ref car = &SpawnChassis(OwnCar().Build(), {});
        car->Rigidbody().UsesGravity = false;
        trial.Setup(contract->Challenges().front().get(), std::make_shared<TempCarProvider>(*car), client);
        std::optional<std::string> result;
        trial.OnAttemptEnded.Add(nullptr, [&](const auto& attempt, auto) {
            result = attempt->Succeeded() ? "passed" : attempt->FailureType->GetId();
        });
        {
            const auto light = Wait(BlackoutScreen::Instance()->HideScopeAsync(true));
            App::Pump(2);
            Scenes::FindFirst<ChallengePortalScreen>()->OnPlayClick();
            const auto areLightsOn = [] { return Scenes::FindFirst<CountdownScreen>() != nullptr; };
            Until(areLightsOn);
            Until([&] { return !areLightsOn(); });
            car->Rigidbody().SetPose({});  // no ground has carried it
            Until([&] {
                car->Rigidbody().SetVelocity({0, 0, 20});
                return result.has_value();
            });
        }
        Destroy(&trial.Owner()), Destroy(&car->Owner());
        App::Pump(60);  // the portal's screen leaves
        return *result;
    }
};

TEST_F(Targets, DecideAnAttempt) {
    const std::string sprint = R"("SprintTrialGameplayProcess": {
        "ChallengeDefinition": "chal_quay_sprint", "StartLocation": ".", "AttemptRunnerTemplate": "asset:test/run" })",
                      slide = R"("DriftTrialGameplayProcess": { "ChallengeDefinition": "chal_fish_trial",
        "StartLocation": ".", "Settings": "gameplay/ChallengeSettings", "Time": 1 })";
    EXPECT_EQ(ResultOf(sprint, "chal_quay_sprint", 60), "passed");
    EXPECT_EQ(ResultOf(sprint, "chal_quay_sprint", 0.5f), "fail_slow");
    EXPECT_EQ(ResultOf(slide, "chal_fish_trial", 0), "passed");
    EXPECT_EQ(ResultOf(slide, "chal_fish_trial", 1), "fail_score");
}

}  // namespace
