// One player's progress as the server keeps it: the records that travel, and notes that never leave the server.
//
// Reading is free. Who changes something says so by asking for it: progress.ChangeWallet().CurrencyBundle.Add(...).
// From that come the parts that are written to the database, and the update that the player's game gets: both hold only
// what changed. The rules in src/model ask `Model()`, which follows each change.
#pragma once
#include <map>
#include <set>

#include "localserver/progress/LostContent.h"
#include "localserver/progress/ServerNotes.h"
#include "model/player/GameData.h"

class Progress {
public:
    // Parts by name, as the database holds them: "wallet", "car/nibbet".
    using Parts = std::map<std::string, std::string>;
    explicit Progress(const Parts& parts);
    Progress(GameDataDto data, ServerNotes notes);  // a new player's

    const GameDataDto& Data() const { return _data; }
    const ServerNotes& Notes() const { return _notes; }
    const GameData& Model();

    // None where the player has no such car or contract.
    const CarDto* FindCar(const Ref<CarDefinition>& car) const;
    static const ContractDto* FindContract(const CarDto& car, const Uuid& id);

    ServerNotes& ChangeNotes() { return Change("notes"), _notes; }
    WalletDto& ChangeWallet() { return Change("wallet"), _data.Wallet; }
    PlayerDto& ChangePlayer() { return Change("player"), _data.Player; }
    TutorialDto& ChangeTutorial() { return Change("tutorial"), _data.Tutorial; }
    NewAlertsDto& ChangeAlerts() { return Change("alerts"), _data.NewAlerts; }
    DailyMissionsDto& ReplaceMissions() {
        Change("missions");
        _lost.Forget("missions");
        _hasNewMissions = true;
        return _data.DailyMissions;
    }
    MissionDto* ChangeMission(const Ref<MissionDefinition>& mission);  // none where it isn't one of today's
    MilestoneDto& ChangeMilestone(const Ref<MilestoneDefinition>& milestone);

    CarDto& AddCar(CarDto car);
    CarDto& ChangeCar(const Ref<CarDefinition>& car);  // level, items, districts: the whole record travels
    CarBuild& ChangeBuild(const Ref<CarDefinition>& car);
    ContractDto& AddContract(const Ref<CarDefinition>& car, ContractDto contract);
    ContractDto& ChangeContract(const Ref<CarDefinition>& car, const Uuid& id);
    void RemoveContract(const Ref<CarDefinition>& car, const Uuid& id);

    bool HasChanged() const { return !_changedParts.empty(); }
    Parts ChangedParts() const;
    GameDataUpdate Update() const;
    GameDataUpdate Everything() const;  // for a game that may have missed some
    void Settle();                      // the changes are written: what comes next is new

private:
    struct CarChanges {
        bool isWhole = false, hasNewBuild = false;
        std::set<std::string> contracts, removedContracts;
    };
    void Change(const std::string& part);
    CarDto& CarFor(const Ref<CarDefinition>& car);
    CarChanges& ChangesOf(const Ref<CarDefinition>& car);
    std::string Write(const std::string& part) const;
    void FillGaps();

    LostContent _lost;
    GameDataDto _data;
    ServerNotes _notes;
    Owned<GameData> _model;
    bool _isModelBehind = true;

    std::set<std::string> _changedParts;
    std::map<std::string, CarChanges> _changedCars;  // by id
    std::set<std::string> _changedMilestones, _changedMissions;
    bool _hasNewMissions = false;
};
