/*
 * Runs a timed drive along a path. For each attempt the process instantiates a runner from its
 * template, lets it execute and passes the chosen end action on. The runner ties the path to its
 * course, sets a tracker on the car and feeds map icons, HUD and path markers from it. Drive then
 * polls IsOver at each physics step, which writes time, progress and outcome into the attempt
 * shared with the process.
 */
#include "challenges/kinds/SprintTrialGameplayProcess.h"

#include <fmt/chrono.h>

#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "map/RacePathCheckpointMinimapIcons.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(SprintTrialGameplayProcess);
REGISTER_TYPE(SprintTrialAttemptRunner);

Task<> SprintTrialGameplayProcess::PerformAttempt(bool showInstructions, CancelToken ct) {
    const auto attempt = std::make_shared<Attempt>(_contractChallenge->Target(), _challengeDefinition);
    OnAttemptStarted(attempt);
    // Declared outside the block so that it survives the runner, which is gone by the time
    // OnAttemptEnded is called.
    auto endAction = ChallengeAttemptEndAction::None;
    {
        const auto runner = InstancingStage::InstantiateScoped(*_attemptRunnerTemplate);
        endAction = co_await runner->Execute(attempt, _contractChallenge, _gameServerClient, _carProvider,
                                             showInstructions, ct);
    }
    OnAttemptEnded(attempt, endAction);
}

Task<ChallengeAttemptEndAction> SprintTrialAttemptRunner::Execute(Attempt attempt,
                                                                  Ref<ContractChallenge> contractChallenge,
                                                                  Ref<GameServerClient> client,
                                                                  std::shared_ptr<const ICarProvider> carProvider,
                                                                  bool showInstructions, CancelToken ct) {
    using Icons = MinimapIconCollection;
    _attempt = std::move(attempt);
    _contractChallenge = contractChallenge;
    _car = &carProvider->ActiveCar();
    // The path must follow the course before the tracker and the icons below are set up with it.
    _racePath->Follow(_course);
    // Added to the runner's own object, so each attempt starts with a fresh tracker.
    _tracker = &Owner().AddComponent<RacePathEntityTracker>();
    _tracker->Setup(_racePath, &_car->Owner());
    const auto color = contractChallenge->Contract->Color;
    const auto route = Icons::Instance().AddScope(std::make_shared<Icons::RacePathEntry>(
        *_racePath, &DistrictUtilities::GetDistrictForActivity(*_attempt->ChallengeDefinition),
        Icons::Visibility::Minimap, _tracker, color, true));
    const auto& icons = GameDatabase::First<MinimapIconTemplates>();
    Owner().AddComponent<RacePathCheckpointMinimapIcons>().Setup(
        _racePath, _tracker, icons.TargetCheckpointIcon.GetIcon(color), icons.NextCheckpointIcon.GetIcon(color));
    D::Log("Sprint Trial started");
    // Needs the tracker from above, because it is bound to the path markers and reset under the
    // cover.
    co_await GoToStart(ct);

    const auto notifications = std::make_shared<RaceNotificationController>();
    // Subscribed only after the car has been placed and the tracking reset, so that neither can
    // raise a notification.
    const auto passed = _tracker->OnCheckpointPassed.Subscribe([this, notifications](int index) {
        if (_attempt->IsFinished) return;
        // The checkpoint at the start is index 0 and is not counted: with 6 checkpoints, index 2
        // reads 2/5 and the last one 5/5.
        notifications->Raise(RaceNotificationType::CheckpointPassed,
                             fmt::format("{}/{}", index, _racePath->Checkpoints().size() - 1));
    });
    auto& hud = ShowHud(notifications);
    const auto hudEnds = DisposeAtEnd(hud);
    co_return co_await WithScopes([this, client, showInstructions, ct, hud = Ref(&hud)](
                                      this auto, AsyncScopes& scopes) -> Task<ChallengeAttemptEndAction> {
        // The lambda reads the time keeper through this, so the screen must end before the runner
        // does; the scope sees to that. Until the timer starts it shows 0.
        auto& screen = scopes.Add(SprintTrialAttemptScreen::Instantiate([this] { return _timeKeeper.TimeTaken(); },
                                                                        Seconds(_attempt->TargetTime)));
        co_await AttemptSteps::Introduce(_car, _contractChallenge, showInstructions, ct);
        co_await Drive(ct);
        const auto muffled = SoundController::Instance()->MuffleScope();
        co_return co_await AttemptSteps::ShowEnd<SprintTrialAttemptScreen>(_attempt, _contractChallenge, client, _car,
                                                                           &screen, hud, ct);
    });
}

Task<> SprintTrialAttemptRunner::GoToStart(CancelToken ct) {
    // The start is the beginning of the spline, set on the ground, with the car turned along the
    // tangent.
    const auto start = _racePath->PrimarySpline()->Evaluate(0);
    return AttemptSteps::GoToStart(
        _car, {_racePath->SetOnGround(start.position), LookRotation(start.tangent)},
        [this] {
            _racePathFlareDecorator->Setup(_racePath, _contractChallenge->Contract->Color);
            _racePathFlareDecorator->BindRacePathEntityTracker(_tracker);
            _racePathLine->SetColor(_contractChallenge->Contract->Color);
            _racePathLine->BindRacePathEntityTracker(_tracker);
            // Comes after the car has settled at the start, so that the progress of the way there
            // is not carried into the attempt.
            _tracker->ResetTracking();
        },
        ct);
}

ChallengeHudScreen& SprintTrialAttemptRunner::ShowHud(const RaceNotifications& notifications) const {
    // Captures path and tracker themselves instead of this, so the display does not hang on the
    // runner's pointer.
    const auto metresLeft = [path = _racePath, tracker = _tracker] {
        // A path of 2000 metres with a quarter done leaves 2000 * (1 - 0.25) = 1500.
        return path->TotalLength() * (1 - tracker->CurrentTargetTrackT());
    };
    return ChallengeHudScreenBuilder::Create(_attempt->ChallengeDefinition->ChallengeType())
        .WithContractColor(_contractChallenge->Contract->Color)
        .WithDistanceInfoDisplay(metresLeft)
        .WithNotificationController(notifications)
        .Instantiate();
}

Task<> SprintTrialAttemptRunner::Drive(CancelToken ct) {
    // Started after the introduction, so title, help and countdown cost no time.
    _timeKeeper.StartTimer();
    while (!IsOver()) co_await NextPhysicsStep(ct);
    // Freezes the time on the screen. The time that counts is the one IsOver wrote into the
    // attempt at its last call.
    _timeKeeper.StopTimer();
    _racePathFlareDecorator->CleanUp();
    _racePathLine->Owner().SetActive(false);
    // From here on the checkpoint handler in Execute stays silent.
    _attempt->IsFinished = true;
    D::Log("Sprint Trial submission: {:%T}", _attempt->TimeTaken);
    D::Log("Sprint Trial ended");
}

// A wall counts before a lost way, and both before the finish.
bool SprintTrialAttemptRunner::IsOver() {
    // More than a question: each call also brings time and progress in the attempt up to date, so
    // they are current when the loop ends.
    const auto& failures = GameDatabase::First<ChallengeFailureTypes>();
    _attempt->TimeTaken = _timeKeeper.TimeTaken().ToTimeSpan();
    _attempt->TrackProgress = Percent::FromZeroToOne(_tracker->CurrentTargetTrackT());
    if (_settings->IsCancelledBy(*_car))
        _attempt->FailureType = failures.HitWall;
    else if (_tracker->HasTrackingProblem())
        _attempt->FailureType = failures.LeftTrack;
    else if (_tracker->IsOpenTrackComplete()) {
        // Reaching the finish makes the attempt valid even if it was too slow. With a target of 60
        // seconds, 60 passes and 60.1 is valid but TooSlow. Before the finish the time is not
        // judged, so a late car may drive on to the end.
        _attempt->WasValidAttempt = true;
        if (_attempt->TimeTaken > _attempt->TargetTime) _attempt->FailureType = failures.TooSlow;
    }
    return _attempt->FailureType || _attempt->WasValidAttempt;
}
