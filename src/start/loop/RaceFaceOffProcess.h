// Both cars side by side before their race, until the player has seen enough. It stands at the race's start.
#pragma once
#include "cars/ICarProvider.h"
#include "hud/RaceScreens.h"
#include "model/player/RaceOpponent.h"

class RaceFaceOffProcess final : public Component {
public:
    using CarProvider = std::shared_ptr<const ICarProvider>;

    // Where showInstructions is set, the help comes first.
    Task<RaceFaceOffResult> Execute(RaceOpponent opponent, Ref<GameServerClient> gameServerClient,
                                    Ref<ContractRace> contractRace, CarProvider playerCarProvider,
                                    CarProvider opponentCarProvider, bool showInstructions, CancelToken ct);
    FIELDS(RaceFaceOffProcess, _playerCarPlacement, _opponentCarPlacement)

private:
    Ref<SceneObject> _playerCarPlacement, _opponentCarPlacement;
};
