// What stands beside the car, as one sees it from three metres: shapes that all who look alike share. The meshes of a
// place say where one of them stands instead of a piece (CloseUp); there it takes the light of that place.
#pragma once
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/scene/Component.h"

class CloseShapes final : public Component {
public:
    std::vector<Ref<Mesh>> Shapes;
    std::vector<Ref<Material>> Materials;  // one for each sub-mesh
    FIELDS(CloseShapes, Shapes, Materials)

    static Mat4 PlaceOf(const CloseUp& closeUp);
    // Its colours and the light around it, for the shader CloseUp. It fades in over the piece, so that
    // nobody sees when one takes the other's place: a share of 1 stands there alone.
    static ShaderValues ValuesOf(const CloseUp& closeUp, float share);
};
