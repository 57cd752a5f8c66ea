// Whether ghosts are as good as they say.
#include "localserver/races/FinishTime.h"

#include <cmath>
#include <numbers>

#include "cars/events/TrickEvents.h"
#include "gamedata/tricks/TrickTypes.h"
#include "localserver/races/DriftPoints.h"
#include "localserver/tests/ServerFixture.h"

namespace {

using PlaceAt = std::function<Vec2(float seconds)>;

// Tells its place as often as recordings do.
CarReplay Record(float seconds, const PlaceAt& placeAt) {
    CarReplay drive;
    const int last = int(seconds * 60);
    drive.FrameInputs.resize(std::size_t(last) + 1);
    const auto note = [&](int frame) {
        constexpr float moment = 0.01f;
        const float time = float(frame) / 60;
        const auto place = placeAt(time), speed = (placeAt(time + moment) - placeAt(time - moment)) / (2 * moment);
        auto& keyframe = drive.Keyframes.emplace_back();
        keyframe.Frame = FrameIndex(frame);
        keyframe.CarState.RigidbodyState.Position = {place.x, 0, place.y};
        keyframe.CarState.RigidbodyState.Velocity = {speed.x, 0, speed.y};
    };
    for (int frame = 0; frame < last; frame += 180) note(frame);
    note(last);
    return drive;
}

class FinishTimes : public ServerFixture {
protected:
    ~FinishTimes() override { race->ClearCustomUiData(); }
    float Of(const CarReplay& drive) const { return *FinishTime::Of(drive, *race); }
    const Ref<RaceDefinition> race = Find<RaceDefinition>("race_tidewall_dash");
    static constexpr float Never = std::numeric_limits<float>::infinity();
};

TEST_F(FinishTimes, AreThoseOfTheDriveHoweverLongItWasRecorded) {
    EXPECT_FALSE(FinishTime::Of(Record(5, [](float) { return Vec2(0); }), *race)) << "nobody knows where it leads";
    ActivityUiData sprint, circuit, hunt;
    sprint.RacePath = {true, false, false, {{0, 0}, {0, 600}}, 600};
    circuit.RacePath = {true, true, false, {{100, 0}, {0, 100}, {-100, 0}, {0, -100}}, 628};
    hunt.Markers = {true, {{0, 300}, {200, 300}}};
    const PlaceAt straight = [](float time) { return Vec2(0, 30 * time); };
    const PlaceAt waiting = [](float time) { return Vec2(0, std::min(30 * time, 605.0f)); };
    const PlaceAt round = [](float time) {
        const float angle = time / 20 * 2 * std::numbers::pi_v<float>;
        return Vec2(std::cos(angle), std::sin(angle)) * 100.0f;
    };
    const PlaceAt corner = [](float time) { return time < 12 ? Vec2(0, 25 * time) : Vec2(25 * (time - 12), 300); };
    // Turns between two keyframes, and creeps to the last marker.
    const PlaceAt unseen = [](float time) {
        const float fast = 25 * (time - 13.5f), slow = 175 + 3 * (time - 20.5f);
        return Vec2(time < 13.5f ? 0 : std::min(fast, slow), 300 + std::min(fast, 0.0f));
    };
    const struct {
        const char* name;
        const ActivityUiData& course;
        PlaceAt placeAt;
        float finish;
    } drives[] = {{"sprint", sprint, straight, 20},
                  {"sprint, waits at the finish", sprint, waiting, 20},
                  {"circuit", circuit, round, 20},
                  {"hunt", hunt, corner, 20},
                  {"hunt, turns unseen", hunt, unseen, 26.3f}};
    for (const auto& [name, course, placeAt, finish] : drives) {
        race->SetCustomUiData(course);
        EXPECT_NEAR(Of(Record(finish, placeAt)), finish, 0.5f) << name;
        EXPECT_NEAR(Of(Record(finish * 2.7f, placeAt)), finish, 0.5f) << name;
        EXPECT_GT(Of(Record(finish - 5, placeAt)), 1e9f) << name;
    }
}

// Whatever games follow counts.
TEST_F(FinishTimes, AreNotHidden) {
    ActivityUiData sprint;
    sprint.RacePath = {true, false, false, {{0, 0}, {0, 600}}, 600};
    race->SetCustomUiData(sprint);
    const auto put = [](CarReplay& drive, int frame, Vec3 place) {
        const auto next = std::ranges::upper_bound(drive.Keyframes, FrameIndex(frame), {}, &CarReplayKeyframe::Frame);
        auto& keyframe = *drive.Keyframes.insert(next, {FrameIndex(frame), {}});
        keyframe.CarState.RigidbodyState.Position = place;
        return FrameIndex(frame);
    };
    const struct {
        const char* name;
        std::function<void(CarReplay&)> change;
        float finish;
    } drives[] = {
        {"is put behind the finish",
         [&](auto& drive) {
             drive.Teleportations.emplace_back(put(drive, 200, {0, 0, 601}), Vec3{0, 0, 601}, Vec3{0});
         },
         200 / 60.0f},
        {"jumps over it and back", [&](auto& drive) { put(drive, 200, {3, 0, 900}), put(drive, 201, {0, 0, 100}); },
         200 / 60.0f},
        {"is somewhere else than its keyframe says",
         [&](auto& drive) {
             drive.Teleportations.emplace_back(put(drive, 200, {0, 0, 100}), Vec3{0, 0, 601}, Vec3{0});
         },
         Never},
        {"is put somewhere without a keyframe",
         [](auto& drive) { drive.Teleportations.emplace_back(FrameIndex(200), Vec3{0, 0, 590}, Vec3{0}); }, Never},
        {"says nothing for six seconds", [](auto& drive) { drive.Keyframes.erase(drive.Keyframes.begin() + 2); },
         Never},
        {"begins later", [](auto& drive) { drive.Keyframes.erase(drive.Keyframes.begin()); }, Never},
        {"goes back in time", [](auto& drive) { std::swap(drive.Keyframes[2], drive.Keyframes[3]); }, Never},
    };
    for (const auto& [name, change, finish] : drives) {
        auto drive = Record(20, [](float time) { return Vec2(0, 30 * time); });
        change(drive);
        const float seen = Of(drive);
        EXPECT_TRUE(seen == finish || std::abs(seen - finish) < 0.2f) << name << ": " << seen;
    }
}

// Points are those of drifts that were completed, or still run at the finish, where the car keeps to the way.
TEST_F(FinishTimes, GoWithThePointsOfDrifts) {
    ActivityUiData sprint;
    sprint.RacePath = {true, false, false, {}, 600};
    for (int i = 0; i <= 120; ++i) sprint.RacePath.Positions.emplace_back(0, 5 * i);
    race->SetCustomUiData(sprint);
    const PlaceAt straight = [](float time) { return Vec2(0, 30 * time); };
    const PlaceAt back = [](float time) { return Vec2(0, time < 8 ? 30 * time : 480 - 30 * time); };
    const PlaceAt aside = [](float time) { return Vec2(time < 8 ? 0 : 60, 30 * time); };
    const struct {
        const char* name;
        PlaceAt placeAt;
        bool isCompleted;
        float atFinish, points;
    } drives[] = {{"two drifts", straight, true, 0, 700},
                  {"one ends at a wall", straight, false, 0, 300},
                  {"a third one runs", straight, true, 50, 750},
                  {"drives back", back, true, 50, 300},
                  {"leaves the way", aside, true, 50, 300}};
    const Ref drift = &GameDatabase::First<DriftTrickDefinition>();
    for (const auto& [name, placeAt, isCompleted, atFinish, points] : drives) {
        auto drive = Record(20, placeAt);
        const auto add = [&](int seconds, auto... values) {
            using Event = std::conditional_t<sizeof...(values) == 2, TrickOngoingStartedEvent, TrickOngoingEndedEvent>;
            drive.TrickSimulatorEvents.push_back(
                {FrameIndex(seconds * 60 + 1), {CarEventSourceId::DriftTrick, std::make_shared<Event>(values...)}});
        };
        add(4, 1, drift), add(5, true, 300.0f, 1.0f);
        add(14, 2, drift), add(16, isCompleted, 400.0f, 1.0f);
        if (atFinish > 0) drive.Keyframes.back().CarState.TrickStates = {{3, drift, TrickPhase::Ongoing, atFinish, 1}};
        EXPECT_NEAR(DriftPoints::Of(drive, *race), points, 0.1f) << name;
    }
}

}  // namespace
