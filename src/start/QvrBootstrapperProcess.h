// Plays the game, from the logos to the end of the program: one run after the other. Each sets everything up from
// nothing and undoes it at its end, so a new run is what helps against all that nobody else has dealt with. The player
// reads why, unless it was a QvrSilentRebootException.
#pragma once
#include "app/EnvironmentSetupBackgroundScreen.h"
#include "backend/GameRun.h"
#include "backend/GameServerTransportFactory.h"
#include "start/loop/GameplayLoopProcess.h"
#include "start/setup/IEnvironmentSetupProcess.h"

// Where a run plays.
struct QvrRuntimeConfig {
    std::shared_ptr<const ::GameServerTransportFactory> GameServerTransportFactory;
    std::shared_ptr<const ::EnvironmentSetupProcessFactory> EnvironmentSetupProcessFactory;
    std::string ServerData;  // the folder of the server's data, where it is on this machine
};

class BlackoutScreen;
class LoadingIndicator;
class PopupSystem;

class QvrBootstrapperProcess final : public Component {
public:
    // Asked by every run; what keeps it from answering ends that run.
    std::function<QvrRuntimeConfig()> RegularConfig;
    std::string ServerName;  // the address that the player chose, if any: failures name it

    void Start() override;
    // What the player did last may still be on its way to the server when the app quits: it gets a moment.
    static constexpr double LongestFarewell = 1;  // seconds
    bool AnyRequestsInFlight() const;
    FIELDS(QvrBootstrapperProcess)

private:
    using Result = GameplayLoopProcess::Result;
    Task<> Execute(CancelToken quit);
    Task<Result> ExecuteProtected(std::shared_ptr<GameRun> run);
    Task<IEnvironmentSetupProcess::Output> SetUpEnvironment(Ref<EnvironmentSetupBackgroundScreen> backgroundScreen,
                                                            QvrRuntimeConfig config,
                                                            QvrBootstrapperPreferences preferences,
                                                            std::shared_ptr<GameServerTransport> transport,
                                                            CancelToken ct);
    static Task<Owned<SessionClients>> SignIn(Ref<EnvironmentSetupBackgroundScreen> backgroundScreen,
                                              Ref<GameServerClient> client, CancelToken ct);
    static Task<> FinishRequests(Ref<GameServerClient> client);
    Task<bool> ShowFailure(std::exception_ptr failure, CancelToken quit);  // whether the player goes on

    Scope SetupGlobalBlackoutScreen();
    Scope SetupSingletonsFromLocalRefs();
    static Scope SetupSingletonsFromGameDatabase(GameServerClient& gameServerClient);
    static void LogSystemInfo();

    // The first scene's own, for as long as the game's content is not there.
    Ref<BlackoutScreen> _blackoutScreen;
    Ref<LoadingIndicator> _loadingIndicator;
    Ref<PopupSystem> _popupSystem;
    std::optional<CancelOnDisposeCts> _quit;
    std::weak_ptr<GameRun> _run;
};
