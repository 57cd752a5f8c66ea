#include "localserver/progress/SeededPlayer.h"

#include "gamedata/GameDatabase.h"
#include "localserver/progress/Rewards.h"

void SeededPlayer::Make(Caller& caller) {
    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    auto cars = GameDatabase::GetAllElements<CarDefinition>();
    std::ranges::sort(cars, {}, [&](const auto& car) { return car->CostRegular().AmountOf(currencies.Cash); });
    cars.resize((cars.size() + 1) / 2);  // the others are there to be bought
    for (const auto& car : cars) {
        constexpr int enoughForEveryDealer = 4000;
        Rewards::GiveCar(caller, car, 0);
        Rewards::GiveXp(caller, car, enoughForEveryDealer);
    }

    auto& wallet = caller.progress.ChangeWallet().CurrencyBundle;
    wallet.Set({currencies.Cash, 1'000'000});
    wallet.Set({currencies.Credits, 1'000});
    wallet.Set({currencies.ContractTokens, 200});
    wallet.Set({currencies.RacePasses, 50});

    auto& steps = caller.progress.ChangeTutorial().CompleteStepDefinitions;
    for (const auto& step : GameDatabase::GetAllElementsNonAlloc<TutorialStepDefinition>()) steps.push_back(step);
}
