// What a car mirrors: the pictures of up to four reflection probes whose boxes it touches. Those that it mirrors
// already stay ahead of new ones, and nothing is written while they stay the same.
#pragma once
#include <array>

#include "cars/CarReceivers.h"
#include "cars/visuals/properties/QvrMaterialPropertyManager.h"
#include "cars/visuals/properties/QvrShaderMetadata.h"
#include "engine/core/Job.h"
#include "engine/render/ReflectionProbe.h"

class QvrReflectionProbeManager final : public Component, public ICarComponentsReceiver, public ICarBuildReceiver {
public:
    static constexpr std::size_t MaxQvrReflectionProbeCount = 4;

    void SetCarComponents(const CarComponents& carComponents) override;
    void SetCarBuild(const CarBuild&) override { InstantUpdate(); }
    void InstantUpdate() { ScheduleJob(), CompleteJob(); }
    void ScheduleJob();
    void CompleteJob();
    ::Bounds Bounds() const;  // the box around the car, upright

    void OnEnable() override;
    void OnDisable() override;
    FIELDS(QvrReflectionProbeManager, _boundsCenter, _boundExtents, _shaderMetadata)

private:
    struct ReflectionProbeMaterialPropertyBlock;
    struct Candidate {
        Ref<ReflectionProbe> probe;
        ::Bounds bounds;
    };
    static constexpr std::size_t MostConsidered = 6;
    using Overlapping = std::vector<Ref<ReflectionProbe>>;
    void InitialiseSceneReflectionProbeData();

    Vec3 _boundsCenter{0, 0.6f, 0}, _boundExtents{1, 0.7f, 2.4f};
    Ref<QvrShaderMetadata> _shaderMetadata;
    CarPropertyBlock<ReflectionProbeMaterialPropertyBlock> _reflectionProbeMpb;
    std::vector<Candidate> _reflectionProbes;  // those of the scene when the car was enabled
    std::optional<Overlapping> _lastSubmittedReflectionProbes;
    bool _hasJobInstance = false;
    std::vector<std::size_t> _overlapping;
    Job _activeJob;
};

class QvrReflectionProbeJobScheduler {
public:
    static void Init();
    static void RegisterManager(QvrReflectionProbeManager& manager);
    static void UnregisterManager(QvrReflectionProbeManager& manager);
    static void ScheduleJobs();
    static void CompleteJobs();

private:
    static inline std::vector<QvrReflectionProbeManager*> _registeredManagers;
};

// Makes all parts of the car take their light at one place.
class ProbeAnchorManager final : public Component, public ICarComponentsReceiver {
public:
    void SetCarComponents(const CarComponents& carComponents) override;
    FIELDS(ProbeAnchorManager, _probeAnchorTransform)

private:
    Ref<SceneObject> _probeAnchorTransform;
};
