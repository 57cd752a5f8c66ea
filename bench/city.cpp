// What a district costs: to load, to hold, and to look at from every road.
#include <epoxy/gl.h>
#include <unistd.h>

#include <fstream>

#include "SetUp.h"
#include "bench/Measure.h"
#include "engine/assets/Pack.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/RenderQuality.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/window/Window.h"
#include "world/CourseBook.h"

namespace {

constexpr const char* Districts[] = {"brinehook", "vesperfell"};

// The second number of statm counts the resident pages; the first, the whole address space, is
// read only to get past it. With pages of 4096 bytes, 50,000 of them are 204.8 MB.
double Megabytes() {
    std::ifstream statm("/proc/self/statm");
    double all = 0, resident = 0;
    statm >> all >> resident;
    return resident * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

// Reads all that belongs to a place and unpacks it, pictures too.
void ReadAll(const AssetSource& pack, const std::string& place) {
    for (const auto& key : pack.Keys()) {
        if (!key.starts_with("world/" + place)) continue;
        const auto found = pack.Read(key);
        // The picture is owned by a temporary and goes at once, so the baseline pays for unpacking
        // but does not pile pictures up.
        if (found->kind == "texture") Owned<Texture>(Texture::Read(key, found->bytes));
    }
}

struct LoadedDistrict {
    Template& original;
    explicit LoadedDistrict(const std::string& name) : original(Assets::LoadNow<Template>("world/" + name)) {
        Instantiate(original.Root());
    }
    ~LoadedDistrict() {
        // The objects made from the template go first, a frame lets their removal finish, and only
        // then is the template released.
        Scenes::UnloadAll();
        App::Pump(1);
        Assets::Release(&original);
    }
};

struct View {
    Pose eye;
    std::string name;
    // Longer than any frame, so the first round replaces it; later rounds keep the shortest.
    double seconds = 1e9;
};

// From where a driver sits, every 40 m along each road, both ways.
std::vector<View> ViewsOf(const std::string& district) {
    std::vector<View> views;
    auto& book = Assets::LoadNow<CourseBook>("world/" + district + "/courses");
    for (const auto& road : book.Courses.Roads) {
        const Spline way = road.ToSpline();
        // The road is cut into equal parts with a view in the middle of each: 130 m give three, at
        // 1/6, 1/2 and 5/6 of the way. A road under 40 m gives none.
        const int count = int(way.Length() / 40);
        for (int i = 0; i < count; ++i)
            for (const bool isForward : {true, false}) {
                const auto [position, tangent, up] = way.Evaluate((float(i) + 0.5f) / float(count));
                // The ray starts 20 above the way and reaches 20 below it. Only drivable ground
                // stops it, so a roof or a wall in between does not lift the eye.
                const auto ground = Physics::Raycast(position + Up * 20.0f, -Up, 40, MaskOf(Layer::Drivable));
                views.push_back({{ground.point + Up * 1.9f, LookRotation(isForward ? tangent : -tangent)},
                                 fmt::format("{} at {:.0f} m{}", road.Id, (float(i) + 0.5f) * 40,
                                             isForward ? "" : ", looking back")});
            }
    }
    Assets::Release(&book);
    return views;
}

bool FlyAlongAllRoads(const std::string& district) {
    const LoadedDistrict loaded(district);
    auto& eye = SceneObject::Create("Eye");
    eye.AddComponent<Camera>().Lens.FieldOfView = 62;
    // The views are found by rays against the district's ground, so it has to be loaded by now.
    auto views = ViewsOf(district);
    // Going round all views three times, rather than three times at each, keeps one disturbance
    // from spoiling all tries of a view. What is only paid at first sight falls out as well.
    for (int round = 0; round < 3; ++round)
        for (auto& view : views) {
            eye.SetPose(view.eye);
            const auto start = std::chrono::steady_clock::now();
            App::Pump(1, 0);
            // Without this only the handing over of commands would be timed, not the drawing.
            glFinish();
            view.seconds =
                std::min(view.seconds, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        }
    std::ranges::sort(views, {}, &View::seconds);
    // Sorted by time, the last view is the slowest. With 30 ms there and 12 ms in the middle the
    // ratio is 2.5, which is too much. At least three views are needed for the list below.
    const double middle = views[views.size() / 2].seconds, ratio = views.back().seconds / middle;
    for (std::size_t i = 1; i <= 3; ++i)
        fmt::print("  {}: {:.1f} ms, the middle one {:.1f}\n", views[views.size() - i].name,
                   views[views.size() - i].seconds * 1000, middle * 1000);
    fmt::print("{}'s slowest place against the middle one: ratio {:.2f}, limit 2\n", district, ratio);
    return ratio <= 2;
}

}  // namespace

int main() {
    App::Start(&SetUpGame);
    const Window window("City", {1280, 720}, true);
    RenderQuality::SetLevel(QualityLevel::Low);
    const auto pack = Pack::Open("build/packs");
    Assets::AddSource(pack);

    Measures measures;
    bool isOver = false;
    for (const std::string district : Districts) {
        // The joined name is a temporary, but it lives until Compare has returned. Each round
        // loads and unloads the district anew, so its time includes the unloading.
        measures.Compare(("loading " + district + " against reading it").c_str(), 3,
                         [&] { const LoadedDistrict loaded(district); }, [&] { ReadAll(*pack, district); });
    }
    {
        // The block ends the district's life before the flights, which load their own.
        const LoadedDistrict loaded(Districts[0]);
        // With a camera the district is also drawn, so what drawing brings into memory is counted.
        SceneObject::Create("Eye").AddComponent<Camera>();
        App::Pump(3);
        const double ratio = Megabytes() / 400;
        fmt::print("memory with a district against 400 MB: ratio {:.2f}, limit 1\n", ratio);
        isOver |= ratio > 1;
    }
    // This operator does not stop early, so the second district is flown through even if the first
    // was too slow.
    for (const auto* district : Districts) isOver |= !FlyAlongAllRoads(district);
    App::Stop();
    return isOver ? 1 : measures.Result();
}
