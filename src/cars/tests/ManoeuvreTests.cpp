// The manoeuvres that say how the cars drive. Their results are those for which the tuning was made; a change of the
// tuning that breaks one of them changes the game.
#include <gtest/gtest.h>

#include <deque>
#include <map>

#include "cars/tests/TestDrive.h"
#include "engine/frame/App.h"
#include "engine/tests/PumpUntil.h"

namespace {

// Drives the cars through starts, bends, slides, handbrake turns, walls, ramps and drops and
// measures what they do. A row of Results is one run of each Manoeuvres test: the test spawns a
// fresh TestDrive, brings the car to speed, sets the driver's keys in Held and pumps step by step
// while it measures. Times are counted in steps and multiplied by TestDrive::Step. What belongs to
// a car is compared with its row through ExpectNear; what must hold for all cars has fixed limits
// in the tests.
struct Expected {
    const char* model;
    float rank;
    float toHundred;            // seconds from 0 to 100 km/h
    float topSpeed;             // km/h
    float braking;              // metres from 100 km/h
    float lockRadius;           // metres at 60 km/h, full lock
    // The slower cars are measured 5 km/h below their top speed: one that reaches 165 is tested at
    // 160.
    float lockRateAt200;        // degrees per second, or just below the top speed
    float slipAfterTap;         // degrees, 0.6 s after the tap of the handbrake
    float leastSlip, mostSlip;  // while the driver holds the slide for 4 s
    // The slide is entered at 80 km/h, so 98 means about 78 km/h and 115 means 92: fast cars gain
    // speed while sliding.
    float speedInSlide;         // per cent of what it was before
    float sideChanged;          // seconds to slide as far the other way
    float endedAfter;           // seconds until it grips again once the steering is let go
    float turn;                 // degrees after a handbrake turn
    // The mean of the second to fourth turns. The first is left out, as it begins from a straight
    // run.
    float donut;                // seconds a turn
    // The lowest speed counts, not the last. From 80 km/h, 66 means that it never fell below about
    // 53.
    float wall;                 // per cent of the speed kept when it meets a wall at 20 degrees
};
// The rows are filled in by position, so a new field in Expected shifts whatever follows it.
constexpr Expected Results[] = {
    {"nibbet", 150, 5.4f, 165, 24, 11.5f, 24, 35, 26, 38, 98, 0.62f, 0.65f, 174, 2.7f, 66},
    {"nibbet", 300, 4.2f, 194, 24, 11.5f, 19, 36, 25, 37, 115, 0.58f, 0.60f, 173, 2.6f, 68},
    {"nibbet", 600, 2.9f, 252, 25, 11.5f, 16, 36, 23, 38, 147, 0.50f, 0.62f, 173, 2.4f, 72},
    {"rasuno", 150, 5.1f, 170, 25, 11.9f, 22, 38, 28, 40, 99, 0.52f, 0.70f, 182, 2.3f, 70},
    {"rasuno", 300, 4.0f, 201, 25, 11.9f, 17, 38, 26, 39, 116, 0.48f, 0.63f, 182, 2.2f, 72},
    {"drovarr", 300, 3.5f, 209, 26, 13.2f, 14, 38, 26, 39, 129, 0.47f, 0.63f, 180, 2.3f, 74},
    {"drovarr", 450, 2.8f, 241, 26, 13.2f, 14, 38, 25, 39, 147, 0.47f, 0.65f, 179, 2.2f, 76},
    {"skerrel", 300, 4.0f, 195, 23, 11.3f, 20, 36, 25, 38, 118, 0.57f, 0.60f, 175, 2.7f, 68},
    {"skerrel", 450, 3.3f, 224, 23, 11.3f, 17, 36, 24, 38, 134, 0.52f, 0.62f, 173, 2.6f, 70},
    {"yorune", 450, 3.3f, 231, 23, 11.9f, 16, 38, 26, 39, 132, 0.47f, 0.65f, 182, 2.2f, 72},
    {"yorune", 600, 2.8f, 261, 23, 11.9f, 16, 36, 25, 39, 151, 0.48f, 0.65f, 183, 2.1f, 74},
    {"obelant", 450, 2.9f, 249, 22, 11.5f, 16, 36, 23, 37, 148, 0.55f, 0.60f, 173, 2.7f, 70},
    {"obelant", 600, 2.5f, 282, 23, 11.5f, 16, 37, 22, 37, 166, 0.52f, 0.60f, 172, 2.6f, 72},
};

// GoogleTest finds this by the type of its argument, so it must stay in the namespace of Expected.
// It names the car in failure messages instead of dumping bytes.
void PrintTo(const Expected& expected, std::ostream* out) { *out << expected.model << " at " << expected.rank; }

// Holds a slide with the steering keys alone. Sees it 0.22 s ahead and reacts 0.12 s late.
class SlideHolder {
public:
    // The queue starts with nine decisions to steer into the slide, so the first nine calls return
    // the side whatever the slip is.
    explicit SlideHolder(int side) : _side(side), _decided(9, side) {}
    int Steer(float slip) {
        // The first call has no earlier slip to compare with. Without this check the whole slip
        // would pass for the change of a single step.
        const float rate = _seen ? (slip - _slip) / TestDrive::Step : 0;
        _slip = slip;
        _seen = true;
        // Slip is negative in a slide to side 1, and the sign turns it so that ahead is positive
        // on either side. A steady slip of -30 gives 30, so the holder steers in. If it grows by
        // 60 degrees a second, ahead is 43.2 and both keys stay up. Beyond 52 it steers against
        // the slide.
        const float ahead = -(slip + rate * 0.22f) * float(_side);
        // The new decision goes in at the back and the oldest comes out at the front. The length
        // stays nine, and so does the delay in calls.
        _decided.push_back(ahead < 38 ? _side : ahead > 52 ? -_side : 0);
        const int now = _decided.front();
        _decided.pop_front();
        return now;
    }

private:
    int _side;
    std::deque<int> _decided;
    float _slip = 0;
    bool _seen = false;
};

class Manoeuvres : public testing::TestWithParam<Expected> {
protected:
    const Expected& expected = GetParam();

    // Results may be 10 % or, where they are angles, 3 degrees off.
    static void ExpectNear(float found, float wanted, const char* what, float angle = 0) {
        // The larger allowance wins. A slip of 25 may be 3 off rather than 2.5, but a turn of 174
        // may be 17.4 off. One caller passes seconds instead of degrees, as a tenth of half a
        // second is only about three steps.
        EXPECT_NEAR(found, wanted, std::max(std::abs(wanted) * 0.1f, angle)) << what;
    }
    // The throttle is either full or off, so this has to be called before every step to keep the
    // speed.
    void HoldSpeed(TestDrive& drive, float kmh) { drive.Held->Throttle = drive.Speed() < kmh ? 1 : 0; }
};

TEST_P(Manoeuvres, StartAndBrake) {
    TestDrive drive;
    drive.Spawn(expected.model, expected.rank);
    // Half a second for the car to settle after spawning, so that this doesn't count as part of
    // the start.
    TestDrive::Drive(0.5f);
    drive.Held->Throttle = 1;
    int steps = 0;
    while (drive.Speed() < 100 && ++steps < 1000) App::Pump();
    ExpectNear(float(steps) * TestDrive::Step, expected.toHundred, "0 to 100");
    TestDrive::Drive(45);
    ExpectNear(drive.Speed(), expected.topSpeed, "top speed");

    drive.Held->Throttle = 0;
    drive.RollAt(100);
    drive.Held->Brake = true;
    const Vec3 from = drive.Car->Rigidbody().Position();
    // The end is 1 km/h and not 0, as a speed need not come to exactly zero.
    for (int i = 0; drive.Speed() > 1 && i < 1000; ++i) App::Pump();
    ExpectNear(glm::distance(from, drive.Car->Rigidbody().Position()), expected.braking, "100 to 0");
    // With the brake still held, the body must come to rest fully and fall asleep.
    TestDrive::Drive(2);
    EXPECT_TRUE(drive.Car->GetCarSimulatorState().Body.Synced.Sleeping);
}

TEST_P(Manoeuvres, SteeringAnswersAtOnceAndStaysCalm) {
    for (const float kmh : {60.0f, std::min(200.0f, expected.topSpeed - 5)}) {
        TestDrive drive;
        drive.Spawn(expected.model, expected.rank);
        drive.RollAt(kmh);
        drive.Held->Steer = 1;
        std::vector<float> rates;
        for (int i = 0; i < 180; ++i) {
            HoldSpeed(drive, kmh);
            App::Pump();
            rates.push_back(drive.YawRate());
        }
        if (kmh > 60) {
            ExpectNear(rates.back(), expected.lockRateAt200, "yaw rate when fast", 3);
            continue;
        }
        // Radius is speed divided by yaw rate. 60 km/h is 16.7 m/s, and at 83 degrees or 1.45
        // radians a second that makes 11.5 m.
        ExpectNear(drive.Speed() / 3.6f / glm::radians(rates.back()), expected.lockRadius, "radius");
        // The first step that turns at more than 80 % of the final rate counts as the answer. With
        // a final 83 degrees a second that is the first above 66.4.
        const auto answered = std::ranges::find_if(rates, [&](float rate) { return rate > rates.back() * 0.8f; });
        EXPECT_LE(float(answered - rates.begin()) * TestDrive::Step, 0.12f) << "until it turns";
    }
    TestDrive drive;
    drive.Spawn(expected.model, expected.rank);
    drive.RollAt(80);
    for (int i = 0; i < 240; ++i) {
        // The key changes sides every 30 steps. Quick changes like these must not start a slide.
        drive.Held->Steer = i / 30 % 2 ? -1 : 1;
        HoldSpeed(drive, 80);
        App::Pump();
        ASSERT_LT(std::abs(drive.Slip()), 4) << "in the slalom";
    }
}

TEST_P(Manoeuvres, ASlideIsHeldChangedAndEndedWithTheSteeringKeys) {
    TestDrive drive;
    drive.Spawn(expected.model, expected.rank);
    drive.RollAt(80);
    drive.BeginSlide();
    SlideHolder right(1);
    // The holder decides from the slip before the step, and watch sees the slip after it.
    const auto hold = [&](SlideHolder& holder, float seconds, auto watch) {
        for (int i = 0; i < int(seconds * 60); ++i) {
            drive.Held->Steer = holder.Steer(drive.Slip());
            App::Pump();
            watch(std::abs(drive.Slip()));
        }
    };
    hold(right, 0.4f, [](float) {});
    ExpectNear(std::abs(drive.Slip()), expected.slipAfterTap, "slip after the tap", 3);
    // Both start beyond what a slide reaches, so that the first step replaces them.
    float least = 90, most = 0;
    hold(right, 4, [&](float slip) { least = std::min(least, slip), most = std::max(most, slip); });
    ExpectNear(least, expected.leastSlip, "least slip", 3);
    ExpectNear(most, expected.mostSlip, "most slip", 3);
    // Dividing by 0.8 turns km/h into per cent of the 80 at which the slide began.
    ExpectNear(drive.Speed() / 0.8f, expected.speedInSlide, "speed in the slide");

    // Steering against the slide swings the car through straight to the other side. The loop ends
    // at a slip of 25 degrees there.
    drive.Held->Steer = -1;
    int steps = 0;
    while (drive.Slip() < 25 && ++steps < 300) App::Pump();
    ExpectNear(float(steps) * TestDrive::Step, expected.sideChanged, "the other side", 0.07f);
    // The other side needs a new holder, because the first one still has old decisions queued and
    // would steer for its own side.
    SlideHolder left(-1);
    hold(left, 1, [](float) {});
    EXPECT_TRUE(drive.IsDrifting());
    drive.Held->Steer = 0;
    steps = 0;
    while (drive.IsDrifting() && ++steps < 300) App::Pump();
    ExpectNear(float(steps) * TestDrive::Step, expected.endedAfter, "grip again");
}

TEST_P(Manoeuvres, TheHandbrakeTurnsTheCar) {
    // Yaw jumps at the end of its range, so the turn is summed from small differences. From 179 to
    // -179 the remainder of -358 is 2, not a turn back. Between two calls the car must turn less
    // than 180 degrees. A second call in the same step adds nothing. Counting starts at yaw 0, the
    // heading of a car spawned without a pose.
    const auto turned = [last = 0.0f, sum = 0.0f](TestDrive& drive) mutable {
        const float yaw = ToEuler(drive.Car->Rigidbody().Rotation()).y;
        sum += std::remainder(yaw - last, 360.0f);
        last = yaw;
        return sum;
    };
    {
        TestDrive drive;
        drive.Spawn(expected.model, expected.rank);
        drive.RollAt(60);
        drive.Held->Steer = 1;
        drive.Held->Handbrake = true;
        // The copy has its own last and sum, so turned itself stays at zero for the second
        // manoeuvre.
        auto turn = turned;
        for (int i = 0; i < 300; ++i) {
            if (i == 30) drive.Held->Handbrake = false, drive.Held->Throttle = 1;
            // The steering is let go just before the half turn, and the throttle must then carry
            // the car out straight. What it still turns afterwards is part of the result.
            if (turn(drive) > 172) drive.Held->Steer = 0;
            App::Pump();
        }
        ExpectNear(turn(drive), expected.turn, "turn", 3);
    }
    TestDrive drive;
    drive.Spawn(expected.model, expected.rank);
    drive.RollAt(45);
    drive.Held->Steer = 1;
    drive.Held->Throttle = 1;
    drive.Held->Handbrake = true;
    auto turn = turned;
    int first = 0, i = 0;
    // 1440 degrees are four turns. The step limit ends the loop for a car that stops turning.
    for (; i < 1200 && turn(drive) < 1440; ++i) {
        if (i == 20) drive.Held->Handbrake = false;
        if (first == 0 && turn(drive) > 360) first = i;
        App::Pump();
    }
    // From the end of the first turn to the end of the fourth there are three. At 2.7 s a turn
    // that is 486 steps.
    ExpectNear(float(i - first) * TestDrive::Step / 3, expected.donut, "donut");
}

// Hands off, at 80 km/h into a wall: the least speed of the two seconds after the touch, in per cent.
float SpeedKeptAtWall(const Expected& expected, float degrees) {
    TestDrive drive;
    // Unturned, the box stands square across the way. For a touch at 20 degrees it is turned by
    // 70, almost along the way.
    drive.AddBox({0, 2, 20}, {400, 4, 1}, 90 - degrees, Layer::Wall);
    drive.Spawn(expected.model, expected.rank);
    drive.RollAt(80);
    drive.Held->Throttle = 1;
    const auto touches = [&] { return drive.Car->GetCarSimulatorState().Body.Synced.CollisionLayers != 0; };
    for (int i = 0; i < 300 && !touches(); ++i) App::Pump();
    EXPECT_TRUE(touches());
    // Starting at 80 caps the result at 100 %, even if the throttle makes the car faster after the
    // touch.
    float least = 80, highest = 0;
    for (int i = 0; i < 120; ++i) {
        App::Pump();
        least = std::min(least, drive.Speed());
        highest = std::max(highest, drive.Car->Rigidbody().Position().y);
    }
    EXPECT_LT(highest, 0.25f) << "no climbing";
    return least / 0.8f;
}

TEST_P(Manoeuvres, WallsForgiveAndLetGo) {
    ExpectNear(SpeedKeptAtWall(expected, 20), expected.wall, "speed kept");
    // Steeper walls have no value of their own in the table, only a floor: 32 km/h at 45 degrees
    // and 20 km/h at 60.
    EXPECT_GT(SpeedKeptAtWall(expected, 45), 40);
    EXPECT_GT(SpeedKeptAtWall(expected, 60), 25) << "it never stops";
}

// Until the car lies calm on its springs again.
float SettlingTime(TestDrive& drive) {
    // Six calm steps in a row are needed, as a bouncing body is still for a moment at its turning
    // points. They are taken off again at the end: calm from the eleventh step on gives 16 - 6, so
    // 10 steps.
    int calm = 0, steps = 0;
    for (; calm < 6 && steps < 300; ++steps) {
        App::Pump();
        const auto& body = drive.Car->Rigidbody();
        // In the car's own frame x is pitch and z is roll, whichever way it heads. Yaw is left
        // out, so a car that is still turning can be calm.
        const Vec3 spin = glm::conjugate(body.Rotation()) * body.AngularVelocity();
        const bool isCalm = drive.Car->GetCarSimulatorState().Body.Synced.Grounded &&
                            std::abs(body.Velocity().y) < 0.2f && std::abs(spin.x) < 0.2f && std::abs(spin.z) < 0.2f;
        calm = isCalm ? calm + 1 : 0;
    }
    return float(steps - calm) * TestDrive::Step;
}

TEST_P(Manoeuvres, JumpsKerbsAndLandingsSettleAtOnce) {
    {
        TestDrive drive;
        // A wedge 6 m wide that rises 1.2 m over 8 m. The first two triangles are the slope and
        // the last two the drop behind it.
        drive.Add({{-3, 0, 30}, {3, 0, 30}, {-3, 1.2f, 38}, {3, 1.2f, 38}, {-3, 0, 38}, {3, 0, 38}},
                  {0, 2, 3, 0, 3, 1, 4, 5, 3, 4, 3, 2});
        drive.Spawn(expected.model, expected.rank);
        drive.RollAt(90);
        drive.Held->Throttle = 1;
        bool flew = false;
        while (drive.Car->Rigidbody().Position().z < 200) {
            App::Pump();
            const bool isGrounded = drive.Car->GetCarSimulatorState().Body.Synced.Grounded;
            if (flew && isGrounded) break;
            // Only air beyond the edge at 38 counts as the jump, so a hop on the ramp does not end
            // the loop too early. A car that never flies leaves it at 200 and fails the check
            // below.
            flew |= !isGrounded && drive.Car->Rigidbody().Position().z > 38;
        }
        ASSERT_TRUE(flew);
        EXPECT_LT(SettlingTime(drive), 0.4f) << "after the ramp";
    }
    for (const float angle : {0.0f, 40.0f}) {
        TestDrive drive;
        drive.AddBox({0, 0.06f, 60}, {200, 0.12f, 30}, angle, Layer::Drivable);
        drive.Spawn(expected.model, expected.rank);
        drive.RollAt(100);
        drive.Held->Throttle = 1;
        float highest = 0;
        // Where the box's near edge crosses the car's way. Turning the box moves it closer: 45 at
        // 0 degrees, about 40.4 at 40.
        const float edge = 60 - 15 / std::cos(glm::radians(angle));
        PumpUntil([&] { return drive.Car->Rigidbody().Position().z >= edge + 2; });
        for (int i = 0; i < 30; ++i) App::Pump(), highest = std::max(highest, drive.Car->Rigidbody().Position().y);
        EXPECT_LT(highest, 0.35f) << "on a kerb of 0.12";
        EXPECT_GT(drive.Speed(), 100);
    }
    for (const float kmh : {60.0f, 180.0f}) {
        for (const float nose : {30.0f, 80.0f, 135.0f}) {
            TestDrive drive;
            drive.Spawn(expected.model, expected.rank, {{0, 1.4f, 0}, FromEuler({0, nose, 0})});
            // The velocity points along z wherever the nose does, so the car lands askew, and at
            // 135 degrees partly backwards.
            drive.Car->Rigidbody().SetVelocity({0, 0, kmh / 3.6f});
            App::Pump(3);
            PumpUntil([&] { return drive.Car->GetCarSimulatorState().Body.Synced.Grounded; });
            EXPECT_LT(SettlingTime(drive), 0.4f) << kmh << " km/h, nose " << nose << " degrees off its way";
            // 0.95 allows a lean of about 18 degrees.
            EXPECT_GT((drive.Car->Rigidbody().Rotation() * Up).y, 0.95f);
        }
    }
    TestDrive drive;
    drive.Spawn(expected.model, expected.rank, {{0, 2, 0}, FromEuler({0, 0, 180})});
    TestDrive::Drive(2);
    EXPECT_GT((drive.Car->Rigidbody().Rotation() * Up).y, 0.95f) << "dropped on its roof";
}

TEST_P(Manoeuvres, NoWallThrowsOrSwallowsACar) {
    for (const float kmh : {60.0f, 140.0f, 230.0f}) {
        for (const float angle : {8.0f, 35.0f, 70.0f}) {
            TestDrive drive;
            drive.AddBox({0, 2, 40}, {800, 4, 1}, 90 - angle, Layer::Wall);
            drive.Spawn(expected.model, expected.rank);
            drive.RollAt(kmh);
            drive.Car->Rigidbody().SetPose({{0, 0.19f, 0}, NoRotation});
            drive.Held->Throttle = 1;
            // The direction from the wall back towards the side the car comes from. The product
            // with it below stays positive as long as the car's centre has not passed the middle
            // of the wall, so tunnelling shows as a sign change.
            const Vec3 away = FromEuler({0, 90 - angle, 0}) * Vec3{0, 0, -1};
            for (int i = 0; i < 240; ++i) {
                App::Pump();
                const auto& body = drive.Car->Rigidbody();
                const bool isFine = body.Position().y < 0.6f && (body.Rotation() * Up).y > 0.8f &&
                                    glm::dot(body.Position() - Vec3{0, 0, 40}, away) > 0;
                // Checked after every step, since a car thrown up or tipped over may look fine
                // again by the end.
                ASSERT_TRUE(isFine) << kmh << " km/h at " << angle << " degrees, after " << i << " steps: height "
                                    << body.Position().y << ", upright " << (body.Rotation() * Up).y;
            }
        }
    }
}

// The name is the model and the whole rank, such as nibbet150. GoogleTest wants names unique and
// made of letters, digits or underscores, so two rows must not share both model and rank.
INSTANTIATE_TEST_SUITE_P(Cars, Manoeuvres, testing::ValuesIn(Results), [](const auto& info) {
    return std::string(info.param.model) + std::to_string(int(info.param.rank));
});

}  // namespace
