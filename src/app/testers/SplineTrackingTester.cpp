/*
 * Spawns a car where this component stands, hands it to the player and then polls the keyboard
 * once a frame to record and replay drives. A finished recording goes through gzipped JSON and
 * back before it can be played, so playback also shows what that format preserves.
 */
#include "app/testers/SplineTrackingTester.h"

#include "app/testers/TestDriveKit.h"
#include "cars/replay/CarReplay.h"
#include "cars/spawning/CarFactory.h"
#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "engine/input/Devices.h"
#include "foundation/D.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/json/JsonSerialisation.h"

REGISTER_TYPE(SplineTrackingTester);

void SplineTrackingTester::Start() { Run().Forget(); }

Task<> SplineTrackingTester::Run() {
    const Ref<SplineTrackingTester> self = this;
    try {
        if (!GameDatabase::IsDatabaseLoadedFromContentPacks()) co_await GameDatabase::LoadDatabaseFromContentPacks({});
        // The component can be destroyed while the database loads, and Owner() below needs it.
        if (!self) co_return;
        const Pose home = Owner().WorldPose();
        const auto car = co_await CarFactory::Spawn(_testCarBuild, true, home.position, home.rotation);
        if (self) _playerCar = car;
        TestDriveKit::GiveToPlayer(*car);
        RecorderLoop(car).Forget();
    } catch (...) {
        // Nobody awaits this task, so a failure to load or spawn is reported here.
        D::Exception();
    }
}

// Static and given the car alone, so it doesn't depend on the tester and ends with the car or with
// play.
Task<> SplineTrackingTester::RecorderLoop(Ref<CarManager> carManager) {
    const auto recorder = std::make_shared<CarReplayGenerator>();
    std::shared_ptr<const CarReplay> lastReplay;
    double started = 0;
    while (carManager && App::IsPlaying()) {
        // One key does both: the recorder's own state decides whether a release starts or stops
        // it.
        if (Devices::WasReleased("<Keyboard>/r")) {
            if (!recorder->IsRecording()) {
                started = Time::RealNow();
                carManager->StartRecorder(recorder);
            } else {
                const double seconds = Time::RealNow() - started;
                carManager->StopRecorder(recorder);
                std::size_t size = 0;
                // Packing and unpacking run on a worker to keep the frame going. The size is
                // written through a reference, which holds because this coroutine keeps the
                // variable while it waits.
                lastReplay = co_await OnWorker([&size, replay = recorder->GetGeneratedReplay()] {
                    const auto bytes = JsonSerialisation::SerialiseGzip(*replay);
                    size = bytes.size();
                    return std::make_shared<const CarReplay>(JsonSerialisation::DeserialiseGzip<CarReplay>(bytes));
                });
                TestDriveKit::LogReplaySize("Json (Gzipped)", size, seconds);
            }
        }
        // The car is checked again because it may have gone during the wait for the worker.
        if (carManager && lastReplay && Devices::WasReleased("<Keyboard>/t")) carManager->StartPlayback(lastReplay);
        co_await NextFrame();
    }
}
