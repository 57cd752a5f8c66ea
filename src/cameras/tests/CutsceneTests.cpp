// Cars that drive for the camera, on any street, and films that players put together.
#include "app/TempCarProvider.h"
#include "cameras/Cutscenes.h"
#include "cameras/PhotoModeCameraSystem.h"
#include "cameras/photo/PhotoModeSequence.h"
#include "cars/tests/TestDrive.h"
#include "engine/assets/Template.h"
#include "engine/frame/App.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/tests/PumpUntil.h"
#include "foundation/InstancingStage.h"

namespace {

// Gives each test its own drive, and finds parts of a cutscene by the names of its child objects.
class Cutscene : public testing::Test {
protected:
    // Pumps one frame after creating the cutscene, so that tests do not use it in the frame it was
    // made.
    template<class T>
    static T& Make(const char* key) {
        auto& cutscene = InstantiateAsset<T>(key);
        App::Pump();
        return cutscene;
    }
    // An active Eye object is taken as the sign that the cutscene is showing.
    static bool IsSeen(const Component& cutscene) { return cutscene.Owner().FindChild("Eye")->ActiveInHierarchy(); }
    static float DistanceTo(const CarManager& car, const Component& cutscene, const char* place) {
        const Vec3 way = car.Rigidbody().Position() - cutscene.Owner().FindChild(place)->Position();
        // Drops the height, so that only the distance along the ground counts.
        return glm::length(way * Vec3{1, 0, 1});
    }
    TestDrive drive;
};

// Follows a whole run: the cars are placed, the rival is hidden at first, and both end near their
// marks.
TEST_F(Cutscene, BothCarsRollToTheirMarks) {
    auto &player = drive.Spawn("nibbet", 300), &rival = drive.Spawn("rasuno", 400, {{5, 0.2f, 0}, NoRotation});
    auto& intro = Make<RaceIntroCutscene>("cameras/RaceIntroCutscene");
    const auto setUp =
        intro.PrePlaySetup(std::make_shared<TempCarProvider>(player), std::make_shared<TempCarProvider>(rival), {});
    // The set-up finishes over several frames, and the checks and Play below rely on the cars
    // being in place.
    PumpUntil([&] { return setUp.IsDone(); });
    EXPECT_LT(DistanceTo(player, intro, "PlayerSpawn"), 0.5f);

    const auto operation = intro.Play({});
    EXPECT_FALSE(rival.Owner().ActiveSelf()) << "it comes later";
    EXPECT_TRUE(IsSeen(intro));
    EXPECT_NEAR(operation.RemainingTime(), operation.Duration, 0.1f);
    PumpUntil([&] { return operation.IsCompleted(); });
    // Gives the cutscene one more frame after completion before its camera is expected to be off.
    App::Pump();
    EXPECT_FALSE(IsSeen(intro));
    EXPECT_TRUE(rival.Owner().ActiveSelf());
    EXPECT_LT(DistanceTo(player, intro, "PlayerMark"), 3);
    EXPECT_LT(DistanceTo(rival, intro, "OpponentMark"), 3);
}

// Stops a run part of the way through and checks that the hidden rival is returned and that the
// cutscene can be played again.
TEST_F(Cutscene, WhoeverStopsItHasTheCarsBack) {
    auto &player = drive.Spawn("nibbet", 300), &rival = drive.Spawn("rasuno", 400, {{5, 0.2f, 0}, NoRotation});
    auto& intro = Make<RaceIntroCutscene>("cameras/RaceIntroCutscene");
    const auto setUp =
        intro.PrePlaySetup(std::make_shared<TempCarProvider>(player), std::make_shared<TempCarProvider>(rival), {});
    PumpUntil([&] { return setUp.IsDone(); });
    CancelSource skip;
    const auto operation = intro.Play(skip.get_token());
    App::Pump(30);
    skip.request_stop();
    // There is no pump between the request and this check, so cancelling has to complete the
    // operation at once.
    EXPECT_TRUE(operation.IsCompleted());
    EXPECT_EQ(operation.RemainingTime(), 0);
    intro.Stop();
    EXPECT_FALSE(IsSeen(intro));
    EXPECT_TRUE(rival.Owner().ActiveSelf());
    // Plays again without another PrePlaySetup: the first one has to remain good for a second run.
    const auto again = intro.Play({});
    EXPECT_NEAR(again.RemainingTime(), again.Duration, 0.1f);
    intro.Stop();
}

// Checks the line of sight in every frame of the film, not just at its start and end.
TEST_F(Cutscene, NoWallComesBetweenTheCameraAndTheCar) {
    // A street that narrows to a lane and climbs.
    drive.AddBox({7, 3, 20}, {8, 6, 60}, 0, Layer::Wall);
    drive.AddBox({-7, 3, 20}, {8, 6, 60}, 0, Layer::Wall);
    drive.AddBox({0, 0.5f, 45}, {40, 1, 30}, 0, Layer::Drivable);
    auto& car = drive.Spawn("nibbet", 300);
    auto& intro = Make<DistrictIntroCutscene>("cameras/DistrictIntroCutscene");
    const auto setUp = intro.PrePlaySetup(std::make_shared<TempCarProvider>(car), {});
    PumpUntil([&] { return setUp.IsDone(); });
    const auto operation = intro.Play({});
    const auto& eye = *intro.Owner().FindChild("Eye");
    // Read once, so the view is tested towards a fixed point of the set and not towards the moving
    // car.
    const Vec3 seen = intro.Owner().FindChild("Crane/Seen")->Position();
    while (IsSeen(intro)) {
        const Vec3 way = seen - eye.Position();
        // The ray ends at the point looked at, so that walls behind it do not count. ASSERT ends
        // the test at the first blocked frame, and the message says how far the film had come.
        ASSERT_FALSE(Physics::Raycast(eye.Position(), glm::normalize(way), glm::length(way),
                                      MaskOf(Layer::Wall, Layer::Drivable)))
            << operation.Progress().ToString();
        App::Pump();
    }
    // The loop would also end, without testing anything, if the camera had never come on; this
    // makes sure that the film really ran to its end.
    EXPECT_TRUE(operation.IsCompleted());
}

// ---------------------------------------------------------------------------------------------------------------------

CameraLocationKeyframe At(Vec3 place) { return {{place, NoRotation}, {Vec2{0}, 35, 0}}; }

// Covers moves at the edge of the list, cuts that stand first or side by side, and the tracks that
// are left between them.
TEST(PhotoFilm, CutsPartTheWay) {
    PhotoModeSequence film;
    std::string seen;
    const auto listens = film.OnKeyframesMoved.Subscribe([&] { seen += "moved "; });
    const auto add = [&](auto keyframe) {
        // decltype keeps the concrete type, which the sequence needs to tell cuts from places.
        film.AddKeyframe(std::make_shared<decltype(keyframe)>(keyframe));
        return film.Keyframes().back();
    };
    const auto first = add(CameraCutKeyframe());
    add(At({0, 0, 0})), add(CameraCutKeyframe()), add(CameraCutKeyframe());
    add(At({10, 0, 0})), add(At({14, 0, 0})), add(At({14, 0, 4}));
    // The cut is already first, so this must neither move it nor raise the event.
    film.MoveKeyframeLeft(first);
    EXPECT_EQ(seen, "");
    film.MoveKeyframeRight(first);
    EXPECT_EQ(seen, "moved ");

    // The cut has now changed places with the first place, giving place, three cuts, three places:
    // two groups, whatever the number of cuts between them.
    const auto tracks = CameraTrack::Bake(film, 1);
    ASSERT_EQ(tracks.size(), 2u);
    EXPECT_EQ(tracks[0].TotalLength, 1) << "one place is held for a while";
    // The straight legs add up to 4 + 4 = 8, and the curve swings a little wider.
    EXPECT_NEAR(tracks[1].TotalLength, 8.2f, 0.5f) << "around the bend";
    // Both legs are equally long, so half of the way lies close to the corner at (14, 0, 0).
    const auto half = tracks[1].Evaluate(tracks[1].TotalLength / 2, EasingFunction::Linear);
    EXPECT_LT(glm::distance(half.At.PosAndRot.Position, Vec3(14, 0, 0)), 0.3f);
    EXPECT_FALSE(half.IsFinished);
    // 9 is beyond the longest length the check above accepts, 8.7.
    EXPECT_TRUE(tracks[1].Evaluate(9, EasingFunction::Linear).IsFinished);
    film.Clear();
    EXPECT_TRUE(CameraTrack::Bake(film, 1).empty());
}

// Places a wall on one side of the car and turns the car both ways; the camera has to choose the
// open side each time.
TEST_F(Cutscene, PhotosBeginWhereNoWallHidesTheCar) {
    auto& wall = SceneObject::Create("wall");
    // The wall stays inactive until its layer, position and size are set, so it never takes part
    // half built.
    wall.SetActive(false);
    wall.SetLayer(Layer::Wall);
    wall.SetPosition({0, 0, 3});
    wall.AddComponent<BoxCollider>().Size = {40, 20, 1};
    wall.SetActive(true);
    // Reads the eye inside the set-up callback, straight after StandBefore, so this is the
    // starting position before any frame has moved it. If the callback did not run, eye would stay
    // at 0 and fail the checks.
    const auto eyeAt = [](float turn) {
        Vec3 eye{0};
        InstancingStage::Instantiate(
            *Assets::LoadNow<Template>("ui/cameras/PhotoMode").Root().GetComponent<PhotoModeCameraSystem>(),
            [&](PhotoModeCameraSystem& camera) {
                camera.StandBefore({Vec3{0}, FromEuler({0, turn, 0})});
                eye = camera.Owner().FindChild("Rig/Eye")->Position();
            });
        return eye;
    };
    // Lets a frame pass with the wall active before the camera looks for a clear side.
    App::Pump();
    EXPECT_LT(eyeAt(0).z, -3) << "behind a car whose nose is at the wall";
    // The car now faces away from the wall, so the same side, negative z, lies in front of it.
    EXPECT_LT(eyeAt(180).z, -3) << "and before one that turns its back to it";
}

}  // namespace
