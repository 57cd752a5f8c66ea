// The packs that fit the car. Those that it owns lead to their decals.
#pragma once
#include "customisation/livery/DecalLayerEditScreen.h"
#include "customisation/livery/DecalPickerEntries.h"
#include "engine/controls/ScrollRect.h"

// The entries are made once in SetupTool and kept. The selected pack is held not here but in
// ScreenState, which the tools share.
class DecalPacksTool final : public DecalLayerEditScreen::Tool {
public:
    void SetupTool(DecalLayerEditScreen::ScreenState& screenState) override;
    void OnToolOpened() override;
    FIELDS_OF_DERIVED(DecalPacksTool, DecalLayerEditScreen::Tool, _scrollRect, _decalPackPickerEntryTemplate)

private:
    void OnPackClicked(const Ref<DecalPackDefinition>& pack);
    // init is true on opening and false after a tap, and goes on to each entry as it is.
    void ShowSelection(bool init) const;
    Ref<ScrollRect> _scrollRect;
    Ref<DecalPackPickerEntry> _decalPackPickerEntryTemplate;
    std::vector<Ref<DecalPackPickerEntry>> _decalPackPickerEntries;
};
