// Choosing a decal: first its pack, then the decal itself. Each of the two leads to the other.
#pragma once
#include "customisation/livery/DecalLayerEditScreen.h"
#include "customisation/livery/DecalPickerEntries.h"
#include "engine/controls/ScrollRect.h"

// The packs that fit the car. Those that it owns lead to their decals.
class DecalPacksTool final : public DecalLayerEditScreen::Tool {
public:
    void SetupTool(DecalLayerEditScreen::ScreenState& screenState) override;
    void OnToolOpened() override;
    void TakeKeys() override;
    FIELDS_OF_DERIVED(DecalPacksTool, DecalLayerEditScreen::Tool, _scrollRect, _decalPackPickerEntryTemplate)

private:
    void OnPackClicked(const Ref<DecalPackDefinition>& pack);
    void ShowSelection(bool init) const;
    Ref<ScrollRect> _scrollRect;
    Ref<DecalPackPickerEntry> _decalPackPickerEntryTemplate;
    std::vector<Ref<DecalPackPickerEntry>> _decalPackPickerEntries;
};

// The decals of the selected pack. Any can be tried, also those of a pack that the car does not own: the server decides
// at the checkout.
class DecalPickerTool final : public DecalLayerEditScreen::Tool {
public:
    void SetupTool(DecalLayerEditScreen::ScreenState& screenState) override;
    void OnToolOpened() override;
    void TakeKeys() override;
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
