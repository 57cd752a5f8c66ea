// Cars have no gears: their sound has, and it must not hear one that is not there.
#include <gtest/gtest.h>

#include "cars/drivers/Chassis.h"
#include "cars/sound/CarSoundSystem.h"
#include "cars/tests/TestDrive.h"
#include "engine/assets/Content.h"
#include "engine/assets/FolderSource.h"
#include "engine/frame/App.h"
#include "engine/services/Files.h"
#include "gamedata/authoring/GameDatabaseReader.h"
#include "gamedata/cars/CarDefinition.h"

namespace {

// The gears that the game gives its cars.
void ReadGears(CarSoundSystem& sound) {
    const auto car = ParseJson(Files::Read("content/cars/Car.template.json"), true);
    for (const auto& component : car.at("components").as_array()) {
        if (component.at("type").as_string() != "CarSoundSystem") continue;
        boost::json::object gears;
        for (const char* config : {"EngineSoundConfigNoUpgrades", "EngineSoundConfigFullUpgrades"})
            gears[config] = component.at(config);
        ContentInput().Read(sound, gears);
    }
}

}  // namespace

TEST(Gears, ChangeIntoAnotherEachTime) {
    const auto texts = MakeFolderSource("content");
    Assets::AddSource(texts);
    const Owned<GameDatabase> database(GameDatabaseReader::ReadFolder("content/definitions"));
    Assets::RemoveSource(texts.get());
    GameDatabase::SetCurrent(database.get());
    for (const auto& [model, hasUpgrades] : {std::pair{"nibbet", false}, {"obelant", true}}) {
        TestDrive drive;
        auto build = CarBuild::Stock(GameDatabase::Lookup<CarDefinition>(model));
        if (hasUpgrades) build.LoadAllUpgrades();
        drive.Car = &SpawnChassis(build, {{0, 0.19f, 0}, NoRotation});
        drive.Car->InputGeneratorManager().AddInputGenerator(drive.Held);
        auto& sound = SceneObject::Create("sound").AddComponent<CarSoundSystem>();
        ReadGears(sound);
        sound.SetCarBuild(build);
        int gear = 0, changes = 0, framesToNextRevs = 0;
        Percent revsBefore;
        const auto change = [&](int way) {
            EXPECT_GT((sound.Gear() - gear) * way, 0) << model << " at " << drive.Speed() << " km/h";
            if (way > 0) framesToNextRevs = 9, revsBefore = sound.Rpm();
            gear = sound.Gear(), ++changes;
        };
        sound.OnShiftUp.Add(&sound, [&] { change(1); });
        sound.OnShiftDown.Add(&sound, [&] { change(-1); });
        const auto run = [&](float seconds) {
            for (int i = 0; i < int(seconds * 60); ++i) {
                App::Pump();
                sound.UpdateSoundEngine(drive.Car->GetCarSimulatorState(), {});
                if (--framesToNextRevs == 0) EXPECT_LT(sound.Rpm(), revsBefore) << model;
            }
        };
        drive.Held->Throttle = 1;
        run(40);
        EXPECT_EQ(gear, 5) << model << " at " << drive.Speed() << " km/h";
        drive.Held->Throttle = 0;
        run(5);
        drive.Held->Brake = true;
        run(8);
        EXPECT_EQ(gear, 0);
        EXPECT_GE(changes, 8);
        // Slides end with more revs than the speed asks for.
        drive.Held->Brake = false, drive.Held->Throttle = 1;
        for (int slide = 0; slide < 12; ++slide) {
            run(2 + float(slide % 5));
            drive.Held->Steer = 1;
            run(0.2f);
            drive.Held->Handbrake = true;
            run(0.25f);
            drive.Held->Handbrake = false;
            run(1);
            drive.Held->Steer = 0;
        }
        // Whatever keys do between walls and ramps.
        constexpr float yard = 150;
        for (const float side : {-yard, yard}) {
            drive.AddBox({side, 2, 0}, {2, 4, 2 * yard}, 0, Layer::Wall);
            drive.AddBox({0, 2, side}, {2 * yard, 4, 2}, 0, Layer::Wall);
            drive.Add({{side / 3 - 15, 0, 10}, {side / 3 + 15, 0, 10}, {side / 3 - 15, 2, 24}, {side / 3 + 15, 2, 24}},
                      {0, 2, 1, 1, 2, 3});
        }
        drive.Car->ResetToLocation({0, 0.3f, 0}, NoRotation);
        std::minstd_rand dice(5);
        const auto below = [&](unsigned end) { return dice() / 7 % end; };
        for (int i = 0; i < 150; ++i) {
            drive.Held->Throttle = below(4) > 0;
            drive.Held->Steer = int(below(3)) - 1;
            drive.Held->Handbrake = below(5) == 0;
            drive.Held->Brake = below(7) == 0;
            drive.Held->Reverse = below(9) == 0;
            run(0.2f + 0.2f * float(below(9)));
            if (below(30) == 0) drive.Car->ResetToLocation({0, 0.3f, 0}, NoRotation);
        }
    }
}
