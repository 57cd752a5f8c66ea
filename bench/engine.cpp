/*
 * Compares three services of the engine with the same work done by plainer means: JSON through
 * type descriptions, copies of a template, and frames full of waiting tasks and components. Each
 * measurement prepares its data outside the timed part and reports to the same Measures, which
 * gives the exit code. They share one running app, so the order matters: the frames come last
 * because their 10,000 objects stay until the reset and would slow the others.
 */
#include <benchmark/benchmark.h>

#include <boost/json/parse.hpp>
#include <boost/json/serialize.hpp>

#include "bench/Measure.h"
#include "engine/core/Waits.h"
#include "engine/data/Json.h"
#include "engine/frame/App.h"
#include "engine/scene/SceneObject.h"

namespace {

struct BenchPart {
    std::string Name;
    int Number = 0;
    float Weight = 0;
    Vec3 Place{0};
    bool IsFitted = false;
    FIELDS(BenchPart, Name, Number, Weight, Place, IsFitted)
};
struct BenchCar {
    std::string Id, Maker;
    std::vector<BenchPart> Parts;
    std::map<std::string, float> Tuning;
    std::optional<int> Price;
    FIELDS(BenchCar, Id, Maker, Parts, Tuning, Price)
};
class PlainStyle final : public JsonStyle {};

void MeasureJson(Measures& measures) {
    std::vector<BenchCar> cars(400);
    // The braces are evaluated in order, so the name and the grip use the old number and the price
    // takes it and counts on. The parts below see the next one: in the first car i is already 1,
    // and part 3 gets Number 3.
    for (int i = 0; auto& car : cars) {
        car = {"car_" + std::to_string(i), "Hestrel", {}, {{"grip", 0.1f * float(i)}, {"drag", 1.5f}}, i++};
        for (int part = 0; part < 40; ++part)
            car.Parts.push_back(
                {"part_" + std::to_string(part), part * i, float(part) / 7, {1, float(i) / 3, 0}, part % 2 == 0});
    }
    const PlainStyle style;
    // Both ways start from this text and end with text again, so only what lies between differs.
    const auto text = ToJson(cars, style);
    measures.Compare(
        "json through type descriptions", 2.5,
        [&] {
            const auto read = FromJson<std::vector<BenchCar>>(text, style);
            benchmark::DoNotOptimize(ToJson(read, style));
        },
        [&] { benchmark::DoNotOptimize(boost::json::serialize(boost::json::parse(text))); });
}

class BenchLabel : public Component {
public:
    std::string Text;
    Colour Tint;
    Ref<SceneObject> Target;
    FIELDS(BenchLabel, Text, Tint, Target)
};
REGISTER_TYPE(BenchLabel);

// How an object is made is passed in, so the template and the baseline get exactly the same tree.
SceneObject& BuildByHand(SceneObject& (*create)(std::string, SceneObject*)) {
    auto& root = create("root", nullptr);
    for (int i = 0; i < 499; ++i) {
        // Every tenth child hangs on the root and the next nine on that child: 10 is below the
        // root, 11 to 19 are below 10. With the root that makes 500 objects, 50 of them directly
        // under it.
        auto& child = create("child", i % 10 == 0 ? &root : root.Children().back());
        child.SetLocalPosition({float(i), 0, 0});
        auto& label = child.AddComponent<BenchLabel>();
        // Too long for the space that common string types keep inside themselves, so each copy has
        // to allocate.
        label.Text = "Some text that is no longer short";
        label.Tint = {1, 0, 0, 1};
        label.Target = &root;
    }
    return root;
}

void MeasureCopies(Measures& measures) {
    auto& original = BuildByHand([](std::string name, SceneObject* parent) -> SceneObject& {
        return parent ? SceneObject::Create(std::move(name), parent) : SceneObject::CreateDormant(std::move(name));
    });
    // A frame follows so that the removal is finished and copies do not pile up. Both ways pay for
    // it.
    const auto remove = [](SceneObject& copy) {
        Destroy(&copy);
        App::Pump();
    };
    measures.Compare(
        "copy of a template of 500 objects", 3, [&] { remove(Instantiate(original)); },
        [&] { remove(BuildByHand(&SceneObject::Create)); });
    Destroy(&original);
}

int updates = 0, tests = 0;
class BenchCounter : public Component {
public:
    void Update() override { ++updates; }
};

void MeasureFrames(Measures& measures) {
    constexpr int Count = 10000, Frames = 20;
    std::vector<Component*> components;
    // The count starts at zero and only rises, so the condition does not come true and each task
    // keeps asking in every frame.
    std::vector<std::function<bool()>> conditions(Count, [] { return ++tests < 0; });
    CancelSource end;
    for (const auto& condition : conditions) {
        components.push_back(&SceneObject::Create("counter").AddComponent<BenchCounter>());
        WaitUntil(condition, end.get_token()).Forget();
    }
    measures.Compare(
        "frame with 10,000 waiting tasks and 10,000 components", 6, [] { App::Pump(Frames); },
        [&] {
            // The bare cost of the same calls: 20 frames with 10,000 conditions and 10,000 updates
            // are 400,000 calls, without any scheduling.
            for (int frame = 0; frame < Frames; ++frame) {
                for (const auto& condition : conditions) benchmark::DoNotOptimize(condition());
                for (auto* component : components) component->Update();
            }
        });
    // The tasks wait for something that does not come, so they are told to stop before this
    // function ends.
    end.request_stop();
}

}  // namespace

int main() {
    Measures measures;
    MeasureJson(measures);
    MeasureCopies(measures);
    MeasureFrames(measures);
    App::Reset();
    return measures.Result();
}
