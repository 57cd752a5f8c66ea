/*
 * Measures what the physics of cars costs as their number grows, and how much of it goes beyond
 * casting their rays. Traffic builds the ground and walls of a district from its plan, gathers
 * places along the roads and keeps as many cars there as it is told to. The main function sets a
 * number of cars, pumps frames and compares the times. The asset source and the database have to
 * be in place before cars are added, since each car is made from a template and a definition.
 */
#include <deque>

#include "SetUp.h"
#include "bench/Measure.h"
#include "cars/CarManager.h"
#include "cooker/city/DistrictCollision.h"
#include "engine/assets/FolderSource.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/frame/App.h"
#include "engine/physics/CollisionMesh.h"
#include "engine/services/Files.h"
#include "gamedata/authoring/GameDatabaseReader.h"
#include "gamedata/carbuild/CarBuild.h"
#include "gamedata/cars/CarDefinition.h"

namespace {

// Goes round in wide circles.
class Circling final : public ICarInputGenerator {
public:
    int Priority() const override { return 0; }
    // The input is the same in every frame, so no car needs a route and the work does not hang on
    // one.
    CarInput GenerateFrameInput(const CarSimulator&, const CarInput&) override {
        CarInput input;
        input.Acceleration = input.Right = SmoothInput::FromBool(true);
        return input;
    }
};

// Cars on the roads of Brinehook, with all that a car simulates and nothing that is seen.
class Traffic {
public:
    Traffic() {
        const auto plan = cook::LoadDistrictPlan("content/world/brinehook.district.json");
        const auto collision = cook::MakeDistrictCollision(plan);
        Place(collision.drivable, Layer::Drivable);
        Place(collision.wall, Layer::Wall);
        Place(collision.things, Layer::Wall);
        const cook::RoadMap roads(plan);
        for (const auto& road : roads.Roads())
            for (float along = 30; along + 30 < road.length; along += 60) {
                // Places keep 30 from both ends of a road and lie 60 apart: a road of 150 gets
                // them at 30 and 90, one of 60 gets none.
                const auto at = road.At(along);
                // The plan is flat, so its y becomes z here and the height comes separately, with
                // a little air below the car.
                _places.push_back({{at.position.x, at.height + 0.25f, at.position.y},
                                   LookRotation({at.direction.x, 0, at.direction.y})});
            }
    }

    void SetCars(int count) {
        while (int(_cars.size()) > count) {
            Destroy(&_cars.back()->Owner());
            _cars.pop_back();
        }
        while (int(_cars.size()) < count) AddCar();
        // New cars drop onto the road and settle before anyone takes the time.
        App::Pump(60);
    }

    // The rays that the cars cast in each step, from where they are now.
    std::deque<CarPhysicsJobRunner> Rays() {
        // A deque keeps its elements where they are as it grows, so a runner that has been set up
        // and scheduled is not moved by the next one.
        std::deque<CarPhysicsJobRunner> rays;
        for (auto& car : _cars) {
            auto& runner = rays.emplace_back(false);
            runner.Setup();
            car->AddPhysicsJobs(runner);
            runner.Schedule();
        }
        return rays;
    }

private:
    void Place(const cook::CollisionPart& part, Layer layer) {
        // The collider gets a bare pointer, so the mesh is kept here for as long as the traffic
        // lasts.
        _meshes.push_back(MakeOwned<CollisionMesh>(part.vertices, part.indices));
        auto& object = SceneObject::Create("ground");
        object.SetLayer(layer);
        object.SetActive(false);
        object.AddComponent<MeshCollider>().Mesh = _meshes.back().get();
        object.SetActive(true);
    }
    void AddCar() {
        const auto& chassis = Assets::LoadNow<Template>("driving/Chassis");
        auto& stage = SceneObject::Create("stage");
        // Below an inactive parent the car stays asleep until its parts have their build and it
        // has its place. It leaves the stage before the stage is destroyed, or it would go with
        // it.
        stage.SetActive(false);
        auto& car = Instantiate(chassis.Root(), &stage);
        const auto build = CarBuild::Stock(GameDatabase::Lookup<CarDefinition>("rasuno"));
        for (auto* receiver : car.GetAllInChildren<ICarBuildReceiver>(true)) receiver->SetCarBuild(build);
        // Steps of seven spread the cars: of 20 places they take 0, 7, 14, 1, 8. Places repeat
        // early only if their number is a multiple of seven. The count runs on when cars are
        // removed, so the next group stands elsewhere.
        car.SetPose(_places[_next++ * 7 % _places.size()]);
        car.SetParent(nullptr);
        Destroy(&stage);
        _cars.emplace_back(car.GetComponent<CarManager>());
        _cars.back()->InputGeneratorManager().AddInputGenerator(std::make_shared<Circling>());
    }

    std::vector<Owned<CollisionMesh>> _meshes;
    std::vector<Pose> _places;
    std::size_t _next = 0;  // of the places
    std::vector<Ref<CarManager>> _cars;
};

}  // namespace

int main() {
    Log::SetConsole(false);
    App::Start(&SetUpCars);
    Assets::AddSource(MakeFolderSource("content"));
    // Declared before the traffic and so destroyed after it; the current database is only a
    // pointer to this one.
    const Owned<GameDatabase> database(GameDatabaseReader::ReadFolder("content/definitions"));
    GameDatabase::SetCurrent(database.get());
    Traffic traffic;
    Measures measures;
    const auto drive = [] { App::Pump(20); };
    App::Pump(60);
    const double empty = Measures::BestTimeOf(drive);  // a frame has a price of its own, whoever drives in it
    double inGroups = 0;                               // eight at a time
    for (int group = 0; group < 8; ++group) {
        traffic.SetCars(8);
        inGroups += Measures::BestTimeOf(drive) - empty;
        traffic.SetCars(0);
    }
    traffic.SetCars(64);
    // Without the price of the empty frame on either side, 1 means that cars cost the same in a
    // crowd. If the eight groups add 1 ms each and 64 cars add 8.8 ms, the ratio is 1.1.
    measures.Report("physics of 64 cars together against eight at a time", 1.2,
                    (Measures::BestTimeOf(drive) - empty) / inGroups);
    traffic.SetCars(32);
    auto rays = traffic.Rays();
    measures.Compare("physics of 32 cars against their rays alone", 3, drive, [&] {
        // As many rounds as the drive has frames.
        for (int i = 0; i < 20; ++i)
            for (auto& runner : rays) runner.Complete();
    });
    return measures.Result();
}
