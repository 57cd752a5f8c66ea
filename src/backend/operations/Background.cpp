// What keeps the server's side current without any screen asking for it.
#include "app/GameplaySettings.h"
#include "app/QvrLocalizationController.h"
#include "backend/GameServerClient.h"
#include "backend/QvrFirebase.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/D.h"

static constexpr double MaintenanceInterval = 90;  // seconds of game time
static constexpr double DueInterval = 10;

// Nobody waits for these: a failure is logged, and what is still due is asked for again.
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

// The moment at which something falls due may find the server away, or its clock a little behind.
Task<> GameServerClient::AskForWhatIsDue(Ref<GameServerClient> client, CancelToken ct) {
    while (client) {
        co_await Delay(DueInterval, Clock::Unscaled, ct);
        if (client && client->HasSession()) client->AskForWhatIsDue(ct);
    }
}
void GameServerClient::AskForWhatIsDue(CancelToken ct) {
    SendReports();
    _unanswered.ForgetSeen();
    if (IsBehind()) Run("CatchUp", CatchUp(this)).Forget();
    if (GameData().DailyMissions().ReadyToRefresh())
        Request("DailyMissionsReadyToRefresh", Operations::RefreshDailyMissions(), ct);
    if (GameData().Wallet().IsRacePassRefreshAvailable())
        Request("RacePassesReadyToRefresh", Operations::RefreshRacePasses(), ct);
    for (const auto& car : GameData().Cars()) {
        for (const auto& contract : car->ContractsInfo().Contracts()) RefreshIfExpired(contract);
        for (const auto& state : car->DistrictAccessStates()) UnlockIfReady(*car, *state, ct);
    }
}

// All in one queue with what follows from them: the answer to a second try tells the whole progress of its moment.
void GameServerClient::SendReports() {
    for (const auto& call : _unanswered.Of(PlayerId())) {
        if (call.Keep != Keep::Call) continue;
        ServerCall<GameDataUpdateResponse> report{call.Verb, call.Path,      call.Body, Queue::Serial,
                                                  call.Keep, call.Operation, call.Id};
        Run("Report", Drop(Send(std::move(report), {}))).Forget();
    }
}

void GameServerClient::Request(const char* name, ServerCall<GameDataUpdateResponse> call, CancelToken ct) {
    const auto what = call.path;
    if (!_requested.insert(what).second) return;
    const auto work = [](Ref<GameServerClient> client, const char* name, std::string what, Task<> asked) -> Task<> {
        co_await Run(name, asked);
        if (client) client->_requested.erase(what);
    };
    work(this, name, what, Drop(Send(std::move(call), std::move(ct)))).Forget();
}

void GameServerClient::StartupAsyncEvents(CancelToken ct) {
    OnAccountLoaded.Add(
        [](const Ref<::Account>& account) { QvrLocalizationController::SetUserLanguage(account->Language()); });
    OnGameDataLoaded.Add([this, ct](const Ref<::GameData>& gameData) { BindGameData(*gameData, ct); });
    SyncOnResume(this, ct).Forget();
    SyncRegularly(this, ct).Forget();
    AskForWhatIsDue(this, ct).Forget();
}

// The models go with their session, and what listens to them with them.
void GameServerClient::BindGameData(::GameData& gameData, CancelToken ct) {
    for (const auto& car : gameData.Cars())
        for (const auto& contract : car->ContractsInfo().Contracts())
            if (contract->State() == ContractState::Completed) ClearContract(contract).Forget();

    const auto refreshMissions = [this, ct] {
        Request("DailyMissionsReadyToRefresh", Operations::RefreshDailyMissions(), ct);
    };
    gameData.DailyMissions().OnDailyMissionsReadyToRefresh.Add(refreshMissions);
    if (gameData.DailyMissions().ReadyToRefresh()) refreshMissions();

    // A wallet that is new says in its first frame what is due already.
    gameData.Wallet().OnRacePassesReadyToRefresh.Add(
        [this, ct] { Request("RacePassesReadyToRefresh", Operations::RefreshRacePasses(), ct); });

    for (const auto& car : gameData.Cars()) BindCar(*car, ct);
    gameData.OnCarAdded.Add([this, ct](const Ref<Car>& car) { BindCar(*car, ct); });
}

void GameServerClient::BindCar(Car& car, CancelToken ct) {
    const auto bindContract = [this](const Ref<Contract>& contract) {
        contract->OnContractReadyToExpire.Add([this](const Ref<Contract>& expired) { RefreshContractState(expired); });
        RefreshIfExpired(contract);
    };
    car.ContractsInfo().OnContractAdded.Add(bindContract);
    for (const auto& contract : car.ContractsInfo().Contracts()) bindContract(contract);

    car.OnAnyDistrictAccessStateChange.Add(
        [this, ct, &car](const Ref<DistrictAccessState>& state) { UnlockIfReady(car, *state, ct); });
    for (const auto& state : car.DistrictAccessStates()) UnlockIfReady(car, *state, ct);
}

void GameServerClient::UnlockIfReady(const Car& car, const DistrictAccessState& state, CancelToken ct) {
    if (state.IsReadyToUnlock())
        Request("AnyDistrictAccessStateChange", Operations::UnlockDistrict(car.CarDefinition, state.DistrictDefinition),
                std::move(ct));
}

void GameServerClient::RefreshIfExpired(const Ref<Contract>& contract) {
    if (contract->IsPastExpireTime() && contract->State() == ContractState::Active) RefreshContractState(contract);
}

bool GameServerClient::IsReportWaitingFor(const Contract& contract) const {
    return std::ranges::any_of(_unanswered.Reports(PlayerId()),
                               [&](const auto& call) { return call.Path.contains(contract.Id.ToString()); });
}

// A race or an attempt that is being driven for the contract ends first, and the server hears of it.
void GameServerClient::RefreshContractState(const Ref<Contract>& contract) {
    if (std::ranges::find(_contractStateChangeLocks, contract) != _contractStateChangeLocks.end()) return;
    const auto& contracts = contract->Car->ContractsInfo().Contracts();
    if (std::ranges::find(contracts, contract) == contracts.end() || IsReportWaitingFor(*contract)) return;
    Request("ContractReadyToExpire", Operations::RefreshContract(contract->Car->CarDefinition, contract->Id), {});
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
