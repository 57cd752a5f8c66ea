// A box in the car's space that throws one decal onto what it meets, from its position forward.
//
// It is edited by its setters and by moving its object. Its place among its sisters is its place in the livery: later
// ones lie on top.
#pragma once
#include "cars/visuals/livery/DecalBehaviour.h"
#include "gamedata/carbuild/DecalLayer.h"

class DecalProjector final : public DecalBehaviour {
public:
    Uuid Id() const { return _id; }
    void SetId(Uuid id) { _id = std::move(id); }
    const Ref<::DecalDefinition>& DecalDefinition() const { return _decalDefinition; }
    void SetDecalDefinition(const Ref<::DecalDefinition>& value) { Change(_decalDefinition, value); }
    const Colour& Color() const { return _color; }  // as on the screen, not linear
    void SetColor(const Colour& value);
    bool Mirror() const { return _mirror; }
    void SetMirror(bool value) { Change(_mirror, value); }
    bool CutThrough() const { return _cutThrough; }
    void SetCutThrough(bool value) { Change(_cutThrough, value); }
    bool Erase() const { return _erase; }
    void SetErase(bool value) { Change(_erase, value); }
    bool Invert() const { return _invert; }
    void SetInvert(bool value) { Change(_invert, value); }
    ::DecalSurfaces DecalSurfaces() const { return _decalSurfaces; }
    void SetDecalSurfaces(::DecalSurfaces value) { Change(_decalSurfaces, value); }
    DecalCategory DecalCategories() const { return _decalCategories; }
    void SetDecalCategories(DecalCategory value) { Change(_decalCategories, value); }
    void SyncWith(const DecalLayer& decalLayer);

    // As they were when the changes were last applied: a bake sees no half-made edit.
    const Mat4& ProjectionMatrix() const { return _lastProjectionMatrix; }  // the world into a box from -0.5 to 0.5
    Vec3 ProjectionPosition() const { return _lastLocalPos; }
    Vec3 ProjectionScale() const { return _lastLocalScale; }
    const Bounds& ProjectionBounds() const { return _lastBounds; }
    int Index() const { return _lastIndex; }

    bool HasChanges() const override;
    void ApplyChanges() override;
    FIELDS(DecalProjector, _decalDefinition, _color, _mirror, _cutThrough, _erase, _invert, _decalSurfaces,
           _decalCategories)

private:
    template<class T>
    void Change(T& held, const T& value) {
        if (held == value) return;
        held = value, _dirty = true;
    }

    Uuid _id;
    Ref<::DecalDefinition> _decalDefinition;
    Colour _color;
    bool _mirror = false, _cutThrough = false, _erase = false, _invert = false;
    DecalCategory _decalCategories = DecalCategory::AnyNonWindow;
    ::DecalSurfaces _decalSurfaces = ::DecalSurfaces::Body;
    Vec3 _lastLocalPos{0}, _lastLocalScale{0};
    Quat _lastLocalRot{1, 0, 0, 0};
    int _lastIndex = 0;
    Mat4 _lastProjectionMatrix{1};
    Bounds _lastBounds;
    bool _dirty = false;
};
