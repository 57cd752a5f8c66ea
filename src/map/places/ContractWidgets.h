// What a race or challenge of a contract is about, beside the map. Its way is drawn on the map meanwhile.
#pragma once
#include "contracts/ContractColorSet.h"
#include "engine/assets/HeldAsset.h"
#include "engine/assets/Template.h"
#include "map/places/WorldMapWidget.h"
#include "model/player/Contract.h"

class WorldMapContractWidget : public WorldMapWidget {
public:
    bool IsFor(const Ref<const Object>& activity) const {
        return _activity == activity;
    }  // a race or challenge of a contract
    void Awake() override;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(WorldMapContractWidget, WorldMapWidget, _icon, _type, _instructions, _completedRoot,
                      _contractFailedRoot, _helpButton, _contractColorSet)

protected:
    template<class Activity, class Type>
    void Show(const Activity& activity, const Type& type);

private:
    void ShowState(const Contract& contract, bool isCompleted, bool isToDo) const;
    Task<> ShowHelp();

    Ref<const Object> _activity;
    Ref<Image> _icon;
    Ref<Label> _type, _instructions;
    Ref<SceneObject> _completedRoot, _contractFailedRoot;
    Ref<QvrButtonBase> _helpButton;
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
