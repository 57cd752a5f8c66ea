/*
 * Takes the player from place to place until a request ends the game. DoRun first sees to the
 * tutorial and the first car, which yield the first request, then passes request after request to
 * Visit, each visit returning the next. A lent car and its spawn travel between visits in the
 * AprilFools statics, not in the request. The result tells the caller whether to shut down or
 * start again.
 */
#include "start/loop/GameplayLoopProcess.h"

#include "app/navigation/SceneFactory.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/core/DynamicTypeName.h"
#include "engine/core/Waits.h"
#include "engine/services/CrashReports.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "garage/BlackmarketProcess.h"
#include "garage/CarDealerProcess.h"
#include "garage/GarageProcess.h"
#include "map/WorldMapScreen.h"
#include "model/QvrAdvertising.h"
#include "model/metagame/TutorialData.h"
#include "realtime/ChatHub.h"
#include "shell/UiHelper.h"
#include "start/FirstDraws.h"
#include "start/loop/ScreenView.h"
#include "tutorial/GameplayTutorialProcess.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/LoadingIndicator.h"

REGISTER_TYPE(GameplayLoopProcess);

using Result = GameplayLoopProcess::Result;

Task<Result> GameplayLoopProcess::Run(Ref<SessionClients> sessionClients, CancelToken ct) {
    auto& process = InstancingStage::Instantiate(CommonTemplates::Processes().GameplayLoopProcess.Get());
    // The places are scenes of their own, and without this the loop's process would go when
    // another is loaded.
    process.Owner().KeepAcrossScenes();
    process._sessionClients = sessionClients;
    const auto ends = DisposeAtEnd(process);
    co_return co_await process.DoRun(ct);
}

static std::string NameOf(const QvrNavigationRequestRef& navReq) {
    return navReq ? DynamicTypeNameOf(*navReq) : std::string();
}

Task<Result> GameplayLoopProcess::DoRun(CancelToken ct) {
    // Has to come before the tutorial steps, which may load a district through
    // SceneFactory::Instance().
    const auto sceneFactory = SceneFactory::InitializeSceneFactory();
    co_await PerformBenchmarkIfNeeded(ct);
    // Not awaited, so the way to the first place does not wait for it.
    RehearseCars(ct).Forget();
    const auto chat = ChatHub::InstantiateScope(_sessionClients);
    const auto everybody = _sessionClients->ChatClient().JoinGlobal();
    const auto channel = ChatHub::AddChannelScope(everybody.get(), true, true);
    auto navReq = co_await PerformPreGameTutorialSteps(ct);
    // Declared out here so that the map lasts as long as the loop, not just as long as the scopes
    // that load it. It stays empty if the game is to end at once.
    Scope map;
    if (!RequestAs<TerminateNavReq>(navReq))  // a car is sure now
        co_await WithScopes([this, &map, ct](this auto, AsyncScopes& scopes) -> Task<> {
            scopes.Add(co_await BlackoutScreen::Instance()->ShowScopeAsync());
            // Its pictures are large: other threads unpack them.
            const auto content = co_await Assets::Load<Template>(CommonTemplates::Ui().WorldMapScreen.Key, ct);
            map = DisposeAtEnd(WorldMapScreen::Instantiate(&GameServerClient()));
            co_await WorldMapScreen::Instance()->Prepare(ct);
        });
    while (true) {
        QvrAdvertising::RefreshAds();
        CrashReports::SetMetadata("GameplayLoop_NavReq", navReq ? NameOf(navReq) : "null");
        // Checked before Visit, which has no branch for this request and would throw.
        if (const auto end = RequestAs<TerminateNavReq>(navReq))
            co_return end->ShutDownGame ? Result::ShutdownGame : Result::RestartGame;
        navReq = co_await Visit(navReq, ct);
        co_await GameServerClient().AwaitAnswers(ct);
    }
}

Task<QvrNavigationRequestRef> GameplayLoopProcess::Visit(QvrNavigationRequestRef navReq, CancelToken ct) {
    if (const auto inDistrict = RequestAs<BaseDistrictNavReq>(navReq)) {
        const auto* target = std::get_if<SpecificDistrict>(&inDistrict->TargetDistrict);
        // The active district has a meaning only while one is loaded, inside the district loop.
        // Out here there is none to fall back on.
        if (!target)
            throw std::runtime_error(
                "GameplayLoopProcess: Unable to handle BaseDistrictNavReq with target district of type "
                "'ActiveDistrict'");
        // Runs when the district is left, by a request or by an exception, so a loan lasts for one
        // stay at most.
        const Scope ownCarAgain([] { AprilFools::SelectedCar = nullptr; });
        co_return co_await PerformDistrictLoop(navReq, target->DistrictDefinition, ct);
    }
    // Loads nothing itself. It leaves the spawn for WantedPlace and returns a plain cruise, which
    // the next visit carries out.
    const auto cruiseFrom = [](const Ref<DistrictDefinition>& district, const PosAndRot& spawn) {
        AprilFools::HasSpawn = true;
        AprilFools::Spawn = spawn;
        return CruiseNavReq::InDistrict(district);
    };
    // A loan takes two visits: this one notes the car, drive mode and spawn, and the next one
    // loads the district and consumes the spawn.
    if (const auto lent = RequestAs<CruiseWithAprilFoolsCarNavReq>(navReq)) {
        AprilFools::SelectedCar = lent->CarDefinition;
        AprilFools::SelectedDriveMode = lent->DriveMode;
        co_return cruiseFrom(lent->DistrictDefinition, lent->Spawn);
    }
    if (const auto back = RequestAs<ExitAprilFoolsCruiseNavReq>(navReq)) {
        // The car is cleared before the cruise is returned, so the next visit spawns the player's
        // own car, at the place given by the request.
        AprilFools::SelectedCar = nullptr;
        co_return cruiseFrom(back->DistrictDefinition, back->Spawn);
    }
    if (const auto dealer = RequestAs<CarDealerNavReq>(navReq)) {
        LogScreenView("CarDealer");
        co_return co_await CarDealerProcess::Run(_sessionClients, dealer->CarDealerDefinition, dealer->DeepLinkedCar,
                                                 ct);
    }
    if (const auto garage = RequestAs<GarageNavReq>(navReq)) {
        LogScreenView("Garage");
        co_return co_await GarageProcess::Run(&GameServerClient(), garage->FirstLocation, garage->BuildShareId,
                                              garage->LobbyCode, ct);
    }
    if (RequestAs<BlackmarketNavReq>(navReq)) {
        LogScreenView("Blackmarket");
        co_return co_await BlackmarketProcess::Run(_sessionClients, ct);
    }
    // A null request ends up here as well, and the message then shows an empty type.
    throw std::runtime_error("GameplayLoopProcess: Unable to handle QvrNavigationRequest of type '" + NameOf(navReq) +
                             "'");
}

// ---------------------------------------------------------------------------------------------- before the first place

Task<QvrNavigationRequestRef> GameplayLoopProcess::PerformPreGameTutorialSteps(CancelToken ct) {
    const auto first = std::make_shared<GarageNavReq>();
    first->FirstLocation = true;
    QvrNavigationRequestRef next = first;
    const auto& lessons = GameDatabase::First<TutorialData>();
    const auto needs = [&](const auto& lesson) { return GameData().Tutorial().NeedsToCompleteStep(lesson); };
    // Without the tutorial's template the lesson is passed over and stays open, and the player
    // still begins in the garage as the first location.
    if (needs(lessons.GameplayTutorial) && Assets::Exists(lessons.GameplayTutorialProcessPrefab.Key)) {
        co_await PlayGameplayTutorial(ct);
        next = std::make_shared<GarageNavReq>();
    }

    if (GameData().Cars().empty()) {
        next = co_await BuyFirstCar(ct);
        // Ending the game without a car leaves the purchase step open, so the next start leads to
        // the dealer again.
        if (RequestAs<TerminateNavReq>(next)) co_return next;
    } else if (needs(lessons.CarPurchase)) {
        D::Log(
            "Player already has a car? Maybe app crashed during tutorial purchase and the step was not marked as "
            "complete properly? Skipping purchase step...");
    } else {
        co_return next;
    }
    // Reached after a purchase, and also by a player who has a car while the step is still open.
    co_await CompleteSteps({lessons.CarPurchase}, ct);
    co_return next;
}

Task<QvrNavigationRequestRef> GameplayLoopProcess::BuyFirstCar(CancelToken ct) {
    D::Log("Player needs to purchase car");
    const auto dealers = GameDatabase::GetAllElements<CarDealerDefinition>();
    const auto dealer = std::ranges::find_if(dealers, [](const auto& one) { return one->OnboardingDealer; });
    if (dealer == dealers.end()) throw std::runtime_error("No dealer sells a first car");
    // Links would lead on without one. What a friend has sent waits in the garage.
    QvrNavigationRequestRef next;
    std::shared_ptr<const GarageNavReq> fromFriend;
    Ref<CarDefinition> linkedCar;
    // Only a car or the end of the game leads out. A request to go anywhere else brings the player
    // back to the dealer.
    while (GameData().Cars().empty()) {
        next = co_await CarDealerProcess::Run(_sessionClients, *dealer, linkedCar, ct);
        if (RequestAs<TerminateNavReq>(next)) co_return next;
        const auto garage = RequestAs<GarageNavReq>(next);
        // Keeps the latest garage request that carries a build or a lobby code. If one arrives
        // before the purchase, it is returned afterwards in place of the dealer's own last
        // request.
        if (garage && (!garage->BuildShareId.empty() || !garage->LobbyCode.empty())) fromFriend = garage;
        const auto link = RequestAs<CarDealerNavReq>(next);
        // A link to a car is shown on the next round only, and is dropped if the round after it
        // brings no new one.
        linkedCar = link ? link->DeepLinkedCar : nullptr;
    }
    co_return fromFriend ? fromFriend : next;
}

Task<> GameplayLoopProcess::PlayGameplayTutorial(CancelToken ct) {
    QvrFirebase::LogEvent("tutorial_begin");
    D::Log("Player needs to play Gameplay Tutorial");
    const auto& lessons = GameDatabase::First<TutorialData>();
    // Lives outside the block, so that the tutorial is gone and its token cancelled before the
    // steps are reported.
    bool skipsAll = false;
    {
        const auto linked = CancelOnDisposeCts::Create(ct);
        co_await SceneFactory::Instance()->LoadAndSetActive(lessons.GameplayTutorialDistrict, linked.Token());
        const Scoped tutorial(InstantiateAsset<GameplayTutorialProcess>(lessons.GameplayTutorialProcessPrefab.Key));
        skipsAll =
            co_await tutorial->Execute(linked.Token()) == GameplayTutorialProcess::Result::SkipAllGameplayTutorials;
    }
    std::vector steps{lessons.GameplayTutorial};
    // With this step done as well, GiveLessons no longer leads the player into a first race.
    if (skipsAll) steps.push_back(lessons.MetagameLoopInstructions);  // the street still tells what contracts are for
    co_await CompleteSteps(steps, ct);
}

Task<> GameplayLoopProcess::CompleteSteps(std::vector<Ref<TutorialStepDefinition>> steps, CancelToken ct) {
    std::vector<Task<>> completions;
    // The steps are collected first and awaited together, so a second one does not wait for the
    // first one's answer.
    for (const auto& step : steps) completions.push_back(GameServerClient().CompleteTutorialStep(step));
    co_await UiHelper::Report(WhenAll(std::move(completions)), ct);
}
