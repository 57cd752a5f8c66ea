#include "cooker/cars/BodySlots.h"

#include <algorithm>

#include "cooker/Generator.h"

namespace cook {

static constexpr const char* SlotsPath = "cars/slots.json";

static std::string SlotOf(const std::string& part) { return part.substr(0, part.find('_')); }

BodySlots::BodySlots(Job& job) : _slots(job.Document<std::map<std::string, BodySlot>>(SlotsPath)) {}

const BodySlot& BodySlots::Of(const std::string& part) const {
    const auto slot = _slots.find(SlotOf(part));
    if (slot == _slots.end()) throw std::runtime_error(part + " is made for a slot that is not in " + SlotsPath);
    return slot->second;
}

Mods BodySlots::ModsOf(const std::map<std::string, CarMesh>& parts) const {
    for (const auto& needed : FactoryParts())
        if (!parts.contains(needed)) throw std::runtime_error("nothing makes its part " + needed);
    Mods mods;
    for (const auto& [part, mesh] : parts) {
        auto mod = part;
        for (const auto& covered : Of(part).Covers)
            if (part.ends_with("_" + covered)) mod.resize(part.size() - covered.size() - 1);
        mods[mod].push_back(part);
    }
    return mods;
}

std::vector<std::string> BodySlots::FactoryParts(const std::string& mod) const {
    const auto& replaced = mod.empty() ? std::vector<std::string>{} : Of(mod).Covers;
    std::vector<std::string> parts;
    for (const auto& [slot, plan] : _slots)
        if (plan.Covers.empty() && slot != SlotOf(mod) && std::ranges::find(replaced, slot) == replaced.end())
            parts.push_back(FactoryPart(slot));
    return parts;
}

static const bool IsKnown = AddGenerator({"part slots", SlotsPath, [](Job& job) { BodySlots{job}; }});

}  // namespace cook
