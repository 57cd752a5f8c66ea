// The gate at which a race begins. It stands there only while a contract of the active car asks for its race; near it a
// screen asks the driver.
#pragma once
#include "challenges/ActivityIcon.h"
#include "challenges/ContractVisualisers.h"
#include "challenges/NearbyScreen.h"
#include "gamedata/activities/RaceDefinition.h"
#include "hud/PortalScreens.h"
#include "model/DistrictUtilities.h"

class RacePortal final : public Component, public IActivityStart {
public:
    Event<Ref<ContractRace>> OnPlayClicked;

    const Ref<::RaceDefinition>& RaceDefinition() const { return _raceDefinition; }
    const ActivityDefinition* Activity() const override { return _raceDefinition.Get(); }
    const Ref<RacePortalScreen>& PortalScreenInstance() const { return _screen.Get(); }  // none while away

    float ActivationRange() const { return _activationRange; }  // metres

    void Setup(const Ref<GameServerClient>& client, const Ref<ContractRace>& contractRace,
               const Ref<CarManager>& carManager);
    void CleanUp();
    void SetVisibility(bool visible);  // the gate and its icon

    void Update() override;
    void OnDisable() override { _screen.Close(); }
    FIELDS(RacePortal, _activationRange, _raceDefinition, _visualiserRoots)

private:
    RacePortalScreen& OpenScreen();

    float _activationRange = 12;  // metres
    Ref<::RaceDefinition> _raceDefinition;
    ContractVisualisers _visualiserRoots;

    Ref<CarManager> _carManager;
    NearbyScreen<RacePortalScreen> _screen;
    Ref<ContractRace> _contractRace;
    Ref<GameServerClient> _client;
    ActivityIcon _icon;
};
