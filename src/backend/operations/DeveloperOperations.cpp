/*
 * Sends the debug operations that grant currency, cars, items and levels or push contracts, builds
 * and difficulty along. Each method wraps its arguments in one operation and awaits Send, so a
 * failed call reaches whoever awaits the method. They return no value.
 */
#include "backend/GameServerClient.h"

Task<> GameServerClient::DebugGiveCurrency(CurrencyBundle currencyBundle, CancelToken ct) {
    co_await Send(Operations::DebugGiveCurrency({std::move(currencyBundle)}), ct);
}
Task<> GameServerClient::DebugGiveAllCarItems(Ref<CarDefinition> car, CancelToken ct) {
    co_await Send(Operations::DebugGiveAllCarItems(car), ct);
}
Task<> GameServerClient::DebugGiveAllCars(CancelToken ct) { co_await Send(Operations::DebugGiveAllCars(), ct); }
Task<> GameServerClient::DebugAdd5Levels(Ref<Car> car, CancelToken ct) {
    // The number of levels is fixed at five here, and the car is named by its definition.
    co_await Send(Operations::DebugLevelUpCar(car->CarDefinition, {5}), ct);
}
Task<> GameServerClient::DebugUpdateBuild(Ref<Car> car, CarBuild carBuild, CancelToken ct) {
    co_await Send(Operations::DebugUpdateCarBuild(car->CarDefinition, {std::move(carBuild)}), ct);
}
Task<> GameServerClient::DebugCompleteContract(Ref<Contract> contract, CancelToken ct) {
    // The contract is named by its car's definition together with its own id, so contract->Car
    // must be set.
    co_await Send(Operations::DebugCompleteContract(contract->Car->CarDefinition, contract->Id), ct);
}
Task<> GameServerClient::DebugStartUberContract(Ref<DistrictDefinition> district, CancelToken ct) {
    co_await Send(Operations::DebugStartUberContract(district), ct);
}
Task<> GameServerClient::DebugDifficultyAddWin(CancelToken ct) {
    co_await Send(Operations::DebugDifficultyAddWin(), ct);
}
Task<> GameServerClient::DebugDifficultyAddLoss(CancelToken ct) {
    co_await Send(Operations::DebugDifficultyAddLoss(), ct);
}
