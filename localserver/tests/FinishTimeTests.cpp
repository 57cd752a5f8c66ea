// Whether ghosts take as long as they say.
#include "localserver/races/FinishTime.h"

#include <cmath>
#include <numbers>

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
    const struct {
        const char* name;
        const ActivityUiData& course;
        PlaceAt placeAt;
        float finish;
    } drives[] = {{"sprint", sprint, straight, 20},
                  {"sprint, waits at the finish", sprint, waiting, 20},
                  {"circuit", circuit, round, 20},
                  {"hunt", hunt, corner, 20}};
    for (const auto& [name, course, placeAt, finish] : drives) {
        race->SetCustomUiData(course);
        EXPECT_NEAR(Of(Record(finish, placeAt)), finish, 0.5f) << name;
        EXPECT_NEAR(Of(Record(finish * 2.7f, placeAt)), finish, 0.5f) << name;
        EXPECT_GT(Of(Record(finish - 5, placeAt)), 1e9f) << name;
    }

    // One that hides where it was could have been anywhere.
    race->SetCustomUiData(sprint);
    auto hidden = Record(20, straight), leaping = hidden;
    hidden.Keyframes.erase(hidden.Keyframes.begin() + 2);
    leaping.Teleportations.emplace_back(FrameIndex(200), Vec3{0, 0, 590}, Vec3{0});
    EXPECT_GT(Of(hidden), 1e9f);
    EXPECT_GT(Of(leaping), 1e9f);
}

}  // namespace
