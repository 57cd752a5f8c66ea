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
    // How far the close shape has taken the piece's place: 1 stands there alone. It fades in over the piece as soon as
    // its detail is larger than the smallest that is seen there, and takes a moment, however slowly somebody comes:
    // whoever stops halfway never sees both. What nobody saw before is there at once.
    static float ShareOf(const CloseUp& closeUp, float smallest);
    static void EndFrame();
    // Its colours and the light around it, for the shader CloseUp.
    static ShaderValues ValuesOf(const CloseUp& closeUp, float share);
};
