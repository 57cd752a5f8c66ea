// One layer of a livery: a decal, where it lies on the car and what it covers.
#pragma once
#include "engine/scene/SceneObject.h"
#include "foundation/Uuid.h"
#include "gamedata/items/DecalCategory.h"
#include "gamedata/items/DecalDefinition.h"

struct DecalLayer {
    Uuid LayerId;  // stays while the layer is edited
    Ref<::DecalDefinition> DecalDefinition;
    DecalSurfaces Surfaces = DecalSurfaces::Body;
    DecalCategory Categories = DecalCategory::None;
    Colour Color{0, 0, 0, 0};
    Vec3 Position{0}, Rotation{0}, Scale{0};  // of the projector, in the car's space; degrees
    bool Mirror = false, CutThrough = false, Erase = false, Invert = false;

    bool IsApproxSameStyle(const DecalLayer& other) const;  // whatever their ids

    // Takes over what a projector on a car shows.
    template<class DecalProjector>
    void SyncWith(const DecalProjector& projector) {
        const SceneObject& object = projector.Owner();
        *this = {projector.Id(),
                 projector.DecalDefinition(),
                 projector.DecalSurfaces(),
                 projector.DecalCategories(),
                 projector.Color(),
                 object.LocalPosition(),
                 ToEuler(object.LocalRotation()),
                 object.LocalScale(),
                 projector.Mirror(),
                 projector.CutThrough(),
                 projector.Erase(),
                 projector.Invert()};
    }
    FIELDS(DecalLayer, LayerId, DecalDefinition, Surfaces, Categories, Color, Position, Rotation, Scale, Mirror,
           CutThrough, Erase, Invert)
};
