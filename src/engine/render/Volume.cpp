#include "engine/render/Volume.h"

#include <algorithm>

REGISTER_TYPE(Volume);
REGISTER_TYPE(BloomOverride);
REGISTER_TYPE(FilmGrainOverride);
REGISTER_TYPE(VignetteOverride);
REGISTER_TYPE(SpeedBlurOverride);
REGISTER_TYPE(DepthOfFieldOverride);

void Volume::Blend(const TypeTable& type, void* result, const VolumeOverride& base) {
    auto volumes = All();
    std::ranges::stable_sort(volumes, {}, &Volume::Priority);
    for (const auto* volume : volumes) {
        for (const auto& entry : volume->Overrides) {
            const VolumeOverride* wantedSet = entry.get();
            if (!wantedSet || !wantedSet->IsActive || typeid(*wantedSet) != typeid(base)) continue;
            for (const auto& field : type.fields) {
                if (*field.type().info != typeid(VolumeValue)) continue;
                // The most derived object: where the fields are counted from.
                const auto& wanted = *static_cast<const VolumeValue*>(field.in(dynamic_cast<void*>(entry.get())));
                auto& value = *static_cast<VolumeValue*>(field.in(result));
                if (wanted.IsSet) value.Value += (wanted.Value - value.Value) * std::clamp(volume->Weight, 0.0f, 1.0f);
            }
        }
    }
}
