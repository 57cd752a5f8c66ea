/*
 * Keeps a table of named exhibits, filled through Add, and puts one of them or a template into the
 * active scene. Show looks for the full name first, then for an entry ending in "/" that begins
 * it, and last for an asset. A template for the interface that brings no canvas gets one to lie
 * on, and its spot plays no part.
 */
#include "engine/showcase/Showcase.h"

#include <algorithm>
#include <map>

#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Canvas.h"

namespace {
struct Known {
    Showcase::Exhibit show;
    std::vector<std::string> examples;
};
std::map<std::string, Known>& Exhibits() {
    // Made at first use and never freed, so statics of other files can call Add in whatever order
    // they are set up.
    static auto& exhibits = *new std::map<std::string, Known>;
    return exhibits;
}
}  // namespace

bool Showcase::Add(Name name, Exhibit show) {
    // A name that is taken keeps its first exhibit, and the second call returns false.
    return Exhibits().emplace(std::move(name.name), Known{std::move(show), std::move(name.examples)}).second;
}

std::vector<std::string> Showcase::Names() {
    std::vector<std::string> names;
    for (const auto& [name, known] : Exhibits()) {
        if (known.examples.empty()) names.push_back(name);
        for (const auto& example : known.examples) names.push_back(name + example);
    }
    return names;
}

Task<> Showcase::Show(std::string name, Pose spot) {
    auto exhibit = Exhibits().find(name);
    if (exhibit == Exhibits().end())
        exhibit = std::ranges::find_if(
            Exhibits(), [&](const auto& known) { return known.first.ends_with('/') && name.starts_with(known.first); });
    if (exhibit != Exhibits().end()) {
        // "car/nibbet", found under "car/", hands on "nibbet"; an exact match hands on an empty
        // rest.
        co_await exhibit->second.show(name.substr(exhibit->first.size()), spot);
        co_return;
    }
    const HeldAsset<Template> original(name);
    if (!original->Root().GetComponent<RectTransform>()) {
        InstantiateAsset(name).SetPose(spot);
        co_return;
    }
    SceneObject* screen = nullptr;
    if (!original->Root().GetInChildren<Canvas>(true)) {
        // A piece of the interface needs something to lie on.
        screen = &SceneObject::Create("Screen");
        screen->AddComponent<Canvas>();
        screen->AddComponent<CanvasScaler>();
    }
    InstantiateAsset(name, screen);
}

void Showcase::AddFloor() {
    auto& floor = SceneObject::Create("Floor");
    floor.SetLayer(Layer::Drivable);
    // The box is 1 high, so its top lies at height 0.
    floor.SetPosition({0, -0.5f, 0});
    auto& box = floor.AddComponent<BoxCollider>();
    box.Size = {100, 1, 100};
    box.Refresh();
}
