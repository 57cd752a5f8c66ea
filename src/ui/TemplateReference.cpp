/*
 * Loads each named template once per run and collects the names that code declares.
 */
#include "ui/TemplateReference.h"

#include "engine/assets/Assets.h"
#include "engine/core/PerRun.h"

const Template& TemplatesByName::Get(const std::string& key) {
    static PerRun<std::map<std::string, HeldAsset<Template>>> templates;
    auto& held = (*templates)[key];
    if (!held.Get()) held.Set({key});
    return *held.Get();
}

std::set<TemplatesByName::Named>& TemplatesByName::All() {
    // Made on first use and never destroyed, since static references in other sources may add to
    // it in any order.
    static auto& all = *new std::set<Named>;
    return all;
}
