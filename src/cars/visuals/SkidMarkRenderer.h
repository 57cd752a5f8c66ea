// The mark that one tyre leaves: a ribbon on the road that fades in as the slide builds up, fades with age and ends
// after its lifetime. Its mesh is made anew on other threads each frame.
#pragma once
#include <array>

#include "engine/core/Job.h"
#include "engine/data/Curve.h"
#include "engine/render/MeshRenderer.h"

struct SkidMarkPoint {
    Vec3 Position{0};  // above the road by the ground offset
    Vec3 Normal{0, 1, 0};
    float StaticIntensity = 0;
    float Width = 0;
    float SpawnTime = 0;
};

class SkidMarkRenderer final : public Component {
public:
    // One sample in each physics step.
    void Simulate(bool emitting, bool grounded, Vec3 position, Vec3 normal);
    void ResetVisuals();
    const std::vector<SkidMarkPoint>& Points() const { return _skidmarkPoints; }

    bool CanGenerateMesh() const { return _skidmarkPoints.size() > 1; }
    void ScheduleJob();
    void CompleteJob();

    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    FIELDS(SkidMarkRenderer, _renderer, _maxPoints, _lastPointsFadeOffCount, _width, _widthSideways, _groundOffset,
           _lifetime, _distanceBetweenPoints, _staticIntensityGainRate, _staticIntensityLossRate,
           _intensityOverLifeTime)

private:
    void AddPoint(Vec3 position, Vec3 normal, float intensity);
    void UpdateSkidmarkVertices(float time);
    void UpdateSkidmarkIndices();
    void UpdateRendering();

    Ref<MeshRenderer> _renderer;
    int _maxPoints = 160;
    int _lastPointsFadeOffCount = 6;
    float _width = 0.2f, _widthSideways = 0.3f;  // along the car's forward axis, and across it
    float _groundOffset = 0.012f;
    float _lifetime = 14;  // seconds
    float _distanceBetweenPoints = 0.3f;
    float _staticIntensityGainRate = 5, _staticIntensityLossRate = 8;  // per second
    Curve _intensityOverLifeTime = Curve::Smooth({{0, 0.75f}, {0.6f, 0.6f}, {1, 0}});

    std::vector<SkidMarkPoint> _skidmarkPoints;  // oldest first
    std::array<float, 16> _curveValues{};
    bool _emitting = false, _grounded = false;
    float _intensity = 0;
    Vec3 _lastEmitPosition{0};
    Owned<Mesh> _mesh;
    bool _runningJob = false;
    Job _activeJob;
    std::vector<DynamicVertex> _vertices;
    std::vector<std::uint32_t> _indices;
    Bounds _bounds;
};

class QvrSkidmarkJobRunner {
public:
    static void Init();
    static void RegisterRenderer(SkidMarkRenderer& renderer) { _renderers.push_back(&renderer); }
    static void UnregisterRenderer(SkidMarkRenderer& renderer) {
        std::erase(_renderers, &renderer), std::erase(_renderersCurrentJob, &renderer);
    }
    static void ScheduleJobs();
    static void CompleteJobs();

private:
    static inline std::vector<SkidMarkRenderer*> _renderers, _renderersCurrentJob;
};
