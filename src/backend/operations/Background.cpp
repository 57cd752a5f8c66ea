// What keeps the server's side current without any screen asking for it.
#include "app/GameplaySettings.h"
#include "app/QvrLocalizationController.h"
#include "backend/GameServerClient.h"
#include "backend/QvrFirebase.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/D.h"

static constexpr double MaintenanceInterval = 90;  // seconds of game time

// Nobody waits for these: a failure is logged, and the next occasion tries again.
static Task<> Run(const char* name, Task<> work) {
    co_await work.Ended();
    if (!work.HasFailed()) co_return;
    work.MarkObserved();
    if (work.WasCancelled()) co_return;
    D::Error("Exception thrown in {}...", name);
    D::Exception(work.Failure());
}

template<class TResponse>
static Task<> Drop(Task<TResponse> call) {
    co_await call;
}

// Where the system has blocked messages, the player may have allowed them in its settings meanwhile. Who has turned
// them off in the game wants none.
static Task<> ResyncPushToken() {
    const auto token = co_await QvrFirebase::GetPushToken({});
    if (token.IsAvailable() && GameplaySettings::NotificationsEnabled())
        GameplaySettings::EnableOrUpdateNotifications(token, GameplaySettings::EnabledNotificationCategories());
}

Task<> GameServerClient::SyncOnResume(Ref<GameServerClient> client, CancelToken ct) {
    const auto resumes = AsyncTaskUtilities::EveryApplicationResume();
    while (client) {
        co_await resumes.Next(ct);
        if (client) client->SyncMaintenanceState(ct);
        if (QvrFirebase::GetPushPermissionState() == PushPermissionState::Blocked)
            Run("PushTokenResync", ResyncPushToken()).Forget();
    }
}
Task<> GameServerClient::SyncRegularly(Ref<GameServerClient> client, CancelToken ct) {
    while (client) {
        co_await Delay(MaintenanceInterval, Clock::Scaled, ct);
        if (client) client->SyncMaintenanceState(ct);
    }
}
void GameServerClient::SyncMaintenanceState(CancelToken ct) {
    Run("SyncMaintenanceStateLoop", _gameServerTransport->SyncMaintenanceState(ct)).Forget();
}

void GameServerClient::StartupAsyncEvents(CancelToken ct) {
    OnAccountLoaded.Add(
        [](const Ref<::Account>& account) { QvrLocalizationController::SetUserLanguage(account->Language()); });
    OnGameDataLoaded.Add([this, ct](const Ref<::GameData>& gameData) { BindGameData(*gameData, ct); });
    SyncOnResume(this, ct).Forget();
    SyncRegularly(this, ct).Forget();
}

// The models go with their session, and what listens to them with them.
void GameServerClient::BindGameData(::GameData& gameData, CancelToken ct) {
    for (const auto& car : gameData.Cars())
        for (const auto& contract : car->ContractsInfo().Contracts())
            if (contract->State() == ContractState::Completed) ClearContract(contract).Forget();

    const auto refreshMissions = [this, ct] {
        Run("DailyMissionsReadyToRefresh", Drop(Send(Operations::RefreshDailyMissions(), ct))).Forget();
    };
    gameData.DailyMissions().OnDailyMissionsReadyToRefresh.Add(refreshMissions);
    if (gameData.DailyMissions().ReadyToRefresh()) refreshMissions();

    // A wallet that is new says in its first frame what is due already.
    gameData.Wallet().OnRacePassesReadyToRefresh.Add(
        [this, ct] { Run("RacePassesReadyToRefresh", Drop(Send(Operations::RefreshRacePasses(), ct))).Forget(); });

    for (const auto& car : gameData.Cars()) BindCar(*car, ct);
    gameData.OnCarAdded.Add([this, ct](const Ref<Car>& car) { BindCar(*car, ct); });
}

void GameServerClient::BindCar(Car& car, CancelToken ct) {
    const auto bindContract = [this](const Ref<Contract>& contract) {
        contract->OnContractReadyToExpire.Add([this](const Ref<Contract>& expired) { RefreshContractState(expired); });
        if (contract->IsPastExpireTime() && contract->State() == ContractState::Active) RefreshContractState(contract);
    };
    car.ContractsInfo().OnContractAdded.Add(bindContract);
    for (const auto& contract : car.ContractsInfo().Contracts()) bindContract(contract);

    const auto unlock = [this, ct, definition = car.CarDefinition](const Ref<DistrictAccessState>& state) {
        if (!state->IsReadyToUnlock()) return;
        const auto call = Operations::UnlockDistrict(definition, state->DistrictDefinition);
        Run("AnyDistrictAccessStateChange", Drop(Send(call, ct))).Forget();
    };
    car.OnAnyDistrictAccessStateChange.Add(unlock);
    for (const auto& state : car.DistrictAccessStates()) unlock(state.get());
}

// A race or an attempt that is being driven for the contract ends first.
void GameServerClient::RefreshContractState(const Ref<Contract>& contract) {
    if (std::ranges::find(_contractStateChangeLocks, contract) != _contractStateChangeLocks.end()) return;
    const auto& contracts = contract->Car->ContractsInfo().Contracts();
    if (std::ranges::find(contracts, contract) == contracts.end()) return;
    const auto call = Operations::RefreshContract(contract->Car->CarDefinition, contract->Id);
    Run("ContractReadyToExpire", Drop(Send(call, {}))).Forget();
}

RuntimeDisposeCallback GameServerClient::LockContractStateChange(Ref<Contract> contract) {
    _contractStateChangeLocks.push_back(contract);
    return RuntimeDisposeCallback([client = Ref(this), contract] {
        if (!client) return;
        auto& locks = client->_contractStateChangeLocks;
        locks.erase(std::ranges::find(locks, contract));
        if (contract) client->RefreshContractState(contract);
    });
}
