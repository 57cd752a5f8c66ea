/*
 * Spreads the server's data over the objects that hold the player's progress. A full GameDataDto
 * comes first, because it creates the player and the daily missions; a GameDataUpdate then changes
 * just the parts it carries. Objects are found by definition and updated in place, so references
 * to them survive a sync. Cars go before the player in both, since the player's data is set with
 * the car list.
 */
#include "model/player/GameData.h"

#include "gamedata/GameDatabase.h"

GameData::GameData() {
    for (const auto& definition : GameDatabase::First<MilestoneTypes>())
        _milestones.push_back(MakeOwned<Milestone>(definition));
}

// Gives null for a car the player does not own; GetCar is the variant that throws.
Car* GameData::FindCar(const Ref<CarDefinition>& definition) const {
    const auto found = std::ranges::find(_cars, definition, [](const auto& car) { return car->CarDefinition; });
    return found == _cars.end() ? nullptr : found->get();
}

Car& GameData::GetCar(const Ref<CarDefinition>& definition) const {
    if (auto* car = FindCar(definition)) return *car;
    throw std::logic_error("The player owns no " + (definition ? definition->DisplayName() : std::string("such car")));
}

// Makes the milestone when it is not there yet, so records for milestones outside MilestoneTypes
// are taken in too. The reference outlives growth of the vector, which moves the owners and not
// the milestones.
Milestone& GameData::GetMilestone(const Ref<MilestoneDefinition>& definition) {
    for (const auto& milestone : _milestones)
        if (milestone->MilestoneDefinition == definition) return *milestone;
    return *_milestones.emplace_back(MakeOwned<Milestone>(definition));
}

void GameData::AddCar(const CarDto& dto) {
    auto car = MakeOwned<Car>(dto.CarDefinition, *_newAlerts);
    // Filled before it enters _cars, so handlers of OnCarAdded get a complete car that is already
    // in the list.
    car->SetData(dto);
    OnCarAdded(_cars.emplace_back(std::move(car)).get());
}

void GameData::SetData(const GameDataDto& dto) {
    const Pinned pinned(*this);
    for (const auto& record : dto.Cars) {
        if (auto* car = FindCar(record.CarDefinition))
            car->SetData(record);
        else
            AddCar(record);
    }
    if (!_player) _player = MakeOwned<::Player>();
    _player->SetData(dto.Player, _cars);
    _tutorial->SetData(dto.Tutorial);
    _wallet->SetData(dto.Wallet);
    _newAlerts->SetData(dto.NewAlerts);
    for (const auto& record : dto.Milestones) GetMilestone(record.MilestoneDefinition).SetData(record);
    if (!_dailyMissions) _dailyMissions = MakeOwned<::DailyMissions>();
    _dailyMissions->SetData(dto.DailyMissions);
}

// An unknown car can only come from a full sync, and the other parts of the update are then passed
// over. For a known car the full sync goes last and so has the final word over the partial data.
void GameData::Apply(const CarUpdatesDto& update) {
    auto* car = FindCar(update.CarDefinition);
    if (!car) {
        if (!update.FullSync) throw std::runtime_error("Full sync is expected when adding new cars to car list..!");
        return AddCar(*update.FullSync);
    }
    if (update.CarBuild) car->SetDataPartial(*update.CarBuild);
    if (update.LevelInfo) car->LevelInfo().SetData(*update.LevelInfo);
    if (update.NewAlerts) car->CarNewAlerts->SetData(*update.NewAlerts);
    if (update.EarnedDefinitions) car->SetDataPartial(*update.EarnedDefinitions);
    auto& contracts = car->ContractsInfo();
    // Updates go before removals: a contract that is in both lists ends up removed.
    if (update.Contracts && update.Contracts->Updated)
        for (const auto& record : *update.Contracts->Updated) contracts.SetDataPartialAddOrUpdateContract(record);
    if (update.Contracts && update.Contracts->Removed)
        for (const auto& id : *update.Contracts->Removed) contracts.SetDataPartialRemoveContract(id);
    if (update.ContractsInfo) contracts.SetData(*update.ContractsInfo);
    if (update.DistrictAccessStates) car->SetDataPartial(*update.DistrictAccessStates);
    if (update.FullSync) car->SetData(*update.FullSync);
}

// Needs an earlier full sync: _player and _dailyMissions are used here without being created.
void GameData::SetData(const GameDataUpdate& update) {
    const Pinned pinned(*this);
    if (update.UpdatedCars)
        for (const auto& car : *update.UpdatedCars) Apply(car);
    if (update.UpdatedMilestones)
        for (const auto& record : *update.UpdatedMilestones) GetMilestone(record.MilestoneDefinition).SetData(record);
    // Single missions come before the whole record below. If that one brings a new end of day, it
    // clears the list, including what was added here.
    if (update.Missions && update.Missions->Updated)
        for (const auto& record : *update.Missions->Updated) {
            if (const auto mission = _dailyMissions->GetMission(record.MissionDefinition))
                mission->SetData(record);
            else
                _dailyMissions->AddMission(record);
        }
    if (update.Missions && update.Missions->Removed)
        for (const auto& id : *update.Missions->Removed)
            _dailyMissions->RemoveMission(GameDatabase::Lookup<MissionDefinition>(id));
    if (update.UpdatedDailyMissions) _dailyMissions->SetData(*update.UpdatedDailyMissions);
    if (update.UpdatedTutorial) _tutorial->SetData(*update.UpdatedTutorial);
    if (update.UpdatedWallet) _wallet->SetData(*update.UpdatedWallet);
    if (update.UpdatedPlayer) _player->SetData(*update.UpdatedPlayer, _cars);
    if (update.UpdatedNewAlerts) _newAlerts->SetData(*update.UpdatedNewAlerts);
}
