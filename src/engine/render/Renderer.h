// Something in the scene that is drawn: with which materials, with which values of its own.
#pragma once
#include <span>
#include <vector>

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/render/CloseShapes.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"

class DrawList;
class LodGroup;

class Renderer : public ListedComponent<Renderer> {
public:
    // One for each sub-mesh. Shared ones are the same for all who use them; Own gives this renderer a copy.
    std::vector<Ref<Material>> Materials;
    // Drawn only where it is nearer to the eye; 0: as far as the camera sees.
    float Reach = 0;
    // Where its light is taken, so that the parts of a car agree. None: its own place.
    Ref<SceneObject> ProbeAnchor;
    // Its bit in the place's Sightlines, or that of the first piece of its mesh; below 0: it may be seen from
    // everywhere.
    int SightNumber = -1;
    // Of the close-ups that its mesh names.
    Ref<CloseShapes> CloseUps;
    FIELDS(Renderer, Materials, Reach, ProbeAnchor, SightNumber, CloseUps)

    Material& Own(int index = 0);

    // Replaces the values that only this renderer has. The block is copied.
    void SetValues(const ShaderValues& values) { _values = values; }
    const ShaderValues& Values() const { return _values; }

    // Keeps it out of every picture without disabling it.
    bool IsForcedOff() const { return _isForcedOff; }
    void SetForcedOff(bool isOff) { _isForcedOff = isOff; }

    virtual Bounds WorldBounds() const = 0;
    virtual void AddTo(DrawList& list) = 0;

private:
    friend class LodGroup;
    ShaderValues _values;
    std::vector<Owned<Material>> _ownMaterials;
    bool _isForcedOff = false;
    Ref<LodGroup> _lodGroup;
};

// The smallest upright box around a box that a matrix moves.
Bounds TransformedBounds(const Bounds& bounds, const Mat4& toWorld);
