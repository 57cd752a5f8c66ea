#include "driving/RacePathLine.h"

#include <algorithm>

#include "engine/core/Job.h"
#include "foundation/ComparisonUtility.h"
#include "foundation/SpringUtility.h"

REGISTER_TYPE(RacePathLineSettings);
REGISTER_TYPE(RacePathLine);

static const bool IsShaderKnown = Shader::AddBuiltIn("RacingLine",
#include "driving/shaders/RacingLine.shader"
);

void RacePathLine::BindRacePathEntityTracker(const Ref<RacePathEntityTracker>& tracker) {
    _racePathEntityTracker = tracker;
}

void RacePathLine::SetLapCount(int lapCount) { _lapCount = lapCount; }

void RacePathLine::OnEnable() {
    _held.Set(_settings);
    if (!RacePath || !_held.Get()) return;
    _pathChanged = RacePath->Changed.Subscribe([this] { _splinesDirty = true; });
    // It lies flat on the ground.
    auto& object = SceneObject::Create("Race Line Renderer", &Owner());
    object.SetPose({Vec3{0}, LookRotation(-Up, Forward)});
    _ribbon = &object.AddComponent<LineStrip>();
    _ribbon->Materials = {_held->LineMaterial};
    _ribbon->SetForcedOff(true);
    _splinesDirty = true;
}

void RacePathLine::OnDisable() {
    _pathChanged.End();
    if (_ribbon) Destroy(&_ribbon->Owner());
}

void RacePathLine::Update() {
    if (!_ribbon || !RacePath) return;
    // It leads on from the next gate: whoever has missed that one would be sent away from it.
    _ribbon->SetForcedOff(!_racePathEntityTracker || _racePathEntityTracker->MustTurnBack());
    if (!_racePathEntityTracker) return;
    if (std::exchange(_splinesDirty, false)) UpdateLinePoints();
    UpdateValues();
}

namespace {

struct RoadPathLinePoint {
    Vec3 SplinePosition{0};
    RaycastHit Ground;  // false where there is none
};

std::vector<RoadPathLinePoint> SamplePoints(const RacePath& path, int count) {
    constexpr int batch = 64;
    const auto& spline = *path.PrimarySpline();
    const auto pieces = float(spline.IsClosed() ? count : count - 1);
    std::vector<RoadPathLinePoint> points(static_cast<std::size_t>(count));
    std::vector<Job> jobs;
    for (int first = 0; first < count; first += batch)
        jobs.emplace_back([&, first] {
            for (int i = first; i < std::min(first + batch, count); ++i) {
                const Vec3 position = spline.Evaluate(float(i) / pieces).position;
                points[std::size_t(i)] = {position, path.TryGetGround(position)};
            }
        });
    jobs.clear();  // waits for all of them
    return points;
}

// Follows kerbs exactly, and comes down gently behind a step. It never sinks into the ground.
class LineHeight {
public:
    LineHeight(const RacePathLineSettings& settings) : _settings(settings) {}
    float Over(const RoadPathLinePoint& point) {
        const float ground = point.Ground ? point.Ground.point.y : point.SplinePosition.y;
        if (!_isKnown || (_isSettled && point.Ground && std::abs(_height - ground) <= 1)) {
            _height = ground;
            _isSettled = bool(point.Ground);
            _isKnown = true;
            return _height;
        }
        _height = SpringUtility::SmoothDamp(_height, ground, _velocity, _settings.LineGroundRate, 1e6f,
                                            _settings.PointPerWorldUnit * 0.1f);
        if (point.Ground) _height = std::max(_height, ground);
        _isSettled = point.Ground && ComparisonUtility::IsApproximately(_height, ground);
        return _height;
    }

private:
    const RacePathLineSettings& _settings;
    float _height = 0, _velocity = 0;
    bool _isKnown = false, _isSettled = false;
};

}  // namespace

void RacePathLine::UpdateLinePoints() {
    const int count = int(std::nearbyint(RacePath->TotalLength() / _held->PointPerWorldUnit));
    std::vector<Vec3> line;
    if (count > 1) {
        LineHeight height(*_held.Get());
        for (const auto& point : SamplePoints(*RacePath, count))
            line.emplace_back(point.SplinePosition.x, height.Over(point) + _held->GroundOffset, point.SplinePosition.z);
        _ribbon->IsLoop = RacePath->PrimarySpline()->IsClosed();
    }
    _ribbon->Width = _held->Width;
    _ribbon->SetPoints(std::move(line));
}

void RacePathLine::UpdateValues() {
    const float length = RacePath->TotalLength();
    const float tiles = std::max(std::floor(length / _held->Width * _held->TilingMultiplier), 1.0f);
    const auto& tracker = *_racePathEntityTracker;
    float position = tracker.RacePath() ? tracker.RacePath()->TotalLength() * tracker.CurrentTargetTrackT() : 0;
    bool isClosed = RacePath->PrimarySpline() && RacePath->PrimarySpline()->IsClosed();
    if (isClosed && _lapCount) {
        const int lapsLeft = *_lapCount - tracker.ClosedTrackLapCount();
        if (lapsLeft <= 0) position = length;
        isClosed = lapsLeft > 1 || (lapsLeft == 1 && tracker.CurrentTargetTrackT() <= 0.5f);
    }
    const float from = position / length, to = from + std::min(_held->VisibilityRange / length, 1.0f);
    _ribbon->ShowPart(from, isClosed ? to : std::min(to, 1.0f));
    static const PropertyId Length = "_RacePathLineLength", EdgeLift = "_RacePathEdgeLiftMultiplier",
                            Closed = "_RacePathClosed", TileDistance = "_TileDistance",
                            Position = "_VisibilityPosition", Range = "_VisibilityRange", HalfWidth = "_HalfWidth",
                            Tint = "_Colour";
    ShaderValues values;
    values.SetFloat(Length, length);
    values.SetFloat(EdgeLift, _held->EdgeLiftMultiplier);
    values.SetFloat(Closed, isClosed ? 1 : 0);
    values.SetFloat(TileDistance, length / tiles);
    values.SetFloat(Position, position);
    values.SetFloat(Range, _held->VisibilityRange);
    values.SetFloat(HalfWidth, _held->Width / 2);
    values.SetColour(Tint, _held->ContractColours[std::size_t(_color)]);
    _ribbon->SetValues(values);
}
