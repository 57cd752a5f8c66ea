/*
 * Narrows a list of items with three filters built on one pattern. Setup prepares lookups and
 * toggles; a click changes toggle states through OnClick and then fires FiltersModified, on which
 * a listener can call FilterItems again. FilterItems reads the current toggle states, returns the
 * input unchanged when nothing is chosen and otherwise copies the matches in order, so one
 * filter's result can be fed to the next.
 */
#include "contracts/offers/ContractFilters.h"

#include "foundation/InstancingStage.h"
#include "foundation/ui/TextLocalizer.h"
#include "gamedata/items/CarItems.h"
#include "gamedata/items/DecalDefinition.h"
#include "gamedata/items/ModDefinition.h"
#include "gamedata/items/NeonDefinitions.h"
#include "gamedata/items/PaintFinishDefinition.h"
#include "gamedata/items/StanceDefinitions.h"
#include "gamedata/items/TireDefinition.h"
#include "gamedata/items/UpgradeDefinition.h"
#include "gamedata/items/WheelDefinition.h"

REGISTER_TYPE(AccessibleFilter);
REGISTER_TYPE(DifficultyFilter);
REGISTER_TYPE(ItemTypeFilter);

void ContractFilter::OnClick(const Toggle& toggle, std::function<void()> change) {
    toggle->SetIfWillBeDrivenByCode(true);
    // The change runs before the event, so a listener that filters at once reads the new toggle
    // states.
    toggle->OnClick.Add(this, [this, change = std::move(change)] {
        change();
        FiltersModified();
    });
}

// An empty chosen equals none of the toggles, which is how a group is cleared; the group must
// therefore hold no null toggle.
void ContractFilter::Choose(const std::vector<Toggle>& group, const Toggle& chosen) {
    for (const auto& toggle : group) {
        toggle->SetState(toggle == chosen, false);
        toggle->Owner().SetActive(!chosen || toggle == chosen);
    }
}

// ---------------------------------------------------------------------------------------------------------------------

void AccessibleFilter::Setup(const std::unordered_map<Ref<CarEarnableDefinition>, int>& itemToContractLevel,
                             int accessibleLevel) {
    // Levels up to and including accessibleLevel count. The set is built here and not in
    // FilterItems, so a level gained later does not show in it.
    for (const auto& [item, level] : itemToContractLevel)
        if (level <= accessibleLevel) _accessibleItems.insert(item);
    OnClick(_accessible, [this] { _accessible->SetState(!_accessible->GetState(), false); });
}

ContractFilter::Items AccessibleFilter::FilterItems(const Items& input) const {
    if (!_accessible->GetState()) return input;
    return Only(input, [this](const auto& item) { return _accessibleItems.contains(item); });
}

// ---------------------------------------------------------------------------------------------------------------------

void DifficultyFilter::Setup(const CarDefinition& carDefinition, const Items& items) {
    // FilterItems uses the difficulty's enum value as an index here, so this order must match
    // ContractDifficulty.
    _allToggles = {_easy, _medium, _hard};
    for (const auto& item : items) {
        const auto* entry = CarItems::GetItemCompatibility(carDefinition, item);
        // Items that are not earned by contract on this car stay out of the map; they pass while
        // no difficulty is chosen and drop out as soon as one is.
        if (entry && entry->AcquireMethod == ItemAcquireMethod::Contract)
            _difficultyMap[item] = entry->ContractBlueprint.Features.Difficulty;
    }
    // Clicking the one that is on clears the choice, which brings the hidden ones back.
    for (const auto& toggle : _allToggles)
        OnClick(toggle, [this, toggle] { Choose(_allToggles, toggle->GetState() ? Toggle() : toggle); });
}

ContractFilter::Items DifficultyFilter::FilterItems(const Items& input) const {
    if (std::ranges::none_of(_allToggles, [](const auto& toggle) { return toggle->GetState(); })) return input;
    return Only(input, [this](const auto& item) {
        const auto difficulty = _difficultyMap.find(item);
        return difficulty != _difficultyMap.end() && _allToggles[std::size_t(difficulty->second)]->GetState();
    });
}

// ---------------------------------------------------------------------------------------------------------------------

template<class... Definitions>
static bool IsAny(const CarEarnableDefinition& item) {
    // One successful dynamic_cast is enough, so subclasses of the listed types pass too.
    return (dynamic_cast<const Definitions*>(&item) || ...);
}

void ItemTypeFilter::Setup(const Items& allItems) {
    _rootToggleNodes = {
        {{_mods, IsAny<ModDefinition>}, _modSubTogglesContainer, MakeSlotToggles(allItems)},
        {{_wheels, IsAny<WheelDefinition, TireDefinition>},
         _wheelSubTogglesContainer,
         {{_tires, IsAny<TireDefinition>}, {_rims, IsAny<WheelDefinition>}}},
        {{_paint, IsAny<PaintFinishDefinition, DecalPackDefinition>},
         _paintSubTogglesContainer,
         {{_paintFinishTypes, IsAny<PaintFinishDefinition>}, {_decalPacks, IsAny<DecalPackDefinition>}}},
        {{_neons, IsAny<NeonLayoutDefinition, NeonDualColorStyleDefinition, NeonPulseStyleDefinition>}, {}, {}},
        {{_tuning, IsAny<UpgradeDefinition, SuspensionDefinition, CamberDefinition>},
         _tuningSubTogglesContainer,
         {{_upgrade, IsAny<UpgradeDefinition>},
          {_suspension, IsAny<SuspensionDefinition>},
          {_camber, IsAny<CamberDefinition>}}},
    };
    for (const auto& node : _rootToggleNodes) {
        // The handlers keep references to the nodes, so _rootToggleNodes must not be resized or
        // reassigned once they are attached.
        OnClick(node.Main.Toggle, [this, &node] { Select(node.Main.Toggle->GetState() ? nullptr : &node); });
        for (const auto& sub : node.Sub)
            OnClick(sub.Toggle,
                    [&node, toggle = sub.Toggle] { SelectSub(node, toggle->GetState() ? Toggle() : toggle); });
    }
    // Starts with nothing chosen: the main toggles show and the containers of finer ones are
    // hidden.
    Select(nullptr);
}

std::vector<ItemTypeFilter::Kind> ItemTypeFilter::MakeSlotToggles(const Items& allItems) {
    _slotToggleTemplate->Owner().SetActive(false);
    std::vector<Ref<SlotDefinition>> slots;
    // One toggle per distinct slot, in order of first appearance: mods in slots A, B, A give two
    // toggles, A and B. A mod without a primary slot gets none and is found through the main
    // toggle alone.
    for (const auto& item : allItems)
        if (const auto* mod = dynamic_cast<const ModDefinition*>(item.Get()))
            if (mod->PrimarySlot() && ListUtility::IndexOf(slots, mod->PrimarySlot()) < 0)
                slots.push_back(mod->PrimarySlot());
    std::vector<Kind> toggles;
    for (const auto& slot : slots) {
        auto& toggle = InstancingStage::InstantiateUiTemplate(*_slotToggleTemplate, [&](QvrToggle& copy) {
            TextLocalizerUtility::Localize(*copy.Owner().GetInChildren<Label>(true), slot->Name);
        });
        toggles.push_back({&toggle, [slot](const CarEarnableDefinition& item) {
                               const auto* mod = dynamic_cast<const ModDefinition*>(&item);
                               return mod && mod->PrimarySlot() == slot;
                           }});
    }
    return toggles;
}

// The finer kinds show below the chosen one, without a choice of their own.
void ItemTypeFilter::Select(const ToggleGroupNode* chosen) {
    std::vector<Toggle> mainToggles;
    for (const auto& node : _rootToggleNodes) {
        mainToggles.push_back(node.Main.Toggle);
        // Cleared for each node, so a finer choice made earlier does not come back when its kind
        // is chosen again.
        SelectSub(node, {});
        // With chosen null no address matches, so each container is hidden. Neons have no
        // container, hence the check.
        if (node.SubTogglesContainer) node.SubTogglesContainer->SetActive(&node == chosen);
    }
    Choose(mainToggles, chosen ? chosen->Main.Toggle : Toggle());
}

void ItemTypeFilter::SelectSub(const ToggleGroupNode& node, const Toggle& chosen) {
    std::vector<Toggle> toggles;
    for (const auto& sub : node.Sub) toggles.push_back(sub.Toggle);
    Choose(toggles, chosen);
}

ContractFilter::Items ItemTypeFilter::FilterItems(const Items& input) const {
    const auto isOn = [](const Kind& kind) { return kind.Toggle->GetState(); };
    const auto node = std::ranges::find_if(_rootToggleNodes, [&](const auto& node) { return isOn(node.Main); });
    if (node == _rootToggleNodes.end()) return input;
    const auto sub = std::ranges::find_if(node->Sub, isOn);
    // A finer toggle replaces the main test: wheels with tires on passes TireDefinition alone,
    // wheels with neither finer one on passes both tires and rims.
    const auto& passes = sub == node->Sub.end() ? node->Main.Passes : sub->Passes;
    return Only(input, [&](const auto& item) { return passes(*item); });
}
