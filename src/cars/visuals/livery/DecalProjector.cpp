/*
 * Holds the editable state of one projected decal and a snapshot of it for baking. Setters and
 * moves of the object only make HasChanges true; ApplyChanges then takes the snapshot that the
 * Projection getters and Index return.
 */
#include "cars/visuals/livery/DecalProjector.h"

REGISTER_TYPE(DecalProjector);

static constexpr float SmallestMove = 1e-5f;

void DecalProjector::SetColor(const Colour& value) {
    const Vec4 difference = value.ToVec4() - _color.ToVec4();
    // Compares squared lengths, so colours closer than about 0.00001 count as the same and cause
    // no new bake.
    if (glm::dot(difference, difference) < 9.99999944e-11f) return;
    _color = value, _dirty = true;
}

void DecalProjector::SyncWith(const DecalLayer& decalLayer) {
    SetId(decalLayer.LayerId);
    SetDecalDefinition(decalLayer.DecalDefinition);
    SetColor(decalLayer.Color);
    SetMirror(decalLayer.Mirror);
    SetCutThrough(decalLayer.CutThrough);
    SetErase(decalLayer.Erase);
    SetInvert(decalLayer.Invert);
    SetDecalSurfaces(decalLayer.Surfaces);
    SetDecalCategories(decalLayer.Categories);
    // The pose sets no flag. HasChanges finds it by comparing with the last applied one.
    Owner().SetLocalPose({decalLayer.Position, FromEuler(decalLayer.Rotation)});
    Owner().SetLocalScale(decalLayer.Scale);
}

bool DecalProjector::HasChanges() const {
    const auto differs = [](auto a, auto b) {
        const auto away = glm::abs(a - b);
        // In glm, length() is the number of components here, not the distance.
        for (int i = 0; i < int(away.length()); ++i)
            if (away[i] >= SmallestMove) return true;
        return false;
    };
    const auto asVector = [](Quat q) { return Vec4{q.x, q.y, q.z, q.w}; };
    // Measured against the last applied pose, not the last frame's, so slow moves add up until
    // they count.
    return DecalBehaviour::HasChanges() || _dirty || differs(Owner().LocalPosition(), _lastLocalPos) ||
           differs(Owner().LocalScale(), _lastLocalScale) ||
           differs(asVector(Owner().LocalRotation()), asVector(_lastLocalRot)) || Owner().SiblingIndex() != _lastIndex;
}

void DecalProjector::ApplyChanges() {
    DecalBehaviour::ApplyChanges();
    _dirty = false;
    const SceneObject& object = Owner();
    _lastLocalPos = object.LocalPosition(), _lastLocalScale = object.LocalScale();
    _lastLocalRot = object.LocalRotation(), _lastIndex = object.SiblingIndex();

    const Vec3 scale = object.WorldScale(), forward = object.ForwardAxis();
    // Reads the scale stored just above, so that must come first. The object's position is the
    // near face of the box, while the matrix wants its middle: with a depth of 2, a point at the
    // position lands at z -0.5 and one 2 ahead at 0.5.
    const Vec3 toMiddle = forward * (_lastLocalScale.z * 0.5f);
    _lastProjectionMatrix = object.WorldToLocal() * glm::translate(Mat4{1}, -toMiddle);

    const Vec3 position = object.Position();
    _lastBounds = {position, position};
    for (const float side : {-0.5f, 0.5f}) {
        for (const float height : {-0.5f, 0.5f}) {
            // Four corners of the near face, each with its partner on the far one, make up the
            // eight of the box.
            const Vec3 corner = position + object.RightAxis() * (side * scale.x) + object.UpAxis() * (height * scale.y);
            _lastBounds.Add(corner), _lastBounds.Add(corner + forward * scale.z);
        }
    }
}
