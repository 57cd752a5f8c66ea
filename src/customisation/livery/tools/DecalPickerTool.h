// The decals of the selected pack. Any can be tried, also those of a pack that the car does not own: the server decides
// at the checkout.
#pragma once
#include "customisation/livery/DecalLayerEditScreen.h"
#include "customisation/livery/DecalPickerEntries.h"
#include "engine/controls/ScrollRect.h"

class DecalPickerTool final : public DecalLayerEditScreen::Tool {
public:
    void SetupTool(DecalLayerEditScreen::ScreenState& screenState) override;
    void OnToolOpened() override;
    FIELDS_OF_DERIVED(DecalPickerTool, DecalLayerEditScreen::Tool, _backToDecalPacks, _scrollRect,
                      _decalPickerEntryTemplate)

private:
    void AddEntry();
    void OnDecalClicked(DecalPickerEntry& clicked);
    Ref<QvrButtonBase> _backToDecalPacks;
    Ref<ScrollRect> _scrollRect;
    Ref<DecalPickerEntry> _decalPickerEntryTemplate;
    std::vector<Ref<DecalPickerEntry>> _entries;  // as many as the largest pack needed
};
