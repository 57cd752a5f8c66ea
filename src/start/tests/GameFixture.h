// The whole game, in a city of one bare street and bare rooms: with a game server of its own, and a player who looks
// and taps.
#pragma once
#include "backend/remote/RemoteTransportFactories.h"
#include "cars/CarManager.h"
#include "contracts/tests/ContractsFixture.h"
#include "engine/assets/Template.h"
#include "engine/audio/AudioClip.h"
#include "engine/render/RenderPipeline.h"
#include "engine/services/Folders.h"
#include "gamedata/packs/ContentVariables.h"
#include "gamedata/tests/TestDatabase.h"
#include "garage/home/GarageHomeScreen.h"
#include "localserver/tests/ServerFixture.h"
#include "start/QvrBootstrapperProcess.h"
#include "start/setup/LiveEnvironmentSetupProcess.h"
#include "start/tests/TestPlayer.h"
#include "ui/BlackoutScreen.h"
#include "world/CourseBook.h"
#include "world/cameras/DrivingCamera.h"

// The players of these tests know how to drive.
class NoLessons final : public AssetSource {
public:
    // Answers for the one key and leaves the rest to other sources. The tutorial it gives has a
    // single step, KnowsHowToDrive, in place of real lessons.
    std::optional<Found> Read(std::string_view key) const override {
        if (key != "tutorial/driving") return {};
        return Found{"template", R"({
            "name": "Tutorial", "GameplayTutorialProcess": { "Car": "nibbet", "TutorialSteps": ["Step"] },
            "children": [{ "name": "Step", "KnowsHowToDrive": {} }] })"};
    }
    // Names nothing, so a listing of keys does not show the tutorial; it is found by asking for
    // it.
    std::vector<std::string> Keys() const override { return {}; }
};

// The constructor lays out the content and starts the server, but no game runs until a test calls
// Play. PlayToStreet goes on from there through the sign-in and the first car. Sources, assets,
// folders and the resting renderer belong to the whole process, so the destructor has to put them
// back for the next test.
class GameFixture : public ServerFixture {
protected:
    GameFixture() {
        RenderPipeline::SetResting(true);
        Assets::AddSource(_blanks);
        Assets::AddSource(_noLessons);
        // All that the game saves lands below this test's own folder, which the destructor
        // removes.
        Folders::Set(files + "/data", files + "/cache", files);
        ContentVariables::BundledPackFiles = files;
        Add("world/brinehook", Template::Read("street", R"({ "name": "Street" })"));
        Add("gameplay/brinehook", Template::Read("gameplay", R"({ "name": "Gameplay" })"));
        Add("world/brinehook/courses", CourseBook::Read("courses", CourseBook::Write({})));
        // Each room has a place to appear and a floor. The box is 1 high with its centre at -0.5,
        // so its upper face lies at height 0, and it reaches 10 to every side of the middle.
        for (const char* room : {"dealer_slipway", "dealer_stables", "blackmarket_undertow", "garage_boatshed"})
            Add("world/rooms/" + std::string(room), Template::Read(room, R"({
                "name": "Room", "children": [
                    { "name": "Spot", "components": [{ "type": "SpawnPoint" }] },
                    { "name": "Floor", "layer": "Drivable", "components": [
                        { "type": "BoxCollider", "Centre": [0, -0.5, 0], "Size": [20, 1, 20] }] }] })"));
        for (const char* wheel : {"wheels/bun", "wheels/fork", "wheels/reed", "wheels/lantern", "wheels/dish",
                                  "wheels/turbine", "wheels/carousel"})
            Add(wheel, Template::Read(wheel, R"({ "name": "Wheel" })"));
        // The six cars share one bare body on top of the chassis template. Shell serves as both
        // roots of the decals, so it must keep its name.
        for (const std::string car : {"nibbet", "rasuno", "drovarr", "skerrel", "yorune", "obelant"}) {
            Add("cars/" + car + "/hood_stock", Template::Read("hood", R"({ "name": "Part" })"));
            Add("cars/" + car + "/car", Template::Read("car", R"({
                "base": "driving/Chassis", "name": "Car",
                "components": [{ "type": "NitroEffectManager" }, { "type": "BackfireEffectManager" }],
                "children": [{ "name": "Shell", "components": [
                    { "type": "MeshRenderer" },
                    { "type": "DecalManager", "DecalProjectorRoot": "Shell", "MidLineRoot": "Shell" }] }] })"));
        }
        // Makes six textures, three for each city. The second city gets its pictures although it
        // has no world here.
        for (const char* city : {"brinehook", "vesperfell"})
            for (const char* picture : {"map", "roads_map", "shore_map"})
                Add(fmt::format("world/{}/{}", city, picture), Object::New<Texture>(TextureShape{}));
        Add("pictures/opening/parade", Object::New<Texture>(TextureShape{.width = 32, .height = 18}));
        Start();
    }
    // The game ends first, while its content is still there; then the database, the assets and
    // their sources go, and the files last.
    ~GameFixture() override {
        App::Quit();
        App::Reset();
        // A test that never got as far as loading has nothing to unload.
        if (GameDatabase::IsDatabaseLoadedFromContentPacks()) GameDatabase::UnloadDatabaseFromContentPacks();
        for (const auto& key : _added) Assets::Remove(key);
        Assets::RemoveSource(_noLessons.get());
        Assets::RemoveSource(_blanks.get());
        std::filesystem::remove_all(files);
        RenderPipeline::SetResting(false);
    }

    // The function runs whenever the game asks for its configuration, so again when it begins
    // anew, as after StayAwayForLong. The address and the factory are read at that moment too, so
    // a test may change them between runs.
    void Play(std::function<void()> beforeEachRun = [] {}) {
        auto& process = SceneObject::Create("Game").AddComponent<QvrBootstrapperProcess>();
        process.RegularConfig = [this, beforeEachRun] {
            beforeEachRun();
            return QvrRuntimeConfig{std::make_shared<RemoteGameServerTransportFactory>(uri), factory};
        };
    }
    void PlayToStreet() {
        Play();
        player.SignInAsGuest("Mio_7");
        player.BuyFirstCar();
        GoToStreet();
    }
    // Through the garage, where the game opens.
    void GoToStreet() {
        // Either place will do, so this also works for a player who is in the street already.
        player.WaitFor("place", [] { return IsInGarage() || IsOnStreet(); });
        if (IsInGarage()) player.LeaveGarage();
        player.WaitFor("street", &IsOnStreet);
        player.CloseHelp();
    }
    // Tests may put something before the service.
    virtual std::shared_ptr<GameServerDetailsTransport> DetailsTransport(
        std::shared_ptr<GameServerDetailsTransport> service) {
        return service;
    }
    // Which begins the game anew.
    static void StayAwayForLong() {
        App::SetFocused(false);
        // The clock jumps while the game is out of focus, so on its return it finds 31 minutes
        // gone without the test having waited.
        QvrTime::SyncUtcNowWithTimeServer(QvrTime::UtcNow() + std::chrono::minutes(31));
        App::SetFocused(true);
    }
    // Also renews the address, which the transports read when they are made. Starting the base
    // alone would leave them with the old one.
    void Start() {
        ServerFixture::Start();
        uri = server->Uri();
    }
    // What does not come has its reason in the log.
    void TearDown() override {
        if (HasFailure())
            for (const auto& line : log.lines) fmt::print("{}\n", line);
    }
    // The camera can be there while the screen is still black, so both are asked.
    static bool IsOnStreet() { return Scenes::FindFirst<GameplayCamera>() && !BlackoutScreen::Instance()->Showing(); }
    static bool IsInGarage() { return Scenes::FindFirst<GarageHomeScreen>() != nullptr; }

    // Goes through the fixture's virtual method at each Create, so a test's override can wrap the
    // remote transport. It holds a plain reference and must not outlive the fixture.
    struct DetailsTransportFactory final : GameServerDetailsTransportFactory {
        explicit DetailsTransportFactory(GameFixture& fixture) : fixture(fixture) {}
        std::shared_ptr<GameServerDetailsTransport> Create(const QvrBootstrapperPreferences&) const override {
            return fixture.DetailsTransport(MakeOwned<RemoteGameServerDetailsTransport>(fixture.uri));
        }
        GameFixture& fixture;
    };
    // Made before the constructor's body has set the address. That does no harm, as the address is
    // read in Create. Tests may put another factory here before the game runs.
    std::shared_ptr<const EnvironmentSetupProcessFactory> factory =
        std::make_shared<LiveEnvironmentSetupProcessFactory>(std::make_shared<DetailsTransportFactory>(*this));
    const std::string files = Folder() + "/player";
    std::string uri;
    LogLines log;
    Window window{"Test", {1280, 720}, true};
    // Must stand after the window, which it is built from: members are made in this order and
    // destroyed in reverse.
    TestPlayer player{window};

private:
    // Content must be added through here, as the destructor removes just the keys noted in the
    // list.
    void Add(const std::string& key, Asset* asset) {
        Assets::Add(key, asset);
        _added.push_back(key);
    }
    std::vector<std::string> _added;
    const std::shared_ptr<AssetSource> _blanks = std::make_shared<BlankAssets>(),
                                       _noLessons = std::make_shared<NoLessons>();
};
