// What a race or challenge of a contract is about, beside the map. Its way is drawn on the map meanwhile.
#pragma once
#include "contracts/ContractColorSet.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "map/places/WorldMapWidget.h"
#include "model/player/Contract.h"

class WorldMapContractWidget : public WorldMapWidget {
public:
    Event<>& OnFirstClick() const { return _firstButton->OnClick(); }  // to see what comes first, where it must wait
    bool IsFor(const Ref<const Object>& activity) const {
        return _activity == activity;
    }  // a race or challenge of a contract
    void Awake() override;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(WorldMapContractWidget, WorldMapWidget, _icon, _type, _instructions, _completedRoot,
                      _contractFailedRoot, _helpButton, _contractColorSet, _firstButton, _comesFirst)

protected:
    template<class Activity, class Type>
    void Show(const Activity& activity, const Type& type);

private:
    template<class Activity, class Type>
    void ShowState(const Activity& activity, const Type& type) const;
    Task<> ShowHelp();

    Ref<const Object> _activity;
    Ref<Image> _icon;
    Ref<Label> _type, _instructions;
    Ref<SceneObject> _completedRoot, _contractFailedRoot;
    Ref<QvrButtonBase> _helpButton, _firstButton;
    Ref<LocalizedString> _comesFirst;
    Ref<ContractColorSet> _contractColorSet;
    HeldAsset<Sprite> _picture;
    AssetReference<Template> _help;
    Scope _racePathMinimapEntryScope, _markerCollectionMinimapEntryScope;
};

class WorldMapRaceWidget final : public WorldMapContractWidget {
public:
    void Setup(const ContractRace& race) { Show(race, *race.RaceDefinition->RaceType); }
    FIELDS_OF_DERIVED(WorldMapRaceWidget, WorldMapContractWidget)
};

class WorldMapChallengeWidget final : public WorldMapContractWidget {
public:
    void Setup(const ContractChallenge& challenge) { Show(challenge, *challenge.ChallengeDefinition->ChallengeType()); }
    FIELDS_OF_DERIVED(WorldMapChallengeWidget, WorldMapContractWidget)
};
