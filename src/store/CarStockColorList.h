// The colours in which a car leaves the factory, to choose one.
#pragma once
#include "engine/ui/Graphic.h"
#include "gamedata/cars/CarDefinition.h"
#include "ui/QvrControls.h"

class CarStockColorEntry final : public QvrSelectable {
public:
    void Setup(const StockColorOption& stockColorOption, int index, bool initialSelectionState);
    int Index() const { return _index; }
    FIELDS_OF_DERIVED(CarStockColorEntry, QvrSelectable, _colorReceiver, _liveryHintRoot)

private:
    Ref<Graphic> _colorReceiver;
    Ref<SceneObject> _liveryHintRoot;  // for colours that come with a livery
    int _index = 0;
};

class CarStockColorList final : public Component {
public:
    Event<int> OnSelectionChanged;  // the colour's index, also when the selected one is tapped again
    void Setup(const Ref<CarDefinition>& carDefinition, int initialSelection);  // adds to what is there
    void Clear();
    FIELDS(CarStockColorList, _carStockColorEntryTemplate)

private:
    void OnEntryClicked(int index);
    Ref<CarStockColorEntry> _carStockColorEntryTemplate;
    std::vector<Ref<CarStockColorEntry>> _entries;
    int _activeSelection = 0;
    Ref<CarDefinition> _carDefinition;
};
