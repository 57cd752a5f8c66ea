/*
 * Lets the user pick a pack and then one of its decals, with two tools that share the pack through
 * ScreenState and ask for each other by type. Packs get their entries once at setup, while decals
 * reuse a growing pool that is filled anew at each opening. TakeKeys comes after opening, since it
 * looks for the entry that OnToolOpened has marked as chosen.
 */
#include "customisation/livery/tools/DecalPickerTools.h"

#include "engine/controls/Focus.h"
#include "engine/core/Waits.h"
#include "foundation/ui/UiUtilities.h"

REGISTER_TYPE(DecalPacksTool);
REGISTER_TYPE(DecalPickerTool);

// The list shows with the end of the frame in which it opens.
template<class Entry>
static Task<> LeadKeysToChosen(std::vector<Ref<Entry>> entries) {
    // An empty list has to end here, as front() below needs an entry.
    if (!Focus::IsShown() || entries.empty()) co_return;
    const auto chosen = std::ranges::find_if(entries, [](const auto& entry) { return entry->IsChosen(); });
    // With nothing chosen the first entry gets the keys. The Ref is held across the wait, in place
    // of a position in the list.
    const Ref entry = chosen == entries.end() ? entries.front() : *chosen;
    co_await EndOfFrame(entry->DestroyToken());
    // Checked after the wait, because the tool may have been closed or the entry hidden in the
    // meantime.
    if (entry->IsActiveAndEnabled()) Focus::LeadTo(*entry->Owner().template GetComponent<Selectable>());
}

// --------------------------------------------------------------------------------------------------------------- packs

void DecalPacksTool::SetupTool(DecalLayerEditScreen::ScreenState& screenState) {
    Tool::SetupTool(screenState);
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
    // Sets the pack that the loop and ShowSelection compare with, so it has to run before them.
    ScreenState->SelectPackOfDecal();
    for (const auto& entry : _decalPackPickerEntries)
        if (entry->DecalPackDefinition() == ScreenState->SelectedDecalPack)
            UiUtilities::CentreOn(*_scrollRect, *entry, CentrePoint::Centre, true);
    ShowSelection(true);
}

// The task is left to run by itself, since TakeKeys returns before the frame ends.
void DecalPacksTool::TakeKeys() { LeadKeysToChosen(_decalPackPickerEntries).Forget(); }

void DecalPacksTool::OnPackClicked(const Ref<DecalPackDefinition>& pack) {
    // Locked entries report their taps as well; a tap on one ends here and changes nothing.
    if (!ScreenState->QueryResolver->IsOwned(pack)) return;
    // Has to be stored before the other tool opens, as that one reads it to find its decals.
    ScreenState->SelectedDecalPack = pack;
    WantsToChangeTool(typeid(DecalPickerTool));
    ShowSelection(false);
}

void DecalPacksTool::ShowSelection(bool init) const {
    for (const auto& entry : _decalPackPickerEntries)
        entry->SetSelectionState(entry->DecalPackDefinition() == ScreenState->SelectedDecalPack, init);
}

// -------------------------------------------------------------------------------------------------------------- decals

void DecalPickerTool::SetupTool(DecalLayerEditScreen::ScreenState& screenState) {
    Tool::SetupTool(screenState);
    // Copies are not made here but in AddEntry, once a pack needs them.
    _decalPickerEntryTemplate->Owner().SetActive(false);
    _backToDecalPacks->OnClick().Add([this] { WantsToChangeTool(typeid(DecalPacksTool)); });
}

void DecalPickerTool::OnToolOpened() {
    Tool::OnToolOpened();
    ScreenState->SelectPackOfDecal();
    const auto& pack = ScreenState->SelectedDecalPack;
    // Without a pack the list is empty, so the loop below hides every entry.
    const auto decals = pack ? pack->DecalDefinitions : std::vector<Ref<DecalDefinition>>();
    const bool isOwned = ScreenState->QueryResolver->IsOwned(pack);
    while (_entries.size() < decals.size()) AddEntry();
    // Goes over all entries and not only the decals, to hide what a larger pack has left behind.
    // With 5 entries and a pack of 3, entries 0 to 2 are filled again, and 3 and 4 are switched
    // off and skipped before decals[i] would run past the end.
    for (std::size_t i = 0; i < _entries.size(); ++i) {
        auto& entry = *_entries[i];
        entry.Owner().SetActive(i < decals.size());
        if (i >= decals.size()) continue;
        entry.Setup(decals[i], isOwned);
        const bool isSelected = decals[i] == Projector().DecalDefinition();
        // Needed after Setup, since a reused entry still holds the selection of the decal it
        // showed before. As an init it plays no select animation.
        entry.SetSelectionState(isSelected, true);
        if (isSelected) UiUtilities::CentreOn(*_scrollRect, entry, CentrePoint::Centre, true);
    }
}

void DecalPickerTool::TakeKeys() { LeadKeysToChosen(_entries).Forget(); }

void DecalPickerTool::AddEntry() {
    // The listener captures the entry and ignores the decal it is passed, because OnDecalClicked
    // needs the entry itself to centre and mark it. The pool only grows, so earlier entries keep
    // their listeners.
    _entries.emplace_back(&InstancingStage::InstantiateUiTemplate(
        *_decalPickerEntryTemplate,
        [&](DecalPickerEntry& entry) { entry.OnClick.Add([this, &entry](const auto&) { OnDecalClicked(entry); }); }));
}

void DecalPickerTool::OnDecalClicked(DecalPickerEntry& clicked) {
    UiUtilities::CentreOn(*_scrollRect, clicked, CentrePoint::Centre, false);
    // Not an init, so the tapped entry plays its animation unless it was selected already.
    for (const auto& entry : _entries) entry->SetSelectionState(entry == &clicked, false);
    ScreenState->SetDecalDefinition(clicked.DecalDefinition());
}
