// The game once the player is signed in: one place after the other, until one of them asks for the end. Each place ends
// with a request for the next.
#pragma once
#include "app/navigation/DistrictNavReqs.h"
#include "foundation/DestroyOnDispose.h"
#include "realtime/SessionClients.h"

class GameplayLoopProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    enum class Result { RestartGame, ShutdownGame };
    static Task<Result> Run(Ref<SessionClients> sessionClients, CancelToken ct);
    // The city in which the first start measures the device comes in while the player signs in.
    static Task<> LoadAhead(CancelToken ct);
    ::GameServerClient& GameServerClient() const { return _sessionClients->GameServerClient(); }
    FIELDS(GameplayLoopProcess, TravelingToLocation, Benchmarking)

private:
    Task<Result> DoRun(CancelToken ct);
    Task<> PerformBenchmarkIfNeeded(CancelToken ct);
    Task<QvrNavigationRequestRef> PerformPreGameTutorialSteps(CancelToken ct);
    Task<QvrNavigationRequestRef> BuyFirstCar(CancelToken ct);  // and where the player goes from there
    Task<> PlayGameplayTutorial(CancelToken ct);
    Task<> CompleteSteps(std::vector<Ref<TutorialStepDefinition>> steps, CancelToken ct);
    Task<QvrNavigationRequestRef> Visit(QvrNavigationRequestRef navReq, CancelToken ct);
    Task<QvrNavigationRequestRef> PerformDistrictLoop(QvrNavigationRequestRef navReq,
                                                      Ref<DistrictDefinition> districtDefinition, CancelToken ct);
    ::GameData& GameData() const { return GameServerClient().GameData(); }

    Ref<LocalizedString> TravelingToLocation;  // {0} the district
    Ref<LocalizedString> Benchmarking;
    Ref<SessionClients> _sessionClients;
};
