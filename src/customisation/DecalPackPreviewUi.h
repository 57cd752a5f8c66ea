// One decal of a pack, on the picture beside it. Decals that hold the distance to their edge are drawn sharp.
#pragma once
#include "engine/assets/HeldAsset.h"
#include "engine/ui/Image.h"
#include "gamedata/items/DecalDefinition.h"
#include "ui/GraphicEffect.h"

class DecalPackPreviewUi final : public GraphicEffect {
public:
    const Ref<::DecalPackDefinition>& DecalPackDefinition() const { return _decalPackDefinition; }
    void SetDecalPackDefinition(const Ref<::DecalPackDefinition>& pack);
    int Index() const { return _index; }
    void SetIndex(int index);  // goes round and round

    void ModifyMesh(UiMesh&) override {}
    Material* ModifiedMaterial(Material* base) override;
    void OnDisable() override;
    FIELDS(DecalPackPreviewUi, _decalImagePreviewShader, _image, _aspectRatioFitter)

private:
    void Refresh();
    void UpdateValues() const;
    Ref<Shader> _decalImagePreviewShader;
    Ref<RawImage> _image;
    Ref<AspectRatioFitter> _aspectRatioFitter;
    Ref<::DecalPackDefinition> _decalPackDefinition;
    int _index = 0;
    bool _sdf = false;
    HeldAsset<Texture> _shown;
    Owned<Material> _material;
};
