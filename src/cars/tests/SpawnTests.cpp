// Cars are put together from templates, repaired where their build is not whole, and shown parked. The car here is a
// chassis with a place for a bonnet and for one front wheel.
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "cars/spawning/StationaryCarSpawner.h"
#include "cars/tests/TestDrive.h"
#include "engine/assets/FolderSource.h"
#include "engine/assets/SceneLoading.h"
#include "engine/assets/Template.h"
#include "engine/frame/App.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/tests/PumpUntil.h"
#include "gamedata/authoring/GameDatabaseReader.h"
#include "gamedata/cars/CarDefinition.h"

namespace {

// The folder is a source only while the definitions are read, so that later lookups find just the
// templates the fixture adds. SetCurrent keeps a raw pointer; whoever takes the returned owner
// decides how long the database lives.
Owned<GameDatabase> ReadContent() {
    const auto content = MakeFolderSource("content");  // the definitions' texts
    Assets::AddSource(content);
    Owned<GameDatabase> database(GameDatabaseReader::ReadFolder("content/definitions"));
    Assets::RemoveSource(content.get());
    GameDatabase::SetCurrent(database.get());
    return database;
}

class Spawning : public testing::Test {
protected:
    static constexpr Vec3 Place{3, 0.2f, 5};

    // Both cars get the same chassis, so tests can change models without a difference in shape.
    // The members below are ready before this body runs, which Add needs for its list of keys.
    Spawning() {
        for (const std::string car : {"nibbet", "rasuno"}) {
            Add("cars/" + car + "/car", R"({
                "base": "driving/Chassis", "name": "Car",
                "components": [{ "type": "NitroEffectManager" }, { "type": "BackfireEffectManager" }],
                "children": [
                    { "name": "Shell", "components": [
                        { "type": "MeshRenderer" },
                        { "type": "DecalManager", "DecalProjectorRoot": "Shell", "MidLineRoot": "Shell" }] },
                    { "name": "Bonnet", "components": [
                        { "type": "SlotDefinitionAnchor", "SlotDefinition": "slot_hood" }] },
                    { "name": "Wheel", "components": [{ "type": "WheelAnchor", "IsFrontWheel": true }] }] })");
            Add("cars/" + car + "/hood_stock", R"({ "name": "stock bonnet" })");
        }
        // A bonnet with a place for a bonnet.
        Add("cars/nibbet/hood_vent", R"({ "name": "vented bonnet", "components": [
            { "type": "SlotDefinitionAnchor", "SlotDefinition": "slot_hood" }] })");
        Add("wheels/bun", R"({ "name": "rim" })");
    }
    // This body runs before the members are destroyed, so the database and the drive still exist
    // during App::Reset. Some tests have removed a wheel by then, and its key comes up here a
    // second time.
    ~Spawning() override {
        App::Reset();
        for (const auto& key : _templates) Assets::Remove(key);
    }

    void Add(const std::string& key, const char* text) {
        Assets::Add(key, Template::Read(key, text));
        _templates.push_back(key);
    }
    static CarBuild Stock(const char* car) { return CarBuild::Stock(GameDatabase::Lookup<CarDefinition>(car)); }
    // Puts the mod in front of those already installed. Order matters, since of two mods for the
    // same slot the earlier one stays: a vented bonnet added this way displaces the stock one.
    static CarBuild With(CarBuild build, const char* mod) {
        build.InstalledModDefinitions.insert(build.InstalledModDefinitions.begin(),
                                             GameDatabase::Lookup<ModDefinition>(mod));
        return build;
    }
    template<class T>
    static T Finish(const Task<T>& task) {
        PumpUntil([&] { return task.IsDone(); });
        return task.Result();
    }
    static int Cars() { return int(Scenes::FindAll<CarManager>().size()); }

    // Order matters here: members are destroyed from the last to the first, so the drive is gone
    // before the database whose definitions its cars use.
    Owned<GameDatabase> _database = ReadContent();
    TestDrive _drive;
    std::vector<std::string> _templates;
};

}  // namespace

TEST_F(Spawning, MakesAWholeCarOfABuildThatIsNot) {
    // The list now starts with a bonnet of another car, then the vented one, then the stock parts.
    // The first does not fit this car and the stock bonnet comes too late, so the vented one
    // remains.
    auto build = With(With(Stock("nibbet"), "nibbet_hood_vent"), "rasuno_hood_stock");
    build.InstalledModDefinitions.push_back(nullptr);
    build.Stance.SuspensionDefinition = nullptr;
    // FrontRims is copied into a local, so the change counts only once SetRims has written it
    // back.
    auto rims = build.Wheels.FrontRims();
    rims.WheelDefinition = nullptr;
    build.Wheels.SetRims(rims, true);
    build.DecalLayers.resize(2);

    _drive.ExpectsErrors = true;
    const auto car = Finish(CarFactory::Spawn(build, false, Place, NoRotation));
    // Each repair must leave its own line in the log. Fragments are enough, as the messages may
    // name the part concerned before or after them.
    for (const char* line : {"Null mod definition detected and will be culled.", "is not a compatible mod for",
                             "is overlapping other mods and will be culled.",
                             "Null SuspensionDefinition detected. Using Default from CarBuildDefaults.",
                             "Null WheelDefinition detected for front rims.",
                             "Null DecalDefinition detected in Decal Layer #0. Layer will be removed."})
        EXPECT_NE(_drive.Logged.find(line), std::string::npos) << line;
    _drive.ExpectsErrors = false;

    // The vented bonnet brings an anchor for the same slot. If anchors were searched again after
    // fitting, the bonnet would be put into itself, and again into that one.
    const auto* bonnet = car->Owner().FindChild("Bonnet");
    ASSERT_EQ(bonnet->Children().size(), 1u);
    EXPECT_EQ(bonnet->Children()[0]->Name(), "vented bonnet");
    EXPECT_TRUE(bonnet->Children()[0]->Children().empty()) << "no part is fitted to itself";
    EXPECT_EQ(car->Owner().FindChild("Wheel")->Children().size(), 1u);
    EXPECT_NEAR(car->Rigidbody().Position().z, Place.z, 0.01f);

    // The second call meets a car that is already on its way out and must do nothing. The pump
    // lets the removal take effect before cars are counted.
    CarFactory::Despawn(car);
    CarFactory::Despawn(car);
    App::Pump();
    EXPECT_EQ(Cars(), 0);
}

TEST_F(Spawning, CarsEndWithTheirSceneAndGiveBackWhatTheyHeld) {
    auto& scene = Scene::Add("street");
    Scene::SetActive(scene);
    const auto car = Finish(CarFactory::Spawn(Stock("nibbet"), false, Place, NoRotation));
    EXPECT_EQ(car->Owner().OwningScene(), &scene);
    // Removing an asset that is in use does not take it away at once; it goes with its last
    // holder. After the car, that holder is a store that RunValue::RenewAll empties.
    Assets::Remove("wheels/bun");
    EXPECT_TRUE(Assets::Exists("wheels/bun")) << "the car holds it";
    Scenes::Unload(scene);
    App::Pump();
    EXPECT_EQ(Cars(), 0);
    EXPECT_TRUE(Assets::Exists("wheels/bun")) << "the last cars are soon wanted again";
    RunValue::RenewAll();
    EXPECT_FALSE(Assets::Exists("wheels/bun"));
}

// A city takes longer than a car that is in memory, and everything that stands in its place goes when it comes.
TEST_F(Spawning, CarsWaitForTheSceneThatIsOnItsWay) {
    // Answers to a single key and takes 200 milliseconds over it, so the scene is sure to be still
    // loading when the spawn is asked for.
    struct FarCity final : AssetSource {
        std::optional<Found> Read(std::string_view key) const override {
            if (key != "far") return {};
            std::this_thread::sleep_for(std::chrono::milliseconds(200));
            return Found{"template", R"({ "name": "City" })"};
        }
        std::vector<std::string> Keys() const override { return {}; }
    };
    const auto far = std::make_shared<FarCity>();
    Assets::AddSource(far);
    const auto city = LoadScene("far");
    const auto car = Finish(CarFactory::Spawn(Stock("nibbet"), false, Place, NoRotation));
    // Two more frames give the old scene time to go. A car placed there too early would vanish
    // with it, and the reference would be empty.
    App::Pump(2);
    ASSERT_TRUE(car);
    EXPECT_EQ(car->Owner().OwningScene(), city.Result().Get());
    Assets::RemoveSource(far.get());
}

TEST_F(Spawning, LeavesNothingBehindWhenItEndsEarly) {
    // Cancels after 0, 1, 2 and 3 frames to hit different stages of spawning. A spawn may also
    // finish in that time; then its car is despawned, and in both cases no car may remain.
    for (int frames = 0; frames < 4; ++frames) {
        CancelSource cancel;
        const auto spawn = CarFactory::Spawn(Stock("nibbet"), false, Place, NoRotation, cancel.get_token());
        App::Pump(frames);
        if (spawn.IsDone()) {
            CarFactory::Despawn(spawn.Result());
        } else {
            cancel.request_stop();
            EXPECT_THROW(Finish(spawn), Cancelled);
        }
        App::Pump();
        EXPECT_EQ(Scenes::FindAll<CarManager>(true).size(), 0u) << frames;
    }
    // The wheel is still kept from the cars before. Without this call Remove would leave it
    // usable, and the spawn below would succeed.
    RunValue::RenewAll();
    Assets::Remove("wheels/bun");
    _drive.ExpectsErrors = true;
    EXPECT_THROW(Finish(CarFactory::Spawn(Stock("nibbet"), false, Place, NoRotation)), std::exception);
    App::Pump();
    EXPECT_EQ(Scenes::FindAll<CarManager>(true).size(), 0u);
    EXPECT_NE(_drive.Logged.find("Car Spawning failed, cleaning up..."), std::string::npos);
}

TEST_F(Spawning, ParkedCarsSettleUnseenAndKeepTheirPlaceInANewColour) {
    const auto spawner = MakeOwned<StationaryCarSpawner>();
    const auto show = [&](CarBuild build) { return spawner->SpawnCarWithBuild(build, false, Place, NoRotation); };
    const auto isHidden = [&] {
        return spawner->GetSpawnedCar()->Owner().GetInChildren<Renderer>(true)->IsForcedOff();
    };
    const auto first = show(Stock("nibbet"));
    // Stops at the moment the car exists but the task has not finished, which is the time in which
    // it settles out of sight.
    PumpUntil([&] { return bool(spawner->GetSpawnedCar()); });
    EXPECT_TRUE(isHidden());
    // Asking for the same build again gives up the first request and takes over its car, so the
    // new task is done without another frame.
    const auto same = show(Stock("nibbet"));
    EXPECT_TRUE(first.WasCancelled());
    EXPECT_TRUE(same.IsDone());
    EXPECT_FALSE(isHidden()) << "asked for again while it settled";

    Finish(show(Stock("rasuno")));
    const Ref<CarManager> old = spawner->GetSpawnedCar();
    const auto pose = old->GetRigidbodyState();
    auto red = Stock("rasuno");
    red.BasePaint.Color = {1, 0, 0, 1};
    const auto repaint = show(red);
    // The condition is evaluated over and over while the new car is made, so it also checks that
    // there is a visible car at each of these moments. The old one has to stay until the new one
    // can be shown.
    PumpUntil([&] {
        EXPECT_TRUE(spawner->GetSpawnedCar() && !isHidden());
        return repaint.IsDone();
    });
    EXPECT_NE(spawner->GetSpawnedCar(), old);
    // The new car takes over the height at which the old one came to rest, to within a millimetre,
    // instead of dropping from the spawn point again.
    EXPECT_NEAR(spawner->GetSpawnedCar()->GetRigidbodyState().Position.y, pose.Position.y, 1e-3f);

    // Disposing twice is allowed and takes the car along. A request after that fails with
    // std::logic_error.
    spawner->Dispose();
    spawner->Dispose();
    App::Pump();
    EXPECT_EQ(Cars(), 0);
    EXPECT_THROW(show(red).Result(), std::logic_error);
}
