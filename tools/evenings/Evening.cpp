#include "tools/evenings/Evening.h"

#include "app/GameplaySettings.h"
#include "backend/LoginToken.h"
#include "engine/core/Workers.h"
#include "foundation/EnumUtility.h"
#include "shell/UiHelper.h"
#include "start/loop/GameplayLoopProcess.h"
#include "tools/evenings/Books.h"
#include "tools/evenings/Fate.h"
#include "tools/evenings/Friend.h"
#include "ui/Dialog.h"

Evening::Evening(unsigned seed) : _chance(seed) {
    Workers::AreResting = true;
    player.AfterFrame = [this] { KeepPace(); };
    options.port = std::stoi(uri.substr(uri.rfind(':') + 1));  // it comes back where it was
    options.clock = [this] { return DeviceUtcNow() + _serverAhead.load(); };
    options.allowsDeveloperCalls = true;
    options.seedsAccounts = seed % 2 == 0;
    Start();
    _line.RestartServer = [this] { Start(); };
    _line.OnDone = [this](const HttpRequest& request) { NoteCall(request); };
    Friend::ServerUri = uri;
    Deed::CodeFor = [this](const std::string& email) { return CodeFor(email); };
}

Evening::~Evening() { Workers::AreResting = false; }

void Evening::Tell(const std::string& line) { _story.push_back(line); }

void Evening::Spend(int deeds) {
    Play();
    ComeHome();
    std::vector<std::string> names;
    for (const auto& [name, find] : Deed::All()) names.push_back(name);
    for (int i = 0; i < deeds; ++i) {
        const auto& name = names[std::size_t(Pick(int(names.size())))];
        Try(name, Deed::All().at(name));
    }
}

// -------------------------------------------------------------------------------------------------------- around the
// game

void Evening::KeepPace() {
    Fate::Pass(player.FrameSeconds);
    _line.RunFrame();
    HeedDialog();
}

void Evening::HeedDialog() {
    constexpr int framesOfLook = 10;
    if (_isReading || Time::FrameCount() % framesOfLook) return;
    // One that leaves no choice tells something.
    const auto dialogs = Scenes::FindAll<Dialog>();
    const auto found = std::ranges::find_if(
        dialogs, [](const auto* one) { return one->Owner().template GetAllInChildren<QvrButton>(false).size() == 1; });
    if (found == dialogs.end()) return;
    const Ref<Dialog> dialog = *found;
    _isReading = true;
    const Scope isRead([this] { _isReading = false; });
    std::string sentence;
    for (auto* label : dialog->Owner().GetAllInChildren<Label>(false)) sentence += label->VisibleText() + " | ";
    Tell("    reads: " + sentence);
    _sentences.push_back(sentence);
    player.WaitFor("way out of the dialog", [&] {
        if (dialog && Time::FrameCount() % 60 == 0)
            player.Touch(TestPlayer::MiddleOf(dialog->Owner().GetInChildren<Selectable>()->Owner()));
        return !dialog;
    });
}

// What has an effect twice within one thing that the player does has been paid or granted twice.
void Evening::NoteCall(const HttpRequest& request) {
    if (request.method == "GET") return;
    const auto call = request.method + " " + request.url.substr(uri.size());
    _callsDone.insert(call);
    const auto who = request.headers.Get("Authorization");
    const auto books = BooksAtServer(who);
    const auto before = std::exchange(_booksAtServer[who], books);
    if (before.empty() || books.empty() || before == books) return;
    const auto body = request.body ? request.body->content : "";
    if (!_effects.insert(call + body).second)
        throw WentWrong("Carried out twice: " + call + " " + body + "\n" + Books::Difference(before, books));
}

std::string Evening::BooksAtServer(const std::string& authorization) const {
    HttpRequest request{.url = uri + "/game-logic/game-data"};
    request.headers.Add("Authorization", authorization);
    const auto answer = BadLine::Exchange(request);
    if (answer.failure) std::rethrow_exception(answer.failure);
    if (!answer.response.IsSuccess()) return {};  // nobody, or nobody any more
    return Books::Of(JsonSerialisation::Deserialize<GetGameDataResponse>(answer.response.body).GameData);
}

// ----------------------------------------------------------------------------------------------------------- the
// player

GameServerClient& Evening::Client() const { return Scenes::FindFirst<GameplayLoopProcess>()->GameServerClient(); }

std::string Evening::BooksAtServer() const {
    return BooksAtServer("Bearer " + LoginToken(Client().LocalStorage()).Token());
}

// Looks at the screen and does what leads on, as anybody would.
void Evening::ComeHome() {
    player.WaitFor("way home", [&] {
        if (player.Find("PLAY AS GUEST")) {
            GameplaySettings::SetOnlineFeatures(false);  // other players have threads and sockets of their own
            player.SignInAsGuest("Mio_7");
        }
        if (player.Find("SEE THE CARS")) player.BuyFirstCar();
        return IsInGarage() && !BlackoutScreen::Instance()->Showing();
    });
    Settle();
}

void Evening::Settle() {
    constexpr int quietFrames = 20;
    int frames = 0;
    player.WaitFor("end of all calls", [&] {
        frames = _line.IsIdle() && !Client().AnyRequestsInFlight() ? frames + 1 : 0;
        return frames == quietFrames;
    });
}

void Evening::CompareBooks() {
    const auto difference = Books::Difference(Books::Of(Client().GameData()), BooksAtServer());
    if (!difference.empty()) throw WentWrong("The game's books (-) are not the server's (+):\n" + difference);
}

void Evening::Try(const std::string& name, const Deed::Find& find) {
    const unsigned dice = unsigned(_chance());
    Random::Seed(dice);
    if (!find(Client())) return;
    const auto trouble = BadLine::Trouble(Pick(8));
    _line.Strike(trouble, Pick(3));
    Tell(fmt::format("{} ({})", name, EnumUtility::NameOf(trouble)));
    if (TryOnce(name, find, dice)) return;
    Tell("  and again");
    if (!TryOnce(name, find, dice)) throw WentWrong("It does not work in calm weather either");
}

// Whether it is done.
bool Evening::TryOnce(const std::string& name, const Deed::Find& find, unsigned dice) {
    Random::Seed(dice);
    _logOfDeed = log.lines.size();
    const auto call = find(Client());
    if (!call) throw WentWrong("It can no longer be done");
    const auto before = BooksAtServer();
    _effects.clear();
    _sentences.clear();
    const auto attempt = UiHelper::Attempt(call());
    player.WaitFor("end of it", [&] { return attempt.IsDone(); });
    _line.ClearUp();
    Settle();
    if (attempt.HasFailed()) {
        attempt.MarkObserved();
        throw WentWrong("No player can read this: " + MessageOf(attempt.Failure()));
    }
    if (_sentences.size() > 1) throw WentWrong("The player has read more than one sentence");
    CompareBooks();
    return attempt.Result() || BooksAtServer() != before;
}
