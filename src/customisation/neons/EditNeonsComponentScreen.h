// One component of the neons: an item to choose, and the colour or the intensity that goes with it.
#pragma once
#include "customisation/ItemEditorScreen.h"
#include "customisation/PickerInspector.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/carbuild/CarBuildDefaults.h"
#include "model/CarUtilities.h"

class EditNeonsComponentScreen : public ItemEditorScreen {
public:
    Event<CarNeons> OnNeonsChange, OnApplyClick;
    void Setup();
    virtual std::vector<Ref<CarEarnableDefinition>> ItemDefinitions() const = 0;
    FIELDS_OF_DERIVED(EditNeonsComponentScreen, ItemEditorScreen, _inspectorTemplate)

protected:
    virtual Ref<CarEarnableDefinition> Selection() const = 0;
    virtual bool Select(const Ref<EarnableDefinition>& item) = 0;  // whether it is another one
    virtual bool IsStock() const = 0;                              // has nothing to adjust
    virtual ColorHsv* EditedColor() = 0;                           // none: the intensity

    CarNeons _neons;

private:
    void OnItemTapped(const Ref<EarnableDefinition>& item) override;
    void ApplySelection() override { OnApplyClick(_neons); }
    void CreateInspector();
    QvrColorPickerData PickerData();
    void Pick(const QvrColorPickerData& value);
    bool NeonsModified() const { return !_neons.IsSameAs(Build().Neons); }

    Ref<ColorPickerInspector> _inspectorTemplate;
};

template<class Item, Ref<Item> CarNeons::* Chosen, Ref<Item> CarBuildDefaults::* Stock,
         ColorHsv CarNeons::* Color = nullptr>
class EditNeonItemScreen : public EditNeonsComponentScreen {
public:
    std::vector<Ref<CarEarnableDefinition>> ItemDefinitions() const override {
        return AsItems(CarUtilities::GetAllCompatibleItems<Item>(*Build().CarDefinition));
    }

protected:
    Ref<CarEarnableDefinition> Selection() const override { return _neons.*Chosen; }
    bool Select(const Ref<EarnableDefinition>& item) override { return Choose(_neons.*Chosen, item); }
    bool IsStock() const override { return _neons.*Chosen == GameDatabase::First<CarBuildDefaults>().*Stock; }
    ColorHsv* EditedColor() override {
        if constexpr (Color == nullptr)
            return nullptr;
        else
            return &(_neons.*Color);
    }
};

class EditNeonLayoutsScreen final
    : public EditNeonItemScreen<NeonLayoutDefinition, &CarNeons::NeonLayoutDefinition,
                                &CarBuildDefaults::StockNeonLayout, &CarNeons::PrimaryColor> {
public:
    FIELDS_OF_DERIVED(EditNeonLayoutsScreen, EditNeonsComponentScreen)
};

class EditNeonPulseStyleScreen final
    : public EditNeonItemScreen<NeonPulseStyleDefinition, &CarNeons::NeonPulseStyleDefinition,
                                &CarBuildDefaults::StockNeonPulseStyle> {
public:
    FIELDS_OF_DERIVED(EditNeonPulseStyleScreen, EditNeonsComponentScreen)
};

class EditNeonDualColorStyleScreen final
    : public EditNeonItemScreen<NeonDualColorStyleDefinition, &CarNeons::NeonDualColorStyleDefinition,
                                &CarBuildDefaults::StockNeonDualColorStyle, &CarNeons::SecondaryColor> {
public:
    FIELDS_OF_DERIVED(EditNeonDualColorStyleScreen, EditNeonsComponentScreen)
};
