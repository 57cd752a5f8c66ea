/*
 * Builds and ends a player's session over the transport. The constructor opens the stored files
 * and listens for updates that the server sends unasked. StartSession turns one response into four
 * models and announces each, and ClearSession takes them away again.
 */
#include "backend/GameServerClient.h"

#include "app/GameplaySettings.h"

GameServerClient::GameServerClient(std::shared_ptr<GameServerTransport> transport, LocalJsonStorage storage,
                                   CancelToken loops, const std::string& serverData)
    : _gameServerTransport(std::move(transport)),
      _localStorage(std::move(storage)),
      _saveFile(_localStorage, serverData),
      _newsFeedStateFile(_localStorage.LoadOrCreate<::NewsFeedState>(NewsFeedState::FileName, ::NewsFeedState::Create)),
      _unusedEntries(_localStorage.LoadOrCreate<Entries>("UnusedRaceEntries")),
      _unanswered(_localStorage) {
    auto& lastLook = NewsFeedState().LastLook;
    lastLook = std::min(lastLook, QvrTime::UtcNow());  // else nothing were news until a clock that was ahead is right
    NewsFeedState().OnChange.Add(this, [this] { _newsFeedStateFile.TrySave(); });
    _gameDataUpdateSubscription = _gameServerTransport->SetAutoApplyDtoHandler([this](const IAutoApplyDto& dto) {
        const auto* changes = dynamic_cast<const IAutoApplyGameDataUpdate*>(&dto);
        // Updates that arrive before the game data is loaded are dropped; the session's response
        // brings the whole state anyway.
        if (changes && changes->Update() && _gameData) _gameData->SetData(*changes->Update());
    });
    StartupAsyncEvents(std::move(loops));
}

void GameServerClient::Dispose() {
    if (!_gameServerTransport) return;
    ClearSession();
    _gameDataUpdateSubscription.End();
}

Task<> GameServerClient::StartSession(CancelToken ct) {
    // The old session ends before the new one is asked for, so a failed request leaves none.
    ClearSession();
    const auto response = co_await _gameServerTransport->Send(Operations::StartNewSession(), std::move(ct));
    _gameServerTransport->SetActiveSessionId(response.SessionId);
    _account = MakeOwned<::Account>(response.Account.Id);
    _account->SetData(response.Account);
    // Needs the account, because PlayerId() is empty without it. The response already contains the
    // effect of earlier lost calls, so the losses count as seen and IsBehind() turns false.
    _unanswered.SetSeen(_unanswered.Of(PlayerId()));
    _seenLosses = _lostAnswers;
    SendReports();  // first of all: what is due now depends on what the player has done
    OnAccountLoaded(_account.get());
    _gameData = MakeOwned<::GameData>();
    _gameData->SetData(response.GameData);
    OnGameDataLoaded(_gameData.get());
    _credentials = MakeOwned<::Credentials>();
    _credentials->SetData(response.Credentials);
    OnCredentialsLoaded(_credentials.get());
    // HasSession() looks at the mailbox, so it is still false in the handlers of the three events
    // above.
    _mailbox = MakeOwned<::Mailbox>();
    _mailbox->SetStats(response.MailboxStats);
    OnMailboxLoaded(_mailbox.get());
    FollowNotificationSettings();
}

Task<> GameServerClient::SyncGameData(CancelToken ct) {
    const auto response = co_await _gameServerTransport->Send(Operations::GetGameData(), std::move(ct));
    // Throws if the session ended while the answer was on its way.
    GameData().SetData(response.GameData);
}

void GameServerClient::ClearSession() {
    // Handlers run while the model still exists. A missing model raises nothing, so clearing
    // without a session is quiet.
    const auto unload = [](auto& model, auto& onUnloaded) {
        if (model) onUnloaded(model.get());
        model.reset();
    };
    unload(_account, OnAccountUnloaded);
    unload(_gameData, OnGameDataUnloaded);
    unload(_credentials, OnCredentialsUnloaded);
    unload(_mailbox, OnMailBoxUnloaded);
    _gameServerTransport->ClearActiveSessionId();
    _notificationSubscription.End();
}

bool GameServerClient::IsMaintenanceScheduledOrActive() const {
    return _gameServerTransport->IsMaintenanceScheduled() || _gameServerTransport->IsMaintenanceActive();
}

Task<GameServerDetails> GameServerClient::GetGameServerDetails(CancelToken ct) {
    co_return (co_await _gameServerTransport->GetGameServerDetails(std::move(ct))).GameServerDetails;
}

Task<GameServerClient::RealtimeAccess> GameServerClient::GetRealtimeAccess() {
    // With online features off the server is not asked, and Enabled keeps its default, false.
    if (!GameplaySettings::OnlineFeatures()) co_return RealtimeAccess{};
    const auto info = co_await _gameServerTransport->Send(Operations::GetRealtimeInfo());
    co_return RealtimeAccess{info.Enabled, info.SocketIoUrl, _gameServerTransport->AuthToken(),
                             _gameServerTransport->SessionId()};
}
