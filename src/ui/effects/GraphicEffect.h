// Lets a shader of its own draw the graphic on the same object. The shader finds in the second texture coordinates
// where on the graphic it is.
#pragma once
#include "engine/graphics/Material.h"
#include "engine/ui/Graphic.h"

class GraphicEffect : public Component, public IMeshModifier, public IMaterialModifier {
public:
    void ModifyMesh(UiMesh&) override {}
    void OnEnable() override;
    void OnDisable() override;

protected:
    ::Graphic* Graphic() const { return Owner().GetComponent<::Graphic>(); }
    // For ModifiedMaterial: a copy of the base with this shader, or the base itself where there is none. None of the
    // base means the interface's own.
    Material* DrawWith(const Ref<Shader>& shader, Material* base, std::string_view name);
    // What the shader reads. Say UpdateValues when it changes.
    virtual void WriteValues(Material&) const {}
    void UpdateValues() const {
        if (_material) WriteValues(*_material);
    }
    // Counted from a corner, in units of this size. An empty one counts as 1.
    static void WritePlaces(UiMesh& mesh, Vec2 corner, Vec2 unit);

private:
    Owned<Material> _material;
};
