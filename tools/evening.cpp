// An evening with the game, played by nobody: tools/evening runs it.
//
//   evening FOLDER first|again        FOLDER keeps the player's files and gets the pictures
//
// Each chapter begins where the one before ended. What does not come ends the evening, with a picture of the last
// frame.
#include <SDL2/SDL_scancode.h>
#include <fmt/format.h>

#include "SetUp.h"
#include "cars/tests/TestDrivers.h"
#include "engine/assets/HeldAsset.h"
#include "engine/frame/App.h"
#include "engine/render/RenderPipeline.h"
#include "engine/scene/Scene.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "flows/QuickSettingsScreen.h"
#include "gamedata/packs/ContentVariables.h"
#include "start/Game.h"
#include "start/tests/TestPlayer.h"
#include "ui/BlackoutScreen.h"
#include "world/CourseBook.h"

namespace {

// The road ahead of a car, to its end.
Spline RoadAhead(const CarManager& car, const CourseBook& book) {
    const Vec3 place = car.Rigidbody().Position(), ahead = car.Rigidbody().Rotation() * Forward;
    std::vector<SplineKnot> best;
    float nearest = 1000;
    for (const auto& road : book.Courses.Roads) {
        auto back = std::vector(road.Path.rbegin(), road.Path.rend());
        for (auto& knot : back) std::swap(knot.TangentIn, knot.TangentOut);
        for (const auto& knots : {road.Path, back}) {
            const auto isBehind = [&](const SplineKnot& knot) { return glm::dot(knot.Position - place, ahead) < 5; };
            const auto next = std::ranges::find_if_not(knots, isBehind);
            if (knots.end() - next < 2 || glm::distance(next->Position, place) >= nearest) continue;
            nearest = glm::distance(next->Position, place);
            best.assign(next, knots.end());
        }
    }
    if (best.empty()) throw TestPlayer::GaveUp("There is no road ahead");
    return Spline(best, false);
}

void WaitForStreet(TestPlayer& player) {
    player.WaitFor("car", [] { return !CarManager::All().empty() && !BlackoutScreen::Instance()->Showing(); });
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
        player.Steer(driver.GenerateFrameInput(simulator, {}));
        return driver.Along() > metres;
    });
    player.Steer({});
}

std::string WhoDrivesWhat() {
    const auto& car = *CarManager::All().front();
    return car.CarDriver()->Username + " drives a " + car.CarBuild()->CarDefinition->GetId();
}

void First(TestPlayer& player, const std::string& folder) {
    player.Live(30);
    player.TakePicture(folder + "/start.png");
    player.SignInAsGuest("Mio_7");
    Drive(player, 200);
    player.TakePicture(folder + "/drive.png");
    Files::Save(folder + "/remembered", WhoDrivesWhat());
}

// Another day, another start of the program: everything is as the player left it.
void Again(TestPlayer& player, const std::string& folder) {
    WaitForStreet(player);
    player.Live(60);
    const auto hasSettings = [] { return Scenes::FindFirst<QuickSettingsScreen>() != nullptr; };
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.WaitFor("quick settings", hasSettings);
    player.Live(60);
    player.TakePicture(folder + "/settings.png");
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.WaitFor("end of the quick settings", [&] { return !hasSettings(); });
    Drive(player, 50);
    const auto remembered = Files::Read(folder + "/remembered");
    if (WhoDrivesWhat() != remembered)
        throw TestPlayer::GaveUp("Yesterday " + remembered + ", today " + WhoDrivesWhat());
}

const std::map<std::string, void (*)(TestPlayer&, const std::string& folder)> Chapters{{"first", &First},
                                                                                       {"again", &Again}};

int Run(const std::string& folder, const std::string& chapter) {
    Folders::Set(folder + "/data", folder + "/cache", Folders::Shipped());
    App::Start(&SetUpGame);
    Window window("Evening", {1280, 720}, true);
    RenderPipeline::SetResting(true);
    TestPlayer player(window);
    const Game game({});
    try {
        Chapters.at(chapter)(player, folder);
        fmt::print("{}: {}\n", chapter, WhoDrivesWhat());
        return 0;
    } catch (const TestPlayer::GaveUp& reason) {
        fmt::print(stderr, "The evening ended early. {}: see {}\n", reason.what(),
                   player.TakePicture(folder + "/last.png"));
        return 1;
    }
}

}  // namespace

int main(int count, char** words) {
    if (count < 4) return 2;
    ContentVariables::BundledPackFiles = words[1];
    try {
        return Run(words[2], words[3]);
    } catch (const std::exception& error) {
        fmt::print(stderr, "There is no evening. {}\n", error.what());
        return 1;
    }
}
