/*
 * Takes over the player's data and, when the active car changes, moves the contract subscriptions
 * to the new car. Listeners hear of the swap first, then of the old car's contracts as removed,
 * then of the new car's as added.
 */
#include "model/player/Player.h"

void Player::SetData(const PlayerDto& dto, const std::vector<Owned<Car>>& allCars) {
    _earnedDefinitions = dto.EarnedDefinitions;
    Ref<Car> next;
    if (dto.ActiveCarDefinition) {
        const auto found =
            std::ranges::find(allCars, dto.ActiveCarDefinition, [](const auto& car) { return car->CarDefinition; });
        // Thrown before the active car is exchanged, so the previous one and its subscriptions
        // stay in place.
        if (found == allCars.end())
            throw std::runtime_error("The player owns no " + dto.ActiveCarDefinition->DisplayName());
        next = found->get();
    }
    const auto previous = std::exchange(_activeCar, next);
    _activeGarageDefinition = dto.ActiveGarageDefinition;
    // With the same car the subscriptions still stand, and its contracts must not be announced
    // twice.
    if (previous == next) return;

    OnActiveCarSwapped(previous, next);
    _contractAdded.End();
    _contractRemoved.End();
    // Walks a copy, since a listener may change the contract list during the loop.
    if (previous)
        for (const auto& contract : std::vector(previous->ContractsInfo().Contracts()))
            OnActiveContractRemoved(contract);
    if (next) {
        auto& contracts = next->ContractsInfo();
        _contractAdded =
            contracts.OnContractAdded.Subscribe([this](const auto& contract) { OnActiveContractAdded(contract); });
        _contractRemoved =
            contracts.OnContractRemoved.Subscribe([this](const auto& contract) { OnActiveContractRemoved(contract); });
        for (const auto& contract : std::vector(contracts.Contracts())) OnActiveContractAdded(contract);
    }
}
