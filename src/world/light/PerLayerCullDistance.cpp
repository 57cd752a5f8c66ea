/*
 * Reads cull distances per layer from a JSON asset and gives them to cameras. The settings are
 * sorted by camera kind at the first query, and the feature writes the matching distances into
 * each camera when its passes are gathered; it adds no pass of its own.
 */
#include "world/light/PerLayerCullDistance.h"

#include <set>

#include "engine/assets/Assets.h"
#include "engine/assets/Content.h"

static const bool IsKindKnown =
    Assets::RegisterKind("culldistances", [](const std::string& key, std::string text) -> Asset* {
        // Owned until release, so a failed read frees it on the way out.
        auto settings = MakeOwned<PerLayerCullDistanceSettings>();
        try {
            ContentInput().Read(*settings, ParseJson(text, true));
        } catch (const std::exception& error) {
            throw AssetError(key, error.what());
        }
        return settings.release();
    });

int LayerToDistance::LayerIndex() const {
    for (const auto& [name, number] : EnumNamesOf(::Layer{}))
        if (name == Layer) return int(number);
    return -1;
}

void PerLayerCullDistanceSettings::UpdateData() {
    std::set<std::string> seen;
    for (const auto& entry : _cullDistances) {
        // A layer counts as seen whatever its camera kinds are, so a second entry for it is
        // dropped even if it names other kinds.
        if (!entry.Valid() || !seen.insert(entry.Layer).second) continue;
        const auto kinds = entry.CameraTypes.empty() ? std::vector{CameraKind::Game} : entry.CameraTypes;
        for (const auto kind : kinds) _sanitizedCameraTypeToCullDistance[kind].push_back(entry);
    }
}

const std::vector<LayerToDistance>& PerLayerCullDistanceSettings::GetCullDistances(CameraKind cameraType) {
    // An empty map means not sorted yet. Once it is filled, later changes to the entries are not
    // picked up.
    if (_sanitizedCameraTypeToCullDistance.empty()) UpdateData();
    return _sanitizedCameraTypeToCullDistance[cameraType];
}

void PerLayerCullDistanceFeature::AddPasses(Camera& camera, std::vector<RenderPass*>&) {
    constexpr auto Key = "world/layers";
    // Settings given from outside skip the search, and the flag limits it to one try.
    if (!Settings && !std::exchange(_isSought, true) && Assets::Exists(Key)) {
        _found.Set({Key});
        Settings = _found.Get();
    }
    if (!Settings) return;
    // Cleared first, so that layers without an entry fall back to 0 and keep nothing from an
    // earlier call.
    camera.LayerReach = {};
    for (const auto& entry : Settings->GetCullDistances(camera.Kind))
        if (const int layer = entry.LayerIndex(); layer >= 0) camera.LayerReach[std::size_t(layer)] = entry.Distance;
}
