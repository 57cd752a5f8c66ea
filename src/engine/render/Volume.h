// Settings of the picture that places and moments change: bloom, depth of field and whatever else describes itself as
// an override. Volumes with a higher priority count more; a weight below 1 mixes with what lies beneath.
#pragma once
#include <memory>
#include <vector>

#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"

// A value that a volume may leave alone.
struct VolumeValue {
    float Value = 0;
    bool IsSet = false;
    FIELDS(VolumeValue, Value, IsSet)

    VolumeValue() = default;
    VolumeValue(float standard) : Value(standard) {}
    void Set(float value) { Value = value, IsSet = true; }
    operator float() const { return Value; }
};

// Its described fields are VolumeValues; they begin as what holds where no volume says otherwise.
struct VolumeOverride {
    bool IsActive = true;
    virtual ~VolumeOverride() = default;
    FIELDS(VolumeOverride, IsActive)
};

class Volume final : public ListedComponent<Volume> {
public:
    float Priority = 0;
    float Weight = 1;
    std::vector<std::shared_ptr<VolumeOverride>> Overrides;
    FIELDS(Volume, Priority, Weight, Overrides)

    template<class T>
    T* Find() const {
        for (const auto& entry : Overrides)
            if (auto* found = dynamic_cast<T*>(entry.get())) return found;
        return nullptr;
    }
    template<class T>
    T& GetOrAdd() {
        if (auto* found = Find<T>()) return *found;
        Overrides.push_back(std::make_shared<T>());
        return static_cast<T&>(*Overrides.back());
    }

    // What the volumes that are on make of an override now.
    template<class T>
    static T Current() {
        T result;
        Blend(TableOf<T>(), &result, result);
        return result;
    }

private:
    static void Blend(const TypeTable& type, void* result, const VolumeOverride& base);
};

struct BloomOverride final : VolumeOverride {
    VolumeValue Intensity = 1;
    FIELDS_OF_DERIVED(BloomOverride, VolumeOverride, Intensity)
};
struct FilmGrainOverride final : VolumeOverride {
    VolumeValue Intensity = 0;
    FIELDS_OF_DERIVED(FilmGrainOverride, VolumeOverride, Intensity)
};
struct VignetteOverride final : VolumeOverride {
    VolumeValue Intensity = 0.55f;
    FIELDS_OF_DERIVED(VignetteOverride, VolumeOverride, Intensity)
};
struct SpeedBlurOverride final : VolumeOverride {
    VolumeValue Intensity = 1;  // of the smear at the picture's edges when the eye moves fast
    FIELDS_OF_DERIVED(SpeedBlurOverride, VolumeOverride, Intensity)
};
struct DepthOfFieldOverride final : VolumeOverride {
    VolumeValue Start = 0, End = 0;  // metres from the eye: sharp up to the first, blurred from the second; both 0: off
    VolumeValue FocusPreview = 0;    // marks what is sharp
    FIELDS_OF_DERIVED(DepthOfFieldOverride, VolumeOverride, Start, End, FocusPreview)
};
