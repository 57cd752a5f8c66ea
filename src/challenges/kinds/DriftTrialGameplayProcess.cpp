/*
 * Runs a drift attempt against a countdown: the car is put on the start line, introduced, driven
 * until the time is up or a wall is touched, and then the result is shown. The attempt object is
 * the shared state: Drive writes score, remaining time and failure into it at each physics step,
 * and the HUD reads the time from it. The drift tracker feeds the score screen directly.
 */
#include "challenges/kinds/DriftTrialGameplayProcess.h"

#include "foundation/D.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(DriftTrialGameplayProcess);

Task<> DriftTrialGameplayProcess::PerformAttempt(bool showInstructions, CancelToken ct) {
    D::Log("Drift Trial started");
    const auto attempt = std::make_shared<Attempt>(_contractChallenge->Target(), _challengeDefinition);
    // Set before the HUD exists, so that it shows the full time during the introduction, when
    // Drive has not yet begun to count.
    attempt->RemainingTime = Seconds(_time).ToTimeSpan();
    OnAttemptStarted(attempt);
    const Ref car = &Car();
    // Nothing needs preparing under the cover, as the tracker is only made afterwards, with the
    // car already in place.
    co_await AttemptSteps::GoToStart(car, *_startLocation, [] {}, ct);

    const auto tracker = TrackDrifts(car);
    auto& hud = ChallengeHudScreenBuilder::Create(_challengeDefinition->ChallengeType())
                    .WithContractColor(_contractChallenge->Contract->Color)
                    .WithTimeInfoDisplay([attempt] { return attempt->RemainingTime; })
                    .Instantiate();
    // Declared outside the scopes below, so the HUD is still there while the end is shown and the
    // player chooses.
    const auto hudEnds = DisposeAtEnd(hud);
    co_await WithScopes(
        [this, attempt, car, tracker, showInstructions, ct, hud = Ref(&hud)](this auto, AsyncScopes& scopes) -> Task<> {
            auto& screen = scopes.Add(ShowDriftScore(tracker, attempt->TargetScore));
            co_await AttemptSteps::Introduce(car, _contractChallenge, showInstructions, ct);
            co_await Drive(attempt, tracker, ct);
            const auto muffled = SoundController::Instance()->MuffleScope();
            const auto endAction = co_await AttemptSteps::ShowEnd<DriftZoneAttemptScreen>(
                attempt, _contractChallenge, _gameServerClient, car, &screen, hud, ct);
            OnAttemptEnded(attempt, endAction);
        });
}

Task<> DriftTrialGameplayProcess::Drive(std::shared_ptr<Attempt> attempt, DriftScoreTracker tracker, CancelToken ct) {
    const Ref car = &Car();
    {
        // The block ends the tracking before Finish reads the tracker a last time.
        const auto tracking = tracker->TrackScope(true);
        auto& warning = TimeoutWarningScreen::Instantiate(_time, 10.0f);
        const Scope warningEnds([warning = Ref(&warning)] { DisposeDestroyAsync(warning).Forget(); });
        float remainingSeconds = _time;
        while (true) {
            remainingSeconds -= Time::DeltaTime();
            attempt->Read(*tracker);
            // The last step can overshoot: 0.01 seconds left less a step of 0.02 gives -0.01,
            // which is shown as 0 and ends the loop below.
            attempt->RemainingTime = Seconds(std::max(remainingSeconds, 0.0f)).ToTimeSpan();
            // Checked before the time, so a wall touched in the very last step still fails the
            // attempt and leaves it without WasValidAttempt.
            if (_settings->IsCancelledBy(*car)) {
                attempt->FailureType = GameDatabase::First<ChallengeFailureTypes>().HitWall;
                break;
            }
            if (remainingSeconds <= 0) {
                attempt->WasValidAttempt = true;
                break;
            }
            co_await NextPhysicsStep(ct);
        }
    }
    attempt->Finish(*tracker);
    D::Log("Drift Trial submission: {}", attempt->Score);
    D::Log("Drift Trial ended");
}
