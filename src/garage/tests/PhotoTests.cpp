// What is shown off: the dealer's reel, and photos from the shutter to the file.
#include "cameras/HypeCamSequence.h"
#include "cars/spawning/CarFactory.h"
#include "engine/physics/Collider.h"
#include "engine/services/Clipboard.h"
#include "engine/services/Files.h"
#include "engine/window/Window.h"
#include "garage/photo/GaragePhotoModeProcess.h"
#include "garage/photo/PhotoShareScreen.h"
#include "garage/tests/GarageFixture.h"
#include "ui/GlobalBack.h"

namespace {

// The reel borrows the orbit camera and the stock car that SetUp makes, and a test of it ends by
// checking that both are back as they were.
class Reel : public GarageFixture {
protected:
    void SetUp() override {
        GarageFixture::SetUp();
        orbit = &InstantiateAsset<BeautyCameraController>("cameras/GarageCameraController");
        reel = &InstantiateAsset<HypeCamSequence>("cameras/GarageHypeCamSequence");
        // Waited for, so that CarManager::All() holds one car before a test begins. The "orbit 1"
        // expected in the end counts on it.
        stock = Wait(CarFactory::Spawn(Build("nibbet"), false, {0, 0.2f, 0}, NoRotation));
    }
    static CarBuild Build(const char* model) { return CarBuild::Stock(Model(model)); }
    // Comes back while the reel is still loading, so that a test can watch it at work or start
    // another on top.
    Task<> Run(std::vector<CarBuild> builds, CancelToken ct = {}) {
        return reel->Run(orbit, std::move(builds), stock, std::move(ct));
    }
    // Which of its cameras looks, and at how many cars.
    std::string Shown() const {
        // Lists the active cameras in the order of HypeCameras, then the orbit, then the number of
        // cars: "Nose 1" or, at the end, "orbit 1". Two cameras active at once would both be named
        // and so break a comparison.
        std::string shown;
        for (const auto& camera : reel->HypeCameras)
            if (camera->Owner().ActiveInHierarchy()) shown += camera->Owner().Name() + " ";
        if (orbit->Owner().ActiveInHierarchy()) shown += "orbit ";
        return shown + std::to_string(CarManager::All().size());
    }
    void ExpectAllAsBefore() {
        App::Pump();
        EXPECT_FALSE(reel->Running());
        EXPECT_EQ(Shown(), "orbit 1");
        EXPECT_TRUE(stock->Owner().ActiveSelf());
        // Searches the scenes themselves, where Shown() counts by CarManager::All(). A car left in
        // only one of the two is noticed as well.
        EXPECT_EQ(Scenes::FindAll<CarManager>(true).size(), 1u);
    }

    Ref<BeautyCameraController> orbit;
    Ref<HypeCamSequence> reel;
    Ref<CarManager> stock;
};

TEST_F(Reel, ShowsOneCarAfterTheOtherAndThenTheOldPicture) {
    const auto run = Run({Build("nibbet"), Build("nibbet")});
    EXPECT_TRUE(reel->Loading());
    Until([&] { return !reel->Loading(); });
    // Read as soon as loading ends, when the first camera has nearly its whole time before it. The
    // tolerance takes up the frames in between.
    EXPECT_NEAR(reel->RemainingTimeForCurrentCamera(), 2.6f, 0.05f);
    std::string seen = Shown();
    Until([&] {
        // Adds a picture only when it differs from the last one, so many frames of "Nose 1" leave
        // one entry.
        if (!seen.ends_with(Shown())) seen += ", " + Shown();
        return run.IsDone();
    });
    // Three cameras in a row for two builds: the cameras are gone through once, not once for each
    // car. A change of car under the same camera adds no entry, and the 1 throughout says that no
    // poll met two cars.
    EXPECT_EQ(seen, "Nose 1, Flank 1, Tail 1, orbit 1");
    ExpectAllAsBefore();
}

TEST_F(Reel, LeavesNothingBehindWhenACarCannotBeBuilt) {
    // The build that fails stands in the middle, with a good one on either side. The error has to
    // come out of the task, and the old picture has to be back all the same.
    const auto run = Run({Build("nibbet"), Build("skerrel"), Build("nibbet")});
    EXPECT_THROW(Wait(run), std::exception);
    ExpectAllAsBefore();
}

TEST_F(Reel, ANewOneEndsTheOldOne) {
    const auto first = Run({Build("nibbet")});
    Until([&] { return !reel->Loading(); });
    const auto second = Run({Build("nibbet")});
    // Asked before another frame is pumped: the second Run itself must cancel the first, not some
    // later update.
    EXPECT_TRUE(first.WasCancelled());
    Wait(second);
    ExpectAllAsBefore();
}

// ---------------------------------------------------------------------------------------------------------------------

class Photos : public GarageFixture {
protected:
    static void AddBox(Layer layer, Vec3 middle, Vec3 size) {
        auto& box = SceneObject::Create("Box");
        // Switched off while it is filled in, so that the collider goes live with its final layer,
        // place and size.
        box.SetActive(false);
        box.SetLayer(layer);
        box.SetPosition(middle);
        box.AddComponent<BoxCollider>().Size = size;
        box.SetActive(true);
    }
    // Where the camera ends that flies for some seconds.
    static Vec3 Fly(PhotoModeCameraSystem& camera, Quat direction, const char* control = "<Keyboard>/w") {
        const auto before = camera.CreateLocationKeyframe();
        auto start = before;
        start.PosAndRot.Rotation = direction;
        camera.ApplyCameraLocationKeyframe(start);
        Devices::Write(control, 1);
        App::Pump(180);
        Devices::Write(control, 0);
        // Read before the old keyframe is put back. Going back lets each flight start from the
        // same place, whatever was flown before.
        const Vec3 end = camera.CreateLocationKeyframe().PosAndRot.Position;
        camera.ApplyCameraLocationKeyframe(before);
        return end;
    }
};

TEST_F(Photos, AreTakenKeptAndShared) {
    // Points the home folder into the test's own one, replacing any value already set, so that the
    // photo can be searched for in its Pictures folder below.
    setenv("HOME", Folders::Persistent().c_str(), 1);
    std::filesystem::create_directories(Folders::Persistent() + "/Pictures");
    Window window("Test", {960, 540}, true);
    InstantiateAsset("world/rooms/garage_boatshed");
    // The box is 1 high around y -0.5, so its top is the ground at y 0 and the camera should stop
    // about 0.15 above it. The wall is 1 deep around z 6.5, so its face is at z 6 and the camera
    // should stop near 5.7.
    AddBox(Layer::Drivable, {0, -0.5f, 0}, {50, 1, 50});
    AddBox(Layer::Wall, {0, 5, 6.5f}, {50, 10, 1});
    const auto state = MakeOwned<GarageState>(OwnCar().Build(), client, CancelToken());
    Wait(state->WaitUntilCarSpawned());
    auto& orbit = state->CameraController().Owner();

    const auto photoMode = GaragePhotoModeProcess::Run(state.get(), client, {});
    PhotoModeCameraSystem* camera = nullptr;
    Until([&] { return (camera = Scenes::FindFirst<PhotoModeCameraSystem>()) != nullptr; });
    App::Pump(60);
    EXPECT_FALSE(orbit.ActiveSelf());
    EXPECT_NEAR(Fly(*camera, FromEuler({80, 0, 0})).y, 0.15f, 0.05f) << "the floor";
    EXPECT_NEAR(Fly(*camera, FromEuler({0, 20, 0})).z, 5.7f, 0.2f) << "a wall";
    // Looks 70 degrees to the left and moves to its right: -70 + 90 = 20, the same heading as the
    // flight before, so the same wall must stop it.
    EXPECT_NEAR(Fly(*camera, FromEuler({0, -70, 0}), "<Gamepad>/rightShoulder").z, 5.7f, 0.2f) << "sideways";
    camera->OnCaptureClick().Raise();
    Until([] { return Scenes::FindFirst<PhotoShareScreen>() != nullptr; });
    const auto press = [](const char* button) {
        App::Pump(40);
        // Looked up anew for each press, after some frames in which the screen can settle.
        const auto& screen = Scenes::FindFirst<PhotoShareScreen>()->Owner();
        screen.FindChild(button)->GetComponent<Button>()->OnClick.Raise();
    };
    press("Middle/Below/Save");
    Until([&] { return Texts().find("Saved in ") != std::string::npos; });
    std::string file;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(Folders::Persistent() + "/Pictures"))
        if (entry.path().extension() == ".png") file = entry.path();
    const Owned<Texture> photo(Texture::FromImage("photo", Files::Read(file), false));
    // Twice the window's 960 by 540 in each direction, so the photo is not merely a copy of the
    // window.
    EXPECT_EQ(IVec2(photo->Width(), photo->Height()), IVec2(1920, 1080));
    // Both points lie in the middle column, 30 pixels from the two edges (1080 - 30 = 1050). A
    // picture of one colour fails here.
    EXPECT_NE(photo->PixelAt(960, 30), photo->PixelAt(960, 1050)) << "the sky and the ground";

    press("Middle/Below/ShareBuild");
    Until([] { return Clipboard::Text().find("/b/") != std::string::npos; });
    App::Pump(40);  // no way leads back from the wait for it
    GlobalBack::Invoke();
    Until([] { return !Scenes::FindFirst<PhotoShareScreen>(); });
    App::Pump(40);
    // The first step back closed the share screen; this second one leaves photo mode.
    GlobalBack::Invoke();
    Wait(photoMode);
    EXPECT_TRUE(orbit.ActiveSelf());
}

TEST_F(Photos, CanBeTriedWithoutACar) {
    const auto state = MakeOwned<GarageState>(CarBuild::Stock(Model("skerrel")), client, CancelToken());
    Choose("OK");  // it could not be built
    const auto photoMode = GaragePhotoModeProcess::Run(state.get(), client, {});
    Until([] { return Scenes::FindFirst<PhotoModeCameraSystem>(); });
    App::Pump(60);
    // One step back is enough here: no film was begun, so nothing asks before leaving.
    GlobalBack::Invoke();
    Wait(photoMode);
}

TEST_F(Photos, TheBackKeyLosesNoFilm) {
    const auto state = MakeOwned<GarageState>(OwnCar().Build(), client, CancelToken());
    Wait(state->WaitUntilCarSpawned());
    const auto photoMode = GaragePhotoModeProcess::Run(state.get(), client, {});
    Until([] { return Scenes::FindFirst<PhotoModeCameraSystem>(); });
    const auto& view = *Scenes::FindFirst<PhotoModeCameraSystem>()->Owner().FindChild("Interface");
    const auto press = [&](const char* button) {
        App::Pump(40);
        view.FindChild(button)->GetComponent<Button>()->OnClick.Raise();
    };
    // Frames pass on both sides: before, so that the last change has settled, and after, so that
    // the next check sees the result.
    const auto goBack = [] {
        App::Pump(40);
        GlobalBack::Invoke();
        App::Pump(40);
    };
    const auto isThere = [&](const char* part) { return view.FindChild(part)->ActiveInHierarchy(); };

    press("Controls/Safe/Top/Director");
    // One place makes a film that could be lost, which is what brings up the question at the end.
    press("Controls/Safe/Centre/Film/Tools/AddPlace");
    press("Controls/Safe/Centre/Play");
    EXPECT_TRUE(isThere("Playing"));
    goBack();
    EXPECT_TRUE(isThere("Controls/Safe/Centre/Film")) << "from playing to editing";
    press("Controls/Safe/Top/Hide");
    App::Pump(40);
    // The bare view hides its own button too, so the button's absence tells the two views apart.
    EXPECT_FALSE(isThere("Controls/Safe/Top/Hide"));
    goBack();
    EXPECT_TRUE(isThere("Controls/Safe/Centre/Film")) << "from the bare view to editing";
    goBack();
    EXPECT_TRUE(isThere("Controls/Safe/Centre/Shutter")) << "from editing to taking photos";
    press("Controls/Safe/Top/Hide");
    App::Pump(40);
    EXPECT_FALSE(isThere("Controls/Safe/Top/Hide"));
    goBack();
    EXPECT_TRUE(isThere("Controls/Safe/Top/Hide"));
    goBack();
    TapText("Cancel");
    App::Pump(40);
    // Cancel must leave photo mode running; only Leave, after another step back, ends it.
    EXPECT_FALSE(photoMode.IsDone());
    goBack();
    TapText("Leave");
    Wait(photoMode);
}

TEST_F(Photos, AreNamedAfterTheirCarAndTime) {
    std::tm time{};
    // Years count from 1900 and months from 0, so 124 and 4 mean May 2024. The single digits check
    // that the name pads them with zeros.
    time.tm_year = 124, time.tm_mon = 4, time.tm_mday = 1, time.tm_hour = 14, time.tm_min = 3, time.tm_sec = 9;
    EXPECT_EQ(PhotoShareScreen::FileNameOf({}, time), "Photo_2024-05-01_14-03-09.png");
    const auto car = Model("nibbet");
    EXPECT_EQ(PhotoShareScreen::FileNameOf(CarBuild::Stock(car), time),
              car->Company->Name.ToString() + "_" + car->Name.ToString() + "_Build_2024-05-01_14-03-09.png");
}

}  // namespace
