// Lets a shader of its own draw the graphic on the same object. The shader finds in the second texture coordinates
// where on the graphic it is.
#pragma once
#include "engine/render/Material.h"
#include "engine/ui/Graphic.h"

class GraphicEffect : public Component, public IMeshModifier, public IMaterialModifier {
public:
    void OnEnable() override;
    void OnDisable() override;

protected:
    ::Graphic* Graphic() const { return Owner().GetComponent<::Graphic>(); }
    // None of the base means the interface's own.
    static Owned<Material> CopyWith(Shader& shader, const Material* base, std::string_view name);
    // Counted from a corner, in units of this size. An empty one counts as 1.
    static void WritePlaces(UiMesh& mesh, Vec2 corner, Vec2 unit);
};
