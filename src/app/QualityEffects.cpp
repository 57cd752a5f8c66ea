/*
 * Applies low or high quality to the whole renderer for as long as an object lives. Level and
 * resolution are set outright by each new object, while decals, car lights and the volume are held
 * by scopes that undo themselves. _active points to the object in force, so that a newer one can
 * end the scopes of an older one first.
 */
#include "app/QualityEffects.h"

#include "cars/visuals/CarLightsFeature.h"
#include "cars/visuals/livery/QvrDecalTextureBakingSystem.h"
#include "engine/graphics/RenderQuality.h"
#include "engine/render/Volume.h"
#include "engine/services/Analytics.h"
#include "engine/services/CrashReports.h"

static Scope MakeGlobalLowQualityVolume() {
    auto& object = SceneObject::Create("Global Low Quality Volume");
    object.KeepAcrossScenes();
    auto& volume = object.AddComponent<Volume>();
    volume.Priority = 100;
    volume.GetOrAdd<BloomOverride>().Intensity.Set(0);
    volume.GetOrAdd<FilmGrainOverride>().Intensity.Set(0);
    // The object may already be gone when the scope ends, hence the check.
    return Scope([alive = Ref(&object)] {
        if (alive) Destroy(alive.Get());
    });
}

// So that a failure can be told from one on another kind of device.
static void Report(const char* property, const char* metadata, bool value) {
    const char* text = value ? "True" : "False";
    if (Analytics::Current().isCollecting) Analytics::SetUserProperty(property, text);
    CrashReports::SetMetadata(metadata, text);
}

QualityEffects::QualityEffects(bool isLow, bool isForced) {
    if (auto* before = std::exchange(_active, this)) before->End();
    RenderQuality::SetLevel(isLow ? QualityLevel::Low : QualityLevel::High);
    isLow ? RenderQuality::SetMostAcross(720) : RenderQuality::SetScale(1);
    const float fineness = isLow ? 0.5f : 1;
    _decalResolutionMultiplierHandle = QvrDecalTextureBakingSystem::ResolutionMultiplierScope(fineness, fineness);
    if (isLow) {
        _carLightLimitHandle = CarLightsFeature::CarLightLimitScope(1);
        _globalLowQualityVolume = MakeGlobalLowQualityVolume();
    }
    Report("qvr_low_quality", "LowQuality", isLow);
    Report("qvr_forced_low_quality", "ForceLowQuality", isForced);
}

QualityEffects::~QualityEffects() {
    // An object that was replaced must not clear the pointer to its successor.
    if (_active == this) _active = nullptr;
}

// Leaves the replaced object alive with empty scopes, so its destructor later undoes nothing of
// the newer one.
void QualityEffects::End() {
    for (auto* scope : {&_decalResolutionMultiplierHandle, &_carLightLimitHandle, &_globalLowQualityVolume})
        *scope = {};
}
