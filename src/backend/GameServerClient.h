// The game's one road to its game server. It holds the login and, while a session runs, the player's account, progress,
// credentials and mailbox; every operation is a call that the server decides. When an operation ends, the models are up
// to date.
//
//   const auto contract = co_await client->StartRegularContract(car, item, ct);
//
// A failure goes on to the caller: UiHelper shows what players can read. A refusal has changed nothing. Where no answer
// came, the models show by then what the server made of the call.
//
// What changes something is done once, and goes on when the screen that asked for it has closed.
#pragma once
#include "backend/ContractActivitySubmissionBreakdown.h"
#include "backend/GameServerTransport.h"
#include "backend/LoginToken.h"
#include "backend/UnansweredCalls.h"
#include "cars/CarTrackablesTicker.h"
#include "foundation/Scopes.h"
#include "model/QvrAdvertising.h"
#include "model/player/Mailbox.h"
#include "model/player/NewsFeedState.h"

class GameServerClient final : public Object, public ITrackablesServer {
public:
    // The storage is this server's own. What runs in the background does so until the token is cancelled. Where the
    // server's data lie on this machine, the login lies beside them.
    GameServerClient(std::shared_ptr<GameServerTransport> transport, LocalJsonStorage storage, CancelToken loops,
                     const std::string& serverData = "");
    ~GameServerClient() override { Dispose(); }
    void Dispose();

    Event<Ref<::GameData>> OnGameDataLoaded, OnGameDataUnloaded;
    Event<Ref<::Account>> OnAccountLoaded, OnAccountUnloaded;
    Event<Ref<::Credentials>> OnCredentialsLoaded, OnCredentialsUnloaded;
    Event<Ref<::Mailbox>> OnMailboxLoaded, OnMailBoxUnloaded;

    // The session. Its models are there from their "loaded" to their "unloaded"; asking for one without a session
    // throws.
    Task<> StartSession(CancelToken ct = {});
    Task<> SyncGameData(CancelToken ct = {});  // all of it anew, where the game may have lost step with the server
    void ClearSession();
    bool HasSession() const { return _mailbox != nullptr; }
    ::GameData& GameData() override { return Loaded(_gameData); }
    ::Account& Account() const { return Loaded(_account); }
    ::Credentials& Credentials() const { return Loaded(_credentials); }
    ::Mailbox& Mailbox() const { return Loaded(_mailbox); }

    const LocalJsonStorage& LocalStorage() const { return _localStorage; }  // for what others keep for each server
    ::NewsFeedState& NewsFeedState() { return _newsFeedStateFile.Data; }

    bool AnyRequestsInFlight() const { return _gameServerTransport->AnyRequestsInFlight(); }
    // For what the player has just done to show where they go next. A server that is silent keeps nobody longer than a
    // few seconds.
    Task<> AwaitAnswers(CancelToken ct = {});
    bool IsMaintenanceScheduledOrActive() const;
    Task<GameServerDetails> GetGameServerDetails(CancelToken ct = {});

    // Where this session's realtime connection goes, and how it introduces itself.
    struct RealtimeAccess {
        bool Enabled = false;  // by the player and the server
        std::string SocketIoUrl, AuthToken, SessionId;
    };
    Task<RealtimeAccess> GetRealtimeAccess();

    // The login
    bool HasLoginToken() const { return _saveFile.IsHeld(); }
    // To somebody else's server. Where the data lie on this machine, who plays is found in them.
    bool HasLostLogin() const { return !_saveFile.LiesBesideData() && _saveFile.IsLost(); }
    void DeleteLoginToken();
    void RestoreAuthorization() { _gameServerTransport->SetPlayerAuthorization(_saveFile.Token()); }
    void ClearAuthorization() { _gameServerTransport->ClearPlayerAuthorization(); }
    Task<bool> ValidateLoginToken(CancelToken ct = {});
    Task<> RegisterAsGuest(std::string username, CancelToken ct = {});
    // A guest's name for which no answer has come: it may be taken by this very player.
    bool HasAskedFor(const std::string& username) const { return !_saveFile.RegistrationOf(username).empty(); }
    std::string NameAskedFor() const { return _saveFile.NameAskedFor(); }
    Task<bool> InitiateLoginWithEmail(std::string email, CancelToken ct = {});  // whether there is such an account
    Task<> CompleteLoginWithEmail(std::string email, std::string code, CancelToken ct = {});
    Task<> InitiateRegisterWithEmail(std::string email, CancelToken ct = {});
    Task<> CompleteRegisterWithEmail(std::string email, std::string code, std::string username, CancelToken ct = {});
    Task<UsernameValidationResult> ValidateUsername(std::string username, CancelToken ct = {});
    Task<EmailValidationResult> ValidateEmail(std::string email, CancelToken ct = {});
    Task<> Logout(CancelToken ct = {});     // on this device; start a new run afterwards
    Task<> LogoutAll(CancelToken ct = {});  // on every device

    // The account
    Task<> ChangeUsername(std::string username, CancelToken ct = {});
    Task<> UpdateLanguage(Language language, CancelToken ct = {});
    Task<> InitiateConnectEmail(std::string email, CancelToken ct = {});
    Task<> CompleteConnectEmail(std::string email, std::string code, CancelToken ct = {});
    Task<> DisconnectEmail(CancelToken ct = {});
    Task<> DeleteAccount(CancelToken ct = {});  // LogoutAll follows

    // Races against the recorded runs of others
    Task<RaceOpponent> FindOpponent(Ref<ContractRace> contractRace, CancelToken ct = {});
    Task<> SubmitContractRaceReplay(Ref<ContractRace> contractRace, std::shared_ptr<const CarReplay> replay,
                                    StartLinePosition startLinePosition, float scoringValue, float finishLineCrossedAt,
                                    CancelToken ct = {});

    // Contracts. Start yields the new one; results tell how the contract moved.
    Task<Ref<Contract>> StartCurrencyContract(Ref<Car> car, Ref<CurrencyDefinition> currency, CancelToken ct = {});
    Task<Ref<Contract>> StartDistrictKeyContract(Ref<Car> car, Ref<DistrictDefinition> district, std::string keyId,
                                                 CancelToken ct = {});
    Task<Ref<Contract>> StartRegularContract(Ref<Car> car, Ref<CarEarnableDefinition> item, CancelToken ct = {});
    // Whoever has paid and then not raced, because the server was away, does not pay again.
    Task<> PurchaseEntryCode(Ref<ContractRace> contractRace, CancelToken ct = {});
    bool IsEntryPaid(const ContractRace& contractRace) const;
    void UseEntry(const ContractRace& contractRace);
    // Opponents follow what players reach, so the server wants to know it, and who gave up.
    Task<ContractActivitySubmissionBreakdown> ReportContractRaceResult(Ref<ContractRace> contractRace, bool won,
                                                                       bool gaveUp = false,
                                                                       std::optional<float> scoringValue = {},
                                                                       CancelToken ct = {});
    Task<> RecordChallengeDefinitionAttempt(Ref<ChallengeDefinition> challenge, float score, CancelToken ct = {});
    Task<ContractActivitySubmissionBreakdown> ReportContractChallengeResult(Ref<ContractChallenge> contractChallenge,
                                                                            bool successful, CancelToken ct = {});
    Task<ContractActivitySubmissionBreakdown> SkipContractChallenge(Ref<ContractChallenge> contractChallenge,
                                                                    CancelToken ct = {});
    Task<> CollectContract(Ref<Contract> contract, CancelToken ct = {});
    Task<> ClearContract(Ref<Contract> contract, CancelToken ct = {});
    Task<> CollectAndClearSafe(Ref<Contract> contract, CancelToken ct = {});  // forgives two failures

    // While it is held, the contract does not expire: a race or an attempt for it is being driven.
    RuntimeDisposeCallback LockContractStateChange(Ref<Contract> contract);

    // Purchases, all with the game's own money
    Task<> PurchaseFromBlackmarket(Ref<Car> car, Ref<CarEarnableDefinition> item, bool autoInstall,
                                   CancelToken ct = {});
    Task<> PurchaseCarItemPack(Ref<Car> car, Ref<CarItemPackPurchaseDefinition> pack, CancelToken ct = {});
    Task<Ref<Car>> PurchaseCar(Ref<CarDefinition> car, const StockColorOption& stockColorOption, CancelToken ct = {});
    Task<> PurchaseCurrency(Ref<CurrencyBundlePurchase> purchase);
    Task<> PurchaseCurrency(Ref<SingleCurrencyRegularPurchase> purchase);
    // No answer has come to it, and the player had little time to see what came of it.
    bool IsInDoubt(const Ref<SingleCurrencyRegularPurchase>& purchase) const;
    Task<> ProcessCurrencyOfferPurchase(CurrencyOffer offer, CancelToken ct = {});
    Task<> UnlockAllRegularItems(Ref<Car> car, CancelToken ct = {});

    // Cars and progress
    Task<> SetCarAsActive(Ref<Car> car, CancelToken ct = {});
    Task<> UpdateCarBuild(Ref<Car> car, CarBuild carBuild, CancelToken ct = {});
    Task<> ReportTrackablesProgress(Ref<TrackableDefinition> trackable, int progress, CancelToken ct = {});
    Task<> ReportTrackablesProgress(std::vector<TrackableProgress> trackableProgresses, CancelToken ct = {}) override;
    Task<> MarkEarnableAsSeen(Ref<Car> car, Ref<EarnableDefinition> earnable, CancelToken ct = {});
    template<std::derived_from<EarnableDefinition> T>
    Task<> MarkEarnablesAsSeen(Ref<Car> car, const std::vector<Ref<T>>& earnables, CancelToken ct = {}) {
        return MarkAsSeen(car, {earnables.begin(), earnables.end()}, std::move(ct));
    }
    Task<> CollectMilestone(Ref<Milestone> milestone, CancelToken ct = {});
    Task<> CollectMission(Ref<Mission> mission, CancelToken ct = {});
    Task<> CompleteTutorialStep(Ref<TutorialStepDefinition> step, CancelToken ct = {});
    void ReportCheater(const Uuid& accountId, bool automaticReport, CheatReportContext context,
                       const std::string& contextId);

    // Shares: addresses that open a build, a photo or a lobby for others, and what they lead to
    Task<std::string> GetBuildShareUri(CarBuild carBuild, Ref<Texture> picture, CancelToken ct = {});
    Task<std::string> GetPhotoShareUri(Ref<Texture> picture, CancelToken ct = {});
    Task<std::string> GetLobbyCodeShareUri(std::string lobbyCode, CancelToken ct = {});
    Task<BuildShareDto> GetBuildShare(std::string shareId, CancelToken ct = {});
    Task<PhotoShareDto> GetPhotoShare(std::string shareId, CancelToken ct = {});

    // Mail
    Task<std::vector<Ref<Mail>>> RetrieveAllMail(CancelToken ct = {});
    Task<> MarkAsRead(Ref<Mail> mail, CancelToken ct = {});
    Task<> CollectMailReward(Ref<Mail> mail, CancelToken ct = {});
    Task<> DeleteMail(Ref<Mail> mail, CancelToken ct = {});

    Task<QvrAdWatchResolution> WatchSkipRacePassTimerAd(CancelToken ct = {});

    // For developers; the server decides whom it lets
    Task<> DebugGiveCurrency(CurrencyBundle currencyBundle, CancelToken ct = {});
    Task<> DebugGiveAllCarItems(Ref<CarDefinition> car, CancelToken ct = {});
    Task<> DebugGiveAllCars(CancelToken ct = {});
    Task<> DebugAdd5Levels(Ref<Car> car, CancelToken ct = {});
    Task<> DebugUpdateBuild(Ref<Car> car, CarBuild carBuild, CancelToken ct = {});
    Task<> DebugCompleteContract(Ref<Contract> contract, CancelToken ct = {});
    Task<> DebugStartUberContract(Ref<DistrictDefinition> district, CancelToken ct = {});
    Task<> DebugDifficultyAddWin(CancelToken ct = {});
    Task<> DebugDifficultyAddLoss(CancelToken ct = {});

private:
    template<class T>
    static T& Loaded(const Owned<T>& model) {
        if (!model) throw std::logic_error("No session is running");
        return *model;
    }
    template<class TResponse>
    Task<TResponse> Send(ServerCall<TResponse> call, CancelToken ct) {
        if (!ChangesSomething(call.verb)) return _gameServerTransport->Send(std::move(call), std::move(ct));
        return Attach(Change(this, std::move(call), ct), ct);
    }
    template<class TResponse>
    static Task<TResponse> Change(Ref<GameServerClient> client, ServerCall<TResponse> call, CancelToken ct) {
        ThrowIfCancelled(ct);
        auto known = client->Known(call);
        client->Begin(known);
        call.id = known.Id;
        const auto answer = client->_gameServerTransport->Send(std::move(call));
        co_await answer.Ended();
        if (client) co_await client->Settle(known, answer.Failure());
        co_return co_await answer;
    }
    std::string PlayerId() const { return _account ? _account->Id.ToString() : std::string(); }
    template<class TResponse>
    UnansweredCalls::Call Known(const ServerCall<TResponse>& call) const {
        return {PlayerId(), call.verb, call.path, call.body, call.queue, call.keep, call.operation, call.id};
    }
    void Begin(UnansweredCalls::Call& call);
    Task<> Settle(UnansweredCalls::Call call, std::exception_ptr failure);
    void SendReports();
    static Task<> CatchUp(Ref<GameServerClient> client);
    bool IsBehind() const { return _seenLosses != _lostAnswers; }
    Ref<CarDefinition> ActiveCarDefinition() { return GameData().ActiveCar()->CarDefinition; }
    void Store(const std::string& token);
    Task<> BuyMoney(ServerCall<GameDataUpdateResponse> call, CancelToken ct);
    ServerCall<GameDataUpdateResponse> EntryOf(const ContractRace& contractRace) const;
    bool HasUnusedEntry(const ContractRace& contractRace) const;
    Task<ContractActivitySubmissionBreakdown> Measure(Ref<Contract> contract, ServerCall<GameDataUpdateResponse> call,
                                                      CancelToken ct);

    static Task<> SyncOnResume(Ref<GameServerClient> client, CancelToken ct);
    static Task<> SyncRegularly(Ref<GameServerClient> client, CancelToken ct);
    static Task<> AskForWhatIsDue(Ref<GameServerClient> client, CancelToken ct);
    void AskForWhatIsDue(CancelToken ct);
    void SyncMaintenanceState(CancelToken ct);
    void Request(const char* name, ServerCall<GameDataUpdateResponse> call, CancelToken ct);
    void StartupAsyncEvents(CancelToken ct);
    void BindGameData(::GameData& gameData, CancelToken ct);
    void BindCar(Car& car, CancelToken ct);
    void UnlockIfReady(const Car& car, const DistrictAccessState& state, CancelToken ct);
    void RefreshIfExpired(const Ref<Contract>& contract);
    void RefreshContractState(const Ref<Contract>& contract);
    bool IsReportWaitingFor(const Contract& contract) const;

    void FollowNotificationSettings();
    Task<> SyncPushTokenAndPreferences();
    Task<> ForgetLoginBesideData(CancelToken ct);

    Task<std::shared_ptr<CarReplay>> DownloadReplay(GetRaceReplayResponse opponent, std::shared_ptr<bool> isCorrupt,
                                                    CancelToken ct);
    Task<QvrAdWatchResolution> ClaimSkipRacePassTimer(std::string watchKey, CancelToken ct);
    void SetMail(const MailDto& mail, const MailboxStatsDto& stats);
    Task<> MarkAsSeen(Ref<Car> car, std::vector<Ref<EarnableDefinition>> earnables, CancelToken ct);

    std::shared_ptr<GameServerTransport> _gameServerTransport;
    LocalJsonStorage _localStorage;
    LoginToken _saveFile;
    FileHandle<::NewsFeedState> _newsFeedStateFile;
    struct Entries {
        std::vector<std::string> Codes;
        FIELDS(Entries, Codes)
    };
    FileHandle<Entries> _unusedEntries;
    Subscription _gameDataUpdateSubscription, _notificationSubscription;
    Owned<::Account> _account;
    Owned<::GameData> _gameData;
    Owned<::Credentials> _credentials;
    Owned<::Mailbox> _mailbox;
    std::vector<Ref<Contract>> _contractStateChangeLocks;  // a contract stands here once for each lock
    UnansweredCalls _unanswered;
    int _lostAnswers = 0, _seenLosses = 0;  // the models show what came of as many
    bool _isCatchingUp = false;
    std::set<std::string> _requested;  // what is being asked for in the background
};
