/*
 * Lists the packs that are compatible with the car, with one entry for each, made at setup. On
 * opening, the pack of the decal is selected first, then centred and marked. A tap on an owned
 * pack stores it in ScreenState and asks for the list of decals.
 */
#include "customisation/livery/tools/DecalPacksTool.h"

#include "customisation/livery/tools/DecalPickerTool.h"
#include "foundation/ui/UiUtilities.h"

REGISTER_TYPE(DecalPacksTool);

void DecalPacksTool::SetupTool(DecalLayerEditScreen::ScreenState& screenState) {
    Tool::SetupTool(screenState);
    // Hidden, as it is only there to be copied.
    _decalPackPickerEntryTemplate->Owner().SetActive(false);
    const auto& resolver = *screenState.QueryResolver;
    for (const auto& pack :
         CarItems::GetAllCompatibleItemsSorted<DecalPackDefinition>(*screenState.CarDefinition, resolver))
        _decalPackPickerEntries.emplace_back(
            &InstancingStage::InstantiateUiTemplate(*_decalPackPickerEntryTemplate, [&](DecalPackPickerEntry& entry) {
                entry.Setup(pack, resolver.IsOwned(pack));
                entry.OnClick.Add([this](const auto& clicked) { OnPackClicked(clicked); });
            }));
}

void DecalPacksTool::OnToolOpened() {
    Tool::OnToolOpened();
    // Has to come before the loop and ShowSelection, which both compare with SelectedDecalPack.
    ScreenState->SelectPackOfDecal();
    for (const auto& entry : _decalPackPickerEntries)
        if (entry->DecalPackDefinition() == ScreenState->SelectedDecalPack)
            UiUtilities::CentreOn(*_scrollRect, *entry, CentrePoint::Centre, true);
    ShowSelection(true);
}

void DecalPacksTool::OnPackClicked(const Ref<DecalPackDefinition>& pack) {
    // An entry reports a tap even while it shows its lock, so ownership is checked here.
    if (!ScreenState->QueryResolver->IsOwned(pack)) return;
    // Stored before the change of tool, because the list of decals reads it when it opens.
    ScreenState->SelectedDecalPack = pack;
    WantsToChangeTool(typeid(DecalPickerTool));
    ShowSelection(false);
}

void DecalPacksTool::ShowSelection(bool init) const {
    for (const auto& entry : _decalPackPickerEntries)
        entry->SetSelectionState(entry->DecalPackDefinition() == ScreenState->SelectedDecalPack, init);
}
