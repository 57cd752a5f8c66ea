#include "map/districts/WorldMapDistrictInfoSidebar.h"

#include "foundation/InstancingStage.h"
#include "foundation/ui/TextLocalizer.h"
#include "gamedata/GameDatabase.h"
#include "map/layout/KeyPips.h"

REGISTER_TYPE(DistrictInfoCarPip);
REGISTER_TYPE(WorldMapDistrictInfoSidebar);

void DistrictInfoCarPip::Show(const CarDefinition& car, bool isLocked) {
    _picture.Set(car.Icon);
    _carImage->SetTexture(_picture.Get());
    _lockedRoot->SetActive(isLocked);
    _unlockedRoot->SetActive(!isLocked);
    (isLocked ? _lockedColorSet : _unlockedColorSet)->Apply();
}

void WorldMapDistrictInfoSidebar::Awake() {
    _introOutroAnimationState.InitToState(false);
    _districtKeyContractBlueprintDisplayTemplate->Owner().SetActive(false);
    _keyPipTemplate->Owner().SetActive(false);
    _districtInfoCarPipTemplate->Owner().SetActive(false);
    _cruiseButton->OnClick().Add(this, [this] { OnCruiseClick(_activeDistrictDefinition); });
}

void WorldMapDistrictInfoSidebar::Open(const Ref<DistrictDefinition>& district, const GameData& gameData,
                                       const Ref<Car>& activeCar, bool isCurrentDistrict) {
    _activeDistrictDefinition = district;
    ShowCars(gameData, activeCar->CarDefinition);
    _header.Dispose();
    _header =
        HeaderBarShowRequestBuilder::Create().WithStoreButton().AddBackHandler([this] { OnCloseClick(); }).ShowScope();
    ShowFlavour();
    _introOutroAnimationState.SetState(true);

    const auto& access = activeCar->GetOrCreateDistrictAccessState(district);
    const bool isUnlocked = access.Unlocked();
    _unlockedRoot->SetActive(isUnlocked);
    _lockedRoot->SetActive(!isUnlocked);
    _cruiseButton->Owner().SetActive(!isCurrentDistrict);
    if (!isUnlocked) ShowKeys(gameData, activeCar, int(access.EarnedKeyIds().size()));
    _youAreHereBadge->SetActive(isCurrentDistrict);
    _lockedBadge->SetActive(!isUnlocked);
    _badgesRoot->SetActive(isCurrentDistrict || !isUnlocked);
}

void WorldMapDistrictInfoSidebar::Close() {
    _introOutroAnimationState.SetState(false);
    _header.Dispose();
}

// The driven car stands apart; of the others, those that may not enter come first.
void WorldMapDistrictInfoSidebar::ShowCars(const GameData& gameData, const Ref<CarDefinition>& activeCar) {
    if (_districtInfoCarPipInstances.empty())
        for (std::size_t i = GameDatabase::GetAllElements<CarDefinition>().size(); i > 0; --i)
            _districtInfoCarPipInstances.emplace_back(
                &InstancingStage::InstantiateUiTemplate(*_districtInfoCarPipTemplate));
    std::vector<Ref<CarDefinition>> unlocked, locked;
    for (const auto& car : gameData.Cars())
        (car->IsDistrictUnlocked(_activeDistrictDefinition) ? unlocked : locked).push_back(car->CarDefinition);
    const auto isLocked = [&](const auto& car) { return std::ranges::find(locked, car) != locked.end(); };
    _primaryCarPip->Show(*activeCar, isLocked(activeCar));

    auto others = unlocked;
    others.insert(others.end(), locked.begin(), locked.end());
    std::ranges::reverse(others);
    std::erase(others, activeCar);
    for (std::size_t i = 0; i < _districtInfoCarPipInstances.size(); ++i) {
        auto& pip = *_districtInfoCarPipInstances[i];
        pip.Owner().SetActive(i < others.size());
        if (i < others.size()) pip.Show(*others[i], isLocked(others[i]));
    }
    TextLocalizerUtility::Localize(*_unlockedCarCount, _carCountLocaleFormatted,
                                   {unlocked.size(), unlocked.size() + locked.size()});
}

void WorldMapDistrictInfoSidebar::ShowFlavour() {
    TextLocalizerUtility::Localize(*_flavorTextTarget, _activeDistrictDefinition->WorldMapFlavorText);
    _flavorImage.Set(_activeDistrictDefinition->WorldMapFlavorImage);
    const auto* picture = _flavorImage.Get();
    _flavorImageTarget->SetTexture(_flavorImage.Get());
    if (picture) _flavorImageAspectRatioFitter->SetAspectRatio(float(picture->Width()) / float(picture->Height()));
}

void WorldMapDistrictInfoSidebar::ShowKeys(const GameData& gameData, const Ref<Car>& activeCar, int earned) {
    const auto& district = _activeDistrictDefinition;
    for (const auto& display : std::exchange(_districtKeyContractBlueprintDisplayInstances, {}))
        if (display) Destroy(&display->Owner());
    for (const auto& key : district->KeyContracts)
        InstancingStage::InstantiateUiTemplate(
            *_districtKeyContractBlueprintDisplayTemplate, [&](DistrictKeyContractBlueprintDisplay& display) {
                _districtKeyContractBlueprintDisplayInstances.emplace_back(&display);
                display.Setup(gameData, activeCar, district, key);
                display.OnClick.Add(this, [this, district, key] { OnContractClick(district, key); });
            });
    const int total = int(district->KeyContracts.size());
    ShowKeyPips(_keyPipInstances, *_keyPipTemplate, earned, total, true);
    TextLocalizerUtility::Localize(*_keyProgress, _keysProgressLocaleFormatted, {earned, total});
    TextLocalizerUtility::Localize(*_carName, activeCar->CarDefinition->Name);
}
