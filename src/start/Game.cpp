/*
 * Puts the game together in the constructor and takes it apart in the destructor, while the app's
 * frames drive the process made here. That process calls RegularConfig once in every run, which
 * leads through ServerUri to a server: the one named in the options, or one within this program,
 * started at the first request and kept for later runs. Before that one starts, the progress and
 * then the login are checked. Either check may throw, which ends the run and leaves _homeServer
 * null, so the next run checks again.
 */
#include "start/Game.h"

#include <filesystem>

#include "backend/ServerAddress.h"
#include "backend/remote/RemoteTransportFactories.h"
#include "engine/assets/Pack.h"
#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/RenderQuality.h"
#include "engine/services/AppLinks.h"
#include "engine/services/Build.h"
#include "flows/AccountDialogs.h"
#include "foundation/D.h"
#include "gamedata/packs/CacheCatalogAndHash.h"
#include "gamedata/packs/ContentVariables.h"
#include "start/HomeLogin.h"
#include "start/HomeProgress.h"
#include "start/QvrBootstrapperProcess.h"
#include "start/setup/LiveEnvironmentSetupProcess.h"
#include "start/setup/UnalteredEnvironmentSetupProcess.h"

Game::Game(Options options)
    : _options(std::move(options)), _shippedContent(Pack::Open(ContentVariables::BundledPackFilesDirectory())) {
    Assets::AddSource(_shippedContent);
    ContentWebRequestOverride::Init();
    // What the settings say is known only after the first pictures.
    RenderQuality::SetLevel(Graphics::IsSoftware() ? QualityLevel::Low : QualityLevel::High);
    _process = &SceneObject::Create("Game").AddComponent<QvrBootstrapperProcess>();
    // Without an address ServerName stays empty, which the failure texts take to mean the server
    // within this program.
    if (!_options.server.empty()) {
        const ServerAddress address(_options.server);
        _process->ServerName = address.Name();
        VerificationCodeDialogBuilder::CodesComeByMail = !address.IsPlayersMachine();
    }
    // Called from within a run, so what ServerUri throws becomes that run's failure and reaches
    // the player as a dialog.
    _process->RegularConfig = [this] {
        const auto& uri = ServerUri();
        QvrRuntimeConfig config{.GameServerTransportFactory = std::make_shared<RemoteGameServerTransportFactory>(uri)};
        if (_options.usesShippedContent)
            config.EnvironmentSetupProcessFactory = std::make_shared<UnalteredEnvironmentSetupProcessFactory>();
        else
            config.EnvironmentSetupProcessFactory = std::make_shared<LiveEnvironmentSetupProcessFactory>(
                std::make_shared<RemoteGameServerDetailsTransportFactory>(uri));
        // Has to come after ServerUri, which is what fills _homeServer. With a server from the
        // options it stays null and ServerData stays empty.
        if (_homeServer) config.ServerData = HomeProgress::Folder();
        return config;
    };
}

Game::~Game() {
    using namespace std::chrono;
    App::Quit();
    const duration<double> frame(1.0 / 60), longest(QvrBootstrapperProcess::LongestFarewell);
    // Frames go on at 1/60 s each so that pending requests can finish, for 1 s at most. With
    // nothing in flight no frame is run. The home server is a member, so it still lives during
    // this loop.
    for (const auto begin = steady_clock::now();
         _process && _process->AnyRequestsInFlight() && steady_clock::now() - begin < longest;) {
        App::RunFrame(frame.count());
        std::this_thread::sleep_for(frame);
    }
    App::Stop();
    Assets::RemoveSource(_shippedContent.get());
}

// The server starts when the first run asks for it: what keeps it from that, the player reads like any other failure.
const std::string& Game::ServerUri() {
    if (!_options.server.empty()) return _options.server;
    if (!_homeServer) StartHomeServer();
    return _homeServer->Uri();
}

// No mail leaves this machine. The code arrives as it would by the link in one, when its dialog has opened.
static Task<> DeliverCode(std::string code) {
    // Unscaled, so the two seconds pass even where the game's time is slowed or stopped.
    co_await Delay(2, Clock::Unscaled);
    AppLinks::OnLink.Raise("play-qvr://duskline/verification-code?code=" + code);
}

void Game::StartHomeServer() {
    // Its address is another one each time, so no catalog that was kept is ever asked for again.
    CacheCatalogAndHash::ClearCache();
    // Both callbacks copy their text and pass it on by PostToMain, so that logging and the link
    // are handled on the main thread, wherever the server calls from.
    const auto say = [](const std::string& line) { PostToMain([line] { D::Log("Home server: " + line); }); };
    const auto mailCode = [](const std::string&, const std::string& code, const std::string&) {
        PostToMain([code] { DeliverCode(code).Forget(); });
    };
    HomeProgress::Check();
    const auto folder = HomeProgress::Folder();
    // No folder means a first start, or the run after HomeProgress::Check has moved a damaged one
    // away. This has to be asked before the server gets the folder as its place for data.
    if (!std::filesystem::exists(folder)) LoginToken::BeginBeside(folder);
    // The same option picks the setup process in RegularConfig, so the login is looked for in the
    // storage that belongs to this run's kind of setup.
    HomeLogin::Check([this](const std::string& server) {
        return _options.usesShippedContent ? UnalteredEnvironmentSetupProcess::Storage()
                                           : LiveEnvironmentSetupProcess::StorageOf(server);
    });
    _homeServer = std::make_unique<LocalServer>(
        LocalServer::Options{.dataFolder = folder,
                             .packFolder = ContentVariables::BundledPackFilesDirectory(),
                             .allowsDeveloperCalls = _options.isForDevelopers || Build::IsDevelopment(),
                             .seedsAccounts = _options.seedsAccounts,
                             .clock = _options.clock,
                             .say = say,
                             .mailCode = mailCode});
}
