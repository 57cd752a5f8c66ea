// A player who follows their progress as the game does, and drives as the test says.
#pragma once
#include "localserver/tests/ServerGame.h"
#include "model/metagame/LiveryData.h"
#include "model/player/GameData.h"

// Keeps a copy of the player's game data in step with the server: a new session fills it, and
// updates in later answers replace parts of it through the transport's handler. Drive and
// CollectAndClear take their ids and codes from that data, so each call builds on the answer
// before it.
class ServerPlayer : public ServerGame {
public:
    // As much as a car may wear: too much text for others.
    static CarBuild Endless(CarBuild build) {
        constexpr int mostLayers = 149, longestId = 64;
        DecalLayer layer{Uuid(std::string(longestId, '\1')), GameDatabase::First<LiveryData>().DefaultDecalDefinition};
        layer.Position = layer.Rotation = layer.Scale = Vec3(-0.12345678f);
        build.DecalLayers.assign(mostLayers, layer);
        return build;
    }

    explicit ServerPlayer(ServerGame game)
        : ServerGame(std::move(game)),
          _updates(transport->SetAutoApplyDtoHandler([data = data.get()](const IAutoApplyDto& dto) {
              if (const auto* update = dynamic_cast<const IAutoApplyGameDataUpdate*>(&dto); update && update->Update())
                  data->SetData(*update->Update());
          })) {
        data->SetData(Ask(Operations::StartNewSession()).GameData);
    }

    int Has(const char* currency) const {
        return data->Wallet().CurrencyBundle().AmountOf(GameDatabase::Lookup<CurrencyDefinition>(currency));
    }
    ::Car& Car() const { return *data->ActiveCar(); }
    Ref<CarDefinition> Model() const { return Car().CarDefinition; }
    const std::vector<Ref<Contract>>& Contracts() const { return Car().ContractsInfo().Contracts(); }

    std::function<void()> WhileDriving = [] {};  // time passes

    // Enters each race and takes on each challenge of the contract that is still to do.
    void Drive(const Contract& contract, bool wins = true) {
        for (const auto& race : contract.Races()) {
            if (race->Completed()) continue;
            // The answer puts the entry code into the data, where the report below reads it.
            Ask(Operations::PurchaseContractRaceEntryCode(Model(), contract.Id, race->RaceDefinition));
            WhileDriving();
            Ask(Operations::ReportContractRaceResult(Model(), contract.Id, race->RaceDefinition,
                                                     {race->EntryCode(), wins}));
        }
        for (const auto& challenge : contract.Challenges()) {
            if (challenge->Completed()) continue;
            WhileDriving();
            Ask(Operations::ReportContractChallengeResult(Model(), contract.Id, challenge->ChallengeDefinition,
                                                          {wins}));
        }
    }
    void CollectAndClear(const Contract& contract) {
        // Copied because the first answer updates the data that the contract may belong to.
        const auto id = contract.Id;
        Ask(Operations::CollectContract(Model(), id));
        Ask(Operations::ClearContract(Model(), id));
    }

    Owned<GameData> data = MakeOwned<GameData>();

private:
    Subscription _updates;
};
