// "500 per credit": how much of a thing its price buys. Labels in a group all speak of the same amount of money; the
// group writes them, and each stops writing itself.
#pragma once
#include "engine/ui/Label.h"
#include "gamedata/currency/Currency.h"
#include "ui/lists/BaseComponentGroup.h"
#include "ui/texts/StoreLocalization.h"

class BaseQuantityToCostRatioDisplay : public Component {
public:
    int ItemQuantity() const { return _itemQuantity; }
    void SetItemQuantity(int quantity) { Set(_itemQuantity, quantity); }
    const Ref<LocalizedString>& ItemName() const { return _itemName; }
    void SetItemName(const Ref<LocalizedString>& name) { Set(_itemName, name); }

    void UpdateUi();
    void UpdateUiGrouped(const std::string& text);
    virtual QuantityToPriceRatioDisplayInput GetQuantityToPriceRatioDisplayInput() const = 0;

    void OnEnable() override { UpdateUi(); }
    FIELDS(BaseQuantityToCostRatioDisplay, _neatenUpNumbers, _performRatioRounding, _ratioRounding, _smallestPriceUnit,
           _ratioLabel, _ratioFormatted, _itemQuantity, _itemName)

protected:
    template<class Value>
    void Set(Value& value, const Value& wanted) {
        if (value == wanted) return;
        value = wanted;
        UpdateUi();
    }

private:
    bool _neatenUpNumbers = true, _performRatioRounding = true;
    RatioRounding _ratioRounding;
    float _smallestPriceUnit = 0;
    Ref<Label> _ratioLabel;
    Ref<LocalizedString> _ratioFormatted;  // {0} amount, {1} item, {2} price
    std::int32_t _itemQuantity = 0;
    Ref<LocalizedString> _itemName;
    bool _drivenByGroup = false;
};

// For prices in the game's own money.
class RegularQuanityToCostRatioDisplay final : public BaseQuantityToCostRatioDisplay {
public:
    const Ref<CurrencyDefinition>& CostCurrency() const { return _costCurrency; }
    void SetCostCurrency(const Ref<CurrencyDefinition>& currency) { Set(_costCurrency, currency); }
    int CostAmount() const { return _costAmount; }
    void SetCostAmount(int amount) { Set(_costAmount, amount); }
    QuantityToPriceRatioDisplayInput GetQuantityToPriceRatioDisplayInput() const override;
    FIELDS_OF_DERIVED(RegularQuanityToCostRatioDisplay, BaseQuantityToCostRatioDisplay, _costCurrency, _costAmount)

private:
    Ref<CurrencyDefinition> _costCurrency;
    std::int32_t _costAmount = 0;
};

class QuantityToCostRatioDisplayGroup final : public BaseComponentGroup<BaseQuantityToCostRatioDisplay> {
public:
    void Start() override;
    void Update() override { WriteAll(); }
    FIELDS(QuantityToCostRatioDisplayGroup)

private:
    void WriteAll();
    StoreLocalization::Inputs _inputs;  // kept, as it runs in every frame
    std::vector<std::string> _texts;
};
