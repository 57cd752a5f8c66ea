// Drives a car through a scene and shows it in motion, as players see and hear it, without a window:
//
//   tools/film SCENE OUT.png [low|high] [car=NAME] [place=NAME] [course=ID]
//
// OUT.png is a row of four moments, OUT.wav the sound. What is printed tells how far the car strays from the picture's
// middle, how often the sound jumps and how much of it lies below 1 kHz. Without arguments the scenes are listed.
#include <fmt/format.h>

#include <chrono>
#include <fstream>
#include <functional>
#include <map>
#include <numbers>
#include <thread>

#include "app/Beginning.h"
#include "cars/tests/TestDrivers.h"
#include "engine/assets/Pack.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "engine/render/Graphics.h"
#include "engine/render/RenderPipeline.h"
#include "engine/render/RenderQuality.h"
#include "engine/window/Window.h"
#include "world/CourseBook.h"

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
    {"slide", {.kmh = 70, .first = 2, .length = 12, .slides = true, .course = "chal_cannery_zone"}},
    {"donut", {.kmh = 45, .first = 2, .length = 8, .keys = SpinAround}},
    {"crash", {.kmh = 85, .turned = 90, .first = -0.02f, .every = 0.1f, .countsFromTouch = true}},
    {"scrape", {.kmh = 85, .turned = 14, .first = 0.05f, .every = 0.25f, .countsFromTouch = true}},
    {"race", {.first = 10, .every = 12, .length = 60, .races = true, .course = "race_coopers_loop"}},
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
    int jumps = 0;          // clicks: steps that stand out from what sounds around them
    float belowOneKhz = 0;  // share of the energy
    float loudness = 0;     // decibels below the loudest possible
};

Sound Judge(const std::vector<float>& stereo) {
    Sound sound;
    double all = 0, low = 0, around = 0;
    float pole[2] = {}, before = 0, slope = 0;
    int calm = 0;
    constexpr float share = 1 - 0.8773f;  // a cut-off of 1 kHz
    for (std::size_t i = 0; i + 1 < stereo.size(); i += 2) {
        const float value = (stereo[i] + stereo[i + 1]) / 2;
        float below = value;
        for (float& each : pole) below = each += (below - each) * share;
        all += double(value) * value;
        low += double(below) * below;
        // A bend of the wave far above those of the last hundredth of a second.
        const float bend = std::abs(value - before - slope);
        slope = value - before;
        before = value;
        if (bend > 0.02f && double(bend) * bend > 80 * around && calm <= 0) ++sound.jumps, calm = 480;
        around += (double(bend) * bend - around) / 480;
        --calm;
    }
    sound.belowOneKhz = float(low / std::max(all, 1e-9));
    sound.loudness = float(10 * std::log10(std::max(all / double(stereo.size() / 2), 1e-9)));
    return sound;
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

int Run(const Options& options) {
    const auto found = Scenes.find(options.scene);
    if (found == Scenes.end() || options.file.empty()) {
        for (const auto& [name, scene] : Scenes) fmt::print("{}\n", name);
        return options.scene.empty() ? 0 : 1;
    }
    const Scene& scene = found->second;
    const std::string course = options.course.empty() ? scene.course : options.course;
    constexpr IVec2 size{640, 360};

    Assets::AddSource(Pack::Open(options.packs));
    Window window("Film", size, true);
    RenderQuality::SetLevel(options.isLow ? QualityLevel::Low : QualityLevel::High);
    App::RunStartHooks(App::StartPoint::BeforeFirstScene);
    RenderPipeline::SetResting(true);
    BeginGame({.place = options.place, .course = course, .car = options.car});
    App::RunStartHooks(App::StartPoint::AfterFirstScene);
    auto& car = WaitForCar();
    App::Pump(60);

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
    const auto row =
        MakeOwned<Texture>(TextureShape{.width = size.x * 4, .height = size.y, .format = TextureFormat::Rgb8});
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
            Graphics::SetActiveTarget(nullptr);
            Graphics::ReadPixels({0, 0}, size, *row, {size.x * shown++, 0});
        }
    }
    AudioOutput::Record(nullptr);
    std::ofstream(options.file, std::ios::binary) << row->ToPng();
    SaveSound(options.file.substr(0, options.file.rfind('.')) + ".wav", heard);
    const Sound sound = Judge(heard);
    fmt::print("{}: up to {:.0f} km/h; the car up to {:.0f} degrees off the middle, {:.1f} of {:.1f} s beyond 25\n",
               options.scene, fastest, strays, lost, float(frames) / 60);
    fmt::print("sound: {} jumps, {:.0f} % below 1 kHz, {:.0f} dB\n", sound.jumps, sound.belowOneKhz * 100,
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
