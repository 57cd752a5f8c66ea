// The screens of races and challenges.
#include "contracts/ContractProgressScreenBuilder.h"
#include "engine/controls/Focus.h"
#include "engine/render/Camera.h"
#include "hud/ChallengeScreens.h"
#include "hud/PortalScreens.h"
#include "hud/RaceHudScreen.h"
#include "hud/RaceScreens.h"
#include "hud/TutorialHudScreen.h"
#include "hud/tests/HudFixture.h"

namespace {

// Adds to the fixture a way to compare everything a part of the screen says in one string.
class RaceScreens : public HudFixture {
protected:
    // All visible texts below an object, from the top.
    static std::string TextsBelow(const SceneObject& object) {
        std::string texts;
        // Each text is closed with a bar, as in "1st|Me|". Labels that are half transparent or
        // more are left out.
        for (auto* label : object.GetAllInChildren<Label>())
            if (CanvasGroup::AlphaOf(label->Owner()) > 0.5f) texts += label->VisibleText() + "|";
        return texts;
    }
};

// A runner whose race lasts until the test completes Course, and whose score the test may change
// at any moment.
class Runner final : public RaceRunnerBase {
public:
    Runner(::CarManager& car, float score) : RaceRunnerBase(car), Score(score) {}
    float ScoringValue() const override { return Score; }
    float Score;
    Completion<> Course;

protected:
    // The race ends when Course is completed, or earlier through the token.
    Task<> RunRace(CancelToken ct) override { return Attach(Course.Get(), ct); }
};

}  // namespace

TEST_F(RaceScreens, ValuesAreWrittenAlikeEverywhere) {
    const auto time = [](double seconds) {
        // A TimeSpan counts ticks of 100 nanoseconds, ten million to the second. 65.5 seconds
        // become 655,000,000 ticks and read 01:05.500.
        return RaceInfoDisplayConfig::OfTime([=] { return TimeSpan(std::int64_t(seconds * 1e7)); }).ValueProvider();
    };
    EXPECT_EQ(time(65.5), "01:05.500");
    // A negative time is written as zero.
    EXPECT_EQ(time(-3), "00:00.000");
    // Metres go in and miles come out: 3218 divided by about 1609 is 2.00.
    EXPECT_EQ(RaceInfoDisplayConfig::OfDistance([] { return 3218.0f; }).ValueProvider(), "2.00");
    RaceHudScreenBuilder laps;
    int lap = 0;
    laps.WithLapsInfoDisplay([&] { return lap; }, [] { return 3; });
    // The lap index counts from 0, so index 2 is the third lap. Values outside the race are held
    // within it: -2 reads as 0 and 3 stays at 3.
    for (const auto& [index, text] : {std::pair(-2, "0/3"), {2, "3/3"}, {3, "3/3"}}) {
        lap = index;
        EXPECT_EQ(laps.LapsInfoDisplay.ValueProvider(), text);
    }
}

// Rival's place is computed as 1 - own, so the two drivers always swap with each other.
TEST_F(RaceScreens, PlacesChangeAtMostTwiceASecond) {
    const auto race = Sign(Types().SprintTrial)->Races().front()->RaceDefinition;
    int own = 1;
    auto problem = TrackingProblem::None;
    auto builder = RaceHudScreenBuilder::Create(race, nullptr)
                       .WithPositionDisplays({RacePositionDisplayConfig::Visible("Rival", {}, [&] { return 1 - own; }),
                                              RacePositionDisplayConfig::Visible("Me", {}, [&] { return own; })})
                       .WithTrackingProblemDisplay([&] { return problem; }, [] { return Forward; });
    const Ref screen = &builder.Instantiate();
    const auto places = [&] { return TextsBelow(*screen->Owner().FindChild("Safe/Places")); };
    Seconds(0.1f);
    EXPECT_EQ(places(), "1st|Rival|2nd|Me|");
    // The place changes three times within 0.2 seconds. The display may hold some of that back,
    // but 0.4 seconds later it has to show the last value, with Me in front.
    own = 0;
    Seconds(0.1f);
    own = 1;
    Seconds(0.1f);
    own = 0;
    Seconds(0.4f);
    EXPECT_THAT(places(), testing::HasSubstr("1st|Me"));

    // While there is a tracking problem, the hint takes the room of the places, which return when
    // it is solved.
    problem = TrackingProblem::MissedCheckpoint;
    Seconds(0.5f);
    EXPECT_EQ(places(), "");
    EXPECT_TRUE(Shows("Head for the marked gate."));
    problem = TrackingProblem::None;
    Seconds(0.5f);
    EXPECT_NE(places(), "");

    builder.NotificationController->Raise(RaceNotificationType::CheckpointPassed, "3/9");
    Seconds(0.3f);
    EXPECT_TRUE(Shows("3/9"));
    // The builder still holds the notification controller after this, so the second Raise shows
    // that a disposed screen no longer reacts to it.
    screen->Dispose();
    builder.NotificationController->Raise(RaceNotificationType::CheckpointPassed, "4/9");
    EXPECT_FALSE(FindText("4/9"));
}

// The arrow's turn depends on the camera's heading alone. The camera looks along +x, so a gate at
// +x needs no turn, and one at -z lies to the right and needs 270 degrees, a quarter turn
// clockwise. The camera's tilt and the heights of 2 and -2 must make no difference.
TEST_F(RaceScreens, AnArrowTurnsToTheMissedGate) {
    auto& camera = SceneObject::Create("camera").AddComponent<Camera>();
    camera.Owner().SetRotation(FromEuler({20, 90, 0}));  // eastwards, and down to the road
    Vec3 way{0};
    // Keeps the screen until the end of the test, while the loop moves the gate through the
    // captured variable.
    const auto screen = DisposeAtEnd(
        TutorialHudScreenBuilder::Create()
            .WithTrackingProblemDisplay([] { return TrackingProblem::MissedCheckpoint; }, [&] { return way; })
            .Instantiate());
    for (const auto& [gate, turn] :
         {std::pair(Vec3{9, 0, 0}, 0), {{0, 2, -9}, 270}, {{-9, -2, 0}, 180}, {{0, 0, 9}, 90}}) {
        way = gate;
        App::Pump(2);
        const auto* arrow = Scenes::FindFirst<TutorialHudScreen>()->Owner().FindChild("Safe/Problem/Way/Arrow");
        // Rounding absorbs small float errors, and the remainder makes a full turn of 360 equal to
        // 0.
        EXPECT_EQ(std::lround(ToEuler(arrow->LocalRotation()).z) % 360, turn);
    }
}

// Who hammers the keys that drive or go on never asks for the way out.
TEST_F(RaceScreens, OnlyAKeyOfItsOwnLeadsOutOfTheDrive) {
    auto& car = SpawnCar();
    const auto race = Sign(Types().SprintTrial)->Races().front()->RaceDefinition;
    SteeringScope steering;
    steering.IsStill = true;
    // The screens are given as functions, so each is created in its own turn of the loop and
    // disposed before the next one.
    const std::pair<std::function<Scope()>, const char*> screens[] = {
        {[&] { return DisposeAtEnd(TutorialSkipScreen::Instantiate(&car)); },
         "Skip every lesson? Help stays one tap away."},
        {[&] { return DisposeAtEnd(RaceHudScreenBuilder::Create(race, &car).Instantiate()); },
         "Give up? The race counts as lost."}};
    for (const auto& [show, question] : screens) {
        const auto shown = show();
        Seconds(0.5f);
        // Three rounds of the keys for driving, confirming and going back. None of them may open
        // the question or even show the focus.
        for (int presses = 0; presses < 3; ++presses)
            for (const char* key : {"<Keyboard>/upArrow", "<Keyboard>/enter", "<Gamepad>/dpad/left",
                                    "<Gamepad>/buttonSouth", "<Keyboard>/escape"})
                Key(key), App::Pump(20);
        EXPECT_FALSE(FindText(question) || Focus::IsShown());
        // Both dedicated keys are tried on the same screen, so the question must also open again
        // after it was declined.
        for (const char* key : {"<Keyboard>/l", "<Gamepad>/select"}) {
            Key(key);
            Seconds(0.7f);
            EXPECT_TRUE(Shows(question)) << key;
            // The car has to brake while the player is busy with the question.
            EXPECT_TRUE(car.InputGeneratorManager().GetAccumulatedInput().IsBraking()) << key;
            // Confirming right away picks the harmless answer, so the question closes and the
            // drive goes on.
            Key("<Keyboard>/enter");  // which loses nothing
            Seconds(0.7f);
            EXPECT_FALSE(FindText(question)) << key;
        }
    }
}

TEST_F(RaceScreens, ResultsFollowTheRunners) {
    auto& car = SpawnCar();
    const Owned<Runner> me(Object::New<Runner>(car, 62.5f)), rival(Object::New<Runner>(car, 60));
    me->StartRace(), rival->StartRace();
    // The runners need some frames to get going before Course may be completed.
    App::Pump(2);
    // Ends my race; the rival's Course is never completed, so he stays on the road until he
    // forfeits.
    me->Course.TrySet();
    App::Pump(2);
    const auto contract = Sign(Types().SprintTrial);
    auto& screen = RaceResultsScreenBuilder::Create(contract->Races().front().get(), ScoreType::Time)
                       .WithRemainingTime(std::chrono::seconds(30))
                       .AddParticipant({"Me", {}, true, OwnCar().Build(), me.get()})
                       .AddParticipant({"Rival", {}, false, OwnCar().Build(), rival.get()})
                       .Instantiate();
    Seconds(0.5f);
    EXPECT_TRUE(Shows("Others still drive") && Shows("Give up") && Shows("01:00.000") && Shows("Time left"));
    rival->Score = 63;
    App::Pump();
    EXPECT_THAT(Texts(), testing::HasSubstr("1st|Me|"));
    // The rival was the last one driving, so this alone finishes the race and hides the time left.
    rival->ForfeitRace();
    // The screen does not work out the winner, so the test has to tell it.
    screen.ShowPlayerResultAndActions(PlayerResult::Won);
    Seconds(0.5f);
    EXPECT_TRUE(Shows("Race finished") && Shows("YOU WON") && Shows("Did not finish"));
    EXPECT_FALSE(Shows("Time left") || Shows("Give up"));
    // Waiting starts before the click, as an event raised earlier would be missed.
    const auto next = screen.ContinueClick.Next();
    Choose("CONTINUE");
    EXPECT_TRUE(next.IsDone());
}

// Samples the countdown in the middle of each second, at 0.5, 1.5, 2.5 and 3.5, where 0, 1, 2 and
// 3 lights are on. That keeps the checks away from the moments at which a light changes.
TEST_F(RaceScreens, TheRaceBeginsFourSecondsAfterTheCountdownDoes) {
    const auto countdown = CountdownScreen::Show();
    const auto lights = [] {
        int on = 0;
        // Show returns a task and no screen, so the screen has to be searched for.
        for (auto* screen : Scenes::FindAll<CountdownScreen>())
            for (const auto* object : screen->Owner().FindChild("Box")->Children())
                on += object->FindChild("On") && object->FindChild("On")->ActiveSelf();
        return on;
    };
    for (const int expected : {0, 1, 2, 3}) {
        Seconds(0.5f);
        EXPECT_EQ(lights(), expected);
        EXPECT_FALSE(countdown.IsDone());
        EXPECT_FALSE(Focus::HasKeys()) << "they would give the race up";
        Seconds(0.5f);
    }
    // Four seconds have passed here; ten frames are allowed on top for the task to complete.
    App::Pump(10);
    EXPECT_TRUE(countdown.IsDone());
    // The screen may outlast the countdown a little. A second later it must be gone and the keys
    // usable again.
    Seconds(1);
    EXPECT_TRUE(Scenes::FindAll<CountdownScreen>().empty());
    EXPECT_TRUE(Focus::HasKeys());
}

TEST_F(RaceScreens, PortalsShowWhatThereIsToBeat) {
    // Sign sets a target of 65.25 by default. It is written as a time for the sprint, as whole
    // points for the drift trial and not at all for the drift zone.
    for (const auto& [type, text] : {std::pair(Types().SprintTrial, "01:05.250"), std::pair(Types().DriftTrial, "65"),
                                     std::pair(Types().DriftZone, "")}) {
        const auto contract = Sign(type);
        auto& portal = ChallengePortalScreen::Instantiate(client->GameData(), contract->Challenges().front().get());
        Seconds(0.5f);
        EXPECT_EQ(Shows("Target"), *text != 0) << type->GetId();
        // For the empty text there is nothing to look for, so the check on the heading above has
        // to do.
        EXPECT_TRUE(!*text || Shows(text)) << type->GetId();
        // The portal must be gone before the next one opens, or its texts could be found in its
        // place.
        Wait(portal.DisposeAsync());
    }
}

TEST_F(RaceScreens, APaidEntryHasNoPrice) {
    const Ref race = ContractsFixture::Sign("nibbet_hood_vent")->Races().front().get();
    // Opens a new portal on each call, so the second price is read after the purchase.
    const auto price = [&] {
        return RacePortalScreen::Instantiate(*client, race).PlayButton().CurrencyDisplay->CurrencyBundle();
    };
    EXPECT_TRUE(price().HasSameContents(race->EntryCost()));
    Wait(client->PurchaseEntryCode(race));
    EXPECT_TRUE(price().IsEmptyOrZero());
}

// With sudden death, the first click on PLAY must raise nothing but the question; OnPlayClick
// follows once that is confirmed.
TEST_F(RaceScreens, ALossThatEndsTheContractIsToldBeforeTheRace) {
    const auto contract = Sign(Types().SprintTrial, {.SuddenDeath = true});
    auto& portal = RacePortalScreen::Instantiate(*client, contract->Races().front().get());
    // One wait spans both clicks, which shows that the event is held back and not lost.
    const auto play = portal.OnPlayClick.Next();
    Choose("PLAY");
    Seconds(0.5f);
    EXPECT_FALSE(play.IsDone());
    EXPECT_TRUE(Shows("This contract is gone if you lose. Ready?"));
    Choose("OK");
    Seconds(0.5f);
    EXPECT_TRUE(play.IsDone());
}

TEST_F(RaceScreens, AfterALostAttemptThereAreThreeSecondsToChoose) {
    using enum ChallengeAttemptEndAction;
    auto& screen = ChallengeHudScreenBuilder::Create(Types().DriftZone).Instantiate();
    // With nothing to offer, the answer is there at once and no time has to pass.
    EXPECT_EQ(screen.ShowActionButtons(false, false, {}, {}).Result(), None);
    const auto ignored = screen.ShowActionButtons(true, false, {}, {});
    // 2.9 and then 3.1 seconds enclose the limit of three, after which silence counts as None.
    Seconds(2.9f);
    EXPECT_FALSE(ignored.IsDone());
    Seconds(0.2f);
    EXPECT_EQ(ignored.Result(), None);
    const auto answered = screen.ShowActionButtons(true, true, {}, {});
    Choose("RETRY");
    App::Pump(2);
    EXPECT_EQ(answered.Result(), Retry);
    CancelSource source;
    // A cancelled wait ends in an exception, so the caller can tell it from a player who chose
    // nothing.
    const auto cancelled = screen.ShowActionButtons(true, true, {}, source.get_token());
    source.request_stop();
    EXPECT_THROW(Wait(cancelled), Cancelled);
}

TEST_F(RaceScreens, PointsStandStillOnceAnAttemptHasEnded) {
    float score = 999;
    // The score is read through a function, so the screen would follow the variable if it did not
    // stop doing so.
    auto& screen = DriftZoneAttemptScreen::Instantiate([&] { return score; }, [] { return true; }, 1000);
    Seconds(0.5f);
    EXPECT_TRUE(Shows("999"));
    screen.EndInFailure(GameDatabase::First<ChallengeFailureTypes>().ScoreTooLow).Forget();
    // 2000 would even pass the goal of 1000, but the attempt has failed with 999 and that has to
    // stay.
    score = 2000;
    Seconds(0.5f);
    EXPECT_TRUE(Shows("999") && Shows("Not enough points"));
}

// The warning begins at ten seconds and rounds up. From 12.4 seconds, 11.9 and 10.9 are left at
// the first two looks and nothing is shown; then 9.9 reads as 10, 8.9 as 9 and 7.9 as 8.
TEST_F(RaceScreens, TheLastSecondsAreCounted) {
    const struct {
        float remaining;
        const char* numbers;  // half a second after the beginning, then every second
    } cases[] = {{12.4f, "||10|9|8|"}, {3.5f, "4|2|2|"}, {0.4f, "||"}};
    for (const auto& each : cases) {
        auto& screen = TimeoutWarningScreen::Instantiate(each.remaining, 10);
        Seconds(0.5f);
        std::string seen;
        // An empty screen adds a bare bar, so the string grows with each look and the loop ends
        // even when no number appears.
        while (seen.size() < std::string_view(each.numbers).size()) {
            const auto texts = TextsBelow(screen.Owner());
            seen += texts.empty() ? "|" : texts;
            Seconds(1);
        }
        EXPECT_EQ(seen, each.numbers);
        Wait(screen.DisposeAsync());
    }
}

// After a race the progress stays until CONTINUE is chosen, so six seconds alone must not end it.
// After a challenge it has to close by itself, since nothing is chosen in the last line.
TEST_F(RaceScreens, ProgressOfAContractWaitsForThePlayerOnlyAfterARace) {
    const auto contract = Sign(Types().SprintTrial);
    ContractActivitySubmissionBreakdown breakdown;
    breakdown.RacesCompleted = {0, 1};
    const auto builder = ContractProgressScreenBuilder::Create(client->GameData(), contract, breakdown);
    const auto race = builder.ShowForRace();
    Seconds(6);
    EXPECT_FALSE(race.IsDone());
    Choose("CONTINUE");
    Wait(race);
    Wait(builder.ShowForChallenge());
}
