// Drives a car through a scene and shows it in motion, as players see and hear it, without a window:
//
//   tools/film SCENE OUT.png [low|high] [car=NAME] [place=NAME] [course=ID] [from=METRES]
//                            [rival=NAME] [music=TRACK] [alone=NAME]
//
// OUT.png is a row of four moments, OUT.wav the sound. What is printed tells how far the car strays from the picture's
// middle, and how loud it is: it ends with an error where that is far from the goals of the mix (hearing.h). A track
// plays where players always hear one, or as told: music=nine_bells. An object or a group of the mixer may be heard
// alone: alone=Onload is a loaded engine, alone=City the street without cars.
//
// Without arguments the scenes are listed. "raceintro" and "districtintro" show the cutscenes there, in eight moments.
// Whatever tools/picture shows by name can be filmed, too, in 24 moments of half a second: tools/film payday OUT.png
#include <fmt/format.h>

#include <chrono>
#include <fstream>
#include <functional>
#include <map>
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
#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "engine/graphics/Graphics.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderPipeline.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Folders.h"
#include "engine/showcase/Showcase.h"
#include "engine/window/Window.h"
#include "foundation/CountedFrames.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/CarDefinition.h"
#include "tools/hearing.h"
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
    // Time is counted in calls, 60 to the second, and not read from a clock: the 25th call is at
    // 0.4 s however long the frames took. It must therefore be asked once a frame. The throttle is
    // set before the keys, so a scene's keys can still change it.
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

// What sets one scene apart from the others; a field left out keeps its default. The moments of
// the row lie at first, first + every and so on: 1, 1.5, 2 and 2.5 seconds by default, within a
// drive of 4.
struct Scene {
    float kmh = 0;                                    // at the start
    float turned = 0;                                 // degrees to the right of the road
    float first = 1, every = 0.5f, length = 4;        // seconds: the moments of the row, and how long it drives
    ByTheClock::Keys keys = [](CarInput&, float) {};  // besides the throttle
    // The moments are then counted from the first collision, and there are none if the car touches
    // nothing.
    bool countsFromTouch = false;                     // of a wall
    bool slides = false, races = false;               // along the course instead
    bool isCutscene = false, stands = false;
    const char* course = "chal_lantern_sprint";
    // Which of the two applies depends on whether music plays; without a value the sound has no
    // goal to meet.
    std::optional<SoundGoal> goal, goalWithMusic;
};

// Both ends are excluded: at 60 frames a second the key is down from frame 25 to frame 29.
void TriggerNitro(CarInput& input, float seconds) { input.TriggerNitro = seconds > 0.4f && seconds < 0.5f; }
// Steers right all the time, but holds the handbrake only for the first 20 frames, 0 to 19, which
// is enough to break the tail loose before the throttle keeps it turning.
void SpinAround(CarInput& input, float seconds) {
    input.Right = SmoothInput::FromBool(true);
    input.Handbrake = seconds < 0.33f;
}

// Run looks here first; a name that is missing is taken for one of the showcase's. An empty
// course, as in districtintro, means that the scene asks for none.
const std::map<std::string, Scene> Scenes{
    {"start", {.first = 2, .every = 3, .length = 12}},
    {"speed", {.kmh = 200, .first = 0.6f, .every = 0.3f}},
    {"nitro", {.kmh = 120, .first = 0.3f, .every = 0.7f, .keys = TriggerNitro}},
    {"slide", {.kmh = 70, .first = 5, .every = 0.6f, .length = 12, .slides = true, .course = "chal_cannery_zone"}},
    {"donut", {.kmh = 45, .first = 2, .length = 8, .keys = SpinAround, .course = "chal_stacks_trial"}},
    {"crash", {.kmh = 85, .turned = 90, .first = -0.02f, .every = 0.1f, .countsFromTouch = true}},
    {"scrape", {.kmh = 85, .turned = 14, .first = 0.05f, .every = 0.25f, .countsFromTouch = true}},
    {"race",
     {.first = 10,
      .every = 12,
      .length = 60,
      .races = true,
      .course = "race_coopers_loop",
      .goal = SoundGoals::Race,
      .goalWithMusic = SoundGoals::RaceWithMusic}},
    {"quay", {.every = 12, .length = 60, .stands = true, .course = "race_tidewall_dash", .goal = SoundGoals::Quay}},
    {"raceintro", {.isCutscene = true, .course = "race_coopers_loop", .goalWithMusic = SoundGoals::Introduction}},
    {"districtintro", {.isCutscene = true, .course = ""}},
};

// Screens that have a goal of their own; music plays there.
struct ScreenSound {
    SoundGoal goal;
    bool isMuffled = false;
};
// Also decides about music: ReadOptions gives these screens a track if none was named.
const std::map<std::string, ScreenSound> ScreenSounds{{"garage", {SoundGoals::Garage}},
                                                      {"hud/faceoff", {SoundGoals::Introduction}},
                                                      {"hud/won", {SoundGoals::Result, true}},
                                                      {"hud/beaten", {SoundGoals::Result, true}}};

struct Options {
    // from stays text until Run converts it, and Judge compares it with "0" to tell whether the
    // drive begins where it usually does.
    std::string scene, file, packs = "build/packs", car = "yorune", rival = "rasuno", place = "brinehook", course,
                             from = "0", music, alone;
    bool isLow = false;
};

Options ReadOptions(int count, char** words) {
    Options options;
    std::vector<std::string> plain;
    // Points into options, so a named word is written straight to its field.
    const std::map<std::string, std::string*> named{
        {"packs", &options.packs},   {"car", &options.car},   {"rival", &options.rival}, {"place", &options.place},
        {"course", &options.course}, {"from", &options.from}, {"music", &options.music}, {"alone", &options.alone}};
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        const auto equals = word.find('=');
        // Without an equals sign substr returns the whole word, so a plain "car" would be found in
        // the map; the test for npos keeps it a plain word. A name that is not in the map also
        // ends up among the plain ones.
        if (const auto option = named.find(word.substr(0, equals)); equals != word.npos && option != named.end())
            *option->second = word.substr(equals + 1);
        else if (word == "low" || word == "high")
            options.isLow = word == "low";
        else
            plain.push_back(word);
    }
    // Scene and file are the only plain words. After "speed out.png", a mistyped "colour=red" is
    // the third and is named in the error.
    if (plain.size() > 2) throw std::runtime_error("What is " + plain[2] + "?");
    if (!plain.empty()) options.scene = plain[0];
    if (plain.size() > 1) options.file = plain[1];
    // Covers both cutscenes by the end of their names, besides the screens with a goal of their
    // own. A track given by the caller is kept.
    const bool hasMusic = ScreenSounds.contains(options.scene) || options.scene.ends_with("intro");
    if (options.music.empty() && hasMusic) options.music = "gantry_pulse";
    return options;
}

// ----------------------------------------------------------------------------------------------------------- the sound

void PlayMusic(const std::string& track) {
    if (track.empty()) return;
    auto& source = SceneObject::Create("Music").AddComponent<AudioSource>();
    source.Clip = &Assets::LoadNow<AudioClip>("music/" + track);
    source.Mixer = SoundController::Instance()->Mixer();
    source.Group = "Music";
    source.Loop = true;
    source.Play();
    source.SetPosition(15);  // it began before
}

// A part of the mix has no goal.
bool Judge(Hearing& hearing, const Options& options, std::optional<SoundGoal> goal) {
    // The sound goes beside the picture: out.png gives out.wav. The goal counts only for the whole
    // mix on the scene's own course from its start. Run fills in options.course when the place
    // lacks that course, and this lifts the goal as well.
    return hearing.Judge(options.file.substr(0, options.file.rfind('.')) + ".wav",
                         options.alone.empty() && options.course.empty() && options.from == "0" ? goal : std::nullopt);
}

// ------------------------------------------------------------------------------------------------------------ the film

CarManager& WaitForCar() {
    for (int i = 0; i < 5000; ++i) {
        CountedFrames::Pump();
        // Both are needed: the caller drives the car, and AngleToCar looks through the main camera
        // without asking whether there is one. The sleep makes 5000 rounds last at least five
        // seconds, so that loading has real time to finish.
        if (!CarManager::All().empty() && Camera::Main()) return *CarManager::All().front();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    throw std::runtime_error("No car came");
}

// Degrees between the way the eye looks and the car.
float AngleToCar(const CarManager& car) {
    const auto& eye = Camera::Main()->Owner();
    const Vec3 way = glm::normalize(car.Rigidbody().Position() + Up * 0.5f - eye.Position());
    // Rounding can bring the product of two unit vectors slightly above 1, where acos gives no
    // number; that would spoil the measured maximum.
    return glm::degrees(std::acos(std::clamp(glm::dot(way, eye.ForwardAxis()), -1.0f, 1.0f)));
}

// The window is opened in the same size, so one moment is the whole picture and fills one tile of
// the sheet.
constexpr IVec2 MomentSize{640, 360};

// Takes columns and rows, not pixels: {4, 2} makes a sheet of 2560 by 720.
Owned<Texture> MakeSheet(IVec2 moments) {
    return MakeOwned<Texture>(TextureShape{
        .width = MomentSize.x * moments.x, .height = MomentSize.y * moments.y, .format = TextureFormat::Rgb8});
}
// The place is counted in tiles: {3, 1} is written from pixel 1920, 360 on.
void TakeMoment(Texture& sheet, IVec2 place) {
    Graphics::SetActiveTarget(nullptr);
    Graphics::ReadPixels({0, 0}, MomentSize, sheet, place * MomentSize);
}

// Waits for a task from code that is not a coroutine, and keeps the frames going meanwhile, as the
// task may depend on them. There is no limit as in WaitForCar, so the task has to end by itself.
template<class T>
T Finish(const Task<T>& task) {
    while (!task.IsDone()) {
        CountedFrames::Pump();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return task.Result();
}

// Sets up one of the two cutscenes at the street's pose and takes eight moments, spread by the
// cutscene's progress and not by fixed seconds, so that they fit any duration.
bool FilmCutscene(const Options& options, CarManager& car, const Pose& street, std::optional<SoundGoal> goal) {
    // The leading colons are needed: plain Scenes means the map above, not the engine's class.
    Destroy(&::Scenes::FindFirst<GameplayCamera>()->Owner());
    const auto player = std::make_shared<TempCarProvider>(car);
    // Only holds the place until one of the branches puts the running cutscene here.
    CutsceneOperation operation(0, 0, {});
    if (options.scene == "raceintro") {
        const auto rival = CarBuild::Stock(GameDatabase::Lookup<CarDefinition>(options.rival));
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
    Hearing hearing;
    constexpr int moments = 8;
    const auto sheet = MakeSheet({4, 2});
    for (int shown = 0; shown < moments;) {
        // How many frames the next moment is overdue, negative before it. In a cutscene of 8
        // seconds, 480 frames, the first is due at 0.2 / 8, frame 12, and the last at 7.2 / 8,
        // frame 432. The 0.2 keeps the first off the very beginning, and the last still comes
        // before the end.
        const float frames =
            operation.Duration * 60 * (operation.Progress().Value0To1() - (float(shown) + 0.2f) / moments);
        // Rendering wakes three frames ahead, so that a moment has a few drawn frames behind it.
        RenderPipeline::SetResting(frames < -3);
        CountedFrames::Pump();
        if (frames >= 0) TakeMoment(*sheet, {shown % 4, shown / 4}), ++shown;
    }
    std::ofstream(options.file, std::ios::binary) << sheet->ToPng();
    return Judge(hearing, options, goal);
}

// Films a screen of the showcase: 24 moments, 30 frames apart, make 720 frames or 12 seconds, laid
// out in 6 columns and 4 rows.
int FilmExhibit(const Options& options) {
    Assets::AddSource(Pack::Open(options.packs));
    CountedFrames::Begin();
    Random::Seed(1);
    App::Start(&SetUpGame);
    Window window("Film", MomentSize, true);
    SoundController::Setup(LocalJsonStorage(Folders::TemporaryCache()));
    // The scope has to live until the sound is judged; the same goes for the muffling and for what
    // is shown below.
    const auto loud = SoundController::Instance()->SetAllVolumeMultipliersScope(1);
    const auto found = ScreenSounds.find(options.scene);
    const auto* sound = found == ScreenSounds.end() ? nullptr : &found->second;
    const Scope muffled = sound && sound->isMuffled ? SoundController::Instance()->MuffleScope() : Scope();
    Pose spot;
    // Only these screens get a world around them and a pose in it; the others are shown at the
    // default pose.
    if (options.scene.starts_with("hud/")) {
        InstantiateAsset("world/" + options.place);
        spot = StartOf({.place = options.place, .course = options.course});
    }
    const auto shown = Showcase::Show(options.scene, spot);
    PlayMusic(options.music);
    Hearing hearing;
    constexpr int columns = 6, moments = 24, every = 30;
    const auto sheet = MakeSheet({columns, moments / columns});
    for (int frame = 0; frame < moments * every; ++frame) {
        // The last frame of each half second is the only one that is drawn: 29, 59 and so on.
        // Moment 7, at frame 239, goes to column 1 of row 1.
        const bool isSeen = frame % every == every - 1;
        RenderPipeline::SetResting(!isSeen);
        CountedFrames::Pump();
        if (const int moment = frame / every; isSeen) TakeMoment(*sheet, {moment % columns, moment / columns});
    }
    std::ofstream(options.file, std::ios::binary) << sheet->ToPng();
    const bool isGood = Judge(hearing, options, sound ? std::optional(sound->goal) : std::nullopt);
    App::Stop();
    return isGood ? 0 : 1;
}

// Chooses between three ways: without a file it lists the scenes, with an unknown scene it films
// an exhibit, and otherwise it begins the game and films a cutscene or a drive. The result is the
// exit code, 1 where the sound misses its goal.
int Run(Options options) {
    const auto found = Scenes.find(options.scene);
    if (found == Scenes.end() && !options.file.empty()) return FilmExhibit(options);
    if (options.file.empty()) {
        for (const auto& [name, scene] : Scenes) fmt::print("{}\n", name);
        // Asking for the list is no error, but a scene without a file is. An unknown scene has
        // left by one of the two returns, so found is valid below.
        return options.scene.empty() ? 0 : 1;
    }
    const Scene& scene = found->second;

    Assets::AddSource(Pack::Open(options.packs));
    CountedFrames::Begin();
    // The same seed before each start, so that two films of a scene can be compared.
    Random::Seed(1);
    App::Start(&SetUpGame);
    Window window("Film", MomentSize, true);
    const QualityEffects quality(options.isLow, false);
    RenderPipeline::SetResting(true);
    TestDriveKit::Features::All().ShowDrivingDisplay = {};
    auto& book = Assets::LoadNow<CourseBook>("world/" + options.place + "/courses");
    // The first character tells whether the scene names a course at all. Where it does and this
    // place lacks it, the first race of the place stands in, unless the caller named a course.
    const bool hasOwn = !*scene.course || book.Find(scene.course);
    if (!hasOwn && options.course.empty()) options.course = book.Courses.Races.front().Id;  // in the other district
    const BeginningOptions beginning{
        .place = options.place, .course = options.course.empty() ? scene.course : options.course, .car = options.car};
    const Pose street = StartOf(beginning);
    const auto begun = BeginGame(beginning);
    auto& car = WaitForCar();
    PlayMusic(options.music);
    AudioSource::HearOnly(options.alone);
    CountedFrames::Pump(60);
    const auto goal = options.music.empty() ? scene.goal : scene.goalWithMusic;
    if (scene.isCutscene) {
        const bool isGood = FilmCutscene(options, car, street, goal);
        App::Reset();
        return isGood ? 0 : 1;
    }

    // Has to stay behind the return for cutscenes: districtintro can come this far with an empty
    // course, for which there is no line to drive.
    const Spline way = book.Find(beginning.course)->ToSpline();
    Driver driver = std::make_shared<ByTheClock>(scene.keys);
    if (scene.slides) driver = std::make_shared<SlidingDriver>(car, way);
    if (scene.races) driver = std::make_shared<RacingDriver>(car, way);
    // A scene that stands gets no driver at all, not even the throttle that ByTheClock presses.
    if (!scene.stands) car.InputGeneratorManager().AddInputGenerator(driver);
    auto state = car.GetCarSimulatorState();
    // Full from the start, or the nitro scene would have nothing to set off.
    state.Body.Dynamic.NitroChargeAmount = Percent::OneHundred;
    car.SetCarSimulatorState(state);
    if (const float from = std::stof(options.from); from > 0) {
        // Evaluate takes a share of the whole length: 300 metres into a course of 1200 is 0.25.
        // The car is set down a little above the road and has 30 frames to settle, which is why
        // this comes before pose and speed are set.
        const auto [at, ahead, up] = way.Evaluate(from / way.Length());
        car.ResetToLocation(at + Up * 0.4f, LookRotation(ahead));
        CountedFrames::Pump(30);
    }
    auto& body = car.Rigidbody();
    body.SetPose({body.Position(), body.Rotation() * FromEuler({0, scene.turned, 0})});
    // Uses the rotation that was just turned, so the car moves the way it faces, and towards the
    // wall in crash and scrape. 85 km/h become 23.6 metres a second.
    body.SetVelocity(body.Rotation() * Forward * (scene.kmh / 3.6f));

    Hearing hearing;
    const auto row = MakeSheet({4, 1});
    float strays = 0, fastest = 0, lost = 0;
    // Where the moments count from a touch, the start lies at frame 1,048,576, far beyond any
    // drive here, so none is due until a collision brings it down.
    int frames = 0, shown = 0, start = scene.countsFromTouch ? 1 << 20 : 0;
    const int length = int(scene.length * 60);
    for (; frames < length && shown < 99; ++frames) {
        // In the scene "start" the moments fall on frames 120, 300, 480 and 660 of 720. The drive
        // goes on after the fourth, since the sound and the straying are measured over its whole
        // length.
        const int next = start + int((scene.first + scene.every * float(shown)) * 60);
        // What came before the moment is part of the picture: smoke, marks and the wet road's mirror.
        const bool isSeen = shown < 4 && (scene.countsFromTouch || frames >= next - 2);
        RenderPipeline::SetResting(!isSeen);
        CountedFrames::Pump();
        // The minimum keeps the first touch when others follow, and leaves a start of 0 alone. As
        // next was computed before this, a moment due at the touch or just before it is taken one
        // frame after it.
        if (car.GetCarSimulatorState().Body.Synced.CollisionLayers != 0) start = std::min(start, frames);
        const float angle = AngleToCar(car);
        strays = std::max(strays, angle);
        // Adds up the seconds in which the car is far from the middle, a sixtieth for each such
        // frame; they are printed but do not affect the exit code.
        lost += angle > 25 ? 1.0f / 60 : 0;
        fastest = std::max(fastest, car.GetCarSimulatorState().Body.Dynamic.Speed);
        if (shown < 4 && frames >= next) {
            TakeMoment(*row, {shown++, 0});
        }
    }
    std::ofstream(options.file, std::ios::binary) << row->ToPng();
    fmt::print("{}: up to {:.0f} km/h; the car up to {:.0f} degrees off the middle, {:.1f} of {:.1f} s beyond 25\n",
               options.scene, fastest, strays, lost, float(frames) / 60);
    const bool isGood = Judge(hearing, options, goal);
    App::Reset();
    return isGood ? 0 : 1;
}

}  // namespace

// Whatever is thrown on the way, from a word too many to a car that never came, ends here as one
// line and exit code 1.
int main(int count, char** words) {
    try {
        return Run(ReadOptions(count, words));
    } catch (const std::exception& error) {
        fmt::print(stderr, "No film. {}\n", error.what());
        return 1;
    }
}
