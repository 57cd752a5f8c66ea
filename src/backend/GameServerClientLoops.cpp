/*
 * Holds back the refresh of a contract's state while somebody holds a lock on it.
 */
#include "backend/GameServerClient.h"

RuntimeDisposeCallback GameServerClient::LockContractStateChange(Ref<Contract> contract) {
    _contractStateChangeLocks.push_back(contract);
    return RuntimeDisposeCallback([client = Ref(this), contract] {
        if (!client) return;
        auto& locks = client->_contractStateChangeLocks;
        // Takes out one entry: a contract locked twice stays locked after the first disposal, and
        // the refresh goes out after the second.
        locks.erase(std::ranges::find(locks, contract));
        client->RefreshContractState(contract);
    });
}

void GameServerClient::RefreshContractState(const Ref<Contract>& contract) {
    if (!contract || std::ranges::find(_contractStateChangeLocks, contract) != _contractStateChangeLocks.end()) return;
    Send(Operations::RefreshContract(contract->Car->CarDefinition, contract->Id), {}).Forget();
}
