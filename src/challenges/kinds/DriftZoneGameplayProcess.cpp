/*
 * Runs a drift attempt on a stretch of road that starts when the car enters the area, without a
 * cover, start line or countdown. Awake ties the area's enter trigger to PerformAttempt, which
 * sets up tracker, HUD and score screen and hands over to Drive. Drive watches the car at each
 * physics step until it leaves the area or breaks a rule. The attempt object carries score and
 * failure from there to the end screen.
 */
#include "challenges/kinds/DriftZoneGameplayProcess.h"

#include "foundation/D.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(DriftZoneGameplayProcess);

void DriftZoneGameplayProcess::Awake() {
    _area->EnterTriggered.Add(
        this, [this] { Perform([this](CancelToken ct) { return PerformAttempt(std::move(ct)); }).Forget(); });
}

void DriftZoneGameplayProcess::Setup(const Ref<ContractChallenge>& contractChallenge,
                                     std::shared_ptr<const ICarProvider> carProvider,
                                     const Ref<GameServerClient>& gameServerClient) {
    ChallengeGameplayProcessBase::Setup(contractChallenge, std::move(carProvider), gameServerClient);
    // The base call above has taken the parameter by move, so the area gets the member instead.
    _area->SetCarProvider(_carProvider);
    _area->SetColor(contractChallenge->Contract->Color);
}

PosAndRot DriftZoneGameplayProcess::GetFastTravelLocation() const {
    // The point lies 25 units before the start of the spline, facing along it, so the car arrives
    // outside and drives in. A start at z 100 with tangent (0, 0, 2) gives z 75; without
    // normalizing, the tangent's length would stretch the distance.
    const auto start = _area->PrimarySpline()->Evaluate(0);
    return {start.position - 25.0f * glm::normalize(start.tangent), LookRotation(start.tangent)};
}

Task<> DriftZoneGameplayProcess::PerformAttempt(CancelToken ct) {
    using Icons = MinimapIconCollection;
    D::Log("Drift zone started...");
    const auto attempt = std::make_shared<Attempt>(_contractChallenge->Target(), _challengeDefinition);
    OnAttemptStarted(attempt);
    const auto& type = _challengeDefinition->ChallengeType();
    _gameServerClient->CompleteTutorialStep(type->InstructionsTutorialStep).Forget();

    const auto tracker = TrackDrifts(&Car());
    auto& hud =
        ChallengeHudScreenBuilder::Create(type).WithContractColor(_contractChallenge->Contract->Color).Instantiate();
    const auto hudEnds = DisposeAtEnd(hud);
    co_await WithScopes([this, attempt, tracker, ct, hud = Ref(&hud)](this auto, AsyncScopes& scopes) -> Task<> {
        auto& screen = scopes.Add(ShowDriftScore(tracker, attempt->TargetScore));
        // Lives until the end of this lambda, so the route stays on the minimap while the result
        // is shown.
        const auto route = Icons::Instance().AddScope(
            std::make_shared<Icons::RacePathEntry>(*_contractChallenge, Icons::Visibility::Minimap));
        co_await Drive(attempt, tracker, ct);
        const auto muffled = SoundController::Instance()->MuffleScope();
        const auto endAction = co_await AttemptSteps::ShowEnd<DriftZoneAttemptScreen>(
            attempt, _contractChallenge, _gameServerClient, &Car(), &screen, hud, ct);
        OnAttemptEnded(attempt, endAction);
    });
}

// 1 where the car faces along the zone, -1 where it faces against it.
float DriftZoneGameplayProcess::Side(const Spline::Nearest& place) const {
    const Vec3 tangent = _area->PrimarySpline()->Evaluate(place.t).tangent;
    // A car standing exactly across the zone gives 0 and counts as facing along it.
    return glm::dot(tangent, Car().Owner().ForwardAxis()) >= 0 ? 1.0f : -1.0f;
}

Task<> DriftZoneGameplayProcess::Drive(std::shared_ptr<Attempt> attempt, DriftScoreTracker tracker, CancelToken ct) {
    const auto& failures = GameDatabase::First<ChallengeFailureTypes>();
    const Ref car = &Car();
    const double startedAt = Time::Now();
    const auto nearest = [this, car] { return _area->PrimarySpline()->FindNearest(car->Rigidbody().Position()); };
    // The side at entry sets the direction for the whole run, so the zone can be driven either
    // way. Who enters against it has -1, and turning round to 1 later counts as LeftTrack.
    const float side = Side(nearest());
    bool hasLeft = false;
    // Declared after hasLeft and thus ended before it, so the handler cannot write to a flag that
    // is gone.
    const auto leaving = _area->ExitTriggered.Subscribe([&hasLeft] { hasLeft = true; });
    {
        const auto tracking = tracker->TrackScope(true);
        // Leaving is looked at first: once the area has been left, no further failure is looked
        // for.
        while (!hasLeft) {
            const auto place = nearest();
            attempt->Read(*tracker);
            // The first rule that applies gives the reason: turned round, wall or cancelled drift,
            // too far aside, too slow. With a MaxWidth of 12 the car may be up to 6 from the
            // spline.
            if (Side(place) != side)
                attempt->FailureType = failures.LeftTrack;
            else if (_commonChallengeSettings->IsCancelledBy(*car) || tracker->CancelledEntries() > 0)
                attempt->FailureType = failures.HitWall;
            else if (place.distance > _area->MaxWidth() / 2)
                attempt->FailureType = failures.LeftTrack;
            else if (Time::Now() - startedAt > TimeLimit)
                attempt->FailureType = failures.TooSlow;
            if (attempt->FailureType) break;
            co_await NextPhysicsStep(ct);
        }
    }
    // Valid means driven through to the exit. Finish may still add ScoreTooLow to a valid attempt.
    attempt->WasValidAttempt = hasLeft;
    attempt->Finish(*tracker);
    D::Log("Drift zone submission: {}", attempt->Score);
}
