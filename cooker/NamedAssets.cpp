// What components and settings name by key, to be loaded once it is needed, exists: a sound, a picture, another screen.
#include <map>
#include <set>

#include "cooker/Checks.h"
#include "cooker/definitions/EachValue.h"
#include "engine/assets/Assets.h"
#include "engine/assets/DataAsset.h"
#include "engine/assets/Template.h"

namespace cook {

// Loads the held assets one at a time and looks through their fields for keys of assets that do
// not exist. The first asset whose own text names such a key gets the blame; one that only shows
// it, as an heir of another, is noted and waits.
static const bool IsKnown = AddCheck([](Findings& findings) {
    const auto read = Assets::Reader();
    std::map<std::string, Findings::Finding> inherited;  // by what does not exist
    std::set<std::string> found;
    for (const auto& key : Assets::HeldKeys()) {
        auto& asset = Assets::LoadNow<Asset>(key);
        const auto check = [&](const TypeTable& type, Object& object, const std::string& name) {
            EachMissingAsset(type, type.fromObject(&object), [&](const std::string& path, const std::string& missing) {
                const auto text = fmt::format("{} {}: there is no asset \"{}\"", name, path, missing);
                if (!read(key).bytes.contains('"' + missing + '"')) {
                    // emplace keeps the first finding for a missing key, so ten heirs of one
                    // mistake make one line.
                    inherited.emplace(missing, Findings::Finding{key, text});
                } else if (found.insert(missing).second) {
                    findings.Add(key, text);
                }
            });
        };
        if (auto* view = dynamic_cast<Template*>(&asset))
            view->Root().EachInHierarchy([&](SceneObject& object) {
                for (auto* component : object.Components())
                    check(component->Type(), *component, object.Path() + " " + std::string(component->Type().name));
            });
        else if (auto* data = dynamic_cast<DataAsset*>(&asset))
            check(*TypeRegistry::Find(typeid(*data)), *data, "its");
        // Comes after both branches, because view and data point into this asset.
        Assets::Release(&asset);
    }
    // Has to wait for the end, since the asset that writes the key may be visited after its heirs.
    for (const auto& [missing, finding] : inherited)
        if (!found.contains(missing)) findings.Add(finding.key, finding.text);
});

}  // namespace cook
