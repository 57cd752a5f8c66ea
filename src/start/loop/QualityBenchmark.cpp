// The part of the game's loop that finds out, once on each device, whether it can show the city in high quality.
#include <numeric>

#include "app/GameplaySettings.h"
#include "app/navigation/SceneFactory.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/render/Camera.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "model/metagame/BenchmarkData.h"
#include "start/loop/GameplayLoopProcess.h"
#include "start/loop/PlaceOfArrival.h"
#include "ui/BlackoutScreen.h"
#include "ui/LoadingIndicator.h"

Task<> GameplayLoopProcess::LoadAhead(CancelToken ct) {
    if (!GameplaySettings::NeedsToPerformQualityBenchmark()) co_return;
    const auto& district = *GameDatabase::First<BenchmarkData>().BenchmarkDistrict;
    const auto city = co_await Assets::Load<Template>(district.EnvironmentScene.Key, ct);
    // The wait keeps this coroutine, and with it city, alive until the benchmark is flagged as
    // complete, which PerformBenchmarkIfNeeded does at its start.
    co_await WaitWhile(&GameplaySettings::NeedsToPerformQualityBenchmark, ct);
}

// Down the street, as a first look at the city.
static Task<> Fly(Ref<Camera> camera, Pose start, CancelToken ct) {
    constexpr float speed = 7, climb = 1.4f;  // m/s
    // The loop has no end of its own: it is left when ct is cancelled. The pose is computed from
    // the start, not added up frame by frame, so after 2 seconds the camera is 14 m ahead and 2.8
    // m up at any frame rate.
    for (const double begun = Time::Now();; co_await NextFrame(ct)) {
        const float seconds = float(Time::Now() - begun);
        const Vec3 way = start.rotation * Forward * speed + Up * climb;
        camera->Owner().SetPose({start.position + way * seconds, start.rotation});
    }
}

static Task<std::vector<float>> MeasureFrames(double seconds, CancelToken ct) {
    std::vector<float> frameTimes;
    // The end is checked before each wait, so the last frame counted may reach past it.
    for (const double end = Time::Now() + seconds; Time::Now() < end;) {
        co_await NextFrame(ct);
        frameTimes.push_back(Time::DeltaTime());
    }
    co_return frameTimes;
}

Task<> GameplayLoopProcess::PerformBenchmarkIfNeeded(CancelToken ct) {
    if (!GameplaySettings::NeedsToPerformQualityBenchmark()) co_return;
    // Once is enough, even if the player ends it: a device that cannot do this at all would never get further.
    GameplaySettings::FlagQualityBenchmarkAsComplete();
    const auto& benchmark = GameDatabase::First<BenchmarkData>();
    D::Log("Performing benchmark");
    // Whoever ends the game meanwhile keeps what suits a device of this kind.
    if (GameplaySettings::LowQuality()) D::Log("Disabling Low Quality for benchmark");
    const auto trial = GameplaySettings::TryHighQuality();
    const Scoped rig(InstantiateAsset<Camera>("cameras/BenchmarkingRig"));
    // The rig is made before the city is loaded and has to outlive the change of scene.
    rig->Owner().KeepAcrossScenes();
    using enum LoadingIndicatorFeature;
    const auto loading =
        LoadingIndicator::Instance()->ShowScope(TextOf(Benchmarking), DescriptionAlwaysVisible | HoldMinorStage);
    co_await SceneFactory::Instance()->LoadAndSetActive(benchmark.BenchmarkDistrict, ct);
    const auto place = PlaceOfArrival(*benchmark.BenchmarkDistrict);
    // Fly is not awaited, so this token is what stops it, on return and on exception alike. It is
    // declared after rig and therefore destroyed first, while the camera still exists.
    const auto flight = CancelOnDisposeCts::Create(ct);
    Fly(rig.Get(), {place.position + Up * 2.0f, place.rotation}, flight.Token()).Forget();
    // Frames from loading and from the collection would spoil the average, so measuring waits for
    // a steady rate and then half a second more.
    co_await AsyncTaskUtilities::GcAndWaitForStableFrameRate(ct);
    co_await Delay(0.5, Clock::Scaled, ct);

    const auto frameTimes = co_await WithScopes(
        [seconds = benchmark.BenchmarkDuration, ct](this auto, AsyncScopes& scopes) -> Task<std::vector<float>> {
            scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync(true, true));
            co_return co_await MeasureFrames(seconds, ct);
        });
    // Frames are divided by their summed time, so a slow frame weighs as much as it lasts: 0.01,
    // 0.01 and 0.08 s give 3 / 0.1 = 30 fps, where the mean of the single rates would be about 71.
    const float frameRate = float(frameTimes.size()) / std::accumulate(frameTimes.begin(), frameTimes.end(), 0.0f);
    // A rate exactly at the threshold still gets high quality.
    GameplaySettings::SetLowQuality(frameRate < float(benchmark.LowQualityFrameRateThreshold));
    D::Log("Avg Frame rate: ~{0:02.0f} fps", frameRate);
    D::Log(GameplaySettings::LowQuality() ? "Activating Low quality" : "Activating High quality");
}
