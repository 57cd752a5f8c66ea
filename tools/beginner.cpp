// Drives random ways through every district as beginners do, who never brake or reverse: nothing may hold them. It
// fails where a car stands for longer than a moment, or where that happens too often.
//
//   beginner WAYS
#include <fmt/format.h>

#include <filesystem>

#include "SetUp.h"
#include "cars/drivers/BeginnerDriver.h"
#include "cars/drivers/Chassis.h"
#include "cooker/city/DistrictCollision.h"
#include "cooker/city/Route.h"
#include "cooker/city/paint/Canvas.h"
#include "engine/assets/Assets.h"
#include "engine/assets/FolderSource.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "gamedata/authoring/GameDatabaseReader.h"
#include "gamedata/cars/CarDefinition.h"
#include "model/PerformanceRankUtility.h"

using namespace cook;

namespace {

constexpr float Slow = 15, StartSpeed = 50;    // km/h
// Shorter stops aren't recorded at all. One that reaches the longer time is ended by carrying the
// car onwards.
constexpr float Moment = 1.5f, Patience = 10;  // seconds in which a car is slow: until it counts, until it gets help
constexpr float LongestAllowed = 3;            // seconds
constexpr float MostWaysHeld = 0.1f;           // the share on which it may happen at all
constexpr float WayLength = 800;               // metres
// The number of a way, modulo the length of this list, picks the car and its performance rank. An
// entry that stands here twice is driven twice as often.
constexpr std::pair<const char*, int> Starters[] = {{"nibbet", 150}, {"nibbet", 300},  {"nibbet", 150},
                                                    {"rasuno", 300}, {"drovarr", 450}, {"obelant", 600}};

// One spell of being slow, and where the car was when it ended.
struct Stretch {
    float seconds;
    Vec3 place;
};

// A district that can be driven in: its plan as a graph of road points, its collision ground and
// the running app with the game's definitions. The app and the current database are global, so one
// city has to end before the next begins. Paths are relative, so the tool must run from the folder
// that holds content.
class City {
public:
    explicit City(const std::string& name)
        : _plan(LoadDistrictPlan("content/world/" + name + ".district.json")),
          _content(MakeFolderSource("content")),
          _definitions(GameDatabaseReader::UnpackForRules(
              GameDatabaseReader::Pack(GameDatabaseReader::DocumentsIn("content/definitions")))) {
        App::Start(&SetUpCars);
        Assets::AddSource(_content);
        // Drive looks its cars up in the current database, so this has to be set before the first
        // way.
        GameDatabase::SetCurrent(_definitions.get());
        _ground = PlaceForDriving(MakeDistrictCollision(_plan));
        // Each piece of road is entered in both directions. A closed road of 4 points also joins
        // the last to the first, as (3 + 1) % 4 is 0; an open one stops at the third.
        for (const auto& road : _plan.Roads)
            for (std::size_t i = 0; i + (road.IsClosed ? 0 : 1) < road.Points.size(); ++i) {
                const auto &from = road.Points[i], &to = road.Points[(i + 1) % road.Points.size()];
                _next[from].push_back(to), _next[to].push_back(from);
            }
    }
    ~City() {
        App::Stop();
        Assets::RemoveSource(_content.get());
    }

    // Turns off by chance, never back.
    Spline WayOf(Dice& dice) const {
        auto at = std::next(_next.begin(), dice.Below(int(_next.size())))->first;
        std::string route = at, before;
        float length = 0;
        while (length < WayLength) {
            // A copy, because the way back is struck from it and the graph must stay whole for
            // later ways.
            std::vector<std::string> ways = _next.at(at);
            std::erase(ways, before);
            // At a dead end the way simply stops, however short it is.
            if (ways.empty()) break;
            before = std::exchange(at, ways[std::size_t(dice.Below(int(ways.size())))]);
            route += ">" + at;
            length += glm::distance(_plan.Points.at(before), _plan.Points.at(at));
        }
        const Spline way = FollowRoute(_roads, route);
        // The last road usually goes beyond the wanted length, so an open way is cut to 800 m. A
        // closed one stays whole, since a part of it would no longer be closed.
        return way.IsClosed() ? way : way.Part(0, std::min(WayLength / way.Length(), 1.0f));
    }

    // Drives one way from start to end and returns the spells in which the car was held, adding
    // the simulated time to seconds. The number seeds the dice for both the route and the driver,
    // so a way that failed can be driven again just as it was.
    std::vector<Stretch> Drive(int number, float& seconds) const {
        Dice dice(std::uint32_t(number) + 1);
        const Spline way = WayOf(dice);
        const auto [model, rank] = Starters[std::size_t(number) % std::size(Starters)];
        auto& car = SpawnChassis(CarBuild::Stock(GameDatabase::Lookup<CarDefinition>(model)), PlaceAt(way, 0));
        car.Owner().GetInChildren<BodySimulator>()->SetProgressThroughPrRange(
            PerformanceRankUtility::GetProgressThroughPrRange(rank));
        const auto driver = std::make_shared<BeginnerDriver>(car, way, dice.Next());
        car.InputGeneratorManager().AddInputGenerator(driver);
        // Sets the car on its way at 50 km/h, at the start as well as after it got stuck. The spin
        // is cleared, or it would go on turning from the crash before.
        const auto carryTo = [&](float along) {
            car.Rigidbody().SetPose(PlaceAt(way, along));
            car.Rigidbody().SetAngularVelocity(Vec3{0});
            // Has to follow SetPose, as the direction of travel is taken from the new rotation.
            car.Rigidbody().SetVelocity(car.Rigidbody().Rotation() * Forward * (StartSpeed / 3.6f));
        };
        carryTo(0);
        std::vector<Stretch> stretches;
        float slow = 0;
        // Closes a slow spell. One of 1.2 s is forgotten, one of 2 s is recorded, and either way
        // counting begins anew.
        const auto end = [&] {
            if (slow > Moment) stretches.push_back({slow, car.Rigidbody().Position()});
            slow = 0;
        };
        constexpr float step = 1 / 60.0f;
        float total = 0;
        // The limit of 120 s ends a way on which the car never arrives, for instance because it
        // keeps being carried onwards.
        for (; !driver->HasArrived() && driver->Along() < WayLength && total < 120; total += step) {
            App::Pump();
            if (std::abs(car.GetCarSimulatorState().Body.Dynamic.Speed) < Slow)
                slow += step;
            else
                end();
            if (slow < Patience) continue;
            end();
            // 25 m further on, so that the car doesn't meet the same obstacle at once. Only after
            // end(), which still records the place where it stood.
            carryTo(driver->Along() + 25);
        }
        // A car that is slow when the way ends would otherwise go unrecorded.
        end();
        seconds += total;
        Destroy(&car.Owner());
        // Lets the destroyed car leave the world before the next one is put there.
        App::Pump();
        return stretches;
    }

private:
    static Pose PlaceAt(const Spline& way, float along) {
        // Stays just short of the end, so that being carried 25 m onwards can't lead off the way.
        const auto [position, tangent, up] = way.Evaluate(std::clamp(along / way.Length(), 0.0f, 0.99f));
        const Vec3 ahead = glm::normalize(Vec3{tangent.x, 0, tangent.z});
        // Three metres to the side of the middle line: for a car heading along +z that is towards
        // +x. The little height keeps the wheels from starting inside the ground.
        return {position + Vec3{ahead.z, 0, -ahead.x} * 3.0f + Up * 0.3f, LookRotation(ahead)};
    }

    DistrictPlan _plan;
    // Built from the plan, so it must stay declared after it.
    RoadMap _roads{_plan};
    std::map<std::string, std::vector<std::string>> _next;
    std::shared_ptr<AssetSource> _content;
    Owned<GameDatabase> _definitions;
    std::vector<Owned<CollisionMesh>> _ground;
};

struct Result {
    int ways = 0, heldWays = 0;
    float longest = 0;
};

std::vector<std::string> Districts() {
    std::vector<std::string> names;
    // Of "brinehook.district.json" the first stem is "brinehook.district", whose extension marks a
    // district and whose own stem is the name. Other files in the folder are passed over.
    for (const auto& file : std::filesystem::directory_iterator("content/world"))
        if (const auto name = file.path().stem(); name.extension() == ".district") names.push_back(name.stem());
    // The order of a directory isn't defined; sorting keeps the output the same from run to run.
    std::ranges::sort(names);
    return names;
}

void TryDistrict(const std::string& name, int ways, Result& result) {
    const City city(name);
    float seconds = 0, held = 0;
    int count = 0;
    for (int way = 0; way < ways; ++way) {
        const auto stretches = city.Drive(way, seconds);
        // Adds one for a way that was held, however many times that happened on it. The count
        // below takes each time.
        result.heldWays += !stretches.empty();
        for (const auto& [time, place] : stretches) {
            fmt::print("{} {:3}: {:4.1f} s at {:.0f}, {:.0f}\n", name, way, time, place.x, place.z);
            held += time, result.longest = std::max(result.longest, time), ++count;
        }
    }
    result.ways += ways;
    fmt::print("{}: {} ways in {:.0f} s, held {} times for {:.0f} s\n", name, ways, seconds, count, held);
}

}  // namespace

// Returns 2 for a wrong number of arguments, 1 when cars were held too long or too often, and 0
// otherwise.
int main(int count, char** words) {
    if (count != 2) return 2;
    Log::SetConsole(false);
    Result result;
    for (const auto& district : Districts()) TryDistrict(district, std::atoi(words[1]), result);
    // Both limits must hold. With 50 ways, up to 5 may be held, and none of them for more than 3 s
    // at a time.
    const bool isFree = result.longest <= LongestAllowed && float(result.heldWays) <= float(result.ways) * MostWaysHeld;
    fmt::print("held on {} of {} ways, for {:.1f} s at most{}\n", result.heldWays, result.ways, result.longest,
               isFree ? "" : "   TOO LONG OR TOO OFTEN");
    return isFree ? 0 : 1;
}
