// All places for contracts that a car has: those that run, and the free ones, which lead to new contracts. The template
// ui/contracts/List holds one as the garage shows it, ui/contracts/SmallList as the map does.
#pragma once
#include "contracts/ActiveContractDisplay.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/QvrButton.h"

class EmptyContractSlot final : public Component {
public:
    Event<> OnClick;
    void SetClickable(bool clickable);
    void Awake() override;
    FIELDS(EmptyContractSlot, _button, _showIfClickable)

private:
    Ref<QvrButtonBase> _button;
    Ref<SceneObject> _showIfClickable;
};

class ActiveContractListDisplay final : public Component {
public:
    Event<Ref<ActiveContractDisplay>> OnCollectClick, OnClicked;
    Event<>& OnBrowseContractsClick() const { return _browseContractsButton->OnClick(); }  // free places raise it, too

    void SetupWithGameData(const GameData& gameData);  // follows the player from car to car
    void SetupWithCar(const Ref<Car>& car, const GameData& gameData);
    void CleanUp();
    const std::vector<Ref<ActiveContractDisplay>>& ActiveContractDisplays() const { return _activeContractDisplays; }
    void Highlight(const ActiveContractDisplay* highlighted);  // all others step back; none: all are alike
    RectTransform& TutorialBrowseButtonRect() const;

    FIELDS(ActiveContractListDisplay, _activeContractDisplayTemplate, _emptySlotTemplate, _activeContractSpacerTemplate,
           _contractSlotsRoot, _activeContractCount, _showNoContractsMessage, _noContractsRoot, _browseContractsButton,
           _freePlacesDarkened)

private:
    void MakeSlots();
    void BindCar(const Ref<Car>& car);
    void OnContractAdded(const Ref<Contract>& contract);
    void OnContractRemoved(const Ref<Contract>& contract);
    void Arrange();  // after each change

    Ref<ActiveContractDisplay> _activeContractDisplayTemplate;
    Ref<EmptyContractSlot> _emptySlotTemplate;
    Ref<SceneObject> _activeContractSpacerTemplate, _contractSlotsRoot;
    Ref<Label> _activeContractCount;
    bool _showNoContractsMessage = false;
    Ref<SceneObject> _noContractsRoot;
    Ref<QvrButtonBase> _browseContractsButton;
    IntroOutroAnimationState _freePlacesDarkened;

    std::vector<Ref<ActiveContractDisplay>> _activeContractDisplays;
    std::vector<Ref<EmptyContractSlot>> _emptyContractSlots;
    std::vector<Ref<SceneObject>> _activeContractSpacers;
    int _slotCount = 0;
    Ref<Car> _boundCar;
    Ref<const GameData> _referenceGameData;
    Subscription _contractAdded, _contractRemoved, _activeCarSwapped;
};
