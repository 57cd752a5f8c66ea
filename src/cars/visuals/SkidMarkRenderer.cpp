/*
 * Collects points while a tyre skids and turns them into a ribbon mesh on a job. Simulate adds and
 * drops points, ScheduleJob builds vertices and indices from them off the calling thread, and
 * CompleteJob waits and hands the result to the mesh. The job reads the points without a lock, so
 * whatever changes them calls CompleteJob first. The runner keeps the list of enabled renderers
 * and schedules and completes their jobs together.
 */
#include "cars/visuals/SkidMarkRenderer.h"

#include "engine/core/Time.h"
#include "engine/frame/FrameLoop.h"
#include "foundation/MathUtility.h"
#include "foundation/VectorUtility.h"

REGISTER_TYPE(SkidMarkRenderer);

void SkidMarkRenderer::Simulate(bool emitting, bool grounded, Vec3 position, Vec3 normal) {
    CompleteJob();
    const bool wasEmitting = std::exchange(_emitting, emitting), wasGrounded = std::exchange(_grounded, grounded);
    const bool isSkidding = emitting && grounded;
    const float rate = isSkidding ? _staticIntensityGainRate : _staticIntensityLossRate;
    // With the default rates of 5 and 8 a second, full strength takes 0.2 s to build up and 0.125
    // s to vanish.
    _intensity = MathUtility::MoveTowards(_intensity, isSkidding ? 1.0f : 0.0f, rate * Time::DeltaTime());
    // A point added in the step where either flag changes gets intensity 0. Older marks share the
    // same ribbon, so the stretch from a zeroed end to a zeroed start is drawn fully transparent.
    const bool goesOn = emitting == wasEmitting && grounded == wasGrounded;
    if (wasEmitting && !emitting && !_skidmarkPoints.empty()) _skidmarkPoints.back().StaticIntensity = 0;
    if (isSkidding) AddPoint(position + normal * _groundOffset, normal, goesOn ? _intensity : 0);

    // The oldest points are at the front: with 163 points and a limit of 160 the first 3 go.
    if (int(_skidmarkPoints.size()) > _maxPoints)
        _skidmarkPoints.erase(_skidmarkPoints.begin(), _skidmarkPoints.end() - _maxPoints);
    const auto now = float(Time::Now());
    std::erase_if(_skidmarkPoints, [&](const auto& point) { return point.SpawnTime + _lifetime < now; });
}

void SkidMarkRenderer::AddPoint(Vec3 position, Vec3 normal, float intensity) {
    float width = _width;
    if (!_skidmarkPoints.empty()) {
        // Measured from the last point that was kept, not from the last sample, so slow sliding
        // still adds up to a new point.
        if (glm::distance(_lastEmitPosition, position) <= _distanceBetweenPoints) return;
        const Vec3 direction = VectorUtility::DirectionTo(_lastEmitPosition, position);
        const Vec3 forward = Owner().Parent() ? Owner().Parent()->ForwardAxis() : Forward;
        // Sliding straight ahead gives a dot product of 1 and _width; sliding at right angles
        // gives 0 and _widthSideways. At 60 degrees the defaults give 0.25.
        width = MathUtility::Lerp(_widthSideways, _width, glm::dot(direction, forward));
    }
    _skidmarkPoints.push_back({position, normal, intensity, width, float(Time::Now())});
    _lastEmitPosition = position;
}

void SkidMarkRenderer::ResetVisuals() {
    CompleteJob();
    _skidmarkPoints.clear();
    UpdateRendering();
}

void SkidMarkRenderer::OnEnable() {
    if (!_renderer) _renderer = Owner().GetComponent<MeshRenderer>();
    _mesh = MakeOwned<Mesh>();
    if (_renderer) _renderer->Shape = _mesh.get();
    // Sampled once at 0, 1/15 and so on up to 1, so that jobs read a plain array; a later change
    // to the curve shows only after the next enable.
    for (std::size_t i = 0; i < _curveValues.size(); ++i)
        _curveValues[i] = _intensityOverLifeTime.Evaluate(float(i) / float(_curveValues.size() - 1));
    QvrSkidmarkJobRunner::RegisterRenderer(*this);
}

void SkidMarkRenderer::OnDisable() {
    // Has to come before the mesh is released, since completing a job writes to it.
    CompleteJob();
    QvrSkidmarkJobRunner::UnregisterRenderer(*this);
    _mesh = nullptr;
    _skidmarkPoints.clear();
}

void SkidMarkRenderer::LateUpdate() { UpdateRendering(); }

// The ribbon's points are those of the world.
void SkidMarkRenderer::UpdateRendering() {
    Owner().SetPose({});
    // Below two points no job is scheduled and the mesh keeps its old shape, so it is hidden
    // instead.
    if (_renderer) _renderer->SetEnabled(CanGenerateMesh());
}

void SkidMarkRenderer::ScheduleJob() {
    if (std::exchange(_runningJob, true)) return;
    // The time is taken before the job starts, so that each point's age is measured against the
    // same moment.
    _activeJob = Job([this, time = float(Time::Now())] { UpdateSkidmarkVertices(time), UpdateSkidmarkIndices(); });
}

void SkidMarkRenderer::CompleteJob() {
    // Does nothing unless a job was scheduled, so callers need not check.
    if (!std::exchange(_runningJob, false)) return;
    _activeJob.Wait();
    _mesh->Set(std::span<const DynamicVertex>(_vertices), _indices, _bounds);
}

void SkidMarkRenderer::UpdateSkidmarkVertices(float time) {
    const auto count = int(_skidmarkPoints.size()), last = int(_curveValues.size()) - 1;
    _vertices.resize(std::size_t(2 * count));
    _bounds = {};
    for (int i = 0; i < count; ++i) {
        const auto& point = _skidmarkPoints[std::size_t(i)];
        Vec3 direction = Forward;
        // The last point has no successor and reuses the segment before it. The first two simply
        // take Forward; with the default fade count their alpha is 0.
        if (i >= 2) {
            const int from = i == count - 1 ? i - 1 : i;
            direction = VectorUtility::DirectionTo(_skidmarkPoints[std::size_t(from)].Position,
                                                   _skidmarkPoints[std::size_t(from + 1)].Position);
        }
        const Vec3 half = VectorUtility::Normalised(glm::cross(point.Normal, direction)) * (point.Width * 0.5f);
        const float age = (time - point.SpawnTime) / _lifetime;
        // A lifetime of 0 can give 0/0, which counts as fully aged, as NaN can't be turned into an
        // index. Otherwise age 0.5 gives place 7.5, halfway between samples 7 and 8.
        const float place = std::isnan(age) ? float(last) : MathUtility::Clamp01(age) * float(last);
        const auto low = int(place), high = std::min(low + 1, last);
        const float life =
            MathUtility::Lerp(_curveValues[std::size_t(low)], _curveValues[std::size_t(high)], place - float(low));
        const auto fadeCount = float(_lastPointsFadeOffCount);
        // Fades the oldest end of the ribbon: with a count of 6, points 0 to 6 are invisible,
        // point 9 is at half and point 12 at full strength.
        const float fade = fadeCount > 0 ? MathUtility::Clamp01((float(i) - fadeCount) / fadeCount) : 1;
        const Vec4 colour{1, 1, 1, point.StaticIntensity * life * fade};
        const float u = float(i) / float(count);
        _vertices[std::size_t(2 * i)] = {point.Position + half, point.Normal, colour, {u, 0}};
        _vertices[std::size_t(2 * i + 1)] = {point.Position - half, point.Normal, colour, {u, 1}};
        _bounds.Add(point.Position + half), _bounds.Add(point.Position - half);
    }
}

void SkidMarkRenderer::UpdateSkidmarkIndices() {
    _indices.clear();
    // Two triangles join each pair of neighbouring points: 3 points give 6 vertices and 12
    // indices.
    for (std::uint32_t b = 0; b + 3 < _vertices.size(); b += 2)
        for (const std::uint32_t corner : {0, 1, 2, 1, 3, 2}) _indices.push_back(b + corner);
}

void QvrSkidmarkJobRunner::Init() {
    FrameLoop::Add("ScheduleSkidmarkMeshGen", ScheduleJobs);
    FrameLoop::Add("CompleteSkidmarkMeshGen", CompleteJobs);
}

void QvrSkidmarkJobRunner::ScheduleJobs() {
    _renderersCurrentJob.clear();
    for (auto* renderer : _renderers)
        if (renderer->CanGenerateMesh()) _renderersCurrentJob.push_back(renderer);
    for (auto* renderer : _renderersCurrentJob) renderer->ScheduleJob();
}
void QvrSkidmarkJobRunner::CompleteJobs() {
    // Taking the list empties it, so a second call finds nothing to do.
    for (auto* renderer : std::exchange(_renderersCurrentJob, {})) renderer->CompleteJob();
}
