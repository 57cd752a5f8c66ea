/*
 * Puts a pair of flares, and for some colours a connector between them, at the checkpoints of a
 * race path. Setup comes first, since binding a tracker at once reads the path and the
 * decorations. From then on the tracker's events decide which decorations are shown and which
 * connector is marked as passed. CleanUp ends the subscriptions and destroys the objects.
 */
#include "driving/FlareDecorator.h"

#include "driving/light/WayLight.h"
#include "engine/assets/Template.h"
#include "foundation/VectorUtility.h"
#include "model/ByContractColor.h"

REGISTER_TYPE(FlareDecoratorSettings);
REGISTER_TYPE(RacePathFlareDecorator);

// Looks for a place on either side of the path: outwards to a wall, then down to the ground. The
// centre is the middle of the two points found, so it moves off the path when only one side has a
// wall close by.
FlarePlacement FlareDecoratorSettings::EvaluateFlarePlacement(float maxWidth, Vec3 position, Vec3 tangent, Vec3 up,
                                                              float raycastInsetWidth) const {
    constexpr float raised = 2.5f, reachDown = 10;
    // Normalised, because the distances below are measured along it. It follows the path's own up,
    // while the lift and the ray to the ground use the world's.
    const Vec3 across = VectorUtility::Normalised(glm::cross(tangent, up));
    const auto find = [&](Vec3 direction) {
        const Vec3 start = position + ::Up * raised + direction * (raycastInsetWidth / 2);
        const auto wall = Physics::Raycast(start, direction, (maxWidth - raycastInsetWidth) / 2, WallLayers);
        // Half the padding is kept free on each side. With maxWidth 20, no inset and a WallPadding
        // of 1, a wall at 6 puts the end at 5.5; without a wall it lies at 9.5.
        const Vec3 end = start + direction * (wall ? wall.distance - WallPadding / 2 : (maxWidth - WallPadding) / 2);
        // Starts about 2.5 above the path where the path is level, so a reach of 10 finds ground
        // down to about 7.5 below it.
        const auto ground = Physics::Raycast(end, -::Up, reachDown, GroundLayers);
        // Over a gap without ground the flare takes the height of the path.
        return ground ? ground.point : VectorUtility::WithY(end, position.y);
    };
    const Vec3 left = find(-across), right = find(across);
    const float width = glm::distance(left, right);
    // The last value adds the padding back: two level ends at 9.5 are 19 apart and give 20.
    return {left, right, width, (left + right) * 0.5f, up, tangent, across, width + WallPadding};
}

std::pair<Ref<SceneObject>, Ref<SceneObject>> FlareDecoratorSettings::SpawnFlares(const FlarePlacement& placement,
                                                                                  ContractColor color,
                                                                                  SceneObject* parent) const {
    const auto& flare = ByContractColor(color, OrangeFlareTemplate, BlueFlareTemplate, PinkFlareTemplate);
    const auto spawn = [&](Vec3 position) {
        auto& object = InstantiateAsset(flare.Key, parent);
        object.SetPosition(position);
        return Ref(&object);
    };
    return {spawn(placement.Left), spawn(placement.Right)};
}

Ref<FlareConnector> FlareDecoratorSettings::TrySpawnConnector(const FlarePlacement& placement, ContractColor color,
                                                              SceneObject* parent) const {
    const auto& original = ByContractColor(color, OrangeFlareConnector, BlueFlareConnector, PinkFlareConnector);
    // A connector is optional for a colour, so callers have to expect null.
    if (!original.IsSet()) return nullptr;
    auto& connector = InstantiateAsset<FlareConnector>(original.Key, parent);
    connector.Setup(placement.Left, placement.Right);
    return &connector;
}

// ---------------------------------------------------------------------------------------------------------------------

void RacePathFlareDecorator::Decoration::Show(bool isShown, float strength) const {
    for (const auto& object : Objects) {
        // Objects that are gone are passed over, so that the others still follow.
        if (!object) continue;
        object->SetActive(isShown);
        if (auto* light = object->GetComponent<WayLight>()) light->SetStrength(strength);
    }
}

void RacePathFlareDecorator::Setup(const Ref<RacePath>& racePath, ContractColor color) {
    // Has to come before the loop, which reaches the settings through _held.
    _held.Set(_settings);
    _racePath = racePath;
    for (const auto& checkpoint : racePath->Checkpoints()) {
        const auto point = racePath->PrimarySpline()->Evaluate(checkpoint.GetNormalizedPosition(*racePath));
        const auto placement =
            _held->EvaluateFlarePlacement(checkpoint.MaxWidth, point.position, point.tangent, point.up, 0);
        const auto [left, right] = _held->SpawnFlares(placement, color, &Owner());
        // One decoration for each checkpoint, in the same order, so that an index into
        // _decorations is also a checkpoint's index. Pass and UpdateDecorators rely on this, so
        // CleanUp has to run before another Setup.
        auto& decoration = _decorations.emplace_back(Decoration{{left, right}, {}});
        decoration.Connector = _held->TrySpawnConnector(placement, color, &Owner());
        // Listed with the flares, so that Show and CleanUp cover the connector too.
        if (decoration.Connector) decoration.Objects.push_back(&decoration.Connector->Owner());
    }
}

void RacePathFlareDecorator::BindRacePathEntityTracker(const Ref<RacePathEntityTracker>& tracker) {
    _entityTracker = tracker;
    // Drops the subscriptions to the tracker before, so that only the new one drives the flares.
    _subscriptions.clear();
    _subscriptions.push_back(tracker->OnTrackingReset.Subscribe([this] {
        for (const auto& decoration : _decorations)
            if (decoration.Connector) decoration.Connector->SetPassed(false);
        UpdateDecorators();
    }));
    _subscriptions.push_back(tracker->OnCheckpointPassed.Subscribe([this](int) { Pass(); }));
    _subscriptions.push_back(
        tracker->OnTrackingProblemChanged.Subscribe([this](TrackingProblem) { UpdateDecorators(); }));
    // Brings the flares in line with where the tracker stands now, without waiting for its next
    // event.
    UpdateDecorators();
}

// The line that was crossed is that behind the car now.
void RacePathFlareDecorator::Pass() {
    const int passed = _racePath->CheckpointAt(_entityTracker->TargetCheckpointIndex() - 1);
    // Goes through all connectors, so that marking one also takes the mark off the one passed
    // before.
    for (int i = 0; i < int(_decorations.size()); ++i)
        if (const auto& connector = _decorations[std::size_t(i)].Connector) connector->SetPassed(i == passed);
    UpdateDecorators();
}

void RacePathFlareDecorator::UpdateDecorators() {
    constexpr float full = 1, further = 0.8f;
    const int target = _entityTracker->TargetCheckpointIndex();
    const bool isAlone = _entityTracker->HasTrackingProblem();
    // Normally the line behind, the one ahead and the one after it are shown. Where CheckpointAt
    // leaves the numbers as they are, a target of 3 shows 2, 3 and 4, with 4 at strength 0.8.
    const int last = _racePath->CheckpointAt(target - 1), current = _racePath->CheckpointAt(target),
              next = _racePath->CheckpointAt(target + 1);
    for (int i = 0; i < int(_decorations.size()); ++i)
        _decorations[std::size_t(i)].Show(isAlone ? i == target : i == last || i == current || i == next,
                                          i == next ? further : full);
}

void RacePathFlareDecorator::CleanUp() {
    // Goes first, so that no tracker event reaches decorations that are being destroyed.
    _subscriptions.clear();
    for (const auto& decoration : _decorations)
        for (const auto& object : decoration.Objects)
            if (object) Destroy(object.Get());
    _decorations.clear();
}
