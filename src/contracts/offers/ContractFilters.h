// What narrows the list of contracts: the kind of item, how hard they are, and whether the car can start them now. Each
// begins without a choice, which lets everything pass.
#pragma once
#include <unordered_set>

#include "gamedata/cars/CarDefinition.h"
#include "gamedata/items/SlotDefinition.h"
#include "ui/QvrToggle.h"

class ContractFilter : public Component {
public:
    using Items = std::vector<Ref<CarEarnableDefinition>>;
    Event<> FiltersModified;
    virtual Items FilterItems(const Items& input) const = 0;  // those that pass, in their order
    FIELDS(ContractFilter)

protected:
    using Toggle = Ref<QvrToggle>;
    // The filter sets its toggles itself.
    void OnClick(const Toggle& toggle, std::function<void()> change);
    static Items Only(const Items& input, auto passes) {
        Items passing;
        std::ranges::copy_if(input, std::back_inserter(passing), passes);
        return passing;
    }
    // Of a group one is on, and the others are hidden; or none is, and all show.
    static void Choose(const std::vector<Toggle>& group, const Toggle& chosen);
};

class AccessibleFilter final : public ContractFilter {
public:
    void Setup(const std::unordered_map<Ref<CarEarnableDefinition>, int>& itemToContractLevel, int accessibleLevel);
    Items FilterItems(const Items& input) const override;
    FIELDS_OF_DERIVED(AccessibleFilter, ContractFilter, _accessible)

private:
    Toggle _accessible;
    std::unordered_set<Ref<CarEarnableDefinition>> _accessibleItems;
};

class DifficultyFilter final : public ContractFilter {
public:
    void Setup(const CarDefinition& carDefinition, const Items& items);
    Items FilterItems(const Items& input) const override;
    FIELDS_OF_DERIVED(DifficultyFilter, ContractFilter, _easy, _medium, _hard)

private:
    Toggle _easy, _medium, _hard;
    std::vector<Toggle> _allToggles;  // in the order of the difficulties
    std::unordered_map<Ref<CarEarnableDefinition>, ContractDifficulty> _difficultyMap;
};

// Kinds, each with finer ones below it. Body parts are told apart by their place on the car.
class ItemTypeFilter final : public ContractFilter {
public:
    void Setup(const Items& allItems);
    Items FilterItems(const Items& input) const override;
    FIELDS_OF_DERIVED(ItemTypeFilter, ContractFilter, _mods, _wheels, _paint, _neons, _tuning, _tires, _rims,
                      _paintFinishTypes, _decalPacks, _upgrade, _suspension, _camber, _modSubTogglesContainer,
                      _wheelSubTogglesContainer, _paintSubTogglesContainer, _tuningSubTogglesContainer,
                      _slotToggleTemplate)

private:
    using Test = std::function<bool(const CarEarnableDefinition&)>;
    struct Kind {
        ::Ref<QvrToggle> Toggle;
        Test Passes;
    };
    struct ToggleGroupNode {
        Kind Main;
        Ref<SceneObject> SubTogglesContainer;  // may be none
        std::vector<Kind> Sub;
    };
    std::vector<Kind> MakeSlotToggles(const Items& allItems);
    void Select(const ToggleGroupNode* chosen);
    static void SelectSub(const ToggleGroupNode& node, const Toggle& chosen);

    Toggle _mods, _wheels, _paint, _neons, _tuning;
    Toggle _tires, _rims, _paintFinishTypes, _decalPacks, _upgrade, _suspension, _camber;
    Ref<SceneObject> _modSubTogglesContainer, _wheelSubTogglesContainer, _paintSubTogglesContainer,
        _tuningSubTogglesContainer;
    Toggle _slotToggleTemplate;
    std::vector<ToggleGroupNode> _rootToggleNodes;
};
