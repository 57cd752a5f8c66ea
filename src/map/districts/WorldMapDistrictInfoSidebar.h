// A district that was chosen on the map: what it is like, which cars may enter, and the contracts for its keys.
#pragma once
#include "contracts/ContractBlueprintDisplays.h"
#include "engine/assets/Assets.h"
#include "engine/ui/Fitters.h"
#include "engine/ui/Image.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "ui/IntroOutroAnimationState.h"

class DistrictInfoCarPip final : public Component {
public:
    void Show(const CarDefinition& car, bool isLocked);
    FIELDS(DistrictInfoCarPip, _carImage, _unlockedColorSet, _lockedColorSet, _lockedRoot, _unlockedRoot)

private:
    Ref<RawImage> _carImage;
    Ref<GraphicColorSet> _unlockedColorSet, _lockedColorSet;
    Ref<SceneObject> _lockedRoot, _unlockedRoot;
    HeldAsset<Texture> _picture;
};

class WorldMapDistrictInfoSidebar final : public Component {
public:
    Event<Ref<DistrictDefinition>> OnCruiseClick;
    Event<> OnCloseClick;
    Event<Ref<DistrictDefinition>, DistrictKeyContractData> OnContractClick;

    void Open(const Ref<DistrictDefinition>& district, const GameData& gameData, const Ref<Car>& activeCar,
              bool isCurrentDistrict);
    void Close();

    void Awake() override;
    FIELDS(WorldMapDistrictInfoSidebar, _introOutroAnimationState, _districtKeyContractBlueprintDisplayTemplate,
           _keyPipTemplate, _districtInfoCarPipTemplate, _keyProgress, _carName, _unlockedCarCount, _flavorTextTarget,
           _cruiseButton, _unlockedRoot, _lockedRoot, _badgesRoot, _youAreHereBadge, _lockedBadge, _flavorImageTarget,
           _flavorImageAspectRatioFitter, _keysProgressLocaleFormatted, _carCountLocaleFormatted, _primaryCarPip)

private:
    void ShowCars(const GameData& gameData, const Ref<CarDefinition>& activeCar);
    void ShowFlavour();
    void ShowKeys(const GameData& gameData, const Ref<Car>& activeCar, int earned);

    IntroOutroAnimationState _introOutroAnimationState;
    Ref<DistrictKeyContractBlueprintDisplay> _districtKeyContractBlueprintDisplayTemplate;
    Ref<ToggleablePip> _keyPipTemplate;
    Ref<DistrictInfoCarPip> _districtInfoCarPipTemplate, _primaryCarPip;
    Ref<Label> _keyProgress, _carName, _unlockedCarCount, _flavorTextTarget;
    Ref<QvrButtonBase> _cruiseButton;
    Ref<SceneObject> _unlockedRoot, _lockedRoot, _badgesRoot, _youAreHereBadge, _lockedBadge;
    Ref<RawImage> _flavorImageTarget;
    Ref<AspectRatioFitter> _flavorImageAspectRatioFitter;
    Ref<LocalizedString> _keysProgressLocaleFormatted, _carCountLocaleFormatted;  // {0} of {1}

    std::vector<Ref<DistrictKeyContractBlueprintDisplay>> _districtKeyContractBlueprintDisplayInstances;
    std::vector<Ref<DistrictInfoCarPip>> _districtInfoCarPipInstances;
    std::vector<Ref<ToggleablePip>> _keyPipInstances;
    HeldAsset<Texture> _flavorImage;
    Ref<DistrictDefinition> _activeDistrictDefinition;
    Scope _header;
};
