// One decal of a pack.
#pragma once
#include "gamedata/items/DecalDefinition.h"
#include "ui/DecalPicture.h"

// Keeps a pack and an index beside the picture it inherits. The accessor DecalPackDefinition()
// hides the type of that name inside the class, so the type needs its leading ::.
class DecalPackPreviewUi final : public DecalPicture {
public:
    const Ref<::DecalPackDefinition>& DecalPackDefinition() const { return _decalPackDefinition; }
    void SetDecalPackDefinition(const Ref<::DecalPackDefinition>& pack);
    int Index() const { return _index; }
    void SetIndex(int index);  // goes round and round
    FIELDS_OF_DERIVED(DecalPackPreviewUi, DecalPicture)

private:
    void Refresh();
    Ref<::DecalPackDefinition> _decalPackDefinition;
    int _index = 0;
};
