// A drive along a course, and how long its frames take the program.
#pragma once
#include <epoxy/gl.h>

#include "app/Beginning.h"
#include "app/testers/TestDriveKit.h"
#include "bench/Measure.h"
#include "bench/WorkClock.h"
#include "cars/drivers/WayDrivers.h"
#include "cars/spawning/CarFactory.h"
#include "engine/frame/App.h"
#include "engine/render/Camera.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/CarDefinition.h"
#include "world/CourseBook.h"

// Two laps frame the work: the first throws away what passed since the last call, the second gives
// the seconds of the work alone. glFinish waits until the graphics commands are carried out, so
// drawing that was only queued counts too. The clock is made at the first call, which therefore
// has to come after the window.
inline double Seconds(const std::function<void()>& work) {
    static WorkClock clock;
    clock.Lap();
    work();
    glFinish();
    return clock.Lap();
}

// Takes a copy, as nth_element reorders it. Of an even number it gives the upper of the middle
// two: index 2 of four. There must be at least one time.
inline double Median(std::vector<double> times) {
    std::ranges::nth_element(times, times.begin() + std::ptrdiff_t(times.size() / 2));
    return times[times.size() / 2];
}

inline void PumpUntil(const std::function<bool()>& isDone) {
    for (int i = 0; !isDone(); ++i) {
        if (i > 20000) throw std::runtime_error("What the benchmark waits for does not come");
        App::Pump();
    }
}

// A drive along a course: the player's car, and others ahead of it.
class Drive {
public:
    Drive(const std::string& place, const std::string& course, int others) {
        TestDriveKit::Features::All().ShowDrivingDisplay = {};
        BeginGame({.place = place, .course = course, .car = "nibbet"}).Forget();
        PumpUntil([] { return !CarManager::All().empty() && Camera::Main(); });
        // Spawning needs the way for places and the drivers need it to follow, so it is there
        // before both.
        _way = Assets::LoadNow<CourseBook>("world/" + place + "/courses").Find(course)->ToSpline();
        const char* cars[]{"yorune", "rasuno", "drovarr", "obelant", "skerrel"};
        for (int i = 0; i < others; ++i) {
            // Evaluate wants a share of the whole way, so a distance is divided by the length.
            const auto on = [&](float along) { return _way.Evaluate(along / _way.Length()).position; };
            // Each car looks at a point one further along: the third, with i = 2, stands at 23 and
            // faces 24.
            const Vec3 at = on(9 + 7 * float(i)), ahead = on(10 + 7 * float(i));
            const Ref<CarDefinition> car = GameDatabase::Lookup<CarDefinition>(cars[i % 5]);
            CarFactory::Spawn(CarBuild::Stock(car), true, at + Up * 0.4f, LookRotation(ahead - at)).Forget();
        }
        // Nobody waits for the spawning itself, so the count tells: with one other car there have
        // to be two, the player's included.
        PumpUntil([&] { return int(CarManager::All().size()) > others; });
        for (auto* car : CarManager::All())
            car->InputGeneratorManager().AddInputGenerator(std::make_shared<RacingDriver>(*car, _way));
        App::Pump(90);
    }
    ~Drive() {
        App::Reset();
        GameDatabase::UnloadDatabaseFromContentPacks();
    }

private:
    Spline _way;
};
