/*
 * Tests how the player gets from one place to another: the request that names a destination, the
 * scenes loaded for it, and the two ways a stay ends, by a long absence or by a choice on the map.
 * The handlers report an ending by completing a ProceedTcs, which the tests watch while they drive
 * frames with App::Pump or PumpUntil. Definitions come from a content or test database that lives
 * as long as its test. The last test covers how repeated exceptions are reported.
 */
#include "app/QvrCrashReportManager.h"
#include "app/navigation/AppMinimizeReloadHandler.h"
#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/SceneFactory.h"
#include "app/navigation/WorldMapTravelRequestHandler.h"
#include "engine/tests/PumpUntil.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/tests/ContentDatabase.h"
#include "gamedata/tests/TestDatabase.h"
#include "ui/BlackoutScreen.h"
#include "ui/tests/ViewFixture.h"

namespace {

class Navigation : public ViewFixture {
protected:
    template<class T>
    static T& Lookup(const char* id) {
        return *GameDatabase::Lookup<T>(id);
    }
    LogLines log;
};

TEST_F(Navigation, ATripLeadsToTheDistrictThatHasTheActivity) {
    const ContentDatabase content;
    auto& district = *GameDatabase::GetAllElements<DistrictDefinition>().back();
    const auto race = district.RaceDefinitions.front();
    // Only the race is handed over, so the request has to find the district that holds it.
    const auto request = CruiseNavReq::FastTravelTo(race);
    EXPECT_EQ(request->FastTravelTarget, race);
    EXPECT_EQ(std::get<SpecificDistrict>(request->TargetDistrict).DistrictDefinition, &district);
}

TEST_F(Navigation, LentCarsAreBuiltAtRandom) {
    const ContentDatabase content;
    // Without a selected car there is no build, and the result is empty.
    EXPECT_FALSE(AprilFools::GenerateRandomBuild());
    AprilFools::SelectedCar = &Lookup<CarDefinition>("nibbet");
    for (const auto mode : {AprilFools::DriveMode::Stock, AprilFools::DriveMode::Modded}) {
        AprilFools::SelectedDriveMode = mode;
        const auto build = AprilFools::GenerateRandomBuild();
        EXPECT_FALSE(build->InstalledUpgradeDefinitions.empty());
        for (const auto& upgrade : build->InstalledUpgradeDefinitions)
            EXPECT_NE(upgrade->EnabledNonGameplayEffects(), UpgradeNonGameplayEffect::None);
        if (mode == AprilFools::DriveMode::Stock)
            EXPECT_EQ(build->Stance.SuspensionDefinition, GameDatabase::First<SuspensionTypes>().Slammed);
    }
    // The selection is static and outlives the test, so it is cleared for those that follow.
    AprilFools::SelectedCar = nullptr;
}

TEST_F(Navigation, OnePlaceIsLoadedAtATime) {
    for (const char* name : {"hill", "portals", "harbour"})
        Assets::Add(name, Template::Read(name, std::string("{\"name\": \"") + name + "\"}"));
    // Both districts share their MetaScene, so a change from one to the other must still list it
    // exactly once.
    const TestDatabase definitions(R"({"DistrictDefinition": {
        "a": {"EnvironmentScene": "hill", "MetaScene": "portals"},
        "b": {"EnvironmentScene": "harbour", "MetaScene": "portals"}}})");
    // Hands back the finished task, not its result, so that a caller can either rethrow a failure
    // with Result() or look at a cancellation.
    const auto load = [](const char* district, CancelToken ct = {}) {
        const auto loading = SceneFactory::Instance()->LoadAndSetActive(
            Ref(GameDatabase::Lookup<DistrictDefinition>(district)), std::move(ct));
        PumpUntil([&] { return loading.IsDone(); });
        return loading;
    };
    // Gives the loaded scenes in order and then the active one, as in "hill portals in hill". The
    // kept-alive scene is left out because it belongs to no place.
    const auto scenes = [] {
        std::string names;
        for (const auto* scene : Scene::Loaded())
            if (scene != &Scene::KeptAlive()) names += scene->Name() + " ";
        return names + "in " + Scene::Active().Name();
    };
    {
        const auto factory = SceneFactory::InitializeSceneFactory();
        load("a").Result();
        EXPECT_EQ(scenes(), "hill portals in hill");
        load("b").Result();
        EXPECT_EQ(scenes(), "harbour portals in harbour");
        // An unknown district is refused before the present place is given up.
        EXPECT_THROW(load("nowhere").Result(), std::invalid_argument);
        EXPECT_EQ(scenes(), "harbour portals in harbour");

        // The token is cancelled before loading starts. The old place is gone all the same, and a
        // blank scene stands in for it.
        CancelSource cancelled;
        cancelled.request_stop();
        const auto loading = load("a", cancelled.get_token());
        loading.MarkObserved();
        EXPECT_TRUE(loading.WasCancelled());
        EXPECT_EQ(scenes(), "QvrBlank in QvrBlank");
        // Loads a place again, so that the end of the factory's scope has something to unload.
        load("a").Result();
    }
    EXPECT_EQ(scenes(), "QvrBlank in QvrBlank");
    EXPECT_EQ(SceneFactory::Instance(), nullptr);
    for (const char* name : {"hill", "portals", "harbour"}) Assets::Remove(name);
}

TEST_F(Navigation, ALongAbsenceEndsThePlace) {
    // The limit lies between these two absences, 1799 and 1801 seconds, one on each side of half
    // an hour.
    for (const auto& [seconds, isLong] : {std::pair{1799, false}, {1801, true}}) {
        const ProceedTcs proceed;
        const AppMinimizeReloadHandler handler(proceed);
        App::OnFocus.Raise(true);  // was never away
        App::OnFocus.Raise(false);
        // Moving the server's time ahead of the device's replaces the wait. It must happen after
        // focus is lost and before it returns; afterwards the clock is set back so that the next
        // round starts level.
        QvrTime::SyncUtcNowWithTimeServer(DeviceUtcNow() + std::chrono::seconds(seconds));
        App::OnFocus.Raise(true);
        QvrTime::SyncUtcNowWithTimeServer(DeviceUtcNow());
        EXPECT_EQ(proceed.IsDone(), isLong);
    }
}

class PaperMap final : public Component, public IWorldMap {
public:
    bool isOpen = true;
    bool IsOpen() const override { return isOpen; }
    void Open() override { isOpen = true; }
    // Close(true) shuts the map, while Close(false) leaves isOpen true. The test can thus tell
    // that the handler skipped the animation.
    void Close(bool skipAnimation) override { isOpen = !skipAnimation; }
    void SelectDistrict(DistrictDefinition&, bool) override {}
};

TEST_F(Navigation, TheMapEndsAPlaceBehindTheCover) {
    auto& map = SceneObject::Create("map").AddComponent<PaperMap>();
    IWorldMap::Instance = &map;
    const ProceedTcs proceed;
    {
        const WorldMapTravelRequestHandler handler(proceed);
        auto& cover = *BlackoutScreen::Instance();
        // The cover is taken away first, so that the black screen found at the end must have come
        // from the handler.
        const auto hidden = cover.HideScopeAsync(true);
        App::Pump(120);
        ASSERT_TRUE(hidden.IsDone());
        // Waits for proceed itself and looks at the cover as soon as it resumes, where a check
        // after the pumping could come some frames late. What it needs is passed as parameters,
        // which live in the coroutine's frame after the temporary lambda is gone.
        const auto isBlackAtTheEnd = [](this auto, ProceedTcs proceed, BlackoutScreen& cover) -> Task<bool> {
            co_await proceed.Get();
            co_return cover.Showing() && !cover.Transitioning();
        }(proceed, cover);
        const auto chosen = std::make_shared<BlackmarketNavReq>();
        map.OnNavRequestGenerated.Raise(chosen);
        // The choice alone does not end the place, as the cover has to close first.
        EXPECT_FALSE(proceed.IsDone());
        PumpUntil([&] { return proceed.IsDone(); });
        EXPECT_TRUE(isBlackAtTheEnd.Result());
        EXPECT_EQ(proceed.Get().Result(), chosen);
    }
    EXPECT_FALSE(map.isOpen);
    // The handler's scope has ended, and it must have left no subscription on the map.
    EXPECT_FALSE(map.OnNavRequestGenerated.HasHandlers());
}

TEST_F(Navigation, AFaultInEveryFrameIsReportedTenTimes) {
    QvrCrashReportManager::Init();
    // Counts frames from 1 until the newest log line contains the words; 0 means that 99 frames
    // were not enough. A faulty run logs one exception in each frame, so there the count of frames
    // is also that of exceptions.
    const auto framesUntil = [this](const char* words, bool isFaulty) {
        for (int frame = 1; frame < 100; ++frame) {
            if (isFaulty) Log::Exception(std::make_exception_ptr(std::runtime_error("again")));
            App::Pump();
            if (log.lines.back().contains(words)) return frame;
        }
        return 0;
    };
    App::Pump(20);
    // Ten exceptions go through and the eleventh brings the message, hence 11. Reporting then
    // comes back in the eleventh frame without a fault.
    EXPECT_EQ(framesUntil("Too many exceptions", true), 11);
    EXPECT_EQ(framesUntil("re-enabling", false), 11);
}

}  // namespace
