/*
 * Holds one player's records and keeps account of what changed in them. They come from stored
 * parts or from a new player's data, and FillGaps then supplies what the rules need. The methods
 * that add or change something mark its part, and where needed the single car, contract, milestone
 * or mission, and hand out the record to be edited. From these marks ChangedParts makes the text
 * for the database and Update the records for the game; Model passes the same update to the rules'
 * model. Settle clears the marks, so it has to come after both.
 */
#include "localserver/progress/Progress.h"

#include "gamedata/GameDatabase.h"
#include "gamedata/json/JsonSerialisation.h"

static constexpr std::string_view CarPart = "car/";

// ------------------------------------------------------------------------------------------------------ what is stored

Progress::Progress(GameDataDto data, ServerNotes notes) : _data(std::move(data)), _notes(std::move(notes)) {
    // Nothing of a new player is stored yet, so these parts count as changed from the start. For
    // missions and milestones that concerns only the database: Update goes by their own marks,
    // which aren't set here.
    for (const char* part : {"player", "wallet", "tutorial", "alerts", "missions", "milestones", "notes"})
        _changedParts.insert(part);
    FillGaps();
}

Progress::Progress(const Parts& parts) {
    const auto understand = [this](const std::string& part, const std::string& text, auto& value) {
        value = JsonSerialisation::Deserialize<std::remove_reference_t<decltype(value)>>(text);
        // The value is written back at once for comparison: where this differs from the stored
        // text, LostContent keeps both, and ChangedParts can later restore what didn't get
        // through.
        _lost.Notice(part, text, JsonSerialisation::Serialise(value));
    };
    const auto read = [&](const char* part, auto& value) {
        if (const auto found = parts.find(part); found != parts.end()) understand(part, found->second, value);
    };
    read("player", _data.Player);
    read("wallet", _data.Wallet);
    read("tutorial", _data.Tutorial);
    read("alerts", _data.NewAlerts);
    read("missions", _data.DailyMissions);
    read("milestones", _data.Milestones);
    read("notes", _notes);
    for (const auto& [part, text] : parts)
        if (part.starts_with(CarPart)) understand(part, text, _data.Cars.emplace_back());
    // This has to come before the sort, which follows the definition of each car.
    _data.LeaveOutUnknown();
    // Parts come ordered by name, but the notes hold the cars in the order in which they were
    // added, so the notes must have been read by now. With b, a in the notes, car/a and car/b end
    // up as b, a. A car that the notes don't know goes last.
    std::ranges::stable_sort(_data.Cars, {}, [&](const CarDto& car) {
        const auto& owned = _notes.Cars;
        return std::ranges::find(owned, car.CarDefinition->GetId()) - owned.begin();
    });
    FillGaps();
}

// All that was left to do in it may be gone.
static bool IsDone(const ContractDto& contract) {
    // all_of holds for an empty list, so a contract without any races and challenges counts as
    // done.
    return std::ranges::all_of(contract.Races, &ContractRaceDto::Completed) &&
           std::ranges::all_of(contract.Challenges, &ContractChallengeDto::Completed);
}

// What the rules rely on, where the player never had one or the content has lost it.
void Progress::FillGaps() {
    // The repairs below set no marks. They reach the database only when their part is written for
    // another reason, and until then are made again at each reading.
    auto& player = _data.Player;
    if (!FindCar(player.ActiveCarDefinition))
        player.ActiveCarDefinition = _data.Cars.empty() ? nullptr : _data.Cars.front().CarDefinition;
    if (!player.ActiveGarageDefinition)
        for (const auto& garage : GameDatabase::GetAllElementsNonAlloc<GarageDefinition>())
            if (garage->IsStarterGarage) player.ActiveGarageDefinition = garage;
    for (auto& car : _data.Cars) {
        if (auto& path = car.LevelInfo.ProgressionPathDefinition; !path)
            path = GameDatabase::First<MetagameData>().CarLevelProgressionPath;
        for (auto& contract : car.ContractsInfo.Contracts)
            if (contract.State == ContractState::Active && IsDone(contract))
                contract.State = ContractState::ReadyToCollect;
    }
}

std::string Progress::Write(const std::string& part) const {
    const auto write = [](const auto& value) { return JsonSerialisation::Serialise(value); };
    if (part == "player") return write(_data.Player);
    if (part == "wallet") return write(_data.Wallet);
    if (part == "tutorial") return write(_data.Tutorial);
    if (part == "alerts") return write(_data.NewAlerts);
    if (part == "missions") return write(_data.DailyMissions);
    if (part == "milestones") return write(_data.Milestones);
    if (part == "notes") return write(_notes);
    // What remains is a car: "car/nibbet" without its first four characters gives the id to look
    // up. The player must own that car.
    return write(*FindCar(GameDatabase::Lookup<CarDefinition>(part.substr(CarPart.size()))));
}

Progress::Parts Progress::ChangedParts() const {
    Parts parts;
    // A part is written as a whole, however little of it changed, and then gets back what the
    // content lacked when it was read.
    for (const auto& part : _changedParts) parts.emplace(part, _lost.AddTo(part, Write(part)));
    return parts;
}

// ------------------------------------------------------------------------------------------------------------- changes

void Progress::Change(const std::string& part) {
    _changedParts.insert(part);
    // The model can't be brought up to date here, because the caller edits the record only after
    // this returns. So ask for the record anew after a call of Model: an edit through an older
    // reference would set no mark, and the model would miss it.
    _isModelBehind = true;
}

const CarDto* Progress::FindCar(const Ref<CarDefinition>& car) const {
    const auto found = std::ranges::find(_data.Cars, car, &CarDto::CarDefinition);
    return found == _data.Cars.end() ? nullptr : &*found;
}
const ContractDto* Progress::FindContract(const CarDto& car, const Uuid& id) {
    const auto found = std::ranges::find(car.ContractsInfo.Contracts, id, &ContractDto::Id);
    return found == car.ContractsInfo.Contracts.end() ? nullptr : &*found;
}

CarDto& Progress::CarFor(const Ref<CarDefinition>& car) {
    if (const auto* found = FindCar(car)) return const_cast<CarDto&>(*found);
    throw std::logic_error("The player owns no " + car->DisplayName());
}
Progress::CarChanges& Progress::ChangesOf(const Ref<CarDefinition>& car) {
    Change(std::string(CarPart) + car->GetId());
    return _changedCars[car->GetId()];
}

MissionDto* Progress::ChangeMission(const Ref<MissionDefinition>& mission) {
    auto& missions = _data.DailyMissions.Missions;
    const auto found = std::ranges::find(missions, mission, &MissionDto::MissionDefinition);
    // The search comes before the marks, so that asking for a mission of another day leaves
    // nothing to write or tell.
    if (found == missions.end()) return nullptr;
    Change("missions");
    _changedMissions.insert(mission->GetId());
    return &*found;
}

MilestoneDto& Progress::ChangeMilestone(const Ref<MilestoneDefinition>& milestone) {
    Change("milestones");
    _changedMilestones.insert(milestone->GetId());
    return _data.GetOrCreateMilestone(milestone);
}

CarDto& Progress::AddCar(CarDto car) {
    ChangesOf(car.CarDefinition).isWhole = true;
    // The constructor sorts by this list, so a new car has to be put at its end to keep its place
    // after the next reading.
    ChangeNotes().Cars.push_back(car.CarDefinition->GetId());
    return _data.Cars.emplace_back(std::move(car));
}
CarDto& Progress::ChangeCar(const Ref<CarDefinition>& car) {
    ChangesOf(car).isWhole = true;
    return CarFor(car);
}
CarBuild& Progress::ChangeBuild(const Ref<CarDefinition>& car) {
    // Only the build is told then, not the whole car, unless ChangeCar or AddCar has marked it as
    // whole as well.
    ChangesOf(car).hasNewBuild = true;
    return CarFor(car).Build;
}

ContractDto& Progress::AddContract(const Ref<CarDefinition>& car, ContractDto contract) {
    ChangesOf(car).contracts.insert(contract.Id);
    return CarFor(car).ContractsInfo.Contracts.emplace_back(std::move(contract));
}
ContractDto& Progress::ChangeContract(const Ref<CarDefinition>& car, const Uuid& id) {
    ChangesOf(car).contracts.insert(id);
    // The car must hold a contract of this id; where that isn't certain, ask FindContract first.
    return const_cast<ContractDto&>(*FindContract(CarFor(car), id));
}
void Progress::RemoveContract(const Ref<CarDefinition>& car, const Uuid& id) {
    // A contract that was added and removed since the last Settle is in both sets. Update tells of
    // it only as removed, because it looks for changed ones among those that the car still has.
    ChangesOf(car).removedContracts.insert(id);
    std::erase_if(CarFor(car).ContractsInfo.Contracts, [&](const ContractDto& contract) { return contract.Id == id; });
}

// -------------------------------------------------------------------------------------------------------- what is told

GameDataUpdate Progress::Update() const {
    // The marks are read but not cleared, so each call gives all that changed since the last
    // Settle, not since the last call.
    GameDataUpdate update;
    const auto has = [&](const char* part) { return _changedParts.contains(part); };
    if (has("player")) update.UpdatedPlayer = _data.Player;
    if (has("wallet")) update.UpdatedWallet = _data.Wallet;
    if (has("tutorial")) update.UpdatedTutorial = _data.Tutorial;
    if (has("alerts")) update.UpdatedNewAlerts = _data.NewAlerts;
    for (const auto& milestone : _data.Milestones)
        if (_changedMilestones.contains(milestone.MilestoneDefinition->GetId())) {
            if (!update.UpdatedMilestones) update.UpdatedMilestones.emplace();
            update.UpdatedMilestones->push_back(milestone);
        }
    // New missions replace the whole list, which already holds the single changes made to it.
    if (_hasNewMissions) {
        update.UpdatedDailyMissions = _data.DailyMissions;
    } else if (!_changedMissions.empty()) {
        auto& missions = update.Missions.emplace().Updated.emplace();
        for (const auto& mission : _data.DailyMissions.Missions)
            if (_changedMissions.contains(mission.MissionDefinition->GetId())) missions.push_back(mission);
    }

    for (const auto& car : _data.Cars) {
        const auto found = _changedCars.find(car.CarDefinition->GetId());
        if (found == _changedCars.end()) continue;
        const auto& changes = found->second;
        if (!update.UpdatedCars) update.UpdatedCars.emplace();
        auto& record = update.UpdatedCars->emplace_back();
        record.CarDefinition = car.CarDefinition;
        // The full record includes the build and the contracts, so the finer marks add nothing to
        // it.
        if (changes.isWhole) {
            record.FullSync = car;
            continue;
        }
        if (changes.hasNewBuild) record.CarBuild = car.Build;
        // Without this, a car with just a new build would carry an empty record of contracts.
        if (changes.contracts.empty() && changes.removedContracts.empty()) continue;
        auto& contracts = record.Contracts.emplace();
        for (const auto& contract : car.ContractsInfo.Contracts)
            if (changes.contracts.contains(contract.Id)) {
                if (!contracts.Updated) contracts.Updated.emplace();
                contracts.Updated->push_back(contract);
            }
        if (!changes.removedContracts.empty())
            contracts.Removed.emplace(changes.removedContracts.begin(), changes.removedContracts.end());
    }
    return update;
}

GameDataUpdate Progress::Everything() const {
    GameDataUpdate update{.UpdatedPlayer = _data.Player,
                          .UpdatedTutorial = _data.Tutorial,
                          .UpdatedWallet = _data.Wallet,
                          .UpdatedNewAlerts = _data.NewAlerts,
                          .UpdatedDailyMissions = _data.DailyMissions,
                          .UpdatedMilestones = _data.Milestones};
    auto& cars = update.UpdatedCars.emplace();
    for (const auto& car : _data.Cars) cars.push_back({.CarDefinition = car.CarDefinition, .FullSync = car});
    return update;
}

const GameData& Progress::Model() {
    // A new model takes in all the data, whatever is marked. Later ones get only the update, which
    // may repeat changes that the model has already seen if no Settle came between.
    if (!_model) {
        _model = MakeOwned<GameData>();
        _model->SetData(_data);
    } else if (_isModelBehind) {
        _model->SetData(Update());
    }
    _isModelBehind = false;
    return *_model;
}

void Progress::Settle() {
    // The model learns of changes through the marks alone, so it has to catch up before they are
    // cleared. Where there is no model yet nothing is missed, since the first one starts from all
    // the data.
    if (_model && _isModelBehind) Model();
    _changedParts.clear();
    _changedCars.clear();
    _changedMilestones.clear();
    _changedMissions.clear();
    _hasNewMissions = false;
}
