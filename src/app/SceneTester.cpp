/*
 * Spawns a car where this object stands, gives it to the player, then starts two loops that look
 * at the keyboard frame by frame: one records and plays, the other brings the car home. Both loops
 * end once the car is gone or the component's token is cancelled. How the spawning went is told
 * through _begun.
 */
#include "app/SceneTester.h"

#include "app/testers/TestDriveKit.h"
#include "cars/spawning/CarFactory.h"
#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/input/Devices.h"
#include "foundation/D.h"
#include "gamedata/json/JsonSerialisation.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(SceneTester);

void SceneTester::Start() { Run().Forget(); }

Task<> SceneTester::Run() {
    const auto token = DestroyToken();
    try {
        SoundController::Setup(LocalJsonStorage::GetRootStorage());
        _sound = SoundController::Instance()->ActivateScope(SoundChannels::All);

        // Read before the spawn is awaited, because the same pose places the car now and serves
        // TeleportLoop later.
        _home = Owner().WorldPose();
        _playerCar = co_await CarFactory::SpawnWithDriver(CarDriver::Default(), _carBuild, true, _home.position,
                                                          _home.rotation, token);

        TestDriveKit::GiveToPlayer(*_playerCar);
        _begun.TrySet();

        RecorderLoop(token).Forget();
        if (SpawnStreamedCopy) TestDriveKit::Features::All().StreamCopy(_playerCar, _carBuild, token).Forget();
        TeleportLoop(token).Forget();
    } catch (const Cancelled&) {
        _begun.TryCancel();
    } catch (...) {
        // Once _begun is settled it can't carry a failure any more, so a later fault goes to the
        // log instead of getting lost.
        if (!_begun.TryFail(std::current_exception())) D::Exception();
    }
}

Task<> SceneTester::RecorderLoop(CancelToken token) {
    std::shared_ptr<CarReplayGenerator> recorder;
    std::shared_ptr<const CarReplay> lastReplay;
    double started = 0;
    for (; _playerCar; co_await NextFrame(token)) {
        if (Devices::WasReleased("<Keyboard>/r")) {
            if (!recorder) {
                recorder = std::make_shared<CarReplayGenerator>();
                started = Time::RealNow();
                _playerCar->StartRecorder(recorder);
                // Without this the same key release would go on to stop the recording it has just
                // started.
                continue;
            }
            const double seconds = Time::RealNow() - started;
            _playerCar->StopRecorder(recorder);
            // The exchange empties recorder, so the next R starts a new recording.
            const auto replay = std::exchange(recorder, nullptr)->GetGeneratedReplay();
            const auto bytes = co_await JsonSerialisation::BackgroundSerialiseGzip(replay.get());
            // T plays the copy that went through serialisation and back, so whatever the format
            // loses shows up in the playback.
            lastReplay =
                std::make_shared<CarReplay>(co_await JsonSerialisation::BackgroundDeserialiseGzip<CarReplay>(bytes));
            TestDriveKit::LogReplaySize("Json (Gzipped)", bytes.size(), seconds);
        }
        // The car is tested again because it may have gone during the awaits above.
        if (Devices::WasReleased("<Keyboard>/t") && lastReplay && _playerCar) _playerCar->StartPlayback(lastReplay);
    }
}

Task<> SceneTester::TeleportLoop(CancelToken token) {
    for (; _playerCar; co_await NextFrame(token)) {
        if (!Devices::WasReleased("<Keyboard>/m")) continue;
        _playerCar->StopPlayback();  // its next keyframe would fetch the car back
        _playerCar->ResetToLocation(_home.position, _home.rotation);
    }
}
