#include "cameras/Cutscenes.h"

#include <set>

#include "cars/input/InputGenerators.h"
#include "engine/core/Waits.h"
#include "model/CarSettling.h"

REGISTER_TYPE(RaceIntroCutscene);
REGISTER_TYPE(DistrictIntroCutscene);

Percent CutsceneOperation::Progress() const {
    if (_ct.stop_requested()) return Percent::OneHundred;
    return Percent::Between(_startedAt, _startedAt + Duration, float(Time::Now()), true);
}

// ---------------------------------------------------------------------------------------------------------------- cars

// None is skipped.
static CarManager* CarOf(const std::shared_ptr<const ICarProvider>& provider) {
    return provider && provider->HasActiveCar() ? &provider->ActiveCar() : nullptr;
}

static void SetBrakes(const CarManager& car, float multiplier) {
    car.Owner().GetInChildren<CarSimulator>(true)->Body().SetBrakeForceMultiplier(multiplier);
}

static void PutAt(CarManager* car, const SceneObject& place) {
    if (car) car->ResetToLocation(place.Position(), place.Rotation());
}

static Scope DriveTo(CarManager* car, const SceneObject& target, float speed, float brakes) {
    if (!car) return {};
    SetBrakes(*car, brakes);
    const auto driver = std::make_shared<DriveForwardToTargetInputGenerator>();
    driver->DesiredSpeed = speed;
    driver->TargetPosition = target.Position();
    return car->InputGeneratorManager().AddInputGeneratorScope(driver);
}

static Task<> PlayTracks(std::vector<Ref<CameraTrackBase>> tracks, CancelToken ct) {
    for (const auto& track : tracks) {
        track->Play();
        co_await WaitWhile([track] { return track && track->IsPlaying(); }, ct);
    }
}

// ---------------------------------------------------------------------------------------------------------------- race

Task<> RaceIntroCutscene::PrePlaySetup(CarProvider playerCarProvider, CarProvider opponentCarProvider, CancelToken ct) {
    _playerCarProvider = std::move(playerCarProvider);
    _opponentCarProvider = std::move(opponentCarProvider);
    auto tracks = IntroTracks;
    tracks.insert(tracks.end(), OpponentRevealTracks.begin(), OpponentRevealTracks.end());
    _fitter.Fit(Owner(), tracks);
    PutAt(CarOf(_playerCarProvider), *PlayerSpawnPosition);
    PutAt(CarOf(_opponentCarProvider), *OpponentSpawnPosition);
    return CarSettling::WaitForCarsToSettle(false, std::move(ct));
}

CutsceneOperation RaceIntroCutscene::Play(CancelToken ct) {
    Stop();
    const auto token = CtsUtility::CreateLinkedCt(ct, _activePlayCts);
    DoPlay(token).Forget();
    std::set<const CameraTrackBase*> tracks;
    for (const auto& list : {IntroTracks, OpponentRevealTracks})
        for (const auto& track : list) tracks.insert(track.Get());
    float duration = 0;
    for (const auto* track : tracks) duration += track->GetDuration();
    return {duration, float(Time::Now()), token};
}

Task<> RaceIntroCutscene::DoPlay(CancelToken ct) {
    if (auto* opponent = CarOf(_opponentCarProvider)) opponent->Owner().SetActive(false);
    {
        const auto player =
            DriveTo(CarOf(_playerCarProvider), *PlayerDriveTargetPosition, DriveTargetSpeed, BrakeForceMultiplier);
        Camera->Owner().SetActive(true);
        co_await PlayTracks(IntroTracks, ct);
        if (auto* opponent = CarOf(_opponentCarProvider)) opponent->Owner().SetActive(true);
        const auto opponent =
            DriveTo(CarOf(_opponentCarProvider), *OpponentDriveTargetPosition, DriveTargetSpeed, BrakeForceMultiplier);
        co_await PlayTracks(OpponentRevealTracks, ct);
    }
    Stop();
}

void RaceIntroCutscene::Stop() {
    Camera->Owner().SetActive(false);
    if (const auto* player = CarOf(_playerCarProvider)) SetBrakes(*player, 1);
    if (const auto* opponent = CarOf(_opponentCarProvider)) {
        SetBrakes(*opponent, 1);
        opponent->Owner().SetActive(true);
    }
    for (const auto& list : {IntroTracks, OpponentRevealTracks})
        for (const auto& track : list) track->Stop();
    CtsUtility::CancelDisposeAndNullify(_activePlayCts);
}

void RaceIntroCutscene::BakeForBuild() {
    if (Camera) Camera->Owner().SetActive(false);
}

// ------------------------------------------------------------------------------------------------------------ district

Task<> DistrictIntroCutscene::PrePlaySetup(std::shared_ptr<const ICarProvider> carProvider, CancelToken ct) {
    _carProvider = std::move(carProvider);
    _fitter.Fit(Owner(), {CameraTrack});
    PutAt(CarOf(_carProvider), *SpawnPosition);
    return CarSettling::WaitForCarsToSettle(false, std::move(ct));
}

CutsceneOperation DistrictIntroCutscene::Play(CancelToken ct) {
    Stop();
    const auto token = CtsUtility::CreateLinkedCt(ct, _activePlayCts);
    DoPlay(token).Forget();
    return {CameraTrack->GetDuration() + FinalHoldTime, float(Time::Now()), token};
}

Task<> DistrictIntroCutscene::DoPlay(CancelToken ct) {
    Camera->Owner().SetActive(true);
    CameraTrack->Play();
    PutAt(CarOf(_carProvider), *SpawnPosition);
    {
        const auto drive = DriveTo(CarOf(_carProvider), *_driveTargetPosition, DriveTargetSpeed, BrakeForceMultiplier);
        co_await WaitWhile([track = CameraTrack] { return track && track->IsPlaying(); }, ct);
        co_await Delay(FinalHoldTime, Clock::Scaled, ct);
    }
    Stop();
}

void DistrictIntroCutscene::Stop() {
    Camera->Owner().SetActive(false);
    if (const auto* car = CarOf(_carProvider)) SetBrakes(*car, 1);
    CtsUtility::CancelDisposeAndNullify(_activePlayCts);
}

void DistrictIntroCutscene::BakeForBuild() {
    if (Camera) Camera->Owner().SetActive(false);
}
