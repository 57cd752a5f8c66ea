/*
 * Shows one level as past, active or future for a car and makes a display for each contract there
 * that the car hasn't earned yet. The copies aren't kept, so a second Setup would add its own
 * beside them.
 */
#include "contracts/ContractLevelEntry.h"

#include "foundation/InstancingStage.h"
#include "foundation/TextFormat.h"

REGISTER_TYPE(ContractLevelEntry);

void ContractLevelEntry::Setup(const GameData& gameData, const Ref<Car>& car, int presentingLevelIndex) {
    _regularContractBlueprintDisplay->Owner().SetActive(false);
    _levelTitle->SetText(FormatText(TextOf(_levelShortFormattedLocale), presentingLevelIndex + 1));
    // Compares zero-based indices: level index 2 on a car at index 4 is less, and so past.
    const auto when = presentingLevelIndex <=> car->LevelInfo().LevelIndex();
    const auto show = [](bool isShown, const auto& elements, const Ref<GraphicColorSet>& colours) {
        for (const auto& element : elements) element->SetActive(isShown);
        if (isShown && colours) colours->Apply();
    };
    show(when < 0, _pastLevelElements, _pastLevelColorSet);
    show(when == 0, _activeLevelElements, _activeLevelColorSet);
    show(when > 0, _futureLevelElements, _futureLevelColorSet);

    auto entries = CarItems::GetContractItemsAtSpecificLevelIndex(*car->CarDefinition, presentingLevelIndex);
    std::erase_if(entries, [&](const auto& entry) { return car->HasEarned(entry.Item); });
    // Sorts by difficulty first; the item's priority only decides between contracts that are
    // equally hard.
    entries = ListUtility::OrderBy(std::move(entries), [](const auto& entry) {
        return std::pair(entry.ContractBlueprint.Features.Difficulty,
                         CarItems::GetItemSortingPriority(entry.Item.Get()));
    });
    _anyContracts = !entries.empty();
    for (const auto& entry : entries)
        InstancingStage::InstantiateUiTemplate(
            *_regularContractBlueprintDisplay, [&](RegularContractBlueprintDisplay& display) {
                display.Setup(gameData, car, entry.Item);
                // The item is captured by value, as entries is gone when the click comes.
                display.OnActivateClicked.Add(this, [this, item = entry.Item] { OnContractActivateClicked(item); });
            });
}
