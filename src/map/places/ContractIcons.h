// The races and challenges of the driven car's contracts on the world map.
#pragma once
#include "contracts/ContractColorSet.h"
#include "engine/assets/Assets.h"
#include "engine/ui/Image.h"
#include "map/places/WorldMapIcon.h"
#include "model/player/Contract.h"

class WorldMapDistrict;

// Holds the race or challenge as a plain Object, so that icons of both kinds can be compared
// alike, and beside it the definition and the contract.
class WorldMapContractIcon : public WorldMapIcon {
public:
    // Expects the race or challenge itself, not its ActivityDefinition.
    bool IsFor(const Ref<const Object>& activity) const { return _boundActivity == activity; }
    const Ref<const Object>& BoundActivity() const { return _boundActivity; }  // the contract's race or challenge
    const Ref<::Contract>& Contract() const { return _contract; }
    const Ref<ActivityDefinition>& Activity() const { return _activity; }
    bool IsOpen() const { return _isOpen; }  // it can be driven now
    // Ends the subscription and nothing else: the activity and the contract can still be read
    // afterwards.
    void CleanUp() { _onChange.End(); }
    FIELDS_OF_DERIVED(WorldMapContractIcon, WorldMapIcon, _completedCheckmarkRoot, _failedCheckmarkRoot, _activeColors,
                      _inactiveColors, _picture)

protected:
    // Its body is in the .cpp, so the Setup methods that instantiate it have to be there too.
    template<class ContractActivity>
    void Bind(const Ref<WorldMapDistrict>& district, const Ref<ContractActivity>& activity,
              const Ref<ActivityDefinition>& definition, const AssetReference<Sprite>& picture);

private:
    // Gets both flags from Bind, which knows the activity's type. Whether the contract failed it
    // reads from _contract.
    void Refresh(bool isCompleted, bool isOpen);
    // At most one of them is active after a Refresh.
    Ref<SceneObject> _completedCheckmarkRoot, _failedCheckmarkRoot;
    // Refresh picks one by whether the icon is open and gives it the contract's colour.
    Ref<ContractColorSet> _activeColors, _inactiveColors;
    Ref<Image> _picture;  // of its kind
    HeldAsset<Sprite> _sprite;
    Ref<const Object> _boundActivity;
    Ref<::Contract> _contract;
    Ref<ActivityDefinition> _activity;
    Subscription _onChange;
    bool _isOpen = true;
};

class WorldMapRaceIcon final : public WorldMapContractIcon {
public:
    const Ref<::ContractRace>& ContractRace() const { return _contractRace; }
    RectTransform& TutorialClickArea() const { return *_tutorialClickArea; }  // what a lesson points at
    void Setup(const Ref<WorldMapDistrict>& district, const Ref<::ContractRace>& race);
    FIELDS_OF_DERIVED(WorldMapRaceIcon, WorldMapContractIcon, _tutorialClickArea)

private:
    Ref<RectTransform> _tutorialClickArea;
    // The same object as _boundActivity, with its type kept.
    Ref<::ContractRace> _contractRace;
};

class WorldMapChallengeIcon final : public WorldMapContractIcon {
public:
    const Ref<::ContractChallenge>& ContractChallenge() const { return _contractChallenge; }
    void Setup(const Ref<WorldMapDistrict>& district, const Ref<::ContractChallenge>& challenge);
    FIELDS_OF_DERIVED(WorldMapChallengeIcon, WorldMapContractIcon)

private:
    // The same object as _boundActivity, with its type kept.
    Ref<::ContractChallenge> _contractChallenge;
};
