// Drives a car through a scene and shows it in motion, as players see and hear it, without a window:
//
//   tools/film SCENE OUT.png [low|high] [car=NAME] [place=NAME] [course=ID]
//
// OUT.png is a row of four moments, OUT.wav the sound. What is printed tells how far the car strays from the picture's
// middle, how often the sound clicks and how much of it lies below 1 kHz. Without arguments the scenes are listed.
// "raceintro" and "districtintro" show the cutscenes there, in eight moments and without sound. Whatever tools/picture
// shows by name can be filmed, too, in 24 moments of half a second: tools/film payday OUT.png
#include <fmt/format.h>

#include <chrono>
#include <complex>
#include <fstream>
#include <functional>
#include <map>
#include <numbers>
#include <numeric>
#include <thread>

#include "SetUp.h"
#include "app/Beginning.h"
#include "app/QualityEffects.h"
#include "app/TempCarProvider.h"
#include "app/testers/TestDriveKit.h"
#include "cameras/Cutscenes.h"
#include "cars/drivers/WayDrivers.h"
#include "cars/spawning/CarFactory.h"
#include "engine/assets/Pack.h"
#include "engine/assets/Template.h"
#include "engine/audio/AudioOutput.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "engine/graphics/Graphics.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderPipeline.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Folders.h"
#include "engine/showcase/Showcase.h"
#include "engine/window/Window.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/CarDefinition.h"
#include "world/CourseBook.h"
#include "world/cameras/DrivingCamera.h"
#include "world/sound/SoundController.h"

namespace {

using Driver = std::shared_ptr<ICarInputGenerator>;

// Presses the same keys at the same seconds each time.
class ByTheClock final : public ICarInputGenerator {
public:
    using Keys = std::function<void(CarInput&, float seconds)>;
    explicit ByTheClock(Keys keys) : _keys(std::move(keys)) {}
    int Priority() const override { return 0; }
    CarInput GenerateFrameInput(const CarSimulator&, const CarInput&) override {
        CarInput input;
        input.Acceleration = SmoothInput::FromBool(true);
        _keys(input, float(_frames++) / 60);
        return input;
    }

private:
    Keys _keys;
    int _frames = 0;
};

struct Scene {
    float kmh = 0;                                    // at the start
    float turned = 0;                                 // degrees to the right of the road
    float first = 1, every = 0.5f, length = 4;        // seconds: the moments of the row, and how long it drives
    ByTheClock::Keys keys = [](CarInput&, float) {};  // besides the throttle
    bool countsFromTouch = false;                     // of a wall
    bool slides = false, races = false;               // along the course instead
    bool isCutscene = false;
    const char* course = "chal_lantern_sprint";
};

void TriggerNitro(CarInput& input, float seconds) { input.TriggerNitro = seconds > 0.4f && seconds < 0.5f; }
void SpinAround(CarInput& input, float seconds) {
    input.Right = SmoothInput::FromBool(true);
    input.Handbrake = seconds < 0.33f;
}

const std::map<std::string, Scene> Scenes{
    {"start", {.first = 2, .every = 3, .length = 12}},
    {"speed", {.kmh = 200, .first = 0.6f, .every = 0.3f}},
    {"nitro", {.kmh = 120, .first = 0.3f, .every = 0.7f, .keys = TriggerNitro}},
    {"slide", {.kmh = 70, .first = 5, .every = 0.6f, .length = 12, .slides = true, .course = "chal_cannery_zone"}},
    {"donut", {.kmh = 45, .first = 2, .length = 8, .keys = SpinAround, .course = "chal_stacks_trial"}},
    {"crash", {.kmh = 85, .turned = 90, .first = -0.02f, .every = 0.1f, .countsFromTouch = true}},
    {"scrape", {.kmh = 85, .turned = 14, .first = 0.05f, .every = 0.25f, .countsFromTouch = true}},
    {"race", {.first = 10, .every = 12, .length = 60, .races = true, .course = "race_coopers_loop"}},
    {"raceintro", {.isCutscene = true, .course = "race_coopers_loop"}},
    {"districtintro", {.isCutscene = true, .course = ""}},
};

struct Options {
    std::string scene, file, packs = "build/packs", car = "yorune", place = "brinehook", course;
    bool isLow = false;
};

Options ReadOptions(int count, char** words) {
    Options options;
    std::vector<std::string> plain;
    const std::map<std::string, std::string*> named{
        {"packs", &options.packs}, {"car", &options.car}, {"place", &options.place}, {"course", &options.course}};
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        const auto equals = word.find('=');
        if (const auto option = named.find(word.substr(0, equals)); equals != word.npos && option != named.end())
            *option->second = word.substr(equals + 1);
        else if (word == "low" || word == "high")
            options.isLow = word == "low";
        else
            plain.push_back(word);
    }
    if (plain.size() > 2) throw std::runtime_error("What is " + plain[2] + "?");
    if (!plain.empty()) options.scene = plain[0];
    if (plain.size() > 1) options.file = plain[1];
    return options;
}

// ----------------------------------------------------------------------------------------------------------- the sound

struct Sound {
    int clicks = 0;
    float belowOneKhz = 0;  // share of the energy
    float loudness = 0;     // decibels, 0 being as loud as can be
};

// Sudden bends of the wave that stand alone: what is rough all around hides them.
int CountClicks(const std::vector<float>& wave) {
    constexpr std::size_t around = 48;
    std::vector<float> bends(wave.size());
    for (std::size_t i = 2; i < wave.size(); ++i) bends[i] = std::abs(wave[i] - 2 * wave[i - 1] + wave[i - 2]);
    int clicks = 0;
    for (std::size_t i = around; i + around < wave.size(); ++i) {
        if (bends[i] < 0.01f) continue;
        float rough = 0;
        for (std::size_t away = 3; away <= around; ++away) rough = std::max({rough, bends[i - away], bends[i + away]});
        if (bends[i] > 4 * rough) ++clicks, i += 10 * around;
    }
    return clicks;
}

// The energy of each frequency up to half the rate, in a window of the wave.
std::vector<float> Spectrum(const float* wave, std::size_t size) {
    std::vector<std::complex<float>> values(size);
    const auto transform = [](auto self, std::complex<float>* values, std::size_t size) -> void {
        if (size < 2) return;
        std::vector<std::complex<float>> odd(size / 2);
        for (std::size_t i = 0; i < size / 2; ++i) odd[i] = values[i * 2 + 1], values[i] = values[i * 2];
        std::ranges::copy(odd, values + size / 2);
        self(self, values, size / 2);
        self(self, values + size / 2, size / 2);
        for (std::size_t i = 0; i < size / 2; ++i) {
            const auto turned =
                values[size / 2 + i] * std::polar(1.0f, -2 * std::numbers::pi_v<float> * float(i) / float(size));
            values[size / 2 + i] = values[i] - turned;
            values[i] += turned;
        }
    };
    for (std::size_t i = 0; i < size; ++i)
        values[i] = wave[i] * (0.5f - 0.5f * std::cos(2 * std::numbers::pi_v<float> * float(i) / float(size)));
    transform(transform, values.data(), size);
    std::vector<float> energy(size / 2);
    for (std::size_t i = 0; i < size / 2; ++i) energy[i] = std::norm(values[i]);
    return energy;
}

Sound Judge(const std::vector<float>& stereo) {
    std::vector<float> wave(stereo.size() / 2);
    for (std::size_t i = 0; i < wave.size(); ++i) wave[i] = (stereo[i * 2] + stereo[i * 2 + 1]) / 2;
    constexpr std::size_t window = 4096, oneKhz = 1000 * window / AudioOutput::Rate;
    double low = 0, all = 1e-9, power = 1e-9;
    for (std::size_t start = 0; start + window <= wave.size(); start += window) {
        const auto energy = Spectrum(&wave[start], window);
        low += std::accumulate(energy.begin(), energy.begin() + oneKhz, 0.0);
        all += std::accumulate(energy.begin(), energy.end(), 0.0);
    }
    for (const float value : wave) power += double(value) * value / double(wave.size());
    return {CountClicks(wave), float(low / all), float(10 * std::log10(power))};
}

void SaveSound(const std::string& file, const std::vector<float>& stereo) {
    AudioSamples samples{2, AudioOutput::Rate, {}};
    for (const float value : stereo) samples.data.push_back(std::int16_t(std::clamp(value, -1.0f, 1.0f) * 32767));
    std::ofstream(file, std::ios::binary) << AudioClip::WriteWave(samples);
}

// ------------------------------------------------------------------------------------------------------------ the film

CarManager& WaitForCar() {
    for (int i = 0; i < 5000; ++i) {
        App::Pump();
        if (!CarManager::All().empty() && Camera::Main()) return *CarManager::All().front();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    throw std::runtime_error("No car came");
}

// Degrees between the way the eye looks and the car.
float AngleToCar(const CarManager& car) {
    const auto& eye = Camera::Main()->Owner();
    const Vec3 way = glm::normalize(car.Rigidbody().Position() + Up * 0.5f - eye.Position());
    return glm::degrees(std::acos(std::clamp(glm::dot(way, eye.ForwardAxis()), -1.0f, 1.0f)));
}

constexpr IVec2 MomentSize{640, 360};

Owned<Texture> MakeSheet(IVec2 moments) {
    return MakeOwned<Texture>(TextureShape{
        .width = MomentSize.x * moments.x, .height = MomentSize.y * moments.y, .format = TextureFormat::Rgb8});
}
void TakeMoment(Texture& sheet, IVec2 place) {
    Graphics::SetActiveTarget(nullptr);
    Graphics::ReadPixels({0, 0}, MomentSize, sheet, place * MomentSize);
}

template<class T>
T Finish(const Task<T>& task) {
    while (!task.IsDone()) {
        App::Pump();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return task.Result();
}

void FilmCutscene(const Options& options, CarManager& car, const Pose& street) {
    Destroy(&::Scenes::FindFirst<GameplayCamera>()->Owner());
    const auto player = std::make_shared<TempCarProvider>(car);
    CutsceneOperation operation(0, 0, {});
    if (options.scene == "raceintro") {
        const auto rival = CarBuild::Stock(GameDatabase::Lookup<CarDefinition>("rasuno"));
        const auto opponent = Finish(CarFactory::Spawn(rival, true, street.position, street.rotation));
        auto& cutscene = InstantiateAsset<RaceIntroCutscene>("cameras/RaceIntroCutscene");
        cutscene.Owner().SetPose(street);
        Finish(cutscene.PrePlaySetup(player, std::make_shared<TempCarProvider>(*opponent), {}));
        operation = cutscene.Play({});
    } else {
        auto& cutscene = InstantiateAsset<DistrictIntroCutscene>("cameras/DistrictIntroCutscene");
        cutscene.Owner().SetPose(street);
        Finish(cutscene.PrePlaySetup(player, {}));
        operation = cutscene.Play({});
    }
    constexpr int moments = 8;
    const auto sheet = MakeSheet({4, 2});
    for (int shown = 0; shown < moments;) {
        const float frames =
            operation.Duration * 60 * (operation.Progress().Value0To1() - (float(shown) + 0.2f) / moments);
        RenderPipeline::SetResting(frames < -3);
        App::Pump();
        if (frames >= 0) TakeMoment(*sheet, {shown % 4, shown / 4}), ++shown;
    }
    std::ofstream(options.file, std::ios::binary) << sheet->ToPng();
}

int FilmExhibit(const Options& options) {
    Assets::AddSource(Pack::Open(options.packs));
    App::Start(&SetUpGame);
    Window window("Film", MomentSize, true);
    SoundController::Setup(LocalJsonStorage(Folders::TemporaryCache()));
    const auto loud = SoundController::Instance()->SetAllVolumeMultipliersScope(1);
    std::vector<float> heard;
    AudioOutput::Record(&heard);
    const auto shown = Showcase::Show(options.scene, {});
    constexpr int columns = 6, moments = 24, every = 30;
    const auto sheet = MakeSheet({columns, moments / columns});
    for (int frame = 0; frame < moments * every; ++frame) {
        const bool isSeen = frame % every == every - 1;
        RenderPipeline::SetResting(!isSeen);
        App::Pump();
        if (const int moment = frame / every; isSeen) TakeMoment(*sheet, {moment % columns, moment / columns});
    }
    AudioOutput::Record(nullptr);
    std::ofstream(options.file, std::ios::binary) << sheet->ToPng();
    SaveSound(options.file.substr(0, options.file.rfind('.')) + ".wav", heard);
    const Sound sound = Judge(heard);
    fmt::print("sound: {} clicks, {:.0f} % below 1 kHz, {:.0f} dB\n", sound.clicks, sound.belowOneKhz * 100,
               sound.loudness);
    App::Stop();
    return 0;
}

int Run(const Options& options) {
    const auto found = Scenes.find(options.scene);
    if (std::ranges::count(Showcase::Names(), options.scene) > 0 && !options.file.empty()) return FilmExhibit(options);
    if (found == Scenes.end() || options.file.empty()) {
        for (const auto& [name, scene] : Scenes) fmt::print("{}\n", name);
        return options.scene.empty() ? 0 : 1;
    }
    const Scene& scene = found->second;
    const std::string course = options.course.empty() ? scene.course : options.course;

    Assets::AddSource(Pack::Open(options.packs));
    App::Start(&SetUpGame);
    Window window("Film", MomentSize, true);
    const QualityEffects quality(options.isLow, false);
    RenderPipeline::SetResting(true);
    TestDriveKit::ShowDrivingDisplay = {};
    const auto beginning = BeginGame({.place = options.place, .course = course, .car = options.car});
    auto& car = WaitForCar();
    App::Pump(60);
    if (scene.isCutscene) {
        FilmCutscene(options, car, StartOf({.place = options.place, .course = course}));
        App::Reset();
        return 0;
    }

    auto& book = Assets::LoadNow<CourseBook>("world/" + options.place + "/courses");
    const Spline way = book.Find(course)->ToSpline();
    Driver driver = std::make_shared<ByTheClock>(scene.keys);
    if (scene.slides) driver = std::make_shared<SlidingDriver>(car, way);
    if (scene.races) driver = std::make_shared<RacingDriver>(car, way);
    car.InputGeneratorManager().AddInputGenerator(driver);
    auto state = car.GetCarSimulatorState();
    state.Body.Dynamic.NitroChargeAmount = Percent::OneHundred;
    car.SetCarSimulatorState(state);
    auto& body = car.Rigidbody();
    body.SetPose({body.Position(), body.Rotation() * FromEuler({0, scene.turned, 0})});
    body.SetVelocity(body.Rotation() * Forward * (scene.kmh / 3.6f));

    std::vector<float> heard;
    AudioOutput::Record(&heard);
    const auto row = MakeSheet({4, 1});
    float strays = 0, fastest = 0, lost = 0;
    int frames = 0, shown = 0, start = scene.countsFromTouch ? 1 << 20 : 0;
    const int length = int(scene.length * 60);
    for (; frames < length && shown < 99; ++frames) {
        const int next = start + int((scene.first + scene.every * float(shown)) * 60);
        // What came before the moment is part of the picture: smoke, marks and the wet road's mirror.
        const bool isSeen = shown < 4 && (scene.countsFromTouch || frames >= next - 2);
        RenderPipeline::SetResting(!isSeen);
        App::Pump();
        if (car.GetCarSimulatorState().Body.Synced.CollisionLayers != 0) start = std::min(start, frames);
        const float angle = AngleToCar(car);
        strays = std::max(strays, angle);
        lost += angle > 25 ? 1.0f / 60 : 0;
        fastest = std::max(fastest, car.GetCarSimulatorState().Body.Dynamic.Speed);
        if (shown < 4 && frames >= next) {
            TakeMoment(*row, {shown++, 0});
        }
    }
    AudioOutput::Record(nullptr);
    std::ofstream(options.file, std::ios::binary) << row->ToPng();
    SaveSound(options.file.substr(0, options.file.rfind('.')) + ".wav", heard);
    const Sound sound = Judge(heard);
    fmt::print("{}: up to {:.0f} km/h; the car up to {:.0f} degrees off the middle, {:.1f} of {:.1f} s beyond 25\n",
               options.scene, fastest, strays, lost, float(frames) / 60);
    fmt::print("sound: {} clicks, {:.0f} % below 1 kHz, {:.0f} dB\n", sound.clicks, sound.belowOneKhz * 100,
               sound.loudness);
    App::Reset();
    return 0;
}

}  // namespace

int main(int count, char** words) {
    try {
        return Run(ReadOptions(count, words));
    } catch (const std::exception& error) {
        fmt::print(stderr, "No film. {}\n", error.what());
        return 1;
    }
}
