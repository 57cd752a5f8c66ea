#include "contracts/ActiveContractListDisplay.h"

#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"

REGISTER_TYPE(EmptyContractSlot);
REGISTER_TYPE(ActiveContractListDisplay);

void EmptyContractSlot::Awake() {
    _button->OnClick().Add(this, [this] { OnClick(); });
}

void EmptyContractSlot::SetClickable(bool clickable) {
    if (_showIfClickable) _showIfClickable->SetActive(clickable);
    _button->SetInteractable(clickable);
}

void ActiveContractListDisplay::SetupWithGameData(const GameData& gameData) {
    CleanUp();
    MakeSlots();
    _referenceGameData = &gameData;
    _activeCarSwapped =
        gameData.Player().OnActiveCarSwapped.Subscribe([this](const auto&, const auto& current) { BindCar(current); });
    BindCar(gameData.ActiveCar());
}

void ActiveContractListDisplay::SetupWithCar(const Ref<Car>& car, const GameData& gameData) {
    CleanUp();
    MakeSlots();
    _referenceGameData = &gameData;
    BindCar(car);
}

void ActiveContractListDisplay::CleanUp() {
    _activeCarSwapped.End();
    BindCar({});
}

void ActiveContractListDisplay::MakeSlots() {
    for (const Ref<SceneObject> original : {Ref(&_activeContractDisplayTemplate->Owner()),
                                            Ref(&_emptySlotTemplate->Owner()), _activeContractSpacerTemplate})
        original->SetActive(false);
    _slotCount = GameDatabase::First<MetagameData>().ContractsData.MaxContracts;
    while (int(_emptyContractSlots.size()) < _slotCount)
        _emptyContractSlots.emplace_back(
            &InstancingStage::InstantiateUiTemplate(*_emptySlotTemplate, [this](EmptyContractSlot& slot) {
                slot.SetClickable(true);
                slot.OnClick.Add(this, [this] { OnBrowseContractsClick()(); });
            }));
    while (int(_activeContractSpacers.size()) < _slotCount)
        _activeContractSpacers.emplace_back(&InstancingStage::InstantiateUiTemplate(*_activeContractSpacerTemplate));
}

void ActiveContractListDisplay::BindCar(const Ref<Car>& car) {
    _contractAdded.End();
    _contractRemoved.End();
    for (const auto& display : std::vector(_activeContractDisplays)) OnContractRemoved(display->Contract());
    _boundCar = car;
    if (!car) return;
    auto& contracts = car->ContractsInfo();
    _contractAdded = contracts.OnContractAdded.Subscribe([this](const auto& contract) { OnContractAdded(contract); });
    _contractRemoved =
        contracts.OnContractRemoved.Subscribe([this](const auto& contract) { OnContractRemoved(contract); });
    for (const auto& contract : contracts.Contracts()) OnContractAdded(contract);
    Arrange();
}

void ActiveContractListDisplay::OnContractAdded(const Ref<Contract>& contract) {
    InstancingStage::InstantiateUiTemplate(*_activeContractDisplayTemplate, [&](ActiveContractDisplay& display) {
        display.Setup(*_referenceGameData, contract);
        display.OnCollectClick.Add(this, [this, shown = Ref(&display)] { OnCollectClick(shown); });
        display.OnClicked.Add(this, [this, shown = Ref(&display)] { OnClicked(shown); });
        _activeContractDisplays.emplace_back(&display);
    });
    Arrange();
}

void ActiveContractListDisplay::OnContractRemoved(const Ref<Contract>& contract) {
    const auto display =
        std::ranges::find_if(_activeContractDisplays, [&](const auto& shown) { return shown->Contract() == contract; });
    if (display == _activeContractDisplays.end()) return;
    (*display)->CleanUp();
    Destroy(&(*display)->Owner());
    _activeContractDisplays.erase(display);
    Arrange();
}

// Displays and spacers lie over the row of free places, one on each: a place without a display can be pressed.
void ActiveContractListDisplay::Arrange() {
    const int shown = int(_activeContractDisplays.size());
    for (int i = 0; i < int(_activeContractSpacers.size()); ++i) {
        auto& spacer = *_activeContractSpacers[std::size_t(i)];
        spacer.SetActive(i < _slotCount - shown);
        if (spacer.ActiveSelf()) spacer.SetSiblingIndex(int(spacer.Parent()->Children().size()) - 1);
    }
    if (_activeContractCount && _boundCar)
        _activeContractCount->SetText(fmt::format("{}/{}", _boundCar->ContractsInfo().Contracts().size(), _slotCount));
    if (!_showNoContractsMessage) return;
    _noContractsRoot->SetActive(shown == 0);
    _contractSlotsRoot->SetActive(shown > 0);
}

void ActiveContractListDisplay::Highlight(const ActiveContractDisplay* highlighted) {
    for (const auto& display : _activeContractDisplays) display->SetDarkened(highlighted && display != highlighted);
    _freePlacesDarkened.SetState(highlighted);
}

RectTransform& ActiveContractListDisplay::TutorialBrowseButtonRect() const {
    const auto& target = _browseContractsButton->Owner().ActiveInHierarchy() ? _browseContractsButton->Owner()
                                                                             : _emptyContractSlots.at(1)->Owner();
    return *target.GetComponent<RectTransform>();
}
