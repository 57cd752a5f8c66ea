// A player whose fingers slip, from the first start to the first race. SEED=7 in the environment chooses what they do
// wrong, once in each lesson; the log tells it. Then they go only by what the screen shows: where the marks on the
// minimap lead, and what the keys begin on. Half a minute at the wheel without a sign of where to go ends the evening.
#include <SDL.h>
#include <fmt/format.h>

#include <cstdlib>
#include <random>

#include "app/navigation/IWorldMap.h"
#include "cars/drivers/BeginnerDriver.h"
#include "driving/MinimapIconCollection.h"
#include "engine/assets/Assets.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "flows/QuickSettingsScreen.h"
#include "hud/ChallengeScreens.h"
#include "hud/RaceHudScreen.h"
#include "hud/TutorialHudScreen.h"
#include "map/Minimap.h"
#include "map/layout/MinimapIcon.h"
#include "shell/InstructionalPanelsScreen.h"
#include "tools/chapters/Chapter.h"
#include "ui/BlackoutScreen.h"
#include "world/CourseBook.h"
#include "world/cameras/DrivingCamera.h"

namespace {

constexpr int Second = 60;  // frames

// The streets as somebody sees them who looks around: from place to place, wherever two meet.
class Streets {
public:
    Streets() {
        const HeldAsset<CourseBook> book("world/brinehook/courses");
        // Places are set about every 10 metres, both ends of a road included. A road of 47 metres
        // gets a count of 4 and so five places, nearly 12 metres apart, which is still within the
        // 14 that Way bridges.
        constexpr float step = 10;
        for (const auto& road : book->Courses.Roads) {
            const auto line = road.ToSpline();
            const int count = int(line.Length() / step);
            for (int i = 0; i <= count; ++i) _places.push_back(line.Evaluate(float(i) / float(count)).position);
        }
    }

    // The remainder brings any number into range, so callers need not know how many places there
    // are.
    Vec3 Any(unsigned chance) const { return _places[chance % _places.size()]; }

    // The shortest way, and on through the place.
    Spline Way(Vec3 from, Vec3 to) const {
        // Two places no further apart than 14 count as joined, whichever roads they belong to;
        // that is how the way turns from one road into another at a crossing.
        constexpr float apart = 14, beyond = 30;
        const std::size_t start = Nearest(from), end = Nearest(to);
        std::vector<float> lengths(_places.size(), Far);
        std::vector<std::size_t> next(_places.size(), end);
        std::vector<bool> isDone(_places.size());
        lengths[end] = 0;
        // Dijkstra's search, run backwards from the end. So next[i] is the step from i towards the
        // goal, and the way can be read off from the start without reversing it. It stops as soon
        // as the start is the closest place left, because its length is final then.
        for (auto at = end; at != start; at = Closest(lengths, isDone)) {
            isDone[at] = true;
            for (std::size_t i = 0; i < _places.size(); ++i) {
                const float gap = glm::distance(_places[i], _places[at]);
                // With 20 already behind at and a gap of 12, a place known at 35 is improved to
                // 32, while one known at 31 is left alone. Places that are done cannot improve, as
                // no gap is negative.
                if (gap > apart || lengths[at] + gap >= lengths[i]) continue;
                lengths[i] = lengths[at] + gap;
                next[i] = at;
            }
        }
        std::vector points{from};
        for (auto at = start; at != end; at = next[at]) points.push_back(_places[at]);
        // Only removed when another place follows it; otherwise the way would lose its single
        // point between the car and the mark.
        if (points.size() > 2) points.erase(points.begin() + 1);  // it may lie behind
        points.push_back(to);
        // The way runs 30 metres past the mark, so that the car drives through it and does not
        // stop short. The mark has just been pushed, hence the point before it is at size minus 2.
        // The tiny offset keeps normalize from dividing by zero if both coincide.
        points.push_back(to + beyond * glm::normalize(to - points[points.size() - 2] + Vec3{0.01f, 0, 0}));
        return Spline::Through(points);
    }

private:
    // Stands for "not reached yet"; it must stay larger than the length of any real way.
    static constexpr float Far = 1e9f;

    std::size_t Nearest(Vec3 place) const {
        return std::size_t(
            std::ranges::min_element(_places, {}, [&](Vec3 each) { return glm::distance(each, place); }) -
            _places.begin());
    }
    // Picks the nearest place that is reached but not done. If every remaining one is still at
    // Far, the goal has no connection to the start, and throwing here is what ends the loop in
    // Way.
    std::size_t Closest(const std::vector<float>& lengths, const std::vector<bool>& isDone) const {
        std::size_t best = 0;
        float length = Far;
        for (std::size_t i = 0; i < lengths.size(); ++i)
            if (!isDone[i] && lengths[i] < length) length = lengths[best = i];
        if (length == Far) throw TestPlayer::GaveUp("No street leads to the mark");
        return best;
    }

    std::vector<Vec3> _places;
};

// Runs the game frame by frame and decides anew in each what the player does. Chance comes from
// the one seeded generator, so a seed repeats its choices as long as the game answers the same; an
// added or removed draw shifts all those after it.
class ClumsyPlayer {
public:
    ClumsyPlayer(TestPlayer& player, unsigned seed) : _player(player), _seed(seed), _random(seed) {}

    void ReachFirstRace() {
        constexpr int tooLong = 20 * 60 * Second;
        for (; !Scenes::FindFirst<RaceHudScreen>(); Live(1)) {
            if (_frames > tooLong) GiveUp("there is still no race");
            if (!IsAtWheel()) {
                _knowsMap |= _player.Find("Open the map to sign contracts and to travel.") != nullptr;
                // Away from the wheel the keys are let go, the driver is dropped and the slip is
                // cleared. Coming back to the wheel therefore plans a new way and a new slip.
                _player.Steer({});
                _driver.reset();
                _slipsAt = 0;
            } else if (_slipsAt == 0) {
                // Between 1 and 1441 frames ahead. The extra frame keeps the moment in the future,
                // so that the comparison for equality below can meet it. Once past, it stays as it
                // is, and no second slip follows until the wheel has been left.
                _slipsAt = _frames + 1 + Pick(25) * Second;
            } else if (_frames == _slipsAt) {
                SlipUp();
            } else if (const auto mark = Mark()) {
                // A mark on the minimap goes before the map: only a player without one, who has
                // read about the map, presses its key, and then every five seconds.
                Follow(*mark);
            } else if (_knowsMap && _frames % (5 * Second) == 0) {
                _player.PressKey(SDL_SCANCODE_M);
            }
            // Runs at the wheel too, since offers such as a race appear there and are taken by a
            // key. During a drift attempt no key is pressed.
            if (_frames % 40 == 0 && !Scenes::FindFirst<DriftZoneAttemptScreen>()) Answer();
        }
    }

private:
    int Pick(int count) { return int(_random() % unsigned(count)); }
    void Tell(const std::string& deed) const { fmt::print(stderr, "{} {}: {}\n", _seed, _frames / Second, deed); }
    [[noreturn]] void GiveUp(const std::string& why) const {
        throw TestPlayer::GaveUp(fmt::format("Seed {}, second {}: {}", _seed, _frames / Second, why));
    }

    // Frames of waiting and driving pass through here, which keeps _frames in step with the game.
    // _unled counts frames in a row at the wheel with neither mark nor knowledge of the map; a
    // single frame otherwise sets it back to 0, and the one after 1800 gives up.
    void Live(int frames) {
        for (int i = 0; i < frames; ++i, ++_frames) {
            _player.Live(1);
            _unled = IsAtWheel() && !Mark() && !_knowsMap ? _unled + 1 : 0;
            if (_unled > 30 * Second) GiveUp("nothing shows where to go");
        }
    }

    // True only when a car exists, nothing covers the street and the map is closed. Mark and
    // Follow take the first car without asking, so they may be called only after this has held.
    static bool IsAtWheel() {
        return Scenes::FindFirst<GameplayCamera>() && !BlackoutScreen::IsCovering() && !CarManager::All().empty() &&
               !Scenes::FindFirst<InstructionalPanelsScreen>() &&
               !(IWorldMap::Instance && IWorldMap::Instance->IsOpen());
    }

    // The nearest of those that the minimap shows beyond its edge, too.
    static std::optional<Vec3> Mark() {
        std::optional<Vec3> nearest;
        if (!Scenes::FindFirst<Minimap>()) return nearest;
        const Vec3 here = CarManager::All().front()->Rigidbody().Position();
        for (const auto& entry : MinimapIconCollection::Instance().IconEntries()) {
            // Icons that vanish at the minimap's edge cannot lead anyone, and those of challenges
            // are passed over, as the goal is a race.
            if (!entry->Template.Get().VisibleOffscreen || entry->Template.Key.contains("/Challenge")) continue;
            const Vec3 place = entry->LocationProvider->PositionInDistrict();
            if (!nearest || glm::distance(place, here) < glm::distance(*nearest, here)) nearest = place;
        }
        return nearest;
    }

    // By whatever the keys begin on, and now and then by the wrong key.
    void Answer() {
        // The quick settings are always left again. Elsewhere away from the wheel one press in
        // twelve is the wrong key, and the draw is made only there, so that at the wheel none is
        // used up.
        const bool goesBack = Scenes::FindFirst<QuickSettingsScreen>() || (!IsAtWheel() && Pick(12) == 0);
        _player.PressKey(goesBack ? SDL_SCANCODE_ESCAPE : SDL_SCANCODE_RETURN);
    }

    void Follow(Vec3 place) {
        const Ref car = CarManager::All().front();
        const auto& body = car->Rigidbody();
        constexpr int patience = 12 * Second;
        // A new way is planned for another car, another goal or after 12 seconds on the old one,
        // which frees a car that has got stuck or strayed. The goal is compared exactly, so a mark
        // that moves causes a new plan each time.
        if (!_driver || _car != car || _goal != place || _frames - _setOutAt > patience) {
            _driver = std::make_unique<BeginnerDriver>(*car, _streets.Way(body.Position(), place), _random());
            _car = car;
            _goal = place;
            _setOutAt = _frames;
        }
        const auto& simulator = *car->Owner().GetInChildren<CarSimulator>();
        auto input = _driver->GenerateFrameInput(simulator, {});
        // Slowly round, and up to where the screen offers a race.
        constexpr float slow = 25;  // km/h
        const Vec3 way = place - body.Position();
        const bool isLesson = Scenes::FindFirst<TutorialSkipScreen>(), isNear = glm::length(way) < 50;
        // A negative product means that the mark lies behind the car. At 40 km/h and 30 metres
        // before a mark outside the lessons, the car brakes until it is down to 25, while in a
        // lesson it drives on. The steering stays as the driver gave it.
        if ((glm::dot(body.Rotation() * Forward, way) < 0 || (!isLesson && isNear)) &&
            simulator.GetState().Body.Dynamic.Speed > slow) {
            input.Acceleration = {};
            input.Brake = SmoothInput::FromBool(true);
        }
        _knowsNitro |= _player.Find("Use the nitro before the last gate.") != nullptr;
        // Held for 10 frames of each 60, so it is pressed anew every second and not just once.
        input.TriggerNitro = _knowsNitro && _frames % 60 < 10;
        // Replaces the whole input, steering and nitro included, so it has to come after the lines
        // above. The handbrake below then stays off as well, since it needs a steering key.
        if (_player.Find("PLAY")) input = {.Brake = SmoothInput::FromBool(true)};
        if (Scenes::FindFirst<DriftZoneAttemptScreen>())
            input.Handbrake = _frames % 90 < 12 && (input.Left.Activated() || input.Right.Activated());
        _player.Steer(input);
    }

    // Stops early when the wheel is taken away, for instance by a help panel, because Follow needs
    // a car to steer.
    void FollowFor(int seconds, Vec3 place) {
        for (int i = 0; i < seconds * Second && IsAtWheel(); ++i) {
            Follow(place);
            Live(1);
        }
    }

    // Slips that take time run their own frames, so the main loop neither steers nor answers until
    // they are over.
    void SlipUp() {
        CarInput input{.Acceleration = SmoothInput::FromBool(true)};
        switch (Pick(6)) {
            case 0:
                Tell("takes their hands off");
                _player.Steer({});
                // Longer than the 30 seconds that _unled allows, so this slip also checks that a
                // mark stays in sight for someone who just sits there.
                return Live(40 * Second);
            case 1:
                Tell("drives into a wall");
                (Pick(2) ? input.Left : input.Right) = SmoothInput::FromBool(true);
                _player.Steer(input);
                // The keys stay down at the end; the next Follow, or leaving the wheel, replaces
                // them.
                return Live(4 * Second);
            case 2:
                Tell("takes another street");
                return FollowFor(25, _streets.Any(unsigned(Pick(10'000))));
            case 3: {
                Tell("turns round");
                const auto& body = CarManager::All().front()->Rigidbody();
                // The goal is worked out once, 150 metres behind the car as it stands now, so it
                // does not run away as the car turns.
                return FollowFor(15, body.Position() - body.Rotation() * Forward * 150.0f);
            }
            case 4:
                Tell("looks at the settings");
                _player.PressKey(SDL_SCANCODE_ESCAPE);
                Live(2 * Second);
                return _player.PressKey(SDL_SCANCODE_ESCAPE);
            case 5:
                // Without the button the slip is simply spent: nothing is logged and the drive
                // goes on.
                if (!Scenes::FindFirst<TutorialSkipScreen>()) return;
                Tell("skips the lessons");
                _player.Tap("Skip lessons");
                _player.Read("Skip every lesson? Help stays one tap away.");
                // The question repeats the label of the button that opened it, so it has to be
                // read before this tap. Half of the draws cancel, and the lessons then go on.
                return _player.Tap(Pick(2) ? "Cancel" : "Skip lessons");
        }
    }

    TestPlayer& _player;
    const unsigned _seed;
    std::mt19937 _random;
    const Streets _streets;
    // A _slipsAt of 0 means that none is planned, which is why the moment chosen is always at
    // least 1.
    int _frames = 0, _unled = 0, _slipsAt = 0, _setOutAt = 0;
    std::unique_ptr<BeginnerDriver> _driver;
    Ref<CarManager> _car;
    Vec3 _goal{0};
    bool _knowsMap = false, _knowsNitro = false;  // once the screen has told
};

const Chapter Clumsy("clumsy", [](TestPlayer& player, const std::string&) {
    const char* seed = std::getenv("SEED");
    // Without SEED the seed is 1. Text that does not begin with a number is read as 0, which is a
    // seed like any other.
    const unsigned chosen = seed ? unsigned(std::strtoul(seed, nullptr, 10)) : 1;
    player.CountOnlyFrames();
    // The name carries the seed, so SEED=7 plays as Clu_7.
    player.SignInAsGuest(fmt::format("Clu_{}", chosen));
    ClumsyPlayer(player, chosen).ReachFirstRace();
});

}  // namespace
