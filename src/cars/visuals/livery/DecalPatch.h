// The part of a painted mesh that a change of its livery concerns: while a decal is dragged, all else stays painted.
#pragma once
#include "engine/graphics/Mesh.h"

class DecalPatch {
public:
    // Matrices take a point of the mesh into a box from -0.5 to 0.5. A decal has two of them where it is mirrored.
    using Boxes = std::vector<Mat4>;
    void Cover(const Mesh& painted, const Boxes& changed, const std::vector<Boxes>& decals, int texels);

    // The triangles that lie in a changed box. The first sub-mesh is all of them, then follow those of each decal.
    const Mesh& Triangles() const { return *_triangles; }
    // Their places on the texture, with some room, as a picture is filled.
    const Mesh& Places() const { return *_places; }

private:
    void FillPlaces(const MeshData& triangles, int texels);
    Owned<Mesh> _triangles = MakeOwned<Mesh>(), _places = MakeOwned<Mesh>();
};
