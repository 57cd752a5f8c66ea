/*
 * Keeps things on the squares where decals may be placed, and finds the square that best suits a
 * pose. Both work through the pose of the plane's own object, so moving or scaling that object
 * moves the square.
 */
#include "cars/visuals/livery/DecalPlacementPlanes.h"

REGISTER_TYPE(DecalPlacementPlane);
REGISTER_TYPE(DecalPlacementPlanesContainer);

Vec3 DecalPlacementPlane::SnapToPlane(Vec3 worldPosition) const {
    const Vec3 local = Owner().ToLocal(worldPosition);
    return Owner().ToWorld({std::clamp(local.x, -0.5f, 0.5f), std::clamp(local.y, -0.5f, 0.5f), 0});
}

void DecalPlacementPlane::SnapToPlane(SceneObject& target, bool position, bool rotation) const {
    if (position) target.SetPosition(SnapToPlane(target.Position()));
    if (rotation) target.SetRotation(Owner().Rotation());
}

void DecalPlacementPlane::MirrorConnectionsToConnectedPlanes() {
    // A neighbour's earlier link is overwritten: where two planes name the same one, the last to
    // call this wins.
    if (TopConnection) TopConnection->BottomConnection = this;
    if (BottomConnection) BottomConnection->TopConnection = this;
    if (LeftConnection) LeftConnection->RightConnection = this;
    if (RightConnection) RightConnection->LeftConnection = this;
}

DecalPlacementPlanesContainer::Aligned DecalPlacementPlanesContainer::TryGetMostAlignedPlane(
    const PosAndRot& posAndRot, const std::vector<Ref<DecalPlacementPlanesContainer>>& containers) {
    const Vec3 forward = posAndRot.Rotation * Forward, up = posAndRot.Rotation * Up;
    float bestScore = -1;
    Aligned best;
    for (const auto& container : containers) {
        for (const auto& plane : container->Planes) {
            // Facing weighs ten times as much as standing upright: 0.1 more of the first makes up
            // for 1 of the second.
            const float score =
                10 * glm::dot(plane->Owner().ForwardAxis(), forward) + glm::dot(plane->Owner().UpAxis(), up);
            // A score below -1 is not taken, so the result may be empty. On a tie the later plane
            // wins.
            if (score >= bestScore) bestScore = score, best = {container, plane};
        }
    }
    return best;
}
