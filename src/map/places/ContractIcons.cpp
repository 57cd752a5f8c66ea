/*
 * Puts a contract's race or challenge on the world map and keeps its look in step with the
 * contract. Both Setup methods take the picture from their own kind of definition and hand over to
 * Bind, which places the icon, stores what it stands for and subscribes to the contract. Bind
 * draws once through Refresh, and so does each later change.
 */
#include "map/places/ContractIcons.h"

#include "model/ContractActivities.h"

REGISTER_TYPE(WorldMapRaceIcon);
REGISTER_TYPE(WorldMapChallengeIcon);

template<class ContractActivity>
void WorldMapContractIcon::Bind(const Ref<WorldMapDistrict>& district, const Ref<ContractActivity>& activity,
                                const Ref<ActivityDefinition>& definition, const AssetReference<Sprite>& picture) {
    auto& overlay = Owner().GetOrAddComponent<OverlayUiOnDistrictPosition>();
    overlay.WorldMapDistrict = district;
    overlay.PositionInDistrict = definition->WorldLocation;
    overlay.SyncPosition();
    _sprite.Set(picture);
    _picture->SetSprite(_sprite.Get());
    _boundActivity = activity;
    _contract = activity->Contract;
    _activity = definition;
    // Asks the activity anew at each call. Refresh is no template, so what depends on the
    // activity's type has to be asked here.
    const auto refresh = [this, activity] { Refresh(activity->Completed(), ContractActivities::IsOpen(*activity)); };
    _onChange = _contract->OnChange.Subscribe([refresh](const auto&) { refresh(); });
    // Refresh reads _contract, which therefore has to be set above.
    refresh();
}

void WorldMapContractIcon::Refresh(bool isCompleted, bool isOpen) {
    constexpr float SizeWhileClosed = 0.68f;
    const bool hasFailed = _contract->State() == ContractState::Failed;
    _isOpen = isOpen;
    Owner().SetLocalScale(Vec3{_isOpen ? 1 : SizeWhileClosed});
    // A failed contract shows the failed mark alone, even on a race that was completed.
    _completedCheckmarkRoot->SetActive(isCompleted && !hasFailed);
    _failedCheckmarkRoot->SetActive(hasFailed);
    const auto& colors = _isOpen ? _activeColors : _inactiveColors;
    colors->SetContractColor(_contract->Color);
    colors->Apply();  // also where it had this colour already: both sets paint the same things
}

void WorldMapRaceIcon::Setup(const Ref<WorldMapDistrict>& district, const Ref<::ContractRace>& race) {
    _contractRace = race;
    Bind(district, race, race->RaceDefinition, race->RaceDefinition->RaceType->Icon);
}

void WorldMapChallengeIcon::Setup(const Ref<WorldMapDistrict>& district, const Ref<::ContractChallenge>& challenge) {
    _contractChallenge = challenge;
    Bind(district, challenge, challenge->ChallengeDefinition, challenge->ChallengeDefinition->ChallengeType()->Icon);
}
