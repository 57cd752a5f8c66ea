/*
 * Makes an entry for each stock colour of a car and marks the chosen one. A click comes back with
 * the entry's index, which moves the mark and then goes out through OnSelectionChanged. Setup
 * appends, so Clear has to come first when another car is shown.
 */
#include "store/CarStockColorList.h"

#include "foundation/InstancingStage.h"

REGISTER_TYPE(CarStockColorEntry);
REGISTER_TYPE(CarStockColorList);

void CarStockColorEntry::Setup(const StockColorOption& stockColorOption, int index, bool initialSelectionState) {
    _index = index;
    _colorReceiver->SetColour(stockColorOption.Color);
    _liveryHintRoot->SetActive(stockColorOption.HasLivery);
    SetSelectionState(initialSelectionState, true);
}

void CarStockColorList::Setup(const Ref<CarDefinition>& carDefinition, int initialSelection) {
    _carStockColorEntryTemplate->Owner().SetActive(false);
    _carDefinition = carDefinition;
    _activeSelection = initialSelection;
    for (int i = 0; i < int(carDefinition->StockColorOptions.size()); ++i) {
        InstancingStage::InstantiateUiTemplate(*_carStockColorEntryTemplate, [&](CarStockColorEntry& entry) {
            entry.Setup(carDefinition->StockColorOptions[std::size_t(i)], i, i == _activeSelection);
            // Captured by value, i stays this entry's own after the loop moves on.
            entry.OnClick.Add(this, [this, i] { OnEntryClicked(i); });
            _entries.emplace_back(&entry);
        });
    }
}

void CarStockColorList::OnEntryClicked(int index) {
    _activeSelection = index;
    for (const auto& entry : _entries) entry->SetSelectionState(entry->Index() == index, false);
    OnSelectionChanged(index);
}

void CarStockColorList::Clear() {
    // The list is already empty while its entries are destroyed, and one that is gone is skipped.
    for (const auto& entry : std::exchange(_entries, {}))
        if (entry) Destroy(&entry->Owner());
}
