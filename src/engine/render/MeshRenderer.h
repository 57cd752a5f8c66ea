// Draws a mesh where its object is.
#pragma once
#include "engine/render/Renderer.h"

class MeshRenderer final : public Renderer {
public:
    Ref<Mesh> Shape;
    FIELDS_OF_DERIVED(MeshRenderer, Renderer, Shape)

    Bounds WorldBounds() const override;
    void AddTo(DrawList& list) override;
};

// The smallest upright box around a box that a matrix moves.
Bounds TransformedBounds(const Bounds& bounds, const Mat4& toWorld);
