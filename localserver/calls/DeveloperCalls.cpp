// For those who build the game: whatever a screen is to show can be had at once.
#include "gamedata/items/CarItems.h"
#include "localserver/calls/Calls.h"
#include "localserver/progress/ContractDraw.h"
#include "localserver/progress/Difficulty.h"
#include "localserver/progress/Rewards.h"
#include "model/DistrictUtilities.h"

// Adds up the XP of the levels below the target and subtracts what the car has already earned, so
// that a started level costs only its rest. With 100 XP for each level, a car at index 1 with 150
// XP that is to rise by one needs 100 + 100 - 150 = 50.
static void LevelUp(Caller& caller, const WhichCar& car, const Requests::Levels& request) {
    const auto& level = caller.Owned(car).LevelInfo;
    std::int64_t needed = -level.CumulativeXp;
    for (const auto& [index, details] : level.ProgressionPathDefinition->IterateLevels())
        if (index < level.LevelIndex + request.Levels) needed += details.XpToLevelUp;
    // A request for no levels can give a sum below zero, which becomes a gift of nothing rather
    // than a loss.
    Rewards::GiveXp(caller, car, int(std::max<std::int64_t>(needed, 0)));
}

// Rewards are not given here. The contract is left in the state that the usual collecting call
// asks for, and that call pays.
static void CompleteContract(Caller& caller, const WhichCar& car, const Uuid& id) {
    if (!Progress::FindContract(caller.Owned(car), id))
        throw BadCall("The car has no such contract.", HttpStatusCode::NotFound);
    auto& contract = caller.progress.ChangeContract(car, id);
    for (auto& race : contract.Races) race.Completed = true;
    for (auto& challenge : contract.Challenges) challenge.Completed = true;
    contract.State = ContractState::ReadyToCollect;
}

// One contract with every race and challenge of the district.
static void StartUberContract(Caller& caller, const Operations::District& district) {
    // The request names a district but no car, so the contract goes to the active one.
    const auto car = caller.progress.Data().Player.ActiveCarDefinition;
    ContractOffer offer;
    // The blueprint asks for no races or challenges of its own, since the loops below add those of
    // the district.
    offer.Blueprint = {.SourceId = "uber_" + district->GetId(), .Races = 0, .Challenges = 0};
    auto contract = ContractDraw::Draw(caller.progress, caller.Owned(car), offer, ContractType::Regular, caller.now);
    for (const auto& race : DistrictUtilities::GetActivities<RaceDefinition>(*district))
        contract.Races.push_back({race});
    // Targets depend on the difficulty that the draw has given the contract, so the draw has to
    // come before this loop.
    for (const auto& challenge : DistrictUtilities::GetActivities<ChallengeDefinition>(*district))
        contract.Challenges.push_back(
            {challenge, Difficulty::TargetOf(*challenge, caller.Owned(car).Build, contract.Features.Difficulty)});
    caller.progress.AddContract(car, std::move(contract));
}

void AddDeveloperCalls(CallTable& table) {
    table.Add(Operations::DebugGiveCurrency, [](Caller& caller, const Requests::Currency& gift) {
        Rewards::GiveCurrency(caller, gift.CurrencyBundle);
    });
    table.Add(Operations::DebugGiveAllCarItems, [](Caller& caller, const WhichCar& car) {
        // The result is not used: this asks for the player's own car before anything is given for
        // it.
        caller.Owned(car);
        for (const auto& item : CarItems::GetAllCompatibleItems<CarEarnableDefinition>(*car))
            Rewards::GiveItem(caller, car, item);
    });
    table.Add(Operations::DebugGiveAllCars, [](Caller& caller) {
        // Cars that the player has are passed over, and the others come in their first colour.
        for (const auto& car : GameDatabase::GetAllElements<CarDefinition>())
            if (!caller.progress.FindCar(car)) Rewards::GiveCar(caller, car, 0);
    });
    table.Add(Operations::DebugLevelUpCar, LevelUp);
    table.Add(Operations::DebugUpdateCarBuild, [](Caller& caller, const WhichCar& car, const Requests::Build& request) {
        caller.Owned(car);
        auto& build = caller.progress.ChangeBuild(car);
        build = request.CarBuild;
        // Whatever car the request's build names, the stored one belongs to the car of this call.
        // This has to follow the assignment, which would overwrite it.
        build.CarDefinition = car;
    });
    // Only the notes on difficulty hear of this win. No race, contract or reward is touched.
    table.Add(Operations::DebugDifficultyAddWin,
              [](Caller& caller) { Difficulty::NoticeRace(caller.progress.ChangeNotes(), true, caller.now); });
    table.Add(Operations::DebugDifficultyAddLoss,
              [](Caller& caller) { Difficulty::NoticeRace(caller.progress.ChangeNotes(), false, caller.now); });
    table.Add(Operations::DebugCompleteContract, CompleteContract);
    table.Add(Operations::DebugStartUberContract, StartUberContract);
}
