/*
 * Drives another player's car from the chunks that arrive for it. StreamedCarManager makes a
 * CarInstance with the first chunk; the instance spawns the car hidden, waits until its
 * StreamedReplay is filled, starts playback and fades the car in. A teleport in a chunk makes the
 * instance play out the old replay, fade and start over with an empty one. On leaving, the car
 * plays what it has, then fades. The last part drives a local copy through the wire format for
 * testers.
 */
#include "realtime/StreamedCarManager.h"

#include "app/testers/TestDriveKit.h"
#include "cars/spawning/CarFactory.h"
#include "cars/visuals/VisibilityManager.h"
#include "driving/MinimapIconCollection.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/D.h"
#include "gamedata/GameDatabase.h"
#include "realtime/streaming/RecordingStreamer.h"
#include "realtime/streaming/StreamedReplay.h"
#include "realtime/wire/CompressableStreamedRecordingChunk.h"

using VisibilityModes = VisibilityManager::VisibilityModes;

class StreamedCarManager::CarInstance final : public Object {
public:
    CarInstance(std::shared_ptr<CarDriver> carDriver, CarBuild carBuild) {
        Spawn(std::move(carDriver), std::move(carBuild)).Forget();
    }
    ~CarInstance() override { CarFactory::Despawn(_carManager); }

    StreamedReplay& Replay() const { return *_streamedReplay; }
    bool IsCheater() const { return _carManager && _carManager->IsCheater(); }
    bool IsSeen() const { return _carManager && _carManager->Owner().ActiveSelf(); }
    bool IsSwappingReplays() const { return _changeReplayCts.has_value(); }  // from the first change on
    void ChangeReplay();
    Task<> AnimatedDispose();

private:
    Task<> Spawn(std::shared_ptr<CarDriver> carDriver, CarBuild carBuild);
    Task<> SwapReplays(CancelToken ct);
    Task<> WaitForReplay(CancelToken ct);
    Task<> FadeOut(CancelToken ct);
    void Appear();

    std::shared_ptr<StreamedReplay> _streamedReplay = std::make_shared<StreamedReplay>();
    Ref<CarManager> _carManager;
    Ref<VisibilityManager> _visibilityManager;
    RuntimeDisposeCallback _minimapIconEntry;
    bool _disposing = false;
    std::optional<CancelOnDisposeCts> _changeReplayCts;
};

// ------------------------------------------------------------------------------------------------------------- one car

Task<> StreamedCarManager::CarInstance::Spawn(std::shared_ptr<CarDriver> carDriver, CarBuild carBuild) {
    const auto ct = DestroyToken();
    _carManager =
        co_await CarFactory::SpawnWithDriver(std::move(carDriver), std::move(carBuild), true, Vec3{0}, NoRotation, ct);
    ThrowIfCancelled(ct);
    _visibilityManager = _carManager->Owner().GetInChildren<VisibilityManager>(true);
    _visibilityManager->SetVisibilityMode(VisibilityModes::Invisible);
    _visibilityManager->SnapToVisibility();
    // Hidden and inactive until there is data to drive by: WaitForReplay activates the car and
    // Appear shows it.
    _carManager->Owner().SetActive(false);
    co_await WaitForReplay(ct);
    co_await AsyncTaskUtilities::WaitForStableFramerate(ct);
    Appear();
}

Task<> StreamedCarManager::CarInstance::WaitForReplay(CancelToken ct) {
    std::shared_ptr<const StreamedReplay> replay;
    // Chunks go on arriving during the delay, so all is checked again after it: a ChangeReplay may
    // have put another replay in place, newer chunks may have pushed the keyframe out of the
    // buffer, and the car may be gone. Each of these starts the wait over.
    do {
        co_await WaitUntil([this] { return _carManager && _streamedReplay->IsReadyForPlayback(); }, ct);
        replay = _streamedReplay;
        co_await Delay(double(replay->BestDelay()) * Time::FixedStep, Clock::Scaled, ct);
    } while (replay != _streamedReplay || !replay->HasKeyframe() || !_carManager);
    // During a swap the car may still be playing the old replay.
    _carManager->StopPlayback();
    _carManager->StartPlayback(_streamedReplay);
    _carManager->Owner().SetActive(true);
}

void StreamedCarManager::CarInstance::Appear() {
    using Icons = MinimapIconCollection;
    _minimapIconEntry = Icons::Instance().AddScope(std::make_shared<Icons::IconEntry>(
        GameDatabase::First<MinimapIconTemplates>().CruiseOtherPlayerIcon,
        std::make_shared<TransformMinimapIconLocationProvider>(&_carManager->Owner(), true), Icons::Visibility::Both));
    _visibilityManager->SetVisibilityMode(VisibilityModes::Visible);
}

Task<> StreamedCarManager::CarInstance::FadeOut(CancelToken ct) {
    _minimapIconEntry = {};
    if (_visibilityManager) _visibilityManager->SetVisibilityMode(VisibilityModes::Invisible);
    co_await WaitWhile([this] { return _visibilityManager && _visibilityManager->AnimatingVisibility(); }, ct);
}

void StreamedCarManager::CarInstance::ChangeReplay() {
    if (_disposing) return;
    // Replacing the source cancels a swap still under way, so that the newest one alone goes on.
    _changeReplayCts = CancelOnDisposeCts::Create(DestroyToken());
    SwapReplays(_changeReplayCts->Token()).Forget();
}

Task<> StreamedCarManager::CarInstance::SwapReplays(CancelToken ct) {
    // From here on AddChunk fills the new replay, while the car still drives by the old one, whose
    // buffer no longer changes. The wait below ends when that is read to its end; one that was
    // never ready passes at once.
    const auto old = std::exchange(_streamedReplay, std::make_shared<StreamedReplay>());
    if (_visibilityManager) {
        co_await WaitUntil([old] { return !old->IsReadyForPlayback() || old->IsReadingOutOfRange(); }, ct);
        // Beyond its data the old replay gives only brake input, so the car brakes for half a
        // second before it fades.
        co_await Delay(0.5, Clock::Scaled, ct);
        co_await FadeOut(ct);
        if (_carManager) _carManager->Owner().SetActive(false);
    }
    co_await WaitForReplay(ct);
    Appear();
}

Task<> StreamedCarManager::CarInstance::AnimatedDispose() {
    if (std::exchange(_disposing, true)) co_return;
    // Stops a swap under way, and ChangeReplay starts no other once _disposing is set.
    _changeReplayCts.reset();
    if (!_visibilityManager) co_return;
    const auto ct = DestroyToken();
    // One that never began, or whose car went with its scene, would never run out of data.
    co_await WaitUntil(
        [this] {
            return !_carManager || !_streamedReplay->HasStartedReading() || _streamedReplay->IsReadingOutOfRange();
        },
        ct);
    co_await Delay(1.5, Clock::Scaled, ct);
    co_await FadeOut(ct);
}

// ------------------------------------------------------------------------------------------------------------- manager

StreamedCarManager::StreamedCarManager(std::shared_ptr<CarDriver> carDriver, CarBuild carBuild)
    : _carDriver(std::move(carDriver)), _carBuild(std::move(carBuild)) {
    _all.push_back(this);
}
StreamedCarManager::~StreamedCarManager() { std::erase(_all, this); }

void StreamedCarManager::AddChunk(const StreamedRecordingChunk& chunk) {
    if (_isDisposing || !_carBuild.CarDefinition) return;  // the other game may have newer cars
    if (!_activeCarInstance) _activeCarInstance = MakeOwned<CarInstance>(_carDriver, _carBuild);
    // IsSwappingReplays stays true after the first change, so from then on a dry replay is fed
    // further and not replaced.
    const bool isDry = !_activeCarInstance->IsSwappingReplays() && _activeCarInstance->Replay().IsReadingOutOfRange();
    if (!chunk.Teleportations.empty() || isDry)
        _activeCarInstance->ChangeReplay();
    else
        _activeCarInstance->Replay().AddChunk(chunk);
    // Asked with each chunk, because the car is not there until it has spawned. Once set, the flag
    // stays, even when the instance goes.
    _isCheater |= _activeCarInstance->IsCheater();
}

Task<> StreamedCarManager::AnimatedDispose() {
    // Set before the wait: a chunk that comes during or after it would otherwise feed the leaving
    // car or create another.
    _isDisposing = true;
    if (!_activeCarInstance) co_return;
    const auto leaving = _activeCarInstance->AnimatedDispose();
    co_await leaving.EndedBefore(DestroyToken());
    _activeCarInstance.reset();
}

bool StreamedCarManager::IsPlaying() const {
    return _activeCarInstance && _activeCarInstance->IsSeen() && _activeCarInstance->Replay().HasStartedReading();
}
bool StreamedCarManager::IsReadingOutOfRange() const {
    return _activeCarInstance && _activeCarInstance->Replay().IsReadingOutOfRange();
}

// ------------------------------------------------------------------------------------------------------- trying a car

// A second car drives what the first one does, by way of the wire.
static Task<> StreamedCopyTest(Ref<CarManager> playerCar, CarBuild carBuild, CancelToken ct) {
    const auto copy = MakeOwned<StreamedCarManager>(CarDriver::Default(), std::move(carBuild));
    const auto streamer = std::make_shared<RecordingStreamer>(playerCar);
    streamer->ChunkGenerated.Add([&copy](const StreamedRecordingChunk& chunk) {
        const auto bytes = chunk.ConverToCompressableChunk().Serialise();
        copy->AddChunk(CompressableStreamedRecordingChunk::Deserialise(bytes).ConvertToRegularChunk());
    });
    // Declared last and so destroyed first: the recording scope ends before the streamer and the
    // copy its listener refers to.
    const auto recording = playerCar->RecorderScope(streamer);
    co_await WaitUntilCancelled(ct);
}
// The comma expression enters the test during static initialisation and then yields true.
static const bool HaveTestersIt = (TestDriveKit::Features::All().StreamCopy = &StreamedCopyTest, true);
