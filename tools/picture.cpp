// Renders anything that the game shows to a PNG, without a window:
//
//   tools/picture NAME OUT.png [WIDTHxHEIGHT] [low|high|photo] [in=PLACE] [from=X,Y,Z] [at=X,Y,Z] [fov=DEGREES]
//                 [text=LANGUAGE] [keys] [rich]
//
// NAME is a template of the pack ("ui/kit/Button", "world/brinehook") or what a part of the game has registered
// ("car/nibbet"); without one the names are listed. `in` puts it into a place, where players arrive, in=brinehook, or
// where a course starts, in=brinehook:race_market_run. The camera's place and aim are metres to the right, up and
// forwards of it. Texts are in any language of the game: text=ja. Who plays with keys sees where they begin: keys. rich
// gives the sample player 9,999,999 of each currency.
#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <map>
#include <thread>

#include "SetUp.h"
#include "app/Beginning.h"
#include "app/QualityEffects.h"
#include "engine/assets/Pack.h"
#include "engine/assets/Template.h"
#include "engine/controls/Focus.h"
#include "engine/controls/Selectable.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/RenderQuality.h"
#include "engine/input/Devices.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderPipeline.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/showcase/Showcase.h"
#include "engine/window/Window.h"
#include "foundation/CountedFrames.h"
#include "foundation/LocalizedValue.h"
#include "shell/exhibits/SamplePlayer.h"

namespace {

struct Options {
    std::string name, file, place, packs = "build/packs", quality = "high";
    IVec2 size{1280, 720};
    std::map<std::string, Vec3> points;
    float fieldOfView = 45;
    bool hasKeys = false;
};

Options ReadOptions(int count, char** words) {
    Options options;
    std::vector<std::string> plain;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        const auto value = word.substr(word.find('=') + 1);
        if (word.starts_with("packs="))
            options.packs = value;
        else if (word.starts_with("in="))
            options.place = value;
        else if (word.starts_with("text=")) {
            const auto language = std::ranges::find(LanguageCodes, value);
            if (language == LanguageCodes.end()) throw std::runtime_error("The game does not speak " + value);
            LocalizedValueSettings::SetDefaultLanguageForGetValue(Language(language - LanguageCodes.begin()));
        } else if (word.starts_with("fov="))
            options.fieldOfView = std::stof(value);
        else if (word.starts_with("from=") || word.starts_with("at=")) {
            Vec3& point = options.points[word.substr(0, word.find('='))];
            if (std::sscanf(value.c_str(), "%f,%f,%f", &point.x, &point.y, &point.z) != 3)
                throw std::runtime_error("A point is written 1,2,3, not " + value);
        } else if (word == "rich")
            MakeSamplePlayersRich();
        else if (word == "keys")
            options.hasKeys = true;
        else if (word == "low" || word == "high" || word == "photo")
            options.quality = word;
        else if (std::sscanf(word.c_str(), "%dx%d", &options.size.x, &options.size.y) != 2)
            plain.push_back(word);
    }
    if (plain.size() > 2) throw std::runtime_error("What is " + plain[2] + "?");
    if (!plain.empty()) options.name = plain[0];
    if (plain.size() > 1) options.file = plain[1];
    return options;
}

// What stands in the scene: no sky, no light and no marks on the ground.
Bounds BoundsOf(const std::vector<Renderer*>& renderers) {
    Bounds bounds;
    for (const auto* renderer : renderers) {
        const auto* material = renderer->Materials.empty() ? nullptr : renderer->Materials[0].Get();
        if (!material || material->GetShader().IsEverywhere() || material->Queue() >= 2600) continue;
        if (const Bounds own = renderer->WorldBounds(); !own.IsEmpty()) bounds.Add(own);
    }
    return bounds;
}

// From the front, a little from the right and above.
void PlaceCamera(const Options& options, const Bounds& bounds, const Pose& spot) {
    auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    camera.IsPortrait = true;
    camera.Lens.FieldOfView = options.fieldOfView;
    const Vec3 middle = bounds.IsEmpty() ? Vec3{0} : bounds.Centre();
    const float radius = std::max(glm::length(bounds.Size()) / 2, 0.5f);
    // Whole districts are seen from above their middle, before the haze takes them.
    const float distance = std::min(radius / std::sin(glm::radians(options.fieldOfView) / 2) * 0.8f, 300.0f);
    const auto point = [&](const char* name, Vec3 standard) {
        const auto found = options.points.find(name);
        return found == options.points.end() ? standard : spot * found->second;
    };
    const Vec3 eye = point("from", middle + spot.rotation * glm::normalize(Vec3{0.75f, 0.32f, 1}) * distance);
    camera.Owner().SetPose({eye, LookRotation(point("at", middle) - eye)});
}

void SavePicture(const Options& options) {
    const IVec2 size = options.size;
    const auto picture =
        MakeOwned<Texture>(TextureShape{.width = size.x, .height = size.y, .format = TextureFormat::Rgb8});
    Graphics::SetActiveTarget(nullptr);
    Graphics::ReadPixels({0, 0}, size, *picture);
    std::ofstream out(options.file, std::ios::binary);
    out << picture->ToPng();
    if (!out.flush()) throw std::runtime_error("The picture cannot be written to " + options.file);
}

// The first arrow only shows where the focus is.
void UseKeys() {
    for (const float value : {1, 0}) Devices::Write("<Keyboard>/downArrow", value), CountedFrames::Pump(10);
    std::string place;
    if (const auto* control = Focus::Selected())
        for (const auto* each = &control->Owner(); each; each = each->Parent()) place = "/" + each->Name() + place;
    fmt::print("Keys begin on {}\n", place.empty() ? "nothing" : place);
}

void Wait(const std::function<bool()>& isOver, int frames) {
    for (int i = 0; i < frames || (!isOver() && i < 5000); ++i) {
        CountedFrames::Pump();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

int Run(const Options& options) {
    std::atomic<int> errors = 0;
    Log::AddSink([&](const LogEntry& entry) { errors += entry.level >= LogLevel::Error; });
    Assets::AddSource(Pack::Open(options.packs));
    if (options.name.empty() || options.file.empty()) {
        for (const auto& name : Showcase::Names()) fmt::print("{}\n", name);
        fmt::print("or any template of the pack\n");
        return 0;
    }
    CountedFrames::Begin();
    Random::Seed(1);
    App::Start(&SetUpGame);
    Window window("Picture", options.size, true);
    const QualityEffects quality(options.quality == "low", false);
    if (options.quality == "photo") RenderQuality::SetScale(2);

    // While everything settles, nobody looks.
    RenderPipeline::SetResting(true);
    Pose spot;
    if (!options.place.empty()) {
        const auto end = std::min(options.place.find(':'), options.place.size());
        const auto place = options.place.substr(0, end), course = options.place.substr(end);
        InstantiateAsset("world/" + place);
        spot = StartOf({.place = place, .course = course.empty() ? course : course.substr(1)});
        Physics::SyncPoses();
        if (const auto ground = Physics::Raycast(spot.position + Up, -Up, 10, MaskOf(Layer::Drivable)))
            spot.position = ground.point;
    } else {
        Showcase::AddFloor();
    }
    const auto before = Renderer::All();
    const auto shown = Showcase::Show(options.name, spot);
    Wait([&] { return shown.IsDone(); }, 60);
    shown.Result();
    if (!Camera::Main()) {
        auto added = Renderer::All();
        std::erase_if(added, [&](Renderer* each) { return std::ranges::count(before, each) > 0; });
        PlaceCamera(options, BoundsOf(added), spot);
    }
    if (options.hasKeys) UseKeys();
    RenderPipeline::SetResting(false);
    CountedFrames::Pump(3);
    SavePicture(options);
    const auto drawn = Graphics::Drawn();
    fmt::print("{}: {} draws, {} triangles\n", options.file, drawn.calls, drawn.triangles);
    App::Stop();
    return errors > 0 ? 1 : 0;
}

}  // namespace

int main(int count, char** words) {
    try {
        return Run(ReadOptions(count, words));
    } catch (const std::exception& error) {
        fmt::print(stderr, "No picture. {}\n", error.what());
        return 1;
    }
}
