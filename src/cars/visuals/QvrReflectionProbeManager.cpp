/*
 * Finds the reflection probes whose boxes touch a car and hands up to four of them to its shaders.
 * On enabling, a manager collects the scene's probes and registers with the scheduler, which
 * drives all managers in two frame steps: ScheduleJob starts the overlap test as a job,
 * CompleteJob waits for it, orders the hits and writes them if they changed. InstantUpdate does
 * both at once. The job shares _reflectionProbes and _overlapping with the manager, so these may
 * be touched only after a Wait.
 */
#include "cars/visuals/QvrReflectionProbeManager.h"

#include <algorithm>

#include "cars/CarManager.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/Scenes.h"

REGISTER_TYPE(QvrReflectionProbeManager);
REGISTER_TYPE(ProbeAnchorManager);

struct QvrReflectionProbeManager::ReflectionProbeMaterialPropertyBlock final : QvrMaterialPropertyBlock {
    using Type = QvrMaterialPropertyType;
    // The arrays have a fixed length; the cubemaps need a property per slot, so a change of the
    // maximum also needs a change in that list.
    static constexpr int Length = int(MaxQvrReflectionProbeCount);
    QvrMaterialProperty& ReflectionProbeCount = CreateProperty("_QvrReflectionProbeCount", Type::Int);
    QvrMaterialProperty& ReflectionProbePosition =
        CreateProperty("_QvrReflectionProbePosition", Type::VectorArray, Length);
    QvrMaterialProperty& ReflectionProbeBoxMin = CreateProperty("_QvrReflectionProbeBoxMin", Type::VectorArray, Length);
    QvrMaterialProperty& ReflectionProbeBoxMax = CreateProperty("_QvrReflectionProbeBoxMax", Type::VectorArray, Length);
    QvrMaterialProperty& ReflectionProbeHdr = CreateProperty("_QvrReflectionProbeHdr", Type::VectorArray, Length);
    std::array<QvrMaterialProperty*, MaxQvrReflectionProbeCount> Cubemaps{
        &CreateProperty("_QvrReflectionProbeCubemap0", Type::Texture),
        &CreateProperty("_QvrReflectionProbeCubemap1", Type::Texture),
        &CreateProperty("_QvrReflectionProbeCubemap2", Type::Texture),
        &CreateProperty("_QvrReflectionProbeCubemap3", Type::Texture)};

    void Set(const Overlapping& probes) {
        ReflectionProbeCount.Set(int(probes.size()));
        // Slots beyond the count are written too, with an empty box and a black cube, so that no
        // picture of an earlier probe stays bound.
        for (int i = 0; i < Length; ++i) {
            const auto* probe = std::size_t(i) < probes.size() ? probes[std::size_t(i)].Get() : nullptr;
            const ::Bounds box = probe ? probe->WorldBounds() : ::Bounds{Vec3{0}, Vec3{0}};
            // The spare fourth component carries a flag for box projection here, and the blend
            // distance in the box maximum below.
            ReflectionProbePosition.Set(i, Vec4{box.Centre(), probe && probe->UsesBoxProjection ? 1.0f : 0.0f});
            ReflectionProbeBoxMin.Set(i, Vec4{box.min, 0});
            ReflectionProbeBoxMax.Set(i, Vec4{box.max, probe ? probe->BlendDistance : 0});
            ReflectionProbeHdr.Set(i, probe ? ReflectionProbe::HdrDecodeValues() : Vec4{0});
            Cubemaps[std::size_t(i)]->Set(probe ? probe->Picture() : &Texture::BlackCube());
        }
    }
};

void QvrReflectionProbeManager::SetCarComponents(const CarComponents& carComponents) {
    _reflectionProbeMpb.SetManager(carComponents.CarManager->MaterialPropertyManager());
    // Forgetting the last list forces a write, as the new manager has received nothing from this
    // car yet.
    _lastSubmittedReflectionProbes.reset();
}

::Bounds QvrReflectionProbeManager::Bounds() const {
    const SceneObject& object = Owner();
    // Sums each axis' reach along the world axes, which gives the upright box around the turned
    // one. For a car turned by 90 degrees, half extents of 1 and 2.4 along x and z become 2.4 and
    // 1.
    const Vec3 half = glm::abs(object.RightAxis()) * _boundExtents.x + glm::abs(object.UpAxis()) * _boundExtents.y +
                      glm::abs(object.ForwardAxis()) * _boundExtents.z;
    const Vec3 centre = object.ToWorld(_boundsCenter);
    return {centre - half, centre + half};
}

void QvrReflectionProbeManager::InitialiseSceneReflectionProbeData() {
    _reflectionProbes.clear();
    // Keeps a copy of each box, so that the job works on plain numbers and never touches a probe.
    // A probe that moves or appears later is not taken into account until the car is enabled
    // again.
    for (auto* probe : Scenes::FindAll<ReflectionProbe>())
        if (probe->IsActiveAndEnabled() && probe->Picture()) _reflectionProbes.push_back({probe, probe->WorldBounds()});
}

void QvrReflectionProbeManager::ScheduleJob() {
    if (!_reflectionProbeMpb.HasManager() || !IsActiveAndEnabled()) return;
    // An earlier job may still be writing _overlapping, which the new one clears.
    _activeJob.Wait();
    _hasJobInstance = true;
    // The car's box is captured by value now, since the car may move while the job runs.
    _activeJob = Job([this, car = Bounds()] {
        _overlapping.clear();
        // Stops at six hits, in the order of the list, not by distance. Boxes that merely touch
        // count as overlapping.
        for (std::size_t i = 0; i < _reflectionProbes.size() && _overlapping.size() < MostConsidered; ++i) {
            const ::Bounds& box = _reflectionProbes[i].bounds;
            if (glm::all(glm::lessThanEqual(car.min, box.max)) && glm::all(glm::greaterThanEqual(car.max, box.min)))
                _overlapping.push_back(i);
        }
    });
}

void QvrReflectionProbeManager::CompleteJob() {
    if (!_reflectionProbeMpb.HasManager() || !_shaderMetadata || !_hasJobInstance) return;
    auto& block = _reflectionProbeMpb.Prepare(_shaderMetadata->ReflectionProbeShaders);
    _hasJobInstance = false;
    _activeJob.Wait();
    const auto& last = _lastSubmittedReflectionProbes;
    Overlapping ordered;
    // Two passes put the probes already shown first. If A, B and C overlap and B and C were shown,
    // the result is B, C, A; the cut to four below then drops newcomers first. Probes that are
    // gone are skipped.
    for (const bool areMirroredAlready : {true, false}) {
        for (const auto i : _overlapping) {
            const auto& probe = _reflectionProbes[i].probe;
            if (probe && (last && std::ranges::find(*last, probe) != last->end()) == areMirroredAlready)
                ordered.push_back(probe);
        }
    }
    if (ordered.size() > MaxQvrReflectionProbeCount) ordered.resize(MaxQvrReflectionProbeCount);
    // The order counts as well, since it decides the slots. After a reset there is no last list,
    // which differs even from an empty one, so a count of zero is still written.
    if (last == ordered) return;
    block.Set(ordered);
    _lastSubmittedReflectionProbes = std::move(ordered);
}

void QvrReflectionProbeManager::OnEnable() {
    // Must come first: registering updates the car at once and needs the list.
    InitialiseSceneReflectionProbeData();
    QvrReflectionProbeJobScheduler::RegisterManager(*this);
}
void QvrReflectionProbeManager::OnDisable() {
    QvrReflectionProbeJobScheduler::UnregisterManager(*this);
    // CompleteJob may have returned before its own wait, for instance without shader metadata. The
    // list must not be cleared under a running job.
    _activeJob.Wait();
    _reflectionProbes.clear();
    _lastSubmittedReflectionProbes.reset();
}

void QvrReflectionProbeJobScheduler::Init() {
    // Scheduling for all cars comes before completing any, so their jobs can overlap in time.
    FrameLoop::Add("ScheduleQvrReflectionProbeJobs", ScheduleJobs);
    FrameLoop::Add("CompleteQvrReflectionProbeJob", CompleteJobs);
}

void QvrReflectionProbeJobScheduler::RegisterManager(QvrReflectionProbeManager& manager) {
    _registeredManagers.push_back(&manager);
    manager.InstantUpdate();
}
void QvrReflectionProbeJobScheduler::UnregisterManager(QvrReflectionProbeManager& manager) {
    std::erase(_registeredManagers, &manager);
    manager.CompleteJob();
}
void QvrReflectionProbeJobScheduler::ScheduleJobs() {
    for (auto* manager : _registeredManagers) manager->ScheduleJob();
}
void QvrReflectionProbeJobScheduler::CompleteJobs() {
    for (auto* manager : _registeredManagers) manager->CompleteJob();
}

void ProbeAnchorManager::SetCarComponents(const CarComponents& carComponents) {
    for (const auto& receiver : carComponents.Renderers) receiver->ProbeAnchor = _probeAnchorTransform;
}
