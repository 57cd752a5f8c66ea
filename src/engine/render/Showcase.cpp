#include "engine/render/Showcase.h"

#include <map>

#include "engine/assets/Template.h"

static std::map<std::string, Showcase::Exhibit>& Exhibits() {
    static auto& exhibits = *new std::map<std::string, Showcase::Exhibit>;
    return exhibits;
}

bool Showcase::Add(std::string name, Exhibit show) {
    return Exhibits().emplace(std::move(name), std::move(show)).second;
}

std::vector<std::string> Showcase::Names() {
    std::vector<std::string> names;
    for (const auto& [name, show] : Exhibits()) names.push_back(name);
    return names;
}

Task<> Showcase::Show(std::string name, Pose spot) {
    for (const auto& [known, show] : Exhibits()) {
        if (known == name || (known.ends_with('/') && name.starts_with(known))) {
            co_await show(name.substr(known.size()), spot);
            co_return;
        }
    }
    Instantiate(Assets::LoadNow<Template>(name).Root()).SetPose(spot);
}
