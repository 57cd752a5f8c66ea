// What the challenges and portals of a cruise make of a real contract, over a real server.
#include "app/TempCarProvider.h"
#include "app/navigation/DistrictNavReqs.h"
#include "cars/drivers/Chassis.h"
#include "challenges/RacePortal.h"
#include "challenges/RacePortalManager.h"
#include "challenges/kinds/AttemptSteps.h"
#include "challenges/kinds/PortalChallengeProcess.h"
#include "contracts/tests/ContractsFixture.h"
#include "ui/BlackoutScreen.h"

namespace {

class TestChallenge final : public ChallengeGameplayProcessBase {
public:
    struct TestAttempt final : ChallengeAttemptBase {
        using ChallengeAttemptBase::ChallengeAttemptBase;
        float AchievedValue() const override { return 500; }
        float TargetValue() const override { return 450; }
    };

    PosAndRot GetFastTravelLocation() const override { return Owner(); }
    void Begin() {
        attempt = std::make_shared<TestAttempt>(ChallengeDefinition());
        Perform([this](CancelToken ct) -> Task<> {
            OnAttemptStarted(attempt);
            return WaitUntilCancelled(ct);
        }).Forget();
    }
    void End(ChallengeAttemptEndAction action, bool succeeds = false) {
        attempt->IsFinished = true;
        if (!succeeds) attempt->FailureType = GameDatabase::First<ChallengeFailureTypes>().HitWall;
        OnAttemptEnded(attempt, action);
    }
    std::shared_ptr<TestAttempt> attempt;
    FIELDS_OF_DERIVED(TestChallenge, ChallengeGameplayProcessBase)
};
REGISTER_TYPE(TestChallenge);

class TestTrial final : public PortalChallengeProcess {
public:
    int attempts = 0;
    Task<> PerformAttempt(bool, CancelToken ct) override {
        ++attempts;
        OnAttemptStarted(std::make_shared<TestChallenge::TestAttempt>(ChallengeDefinition()));
        return WaitUntilCancelled(std::move(ct));
    }
    FIELDS_OF_DERIVED(TestTrial, PortalChallengeProcess)
};
REGISTER_TYPE(TestTrial);

// A district with the two things that every player's first contract asks for, and one that it doesn't.
constexpr const char* District = R"({ "name": "District", "children": [
    { "name": "Zone", "active": false, "TestChallenge": { "ChallengeDefinition": "chal_cannery_zone" } },
    { "name": "Other", "active": false, "position": [0, 0, -100],
      "TestTrial": { "ChallengeDefinition": "chal_fish_trial", "StartLocation": "." } },
    { "name": "Portal", "active": false, "position": [0, 0, 100], "RacePortal": {
        "RaceDefinition": "race_tidewall_dash", "ActivationRange": 12,
        "VisualiserRoots": { "Orange": ["./Orange"], "Blue": ["./Blue"], "Pink": [] } },
      "children": [{ "name": "Orange" }, { "name": "Blue" }] }] })";

class Cruise : public ContractsFixture {
protected:
    void SetUp() override {
        ContractsFixture::SetUp();
        _district.reset(Template::Read("district", District));
        auto& district = Instantiate(_district->Root());
        zone = district.FindChild("Zone")->GetComponent<TestChallenge>();
        other = district.FindChild("Other")->GetComponent<TestTrial>();
        portal = district.FindChild("Portal")->GetComponent<RacePortal>();
        car = &SpawnChassis(OwnCar().Build(), {});
        car->Rigidbody().UsesGravity = false;
        contract = Sign("nibbet_hood_vent");
        real->Pass(std::chrono::minutes(1));  // enough for an attempt
        Begin();
    }
    void TearDown() override {
        End();
        _district.reset();
        ContractsFixture::TearDown();
    }
    void Begin() {
        proceed = {};
        const auto provider = std::make_shared<TempCarProvider>(*car);
        challenges = MakeOwned<ChallengeGameplayProcessManager>(proceed, client, provider, false);
        portals = MakeOwned<RacePortalManager>(proceed, client, provider, challenges.get(), false);
    }
    void End() {
        portals.reset();
        challenges.reset();
    }
    std::string Shown() const {
        std::string shown;
        for (const auto* object : {&zone->Owner(), &other->Owner(), &portal->Owner()})
            if (object->ActiveSelf()) shown += object->Name() + " ";
        return shown + std::to_string(MinimapIconCollection::Instance().IconEntries().size());
    }
    ContractChallenge& Challenge() const { return *contract->Challenges().front(); }

    Ref<TestChallenge> zone;
    Ref<TestTrial> other;
    Ref<RacePortal> portal;
    Ref<CarManager> car;
    Ref<Contract> contract;
    ProceedTcs proceed;
    Owned<ChallengeGameplayProcessManager> challenges;
    Owned<RacePortalManager> portals;

private:
    Owned<Template> _district;
};

TEST_F(Cruise, ShowsWhatContractsAskFor) {
    EXPECT_EQ(Shown(), "Zone Portal 2");
    EXPECT_TRUE(portal->Owner().FindChild("Orange")->ActiveSelf());
    EXPECT_FALSE(portal->Owner().FindChild("Blue")->ActiveSelf());
    {
        const auto hidden = challenges->HideChallengeManagersScope();
        EXPECT_EQ(Shown(), "Portal 1");
    }
    zone->Begin();
    EXPECT_TRUE(challenges->HasActiveChallengeAttempt());
    EXPECT_EQ(Shown(), "Zone 0");
    zone->End(ChallengeAttemptEndAction::None);
    EXPECT_FALSE(challenges->HasActiveChallengeAttempt());
    Until([&] { return Shown() == "Zone Portal 2"; });
    End();
    EXPECT_EQ(Shown(), "0");
}

TEST_F(Cruise, ACompletedChallengeIsGone) {
    zone->Begin();
    zone->End(ChallengeAttemptEndAction::None, true);
    Until([&] { return Challenge().Completed(); });
    App::Pump(400);
    EXPECT_EQ(Shown(), "Portal 1");
}

TEST_F(Cruise, WhatTwoContractsAskForStaysForTheSecond) {
    Wait(client->DebugStartUberContract(Get<DistrictDefinition>("brinehook")));
    zone->Begin();
    zone->End(ChallengeAttemptEndAction::None, true);
    Until([&] { return Challenge().Completed(); });
    App::Pump(400);
    EXPECT_TRUE(zone->Owner().ActiveSelf());
    // So does what the first one leaves behind.
    Drive(contract);
    Wait(client->CollectAndClearSafe(contract));
    EXPECT_EQ(Shown(), "Zone Other Portal 3");
}

TEST_F(Cruise, AnotherTryEndsItAtTheChallenge) {
    zone->Begin();
    zone->End(ChallengeAttemptEndAction::Retry);
    const auto next = RequestAs<CruiseNavReq>(Wait(proceed.Get()));
    ASSERT_TRUE(next);
    EXPECT_EQ(next->FastTravelTarget, zone->ChallengeDefinition());
    EXPECT_EQ(Challenge().Attempts(), 1);  // the server knows of it by then
}

TEST_F(Cruise, SkippingCostsAndCompletes) {
    const auto credits = Get<CurrencyDefinition>("cur_credit");
    const auto amount = [&] { return client->GameData().Wallet().CurrencyBundle().AmountOf(credits); };
    const int before = amount();
    for (int attempt = 0; attempt < 3; ++attempt) Wait(client->ReportContractChallengeResult(&Challenge(), false));
    zone->Begin();
    zone->End(ChallengeAttemptEndAction::Skip);
    Until([&] { return Challenge().Completed(); });
    EXPECT_EQ(amount(), before - 5);
}

TEST_F(Cruise, WhoCannotPayForSkippingMayStillTryAgain) {
    using enum ChallengeAttemptEndAction;
    const auto credits = Get<CurrencyDefinition>("cur_credit");
    const auto give = [&](int amount) { Wait(client->DebugGiveCurrency(credits->CreateBundle(amount))); };
    for (int attempt = 0; attempt < 3; ++attempt) Wait(client->ReportContractChallengeResult(&Challenge(), false));
    const auto attempt = std::make_shared<TestChallenge::TestAttempt>(Challenge().ChallengeDefinition);
    attempt->IsFinished = true;
    attempt->FailureType = GameDatabase::First<ChallengeFailureTypes>().HitWall;
    auto& hud = ChallengeHudScreenBuilder::Create(Challenge().ChallengeDefinition->ChallengeType()).Instantiate();
    auto& card = SprintTrialAttemptScreen::Instantiate([] { return Seconds(9); }, 8);
    const auto lose = [&] {
        const auto end =
            AttemptSteps::ShowEnd<SprintTrialAttemptScreen>(attempt, &Challenge(), client, car, &card, &hud, {});
        App::Pump(30);  // until presses count
        return end;
    };
    const auto light = Wait(BlackoutScreen::Instance()->HideScopeAsync(true));
    give(-client->GameData().Wallet().CurrencyBundle().AmountOf(credits));
    const auto poor = lose();
    Choose("Skip");
    Until([] { return FindText("Not enough credits. Milestones pay them."); });
    Choose("OK");
    Until([] { return FindText("Best value"); });  // in the store
    App::Pump(300);
    GoBack();
    Choose("RETRY");
    EXPECT_EQ(Wait(poor), Retry);

    give(5);
    const auto rich = lose();
    Choose("Skip");
    EXPECT_EQ(Wait(rich), Skip);
    EXPECT_TRUE(attempt->SkipApproval);
}

// Else map, photo mode and portals would stay closed.
TEST_F(Cruise, AnAttemptThatIsCancelledLeavesNothingLocked) {
    zone->Begin();
    Drive(contract);
    Wait(client->CollectAndClearSafe(contract));
    EXPECT_FALSE(challenges->HasActiveChallengeAttempt());
    EXPECT_FALSE(zone->Owner().ActiveSelf());
}

// Map and photo mode are closed from then on, and who is called away before it is dark does not begin.
TEST_F(Cruise, ATrialBeginsWithThePressOnPlay) {
    Wait(client->DebugStartUberContract(Get<DistrictDefinition>("brinehook")));
    const auto light = Wait(BlackoutScreen::Instance()->HideScopeAsync(true));
    const auto play = [&] {
        App::Pump(2);
        Scenes::FindFirst<ChallengePortalScreen>()->OnPlayClick();
        EXPECT_TRUE(challenges->HasActiveChallengeAttempt());
        EXPECT_EQ(other->attempts, 0);
    };
    car->Rigidbody().SetPose({{0, 0, -95}, NoRotation});
    play();
    End();
    App::Pump(120);
    EXPECT_EQ(other->attempts, 0);
    Begin();
    play();
    App::Pump(120);
    EXPECT_EQ(other->attempts, 1);
}

TEST_F(Cruise, AResultIsKeptWhileTheServerIsAway) {
    const std::string uri = real->server->Uri();
    real->options.port = std::stoi(uri.substr(uri.rfind(':') + 1));
    zone->Begin();
    real->server.reset();
    const auto light = Wait(BlackoutScreen::Instance()->HideScopeAsync());  // as places hold it
    zone->End(ChallengeAttemptEndAction::Retry, true);
    Choose("OK");  // the player has read that the result is kept
    EXPECT_FALSE(proceed.IsDone());
    real->Start();
    client->SetCarAsActive(&OwnCar()).Forget();  // whatever comes next, the server hears of the result first
    Until([&] { return Challenge().Completed(); });
}

TEST_F(Cruise, APortalAsksWhoeverComesNear) {
    car->Rigidbody().SetPose({{0, 0, 88}, NoRotation});  // just out of reach
    App::Pump(2);
    EXPECT_FALSE(portal->PortalScreenInstance());
    car->Rigidbody().SetPose({{0, 0, 89}, NoRotation});
    App::Pump(2);
    ASSERT_TRUE(portal->PortalScreenInstance());
    portal->OnPlayClicked(contract->Races().front().get());
    const auto next = RequestAs<RaceNavReq>(Wait(proceed.Get()));
    ASSERT_TRUE(next);
    EXPECT_EQ(next->ContractRace, contract->Races().front().get());
    portal->SetVisibility(false);  // as while somebody drives for a challenge
    EXPECT_FALSE(portal->PortalScreenInstance());
}

}  // namespace
