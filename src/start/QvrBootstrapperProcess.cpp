/*
 * Runs the game in a loop that Start sets off and that ends when the app quits or the player
 * leaves. A run goes from environment setup through sign-in to the gameplay loop, and keeps its
 * screens, client and singletons in local scopes, so that they are undone in reverse order however
 * it ends. A failure travels up to Execute, which shows it once those scopes are gone and then
 * begins the next run. Cancelling travels the other way, from _quit to the run's token and on to
 * the gameplay loop.
 */
#include "start/QvrBootstrapperProcess.h"

#include "app/GameplaySettings.h"
#include "app/QvrLocalizationController.h"
#include "engine/assets/BackgroundLoading.h"
#include "engine/assets/Template.h"
#include "engine/core/FailureCause.h"
#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "engine/graphics/Graphics.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Device.h"
#include "flows/AccessProcess.h"
#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "shell/HeaderBar.h"
#include "start/FirstDraws.h"
#include "start/RunFailure.h"
#include "start/StartTexts.h"
#include "ui/AnimatedScreen.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/LoadingIndicator.h"
#include "ui/PopupSystem.h"
#include "world/sound/MusicPlayer.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(QvrBootstrapperProcess);

void QvrBootstrapperProcess::Start() {
    LogSystemInfo();
    // Has to exist before the quit handler and Execute, which both use it.
    _quit = CancelOnDisposeCts::Create();
    App::OnQuit.Add(this, [this] { _quit->Cancel(); });
    BackgroundLoading::SetPriority(LoadingPriority::BelowNormal);
    Owner().KeepAcrossScenes();
    // Children of this object, which is kept across scenes, so they outlive every run. They stay
    // inactive until one of the setup scopes below shows them.
    const auto own = [this](const char* key) -> SceneObject& {
        auto& overlay = InstantiateAsset(key, &Owner());
        overlay.SetActive(false);
        return overlay;
    };
    _blackoutScreen = own("ui/overlays/BlackoutScreen").GetComponent<BlackoutScreen>();
    _loadingIndicator = own("ui/overlays/LoadingIndicator").GetComponent<LoadingIndicator>();
    _popupSystem = own("ui/overlays/PopupSystem").GetComponent<PopupSystem>();
    Execute(_quit->Token()).Forget();
}

// Execute owns the run and this holds it weakly: between runs there is nothing to ask, and the
// answer is no. The destructor of Game asks this to decide whether to go on with frames.
bool QvrBootstrapperProcess::AnyRequestsInFlight() const {
    const auto run = _run.lock();
    return run && run->AnyRequestsInFlight();
}

void QvrBootstrapperProcess::LogSystemInfo() {
    D::Log("System Info:");
    D::Log("Device Model: " + Device::Model());
    D::Log("Device Name: " + Device::Name());
    D::Log("Device Type: {0}", Device::Type());
    D::Log("Operating System: " + Device::OperatingSystem());
    D::Log("Processor Count: {0}", Device::ProcessorCount());
    D::Log("Processor Frequency: {0}", Device::ProcessorFrequency());
    D::Log("Processor Type: " + Device::ProcessorType());
    D::Log("System Memory Size: {0}", Device::SystemMemorySize());
    D::Log("Graphics Shader Level: {0}", Graphics::ShaderLevel());
    D::Log("Graphics Device Name: " + Graphics::DeviceName());
    D::Log("Graphics Device Type: OpenGLES3");
    D::Log("Graphics Device Vendor: " + Graphics::VendorName());
    D::Log("Graphics Device Vendor ID: {0}", Device::GraphicsVendorId());
    D::Log("Graphics Device Version: " + Graphics::Version());
    D::Log("Graphics Memory Size: {0}", Device::GraphicsMemorySize());
    // The thread of the game draws.
    D::Log("Graphics Multi Threaded: {0}", false);
    D::Log("Graphics Thread Mode: SingleThreaded");
}

// ---------------------------------------------------------------------------------------------------------------- runs

Task<> QvrBootstrapperProcess::Execute(CancelToken quit) {
    for (bool wantsToShutdown = false; !wantsToShutdown && !quit.stop_requested();) {
        D::Log("Executing QvrBootstrapperProcess");
        const auto run = std::make_shared<GameRun>(quit);
        _run = run;
        // Lasts beyond the run itself, because ShowFailure needs the blackout screen's instance
        // too.
        const auto blackout = SetupGlobalBlackoutScreen();
        const auto played = ExecuteProtected(run);
        // Waits for the end without taking the result, so that a failure can be examined here
        // instead of leaving the loop.
        co_await played.Ended();
        if (!played.HasFailed()) {
            // Any other result leads to another run.
            wantsToShutdown = played.Result() == Result::ShutdownGame;
        } else if (!quit.stop_requested()) {
            // After a quit failures are neither shown nor acted on, as the loop is about to end
            // anyway.
            played.MarkObserved();
            if (!RunFailure::IsSilent(played.Failure()))
                wantsToShutdown = !co_await ShowFailure(played.Failure(), quit);
            // Set after each failure, silent ones included, so that a later failure of another
            // kind takes it back to false before the next run signs in.
            AccessProcess::HasReadThatLoginIsUnknown = RunFailure::IsUnknownLogin(played.Failure());
        }
    }
    App::Quit();
}

Task<QvrBootstrapperProcess::Result> QvrBootstrapperProcess::ExecuteProtected(std::shared_ptr<GameRun> run) {
    const auto ct = run->Token();
    const auto preferences = QvrBootstrapperPreferences::Load().Data;
    QvrLocalizationController::Setup();
    // May start the home server and throws what that throws. At this point the run has neither a
    // screen nor a client to undo.
    const auto config = RegularConfig();
    const auto transport = config.GameServerTransportFactory->Create(preferences);
    const Ref background = &InstantiateAsset<EnvironmentSetupBackgroundScreen>("ui/app/StartupBackground");
    const auto backgroundEnds = DisposeAtEnd(*background);

    const auto output = co_await SetUpEnvironment(background, config, preferences, transport, ct);
    // A quit during the setup ends the run here, before a client is connected.
    ThrowIfCancelled(ct);
    const Ref client = &run->Connect(transport, output.GameServerSpecificStorage, config.ServerData);
    // Declared before the singletons and so undone after them: the header bar lets go of the
    // client before it is disposed.
    const Scope clientEnds([client] { client->Dispose(); });
    GameplaySettings::Setup(client->LocalStorage());
    const auto singletons = SetupSingletonsFromGameDatabase(*client);
    // Neither of these two is waited for: they work on while the player signs in, and get the
    // run's token so that a quit reaches them.
    GameplayLoopProcess::LoadAhead(ct).Forget();
    RehearseFirstDraws(ct).Forget();
    using enum SoundChannels;
    const auto sound = SoundController::Instance()->ActivateScope(Master | Music | Ui);
    const auto sessionClients = co_await SignIn(background, client, ct);
    D::Log("Executed access process, client is now authorized and session is active");

    // What still fades shows the session's progress.
    const DisposeCallback screensEnd([] {
        // The list is made before the first screen is destroyed, so one of them may be gone when
        // its turn comes.
        for (const Ref<AnimatedScreen> screen : Scenes::FindAll<AnimatedScreen>(true))
            if (screen) Destroy(&screen->Owner());
    });
    const RuntimeDisableSceneObjectScope backgroundHidden(*background);
    // A token of its own, below the run's: a lost session can stop the gameplay loop without
    // cancelling the whole run.
    auto playing = CancelOnDisposeCts::Create(ct);
    const auto game = GameplayLoopProcess::Run(sessionClients.get(), playing.Token());
    const auto lost = sessionClients->Lost();
    co_await WhenAny(game, lost);
    // The session was lost while the game still ran. The loop is cancelled and awaited to its end,
    // so that it no longer uses the session, and its own failure is marked as seen. Awaiting lost
    // then throws the reason, which is what the player should read instead of a mere cancellation.
    if (!game.IsDone()) {
        playing.Cancel();
        co_await game.Ended();
        game.MarkObserved();
        co_await lost;
    }
    // Has to come before clientEnds disposes the client. A run that ends by an exception from
    // above does not get here.
    co_await FinishRequests(client);
    D::Log("Executed game loop");
    co_return co_await game;
}

// Looks once a frame and gives up after LongestFarewell, 1 s, so a server that does not answer
// cannot hold up the end of a run. Where nothing is in flight it returns without waiting for a
// frame.
Task<> QvrBootstrapperProcess::FinishRequests(Ref<GameServerClient> client) {
    const double end = Time::UnscaledNow() + LongestFarewell;
    while (client->AnyRequestsInFlight() && Time::UnscaledNow() < end) co_await NextFrame();
}

Task<IEnvironmentSetupProcess::Output> QvrBootstrapperProcess::SetUpEnvironment(
    Ref<EnvironmentSetupBackgroundScreen> backgroundScreen, QvrRuntimeConfig config,
    QvrBootstrapperPreferences preferences, std::shared_ptr<GameServerTransport> transport, CancelToken ct) {
    // The content's own overlays come with SetupSingletonsFromGameDatabase, after this method has
    // returned, so until then the first scene's stand in.
    const auto overlays = SetupSingletonsFromLocalRefs();
    const auto process = config.EnvironmentSetupProcessFactory->Create(preferences);
    // The lambda takes itself by value, as "this auto", so its captures live in the coroutine's
    // frame. Captured in the usual way they would be gone once the closure is, while the coroutine
    // still waits. SignIn and ShowFailure do the same.
    co_return co_await WithScopes([=](this auto, AsyncScopes& scopes) -> Task<IEnvironmentSetupProcess::Output> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync(false, false));
        backgroundScreen->PlayLogoSequence();
        D::Log("Executing environment setup process");
        auto output = co_await process->Execute(backgroundScreen, ct);
        // The client is connected later with this same transport, so the versions are known to it
        // before the client's first request.
        transport->SetVersionHeaders(output.BuildVersion, output.PackVersion);
        D::Log("Environment setup process complete");
        co_return output;
    });
}

Task<Owned<SessionClients>> QvrBootstrapperProcess::SignIn(Ref<EnvironmentSetupBackgroundScreen> backgroundScreen,
                                                           Ref<GameServerClient> client, CancelToken ct) {
    return WithScopes([=](this auto, AsyncScopes& scopes) -> Task<Owned<SessionClients>> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        auto sessionClients = co_await AccessProcess::Run(backgroundScreen, client, ct);
        // Signing in may be quicker than the logos. They are played to their end before the
        // background is hidden, and a cancelled run stops waiting.
        if (backgroundScreen->IsLogosBeingShown()) {
            D::Log("Waiting for logos to finish before continuing");
            co_await WaitWhile([=] { return backgroundScreen->IsLogosBeingShown(); }, ct);
        }
        co_return std::move(sessionClients);
    });
}

Task<bool> QvrBootstrapperProcess::ShowFailure(std::exception_ptr failure, CancelToken quit) {
    D::Exception(failure);
    // The failed run has destroyed the overlays made from the content, so the dialog is shown with
    // the first scene's.
    const auto overlays = SetupSingletonsFromLocalRefs();
    auto& background = InstantiateAsset<EnvironmentSetupBackgroundScreen>("ui/app/StartupBackground");
    const auto backgroundEnds = DisposeAtEnd(background);
    background.SkipLogoSequence();
    co_return co_await WithScopes([=, name = ServerName](this auto, AsyncScopes& scopes) -> Task<bool> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        const HeldAsset<StartTexts> texts(StartTexts::ContentKey);
        // A lost login is either renewed already or about to be chosen, so the dialog has no error
        // title and offers no way to quit.
        const bool isMended = IsDueTo<LostLoginError>(failure);
        auto dialog = DialogBuilder::Create()
                          .WithTitle(isMended ? "" : TextOf(texts->ErrorTitle))
                          .WithBody(RunFailure::SentenceFor(failure, *texts.Get(), name))
                          .WithTemplate(CommonTemplates::Ui().ErrorDialog.Get());
        const auto players = RunFailure::PlayersToChooseFrom(failure);
        for (const auto& player : players) dialog.AddOption(DialogOption::Create(Label::Literal(player.name)));
        if (players.empty()) dialog.AddOption(DialogOption::Create(TextOf(texts->Ok)));
        const auto leaves = DialogOption::Create(TextOf(texts->Quit));
        // Quit is offered where the player chose a server, which may stay out of reach run after
        // run. With the server within the game, Ok is the one answer and leads to a new run.
        if (!name.empty() && !isMended && players.empty()) dialog.AddOption(leaves);
        const auto answer = co_await dialog.Show(quit);
        // The players were added first and in order, so an option's place is also the player's:
        // with two players, the second answer has index 1 and gives players[1].id.
        // HomeLogin::Check picks it up in the next run.
        if (!players.empty())
            HomeLogin::Chosen =
                players[std::size_t(std::ranges::find(dialog.Options, answer) - dialog.Options.begin())].id;
        // Where Quit was not offered, no answer equals it and the player goes on.
        co_return answer != leaves;
    });
}

// ----------------------------------------------------------------------------------------------- what is there for all

Scope QvrBootstrapperProcess::SetupGlobalBlackoutScreen() {
    // Makes the first scene's blackout screen the instance for one turn of Execute's loop, and
    // resets it so that nothing of the turn before is left on it.
    return RuntimeSetupCleanUpScope(
        [this] {
            BlackoutScreen::SetInstance(_blackoutScreen.Get());
            _blackoutScreen->Owner().SetActive(true);
            _blackoutScreen->ClearAndReset();
        },
        [this] {
            _blackoutScreen->Owner().SetActive(false);
            BlackoutScreen::SetInstance(nullptr);
        });
}

// Used twice, for the environment setup and for the failure dialog. The instances are null once
// the scope ends, until the next setup puts others in.
Scope QvrBootstrapperProcess::SetupSingletonsFromLocalRefs() {
    return RuntimeSetupCleanUpScope(
        [this] {
            LoadingIndicator::SetInstance(_loadingIndicator.Get());
            PopupSystem::SetInstance(_popupSystem.Get());
            _loadingIndicator->Owner().SetActive(true);
            _popupSystem->Owner().SetActive(true);
            _loadingIndicator->ClearAndReset();
            _popupSystem->ClearAndReset();
        },
        [this] {
            _loadingIndicator->Owner().SetActive(false);
            _popupSystem->Owner().SetActive(false);
            LoadingIndicator::SetInstance(nullptr);
            PopupSystem::SetInstance(nullptr);
        });
}

// Each run has its own: nothing in them knows the client of the one before.
Scope QvrBootstrapperProcess::SetupSingletonsFromGameDatabase(GameServerClient& gameServerClient) {
    const auto make = [](const auto& original) {
        auto& overlay = InstancingStage::InstantiateUi(original.Get());
        overlay.Owner().KeepAcrossScenes();
        return &overlay;
    };
    const auto& templates = CommonTemplates::Ui();
    LoadingIndicator::SetInstance(make(templates.LoadingIndicator));
    PopupSystem::SetInstance(make(templates.PopupSystem));
    HeaderBar::SetInstance(make(templates.HeaderBar));
    // Needs the instance set just above. The scope returned below unbinds it again.
    HeaderBar::Instance()->BindGameServerClient(gameServerClient);
    const Ref onTheWay = &InstantiateAsset("ui/app/OnTheWay");
    onTheWay->KeepAcrossScenes();
    SoundController::Setup(gameServerClient.LocalStorage());
    MusicPlayer::Setup();
    // The header bar is unbound first, while it and the client both exist. The other overlays are
    // found by their instances; onTheWay has none, so the scope captures it.
    return Scope([onTheWay] {
        HeaderBar::Instance()->UnbindGameServerClient();
        onTheWay->SetActive(false);
        Destroy(onTheWay.Get());
        for (Component* overlay : std::initializer_list<Component*>{
                 LoadingIndicator::Instance(), PopupSystem::Instance(), HeaderBar::Instance(),
                 SoundController::Instance(), MusicPlayer::Instance()})
            Destroy(&overlay->Owner());
    });
}
