// Anything of the interface that can be seen or touched.
#pragma once
#include "engine/glyphs/UiMesh.h"
#include "engine/ui/RectTransform.h"

class Material;
class Texture;

// On the object of a graphic, in the order of its components.
class IMeshModifier {
public:
    virtual void ModifyMesh(UiMesh& mesh) = 0;

protected:
    ~IMeshModifier() = default;
};
class IMaterialModifier {
public:
    // The base itself, or a private copy that was changed. None stands for the interface's own plain material.
    virtual Material* ModifiedMaterial(Material* base) = 0;

protected:
    ~IMaterialModifier() = default;
};

class Graphic : public Component {
public:
    Colour GetColour() const { return _colour; }
    void SetColour(Colour colour);

    bool RaycastTarget = true;  // whether pointers find it
    bool IsMaskable = true;
    // Left, bottom, right, top: shrinks the area that pointers find; negative values enlarge it.
    const Vec4& RaycastPadding() const { return _raycastPadding; }
    void SetRaycastPadding(const Vec4& padding);

    RectTransform& Rectangle() const;
    // Its rectangle with the edges on whole pixels of the screen.
    Rect PixelAdjustedRect() const;

    // What has to be made anew before it is drawn next.
    void SetVerticesDirty();
    void SetMaterialDirty();
    void SetLayoutDirty() { Rectangle().MarkForLayout(); }
    void SetAllDirty() { SetLayoutDirty(), SetVerticesDirty(), SetMaterialDirty(); }

    // For the canvas.
    std::optional<Rect> DrawnArea() const;              // none before it was drawn; it may stick out of the rectangle
    const UiMesh& Mesh(float pixelsPerUnit);            // up to date, in the rectangle's units
    Material* MaterialForDrawing();                     // none: the interface's own
    virtual Texture* MainTexture() { return nullptr; }  // none: plain colour, or what stands in the shared atlas
    virtual bool IsHit(Vec2 localPoint) const;

    void OnEnable() override;
    void OnDisable() override;
    FIELDS(Graphic, _colour, RaycastTarget, _raycastPadding, IsMaskable)

protected:
    virtual void FillMesh(UiMesh& mesh) = 0;
    // What the mesh is being made for: how many pixels of the screen a unit fills.
    float PixelsPerUnit() const { return _pixelsPerUnit; }

private:
    Colour _colour;
    Vec4 _raycastPadding{0};
    UiMesh _mesh;
    Rect _drawnArea;
    Rect _meshRect;
    float _pixelsPerUnit = 1;
    int _atlasVersion = 0;
    bool _isMeshKnown = false, _isMaterialKnown = false;
    Ref<Material> _material;
};
