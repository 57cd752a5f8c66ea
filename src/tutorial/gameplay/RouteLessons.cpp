/*
 * Teaches along a race path. Set-up puts one tracker on the active car, and the minimap, flares,
 * line, HUD and end test all draw on it, so the base SetUp has to run before CreateHud or any
 * question about the way. Teach then waits for the end of the path, or for the clock in the
 * sprint, and its bool says whether the lesson was passed. ShowResult turns such a bool into a
 * toast.
 */
#include "tutorial/gameplay/RouteLessons.h"

#include "engine/core/Waits.h"
#include "foundation/D.h"
#include "gamedata/GameDatabase.h"
#include "hud/RaceScreens.h"
#include "map/RacePathCheckpointMinimapIcons.h"
#include "model/CarSettling.h"

REGISTER_TYPE(GameplayDrivingTutorialSequence);
REGISTER_TYPE(GameplaySprintTutorialSequence);
REGISTER_TYPE(GameplayNitroTutorialSequence);

void RouteLesson::SetUp(const CarProviderRef& carProvider, ScopedSceneObjects& objects) {
    using Icons = MinimapIconCollection;
    constexpr auto color = ContractColor::Orange;
    auto& guide = objects.Add(SceneObject::Create(Owner().Name() + "TutorialPathTracker"));
    _tracker = &guide.AddComponent<RacePathEntityTracker>();
    _tracker->Setup(_racePath, &carProvider->ActiveCar().Owner());
    const auto& icons = GameDatabase::First<MinimapIconTemplates>();
    guide.AddComponent<RacePathCheckpointMinimapIcons>().Setup(
        _racePath, _tracker, icons.TargetCheckpointIcon.GetIcon(color), icons.NextCheckpointIcon.GetIcon(color));
    objects.Add(Icons::Instance().AddScope(std::make_shared<Icons::RacePathEntry>(
        *_racePath, District(), Icons::Visibility::Minimap, _tracker, color, true)));
    _racePathFlareDecorator->Setup(_racePath, color);
    _racePathFlareDecorator->BindRacePathEntityTracker(_tracker);
    // The decorator is a field of the lesson and not part of the guide object, so removing the
    // guide alone would not undo its set-up.
    objects.Add(Scope([decorator = _racePathFlareDecorator] { decorator->CleanUp(); }));
    _racePathLine->BindRacePathEntityTracker(_tracker);
    _tracker->ResetTracking();
    // Made anew at each set-up and shared by the handler below and the HUD, so it must exist
    // before CreateHud hands it on.
    _notifications = std::make_shared<RaceNotificationController>();
    _tracker->OnCheckpointPassed.Add(&guide, [notifications = _notifications, path = _racePath](int index) {
        // The total leaves out index 0: with 5 checkpoints, index 1 reads 1/4 and the last, index
        // 4, reads 4/4.
        notifications->Raise(RaceNotificationType::CheckpointPassed,
                             fmt::format("{}/{}", index, path->Checkpoints().size() - 1));
    });
}

TutorialHudScreenBuilder RouteLesson::CreateHud() const {
    return TutorialHudScreenBuilder::Create()
        .WithTrackingProblemDisplay([tracker = _tracker] { return tracker->TrackingProblem(); },
                                    [tracker = _tracker] { return tracker->WayToTarget(); })
        .WithNotificationController(_notifications);
}

Task<> RouteLesson::WaitForEndOfWay(CancelToken ct) const {
    return WaitUntil([this] { return IsAtEndOfWay(); }, ct);
}

Task<> RouteLesson::ShowResult(bool isDone) {
    return isDone ? PositiveDynamicToast->Show(TextOf(NiceWorkLocale))
                  : NegativeDynamicToast->Show(TextOf(Complaint()));
}

// ------------------------------------------------------------------------------------------------------------- driving

void GameplayDrivingTutorialSequence::SetUp(const CarProviderRef& carProvider, ScopedSceneObjects& objects) {
    // The base goes first, because CreateHud uses the tracker and the notifications it makes.
    RouteLesson::SetUp(carProvider, objects);
    objects.Add(DisposeAtEnd(CreateHud().Instantiate()));
}

Task<bool> GameplayDrivingTutorialSequence::Teach(Ref<CarManager>, CancelToken ct) {
    // There is no way to fail here: it waits until the path is complete or the wait is cancelled.
    co_await WaitForEndOfWay(ct);
    co_return true;
}

// ------------------------------------------------------------------------------------------------------------- in time

Seconds GameplaySprintTutorialSequence::TimeKeeper::Remaining() const {
    // Subtracts in double and narrows last, so a large clock value keeps its fractions. With a
    // limit of 60 and a start at 100, 130.5 gives 29.5 and 161 gives -1; before the start it is
    // the whole limit.
    return _startTime ? Seconds(float(double(_timeLimit) - (Time::Now() - *_startTime))) : _timeLimit;
}

Task<bool> GameplaySprintTutorialSequence::Teach(Ref<CarManager> car, CancelToken ct) {
    const auto timer = std::make_shared<TimeKeeper>(TimeLimit);
    const auto hudGoes = DisposeAtEnd(CreateHud()
                                          .WithTimeInfoDisplay([timer] { return timer->Remaining().ToTimeSpan(); })
                                          .WithDistanceInfoDisplay([this] { return MetresLeft(); })
                                          .Instantiate());
    {
        // The brake is held for this block only, so the car is free just before the clock starts.
        const auto brake = car->HoldBrake();
        co_await CountdownScreen::Show();
    }
    timer->StartTimer();
    co_await WaitUntil([this, timer] { return IsAtEndOfWay() || timer->Remaining() <= 0; }, ct);
    // Asked again after the wait, so arriving in the very frame in which time runs out still
    // counts as in time.
    const bool isInTime = IsAtEndOfWay();
    D::Log(isInTime ? "Completed!" : "Out of time..!");
    co_return isInTime;
}

// --------------------------------------------------------------------------------------------------------------- nitro

static void FillNitro(CarManager& car) {
    // Changes a copy and writes the whole state back, with no wait between, so no frame of driving
    // is lost.
    auto state = car.GetCarState();
    state.CarSimulatorState.Body.Dynamic.NitroChargeAmount = Percent::OneHundred;
    car.SetCarState(state);
}

Task<> GameplayNitroTutorialSequence::Park(Ref<CarManager> car, CancelToken ct) {
    co_await car->ResetToLocationAsync(StartPosition->Position(), StartPosition->Rotation(), ct);
    // Filled only once the move is over, so that no charge left by the move can replace it.
    FillNitro(*car);
    co_await CarSettling::WaitForCarsToSettle(false, ct);
}

// Walls empty the tank. Until the player has burnt some, it fills again.
Task<bool> GameplayNitroTutorialSequence::Teach(Ref<CarManager> car, CancelToken ct) {
    constexpr float pause = 1;  // seconds after the wall, so that players see what it did
    const auto hudGoes = DisposeAtEnd(CreateHud().Instantiate());
    bool hasBurnt = false;
    while (!IsAtEndOfWay()) {
        const auto nitro = car->GetCarSimulatorState().Body.Dynamic;
        // Latched, since the player may have stopped burning long before the end of the way.
        hasBurnt |= nitro.Nitro;
        // A tank at 0 is left alone 0.5 seconds after a hit and filled at 1.2. Once nitro has been
        // burnt, nothing refills it here.
        if (!hasBurnt && nitro.NitroChargeAmount < Percent::OneHundred && nitro.TimeSinceCollision > pause)
            FillNitro(*car);
        co_await NextFrame(ct);
    }
    D::Log("Nitro triggered? {}", hasBurnt ? "True" : "False");
    co_return hasBurnt;
}
