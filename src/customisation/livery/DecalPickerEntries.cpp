/*
 * Fills the two kinds of list entry with a pack or a decal and shows lock and selection on them.
 * Setup leaves the selection alone, so whoever gives an entry another item has to call
 * SetSelectionState as well.
 */
#include "customisation/livery/DecalPickerEntries.h"

REGISTER_TYPE(DecalPackPickerEntry);
REGISTER_TYPE(DecalPickerEntry);

void DecalPackPickerEntry::Setup(const Ref<::DecalPackDefinition>& decalPackDefinition, bool isOwned) {
    _decalPackDefinition = decalPackDefinition;
    _lockedRoot->SetActive(!isOwned);
    _decalPackDisplay->Setup(decalPackDefinition, FallbackQueryResolver());
}

void DecalPackPickerEntry::SetSelectionState(bool isSelected, bool init) {
    init ? _selectedDeselected.InitToState(isSelected) : _selectedDeselected.SetState(isSelected);
}

void DecalPickerEntry::Setup(const Ref<::DecalDefinition>& decalDefinition, bool isOwned) {
    _decalDefinition = decalDefinition;
    _lockedRoot->SetActive(!isOwned);
    _decalUiImage->SetDecalDefinition(decalDefinition);
}

void DecalPickerEntry::SetSelectionState(bool isSelected, bool init) {
    // The old value is taken before the early return, so that _selected is right after an init
    // too. Only a step from false to true plays the animation; a second tap on the selected decal
    // goes from true to true and plays nothing.
    const bool wasSelected = std::exchange(_selected, isSelected);
    if (init) return _selectedDeselected.InitToState(isSelected);
    if (isSelected && !wasSelected) _selectAnimation->Play();
    _selectedDeselected.SetState(isSelected);
}
