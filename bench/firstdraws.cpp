// What the graphics driver has yet to compile when it is first drawn in the middle of a drive, where the picture would
// stand still for that: nothing. The driver keeps what it compiles in a folder, which is empty in the beginning.
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "SetUp.h"
#include "app/QualityEffects.h"
#include "bench/Drive.h"
#include "cars/visuals/NeonManager.h"
#include "cars/visuals/VisibilityManager.h"
#include "engine/assets/Pack.h"
#include "engine/graphics/ShaderPrograms.h"
#include "engine/window/Window.h"
#include "gamedata/activities/HouseLivery.h"
#include "start/FirstDraws.h"

namespace {

namespace fs = std::filesystem;

// Drive has given the car a driver of its own as well; the priority is what sets these hands apart
// from it.
struct Hands final : ICarInputGenerator {
    explicit Hands(CarInput holds) : input(holds) {}
    int Priority() const override { return 2; }
    CarInput GenerateFrameInput(const CarSimulator&, const CarInput&) override { return input; }
    const CarInput input;
};

// Watches the size of the folder: what the driver compiles shows as growth. If it holds 5000 bytes
// at the first question and 7048 at the second, the answers are 5000 and 2048. The sizes have no
// sign, so nothing may be deleted from the folder in between.
class Compiled {
public:
    explicit Compiled(fs::path folder) : _folder(std::move(folder)) {}
    // Bytes since the last question.
    std::uintmax_t More() {
        std::this_thread::sleep_for(std::chrono::milliseconds(300));  // a thread of the driver writes them
        std::uintmax_t bytes = 0;
        for (const auto& file : fs::recursive_directory_iterator(_folder))
            if (file.is_regular_file()) bytes += file.file_size();
        return bytes - std::exchange(_bytes, bytes);
    }

private:
    const fs::path _folder;
    std::uintmax_t _bytes = 0;
};

void Hold(CarManager& car, CarInput input, int frames) {
    // The generator stays for as long as this variable lives, so it needs a name: an unnamed one
    // would be gone before the first frame.
    const auto held = car.InputGeneratorManager().AddInputGeneratorScope(std::make_shared<Hands>(input));
    App::Pump(frames);
}

void LetCarsCome(const CarManager& own) {
    int ahead = 0;
    for (const auto& livery : GameDatabase::GetAllElements<HouseLivery>()) {
        // The own car drives on while the others come, so its place is read anew for each. They
        // appear 8, 16, 24 and so on ahead of it.
        const Vec3 place = own.Owner().Position() + own.Owner().Rotation() * Vec3(0, 0.5f, 8.0f * float(++ahead));
        const auto coming = CarFactory::Spawn(livery->Build(0), true, place, own.Owner().Rotation());
        PumpUntil([&] { return coming.IsDone(); });
        // A car that is there has not been drawn yet; these frames do that before the next one
        // comes.
        App::Pump(5);
    }
}

template<class Definition>
Ref<Definition> LastOf() {
    // There has to be at least one such definition.
    return GameDatabase::GetAllElements<Definition>().back();
}

void LightNeons() {
    // An empty reference stands for no style. With and without a pulse, in one colour and in two,
    // makes four combinations, and each is drawn for some frames.
    const Ref<NeonPulseStyleDefinition> noPulse;
    const Ref<NeonDualColorStyleDefinition> oneColour;
    for (const auto& pulse : {noPulse, LastOf<NeonPulseStyleDefinition>()}) {
        for (const auto& colours : {oneColour, LastOf<NeonDualColorStyleDefinition>()}) {
            for (auto* car : CarManager::All())
                car->Owner().GetInChildren<NeonManager>()->SetNeons(
                    {.NeonLayoutDefinition = LastOf<NeonLayoutDefinition>(),
                     .NeonPulseStyleDefinition = pulse,
                     .NeonDualColorStyleDefinition = colours});
            App::Pump(5);
        }
    }
}

void SeeThrough() {
    for (auto* car : CarManager::All())
        car->Owner().GetInChildren<VisibilityManager>()->SetVisibilityMode(
            VisibilityManager::VisibilityModes::SemiTransparent);
    App::Pump(30);
}

}  // namespace

int main() {
    // The process number keeps runs at the same time out of each other's folder, where their
    // shaders would be counted together.
    const fs::path folder = fs::temp_directory_path() / fmt::format("firstdraws-{}", getpid());
    fs::create_directories(folder);
    // Made before the window and the app, so it acts after the window has gone, also on an early
    // return or an exception.
    const Scope folderEnds([&] { fs::remove_all(folder); });
    // Mesa looks for its folder when graphics start, so this has to come before the window.
    setenv("MESA_SHADER_CACHE_DIR", folder.c_str(), true);
    App::Start(&SetUpApp);
    const Window window("First draws", {640, 360}, true);
    Assets::AddSource(Pack::Open("build/packs"));
    Measures measures;
    Compiled compiled(folder);
    for (const bool isLow : {true, false}) {
        // The rehearsal runs in the opposite quality to the drive: in the first round high before
        // low, in the second low before high. It has to prepare what the settings may switch to
        // later, not just what is on.
        const QualityEffects before(!isLow, false);
        RehearseCars({}).Forget();
        const auto rehearsal = RehearseFirstDraws({});
        PumpUntil([&] { return rehearsal.IsDone(); });
        const QualityEffects quality(isLow, false);  // by the settings
        App::Pump(10);
        const Drive drive("brinehook", "race_tidewall_dash", 1);
        ShaderPrograms::CompileExpected();  // as when the black cover goes
        App::Pump(5);
        // The rehearsal has surely compiled something, so no growth means that the driver writes
        // nothing here and the checks below would pass without meaning. The question also sets the
        // count, so that only what comes after it is held against the drive.
        if (compiled.More() == 0) {
            fmt::print("Not tried: this graphics driver does not show what it compiles\n");
            return 0;
        }
        const auto expectNothing = [&](const char* when) {
            const auto name = fmt::format("Kilobytes of shaders compiled {}, {}", when, isLow ? "low" : "high");
            // With a limit of 0 a single byte is too much. What is printed as the ratio is a
            // number of kilobytes.
            measures.Report(name.c_str(), 0, double(compiled.More()) / 1024);
        };
        auto& own = *CarManager::All().front();
        const auto full = SmoothInput::FromBool(true);
        // The car follows its driver for a while first, so plain racing is checked apart from what
        // is forced on it below.
        App::Pump(300);
        expectNothing("in a race");
        // Each hold brings out other effects: sliding, nitro, braking, driving backwards. They are
        // asked about together, so a failure names the group and not the single one.
        Hold(own, {.Acceleration = full, .Left = full, .Handbrake = true}, 90);
        Hold(own, {.Acceleration = full, .TriggerNitro = true}, 150);
        Hold(own, {.Brake = full}, 60);
        Hold(own, {.Reverse = full}, 60);
        expectNothing("in slides, by nitro and backwards");
        LetCarsCome(own);
        expectNothing("when cars with liveries come");
        // The cars with liveries are still there, so they are lit as well.
        LightNeons();
        expectNothing("by neon light");
        SeeThrough();
        expectNothing("in a crowd");
    }
    App::Stop();
    return measures.Result();
}
