/*
 * Teaches drifting in two zones, each with a score to reach. Awake lays the zones along their
 * lessons' courses and hides them, and SetUp shows them and their paths for the length of the
 * lesson. Teach then plays the easy zone and, only if that succeeds, the hard one. For each,
 * PerformDriftZone waits for the car to enter, counts drift points until it leaves, and compares
 * them with the target.
 */
#include "tutorial/gameplay/GameplayDriftingTutorialSequence.h"

#include "driving/ConditionalTrickScoreTracker.h"
#include "driving/MinimapIconCollection.h"
#include "foundation/Culture.h"
#include "foundation/D.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/tricks/TrickTypes.h"
#include "hud/ChallengeScreens.h"
#include "hud/TutorialHudScreen.h"

REGISTER_TYPE(GameplayDriftingTutorialSequence);

void GameplayDriftingTutorialSequence::Awake() {
    for (const auto& [zone, lesson] : {std::pair(EasyDriftZone, _easyLesson), {HardDriftZone, _hardLesson}}) {
        zone->Owner().SetActive(false);
        zone->SetSplines({LessonPlace::Find(lesson).ToSpline()});
    }
}

void GameplayDriftingTutorialSequence::SetUp(const CarProviderRef& carProvider, ScopedSceneObjects& objects) {
    using Icons = MinimapIconCollection;
    for (const auto& zone : {EasyDriftZone, HardDriftZone}) {
        objects.Add(RuntimeEnableSceneObjectScope(*zone));
        zone->SetCarProvider(carProvider);
        objects.Add(Icons::Instance().AddScope(std::make_shared<Icons::RacePathEntry>(
            ActivityUiData::RacePathData::Generate(*zone->PrimarySpline(), false, true), District(),
            Icons::Visibility::Minimap, nullptr, ContractColor::Orange, true)));
    }
}

// Many slide on into the second zone while the first one still praises them.
Task<bool> GameplayDriftingTutorialSequence::Teach(Ref<CarManager> car, CancelToken ct) {
    // Declared before the subscriptions, whose callbacks write to it, so that it outlives them.
    bool isInHardZone = false;
    const auto enters = HardDriftZone->EnterTriggered.Subscribe([&] { isInHardZone = true; });
    const auto leaves = HardDriftZone->ExitTriggered.Subscribe([&] { isInHardZone = false; });
    // The flag is read only once the easy zone is done. If the car has rolled into the hard zone
    // by then, the wait for its entry is left out, since that event has already passed.
    co_return co_await PerformDriftZone(car, EasyDriftZone, ScoreRequiredEasyZone, false, ct) &&
        co_await PerformDriftZone(car, HardDriftZone, ScoreRequiredHardZone, isInHardZone, ct);
}

// From beyond the minimap's edge, too.
Scope GameplayDriftingTutorialSequence::MarkGate(const Spline::Point& gate) {
    using Icons = MinimapIconCollection;
    return Icons::Instance().AddScope(std::make_shared<Icons::IconEntry>(
        GameDatabase::First<MinimapIconTemplates>().TargetCheckpointIcon.GetIcon(ContractColor::Orange),
        std::make_shared<StaticMinimapIconLocationProvider>(gate.position, true, LookRotation(gate.tangent)),
        Icons::Visibility::Minimap));
}

// Whoever turns round or takes another street is led back.
Task<> GameplayDriftingTutorialSequence::WaitForEntry(Ref<CarManager> car, Ref<DriftZoneArea> zone, CancelToken ct) {
    constexpr float farAway = 120;  // metres
    const auto gate = zone->PrimarySpline()->Evaluate(0);
    const auto mark = MarkGate(gate);
    // Points from the car to the gate, and its length is the straight distance: at 130 metres the
    // display reports a problem, at 100 it does not.
    const auto way = [car, place = gate.position] { return place - car->Rigidbody().Position(); };
    const auto problem = [way] {
        return glm::length(way()) > farAway ? TrackingProblem::OutOfLeashRange : TrackingProblem::None;
    };
    const auto hudGoes =
        DisposeAtEnd(TutorialHudScreenBuilder::Create().WithTrackingProblemDisplay(problem, way).Instantiate());
    co_await zone->EnterTriggered.Next(ct);
}

Task<bool> GameplayDriftingTutorialSequence::PerformDriftZone(Ref<CarManager> carManager, Ref<DriftZoneArea> zone,
                                                              float targetScore, bool isInside, CancelToken ct) {
    const auto isDrift = [drift = GameDatabase::First<TrickTypes>().Drift](const TrickState& trick) {
        return trick.TrickDefinition == drift;
    };
    // Shared, because the screen's callbacks keep using it. Tricks other than drifts do not count.
    const auto tracker = std::make_shared<ConditionalTrickScoreTracker>(carManager, isDrift);
    if (!isInside) co_await WaitForEntry(carManager, zone, ct);
    co_return co_await WithScopes([=](this auto, AsyncScopes& scopes) -> Task<bool> {
        // The screen shows points still pending on top of the score, while success below is judged
        // by the score alone.
        auto& screen = scopes.Add(
            DriftZoneAttemptScreen::Instantiate([tracker] { return tracker->Score() + tracker->PendingScore(); },
                                                [tracker] { return tracker->PendingScore() > 0; }, targetScore));
        const auto hudGoes = DisposeAtEnd(
            ChallengeHudScreenBuilder::Create(GameDatabase::First<ChallengeTypes>().DriftZone).Instantiate());
        {
            // Marks the end farther from the car, as the way out. With the beginning 5 metres away
            // and the end 200, the end is marked; whoever comes in from the other side gets the
            // beginning.
            const auto begin = zone->PrimarySpline()->Evaluate(0), end = zone->PrimarySpline()->Evaluate(1);
            const Vec3 car = carManager->Rigidbody().Position();
            const auto mark =
                MarkGate(glm::distance(car, begin.position) > glm::distance(car, end.position) ? begin : end);
            // Tracking stops at the end of this block, before the score is read.
            const auto tracking = tracker->TrackScope(true);
            co_await zone->ExitTriggered.Next(ct);
        }
        const auto whole = [](float points) { return Culture::Current().FormatNumber(points, "N0"); };
        D::Log("{} Score: {}/{}", zone->Owner().Name(), whole(tracker->Score()), whole(targetScore));
        // Reaching the target exactly is enough: 1000 of 1000 succeeds.
        if (tracker->Score() >= targetScore) {
            co_await screen.EndInSuccess();
            co_return true;
        }
        // Only a miss holds the car here. After a success it may roll on, which is why Teach
        // watches the second zone.
        const auto brake = carManager->HoldBrake();
        co_await screen.EndInFailure(GameDatabase::First<ChallengeFailureTypes>().ScoreTooLow);
        co_return false;
    });
}
