/*
 * Moves that the chapters share: reaching the street, travelling by the map, driving a stretch and
 * telling who sits in which car. Travel without a way out and Drive both begin with WaitForStreet,
 * so they can be called from the garage too. Drive looks for a road in front of the car and lets a
 * RacingDriver steer along it. Where something is not found, a thrown GaveUp ends the chapter.
 */
#include <fmt/format.h>

#include "app/navigation/IWorldMap.h"
#include "cars/drivers/WayDrivers.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Scenes.h"
#include "gamedata/carbuild/CarBuild.h"
#include "gamedata/cars/CarDefinition.h"
#include "garage/home/GarageHomeScreen.h"
#include "tools/chapters/Chapter.h"
#include "ui/BlackoutScreen.h"
#include "ui/QvrButton.h"
#include "world/CourseBook.h"
#include "world/cameras/DrivingCamera.h"

// The road ahead of a car, to its end.
static Spline RoadAhead(const CarManager& car, const CourseBook& book) {
    const Vec3 place = car.Rigidbody().Position(), ahead = car.Rigidbody().Rotation() * Forward;
    std::vector<SplineKnot> best;
    // Also the limit of the search: a road whose next knot is 1000 or more away does not count.
    float nearest = 1000;
    for (const auto& road : book.Courses.Roads) {
        auto back = std::vector(road.Path.rbegin(), road.Path.rend());
        // Driven the other way, a road enters each knot where it used to leave it. Without the
        // swap the reversed curve would bend wrongly.
        for (auto& knot : back) std::swap(knot.TangentIn, knot.TangentOut);
        for (const auto& knots : {road.Path, back}) {
            // Measured along the car's nose: a knot 3 ahead and 40 to the side gives 3 and still
            // counts as behind.
            const auto isBehind = [&](const SplineKnot& knot) { return glm::dot(knot.Position - place, ahead) < 5; };
            const auto next = std::ranges::find_if_not(knots, isBehind);
            // A curve needs two knots. This test stands first because it also catches the end of
            // the list, which must not be dereferenced.
            if (knots.end() - next < 2 || glm::distance(next->Position, place) >= nearest) continue;
            nearest = glm::distance(next->Position, place);
            best.assign(next, knots.end());
        }
    }
    if (best.empty()) throw TestPlayer::GaveUp("There is no road ahead");
    return Spline(best, false);
}

void WaitForStreet(TestPlayer& player) {
    const auto isInGarage = [] { return Scenes::FindFirst<GarageHomeScreen>() != nullptr; };
    const auto isOnStreet = [] {
        // The camera can exist while the black cover still hides the street, so both are asked.
        return Scenes::FindFirst<GameplayCamera>() && !BlackoutScreen::Instance()->Showing();
    };
    player.WaitFor("place", [&] { return isInGarage() || isOnStreet(); });
    if (isInGarage()) player.LeaveGarage();
    player.WaitFor("street", isOnStreet);
    player.CloseHelp();  // which greets whoever has skipped the lessons
}

// Only hands in the request and does not wait for the arrival; callers wait for something they
// expect there.
void Travel(TestPlayer& player, const char* wayOut, const QvrNavigationRequestRef& there) {
    if (wayOut) {
        player.Tap(wayOut);
        player.WaitFor("map", [] { return IWorldMap::Instance && IWorldMap::Instance->IsOpen(); });
        player.Live(60);
    } else {
        WaitForStreet(player);
    }
    IWorldMap::Instance->OnNavRequestGenerated(there);
}

// The project's own driver at the wheel, which is the keyboard.
void Drive(TestPlayer& player, float metres) {
    WaitForStreet(player);
    auto& car = *CarManager::All().front();
    const HeldAsset<CourseBook> book("world/brinehook/courses");
    const Spline way = RoadAhead(car, *book.Get());
    RacingDriver driver(car, way);
    const auto& simulator = *car.Owner().GetInChildren<CarSimulator>();
    player.WaitFor(fmt::format("way of {} m", metres), [&] {
        // The condition does the driving: each time it is asked, it steers once more and then
        // looks at the distance covered.
        player.Steer(driver.GenerateFrameInput(simulator, {}));
        return driver.Along() > metres;
    });
    // An empty input lets go of the controls, or the last one would stay held.
    player.Steer({});
}

std::string WhoDrivesWhat() {
    if (CarManager::All().empty()) return "nobody drives";
    const auto& car = *CarManager::All().front();
    // Compared as a whole with a line saved by an earlier start, so both starts must word it
    // alike.
    return car.CarDriver()->Username + " drives a " + car.CarBuild()->CarDefinition->GetId();
}

// Goes by the name of the object, not by its text. It throws rather than return nothing, so
// callers may use the result at once.
QvrButtonBase& ButtonNamed(const char* name) {
    for (auto* button : Scenes::FindAll<QvrButtonBase>())
        if (button->Owner().Name() == name) return *button;
    throw TestPlayer::GaveUp(fmt::format("There is no button {}", name));
}
