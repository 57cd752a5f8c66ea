// The map of the whole city: where the player is, what there is to drive, and the way there. It is made once for a run
// of the game's loop and follows the active car and its contracts even while it is closed.
//
// Places open it, say where the player is, and wait for the first of OnNavRequestGenerated and OnClose.
#pragma once
#include "app/navigation/IWorldMap.h"
#include "backend/GameServerClient.h"
#include "foundation/DestroyOnDispose.h"

class WorldMapScreen final : public Component, public IWorldMap, public IRuntimeDestroyOnDispose {
public:
    static WorldMapScreen* Instance() { return dynamic_cast<WorldMapScreen*>(IWorldMap::Instance.Get()); }
    // Lives until it is disposed.
    static WorldMapScreen& Instantiate(const Ref<::GameServerClient>& gameServerClient);

    Event<> OnOpen, OnClose;

    bool IsOpen() const override;
    bool IsPlayingAnimationSequence() const;
    void Open() override;
    void Close(bool skipAnimation) override;

    // Where the player is now. Each clears what was there before.
    void EnteredDistrict(DistrictDefinition& district);
    void EnteredGarage();
    void EnteredBlackmarket();
    void EnteredCarDealer(CarDealerDefinition& carDealer);
    void ClearCurrentLocation();

    void SelectDistrict(DistrictDefinition& district, bool snapCamera) override;

    Task<> PlayContractIntroAnimation(Ref<Contract> contract) override;
    Task<> PlayKeyEarnedAnimation(Ref<DistrictDefinition> district, int keyCount) override;
    Task<> PlayDistrictFocusAnimation(Ref<DistrictDefinition> district);

    SceneObject* ActivateContractTutorialRect() const;  // the button that a lesson points at

    void PreDisposeDestroy() override;
};
