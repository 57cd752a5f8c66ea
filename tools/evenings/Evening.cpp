/*
 * Plays a whole evening from one seed: deeds and errands are picked by chance, trouble strikes on
 * the line while they are done, and afterwards the game's books must equal the server's. Spend
 * leads through it, with Try for a wish and LetTimePass for what the world does in between.
 * KeepPace runs after each frame of the player and moves time, line and dialogs on, so whatever
 * waits has to wait through the player. A broken rule leaves as an exception and ends the evening.
 */
#include "tools/evenings/Evening.h"

#include <SDL2/SDL_scancode.h>
#include <fmt/ranges.h>

#include "app/GameplaySettings.h"
#include "app/navigation/IWorldMap.h"
#include "backend/LoginToken.h"
#include "engine/core/FailureCause.h"
#include "engine/core/Workers.h"
#include "engine/input/Devices.h"
#include "engine/ui/HitTest.h"
#include "foundation/EnumUtility.h"
#include "gamedata/tests/OtherContent.h"
#include "model/Refusal.h"
#include "shell/QvrSilentRebootException.h"
#include "shell/UiHelper.h"
#include "start/loop/GameplayLoopProcess.h"
#include "tools/evenings/Books.h"
#include "tools/evenings/Fate.h"
#include "tools/evenings/Friend.h"
#include "ui/Dialog.h"

using namespace std::chrono_literals;

// Cars are changed and wheels bought here, and nobody looks at them.
class BareParts final : public AssetSource {
public:
    std::optional<Found> Read(std::string_view key) const override {
        // Other keys get nothing from this source.
        if (!key.starts_with("wheels/") && !key.starts_with("cars/")) return {};
        return Found{"template", R"({ "name": "Part" })"};
    }
    std::vector<std::string> Keys() const override { return {}; }
};

Evening::Evening(unsigned seed) : _chance(seed) {
    Assets::AddSource(std::make_shared<BareParts>());
    Workers::AreResting = true;
    // The hooks set here hold on to this object, so it must stay where it is while the player and
    // the line are in use.
    player.AfterFrame = [this] { KeepPace(); };
    // What follows the last colon: a uri that ends in ":5001" gives 5001. Fixed before the first
    // start, so that a restarted server is found at the same place.
    options.port = std::stoi(uri.substr(uri.rfind(':') + 1));  // it comes back where it was
    // The lead is read whenever the server asks for the time, so LetTimePass can change it while
    // the server runs.
    options.clock = [this] { return DeviceUtcNow() + _serverAhead.load(); };
    options.allowsDeveloperCalls = true;
    // Even seeds have seeded accounts, odd ones do not, so both kinds come up.
    options.seedsAccounts = seed % 2 == 0;
    Start();
    _line.RestartServer = [this] { Start(); };
    _line.OnDone = [this](const HttpRequest& request) { _auditor.NoteDone(request); };
    _line.OnAnswered = [this](const HttpRequest& request) { _auditor.NoteAnswered(request); };
    Friend::ServerUri = uri;
    Deed::CodeFor = [this](const std::string& email) { return CodeFor(email); };
}

void Evening::Spend(int turns, const std::string& onlyWish) {
    // Both maps are sorted by name, so the list is the same in each run and a seed leads to the
    // same picks.
    std::vector<std::string> wishes;
    for (const auto& [name, find] : Deed::All()) wishes.push_back(name);
    for (const auto& [name, find] : Errand::All()) wishes.push_back(name);
    if (!onlyWish.empty()) wishes = {onlyWish};
    Tell("comes in");
    Play();
    ComeHome();
    // Coming in may have left a trouble that has not struck yet. The books are to be compared in
    // calm weather.
    _line.ClearUp();
    CompareBooks();
    LearnEverything();
    for (int turn = 0; turn < turns; ++turn) {
        // One turn in eight has time pass first; the wish is tried in that turn all the same.
        if (Pick(8) == 0) LetTimePass();
        Try(wishes[std::size_t(Pick(wishes.size()))]);
    }
}

// ----------------------------------------------------------------------------------------------------- around the game

void Evening::KeepPace() {
    // Time goes first, so that the line sees what has become due; then the dialogs are looked at.
    Fate::Pass(player.FrameSeconds);
    _line.RunFrame();
    HeedDialog();
}

// A dialog that leaves no choice tells something. The player reads it, and goes on.
void Evening::HeedDialog() {
    constexpr int framesOfLook = 10;
    // Waiting below runs frames, and each of these comes back here through KeepPace. The flag
    // keeps a dialog from being read again while it is still being closed.
    if (_isReading || Time::FrameCount() % framesOfLook) return;
    const auto dialogs = Scenes::FindAll<Dialog>();
    const auto found = std::ranges::find_if(
        dialogs, [](const auto* one) { return one->Owner().template GetAllInChildren<QvrButton>(false).size() == 1; });
    if (found == dialogs.end()) return;
    const Ref<Dialog> dialog = *found;
    _isReading = true;
    std::string sentence;
    for (auto* label : dialog->Owner().GetAllInChildren<Label>(false)) sentence += label->VisibleText() + " | ";
    Tell("  reads: " + sentence);
    ++_sentences;
    // Try needs this: a player told that it was paid before has a reason to press once more.
    _hasReadOfLastPurchase = sentence.contains(Refusal{Refusal::PaidBefore}.Text());
    player.PressMouse(Devices::PointerPosition(), false);  // it may have come in the middle of a press
    // Presses every 60 frames until the dialog is gone, since a press may miss while it still
    // moves. The Ref is empty once the dialog has been destroyed, and that ends the wait.
    player.WaitFor("way out of the dialog", [&] {
        const auto* button = dialog ? dialog->Owner().GetInChildren<Selectable>() : nullptr;
        if (button && Time::FrameCount() % 60 == 0) player.Touch(TestPlayer::MiddleOf(button->Owner()));
        return !dialog;
    });
    _isReading = false;
    // Breaks off the errand from within a frame, and Go catches it. The flag above has to be down
    // by then, or no later dialog would be read.
    if (_isOnErrand) throw Told();
}

// ---------------------------------------------------------------------------------------------------------- the player

GameServerClient& Evening::Client() const { return Scenes::FindFirst<GameplayLoopProcess>()->GameServerClient(); }

// Read from the storage each time, as the token may change when the game signs in anew.
std::string Evening::Authorization() const { return "Bearer " + LoginToken(Client().LocalStorage()).Token(); }

static bool IsOnTop(const SceneObject& button) {
    // Whatever is hit at the middle of the button must belong to it; otherwise something lies over
    // it and a press would go elsewhere.
    const auto* hit = HitTest::Topmost(TestPlayer::MiddleOf(button));
    return hit && hit->IsChildOf(button);
}

bool Evening::IsAtHome() {
    const auto* home = Scenes::FindFirst<GarageHomeScreen>();
    // The screen may exist long before it can be used, so a blackout or anything that covers the
    // play button means not yet.
    return home && !BlackoutScreen::Instance()->Showing() && IsOnTop(home->PlayButtonTransform()->Owner());
}

// Looks at the screen now and then, and does what leads on, as anybody would.
void Evening::ComeHome() {
    constexpr int framesOfLook = 15, framesOfPatience = 120;
    int frames = 0;
    player.WaitFor("way home", [&] {
        // Looks at every fifteenth frame only, which leaves the screens time to change between two
        // steps.
        if (++frames % framesOfLook) return false;
        if (IsAtHome()) return true;
        if (player.Find("PLAY AS GUEST")) {
            GameplaySettings::SetOnlineFeatures(false);  // other players have threads and sockets of their own
            // Joining in and buying the first car are struck by trouble as well, though they are
            // no wishes. If they fail, the next look finds the same button or the one further on,
            // and the player tries again.
            Strike("joins in");
            Go([](TestPlayer& newcomer) {
                newcomer.Tap("PLAY AS GUEST"), newcomer.Tap("OK");
                newcomer.Live(60);
                if (!newcomer.Find("Mio_7")) newcomer.Type("Mio_7");
                newcomer.Tap("Join in");
            });
        } else if (player.Find("Join in")) {
            player.Tap("Join in");
        } else if (player.Find("SEE THE CARS") && Client().GameData().Cars().empty()) {
            Strike("buys the first car");
            Go([](TestPlayer& buyer) { buyer.BuyFirstCar(); });
        } else if (const auto* buy = player.Find("BUY"); buy && _line.IsIdle() && Client().GameData().Cars().empty()) {
            // Pressed only while the line is idle and there is no car yet: a second press during
            // an open call could ask for another car.
            const auto& button = buy->Owner().GetInParents<Selectable>()->Owner();
            if (IsOnTop(button)) player.Touch(TestPlayer::MiddleOf(button));  // the answer may still bring the car
        } else if (player.IsAskedToGoOn()) {
            player.TapToContinue();
        } else if (player.Find("Leave")) {  // a dealer
            player.Tap("Leave");
            player.Live(120);
            if (IWorldMap::Instance && IWorldMap::Instance->IsOpen())
                IWorldMap::Instance->OnNavRequestGenerated(std::make_shared<GarageNavReq>());
        } else if (frames % framesOfPatience == 0) {
            // Reached only at frames that are looked at, so this works because 120 is a multiple
            // of 15. With 100 the key would come every 300 frames.
            player.PressKey(SDL_SCANCODE_ESCAPE);
        }
        return false;
    });
    Settle();
}

void Evening::LearnEverything() {
    // Lessons would get in the way of the turns, so each is reported as completed. The sleep after
    // that has the game begin anew without them.
    for (const auto& lesson : GameDatabase::GetAllElements<TutorialStepDefinition>())
        Ask([&] { return Client().CompleteTutorialStep(lesson); });
    Sleep(1h);
    ComeHome();
}

void Evening::Settle() {
    constexpr int quietFrames = 20;
    int frames = 0;
    player.WaitFor("end of all calls", [&] {
        // One call often leads to the next, so a single quiet frame proves little. The count falls
        // back to 0 at each busy one, and 20 in a row end the wait.
        frames = _line.IsIdle() && !Client().AnyRequestsInFlight() ? frames + 1 : 0;
        return frames == quietFrames;
    });
}

void Evening::CompareBooks() {
    const auto difference =
        Books::Difference(Books::Of(Client().GameData()), Books::Of(_auditor.Progress(Authorization())));
    if (!difference.empty()) throw std::runtime_error("The game's books (-) are not the server's (+):\n" + difference);
}

Evening::Doing Evening::Find(const std::string& wish) {
    // Errands are looked up first. A name that is neither errand nor deed throws from at(), while
    // a known one with nothing to do gives an empty Doing.
    if (const auto errand = Errand::All().find(wish); errand != Errand::All().end()) {
        const auto way = errand->second(Client());
        return way ? Doing([this, way] { Go(way); }) : Doing();
    }
    const auto call = Deed::All().at(wish)(Client());
    return call ? Doing([this, call] { Ask(call); }) : Doing();
}

// As screens do.
void Evening::Ask(const Deed::Call& call) {
    const auto attempt = UiHelper::Attempt(call());
    player.WaitFor("end of it", [&] { return attempt.IsDone(); });
    if (!attempt.HasFailed()) return;
    attempt.MarkObserved();
    // The game wants to start over without a word to the player. A long sleep brings that about,
    // and the turn goes on from there.
    if (IsDueTo<QvrSilentRebootException>(attempt.Failure())) return Sleep(1h);
    throw std::runtime_error("No player can read this: " + MessageOf(attempt.Failure()));
}

void Evening::Go(const Errand::Way& way) {
    _isOnErrand = true;
    // Being told something is an expected end of an errand; ComeHome finds the way back from
    // wherever it stopped. Other exceptions pass through.
    try {
        way(player);
    } catch (const Told&) {
    }
    _isOnErrand = false;
}

constexpr double SecondsToCatchUp = 15;  // after an outage

void Evening::Strike(const std::string& wish) {
    // None is among the names, so some wishes are done in fine weather.
    const auto trouble = BadLine::Trouble(Pick(EnumNamesOf(BadLine::Trouble()).size()));
    _line.LengthOfOutage = 1 + Pick(30);
    // Two times in three the first request is struck; otherwise up to three may pass before.
    _line.Strike(trouble, Pick(3) ? 0 : Pick(4));
    Tell(fmt::format("{} ({})", wish, EnumUtility::NameOf(trouble)));
}

void Evening::Try(const std::string& wish) {
    const unsigned dice = unsigned(_chance());
    // The same dice seed the search here and in each TryOnce, so that trying again means the same
    // thing as long as the model still offers it.
    Random::Seed(dice);
    // Looked at before any trouble is armed, so a wish with nothing to do leaves the line alone.
    if (!Find(wish)) return;
    Strike(wish);
    _hasReadOfLastPurchase = false;
    // The first try meets the trouble, and TryOnce clears it up, so the second has calm weather
    // and should succeed. A third is allowed only if the player has read that it was paid before:
    // such an answer may use up the second try without anything being done.
    if (TryOnce(wish, dice)) return;
    Tell("  and again");
    if (TryOnce(wish, dice)) return;
    if (_hasReadOfLastPurchase) Tell("  and once more");
    if (!_hasReadOfLastPurchase || !TryOnce(wish, dice))
        throw std::runtime_error("It does not work in calm weather either");
}

bool Evening::TryOnce(const std::string& wish, unsigned dice) {
    Random::Seed(dice);
    const auto doing = Find(wish);
    // After a first try this can mean that it was done in spite of the trouble, and there is
    // nothing left to ask for.
    if (!doing) return true;  // as far as anybody can see
    _logOfTurn = log.lines.size();
    _auditor.BeginTurn();
    _sentences = 0;
    // Asked past all weather, with account and letters, since some deeds change nothing in the
    // progress.
    const auto before = _auditor.Everything(Authorization());
    doing();
    // Has to be read before ClearUp, which sets the end of the outage to 0. After an outage the
    // game gets 15 seconds to catch up: 900 frames at 60 a second.
    const bool wasOut = _line.IsOut();
    _line.ClearUp();
    if (wasOut) player.Live(int(SecondsToCatchUp / player.FrameSeconds));
    ComeHome();
    if (_sentences > 1) throw std::runtime_error("The player has read more than one sentence");
    CompareBooks();
    // From here on the player was told of something. If nothing has changed at the server, the
    // wish failed and false asks for another try. If it has changed, only the answer was lost, and
    // the wish counts as done.
    if (_sentences == 0) return true;
    const auto after = _auditor.Everything(Authorization());
    if (after == before) return false;
    if (Deed::AllPaidOnce().contains(wish)) {
        Tell("  and again, though it was done");
        // The same Doing as before, with the same race or item in it: this is the player who
        // presses again. Everything must read as it did before that press.
        doing();
        Settle();
        if (_auditor.Everything(Authorization()) != after) throw std::runtime_error("Whoever presses again pays again");
    }
    return true;
}

// ----------------------------------------------------------------------------------------------------------- the world

// The device sleeps or its clock moves on, and the server's own goes another way.
void Evening::LetTimePass() {
    constexpr std::pair<const char*, std::chrono::seconds> spans[] = {
        {"four minutes", 4min}, {"an hour", 1h}, {"a day", 24h}, {"three weeks", 24h * 21}};
    constexpr std::pair<const char*, std::chrono::milliseconds> leads[] = {
        {"is right", 0ms}, {"is a little slow", -300ms}, {"is a little fast", 300ms}, {"is half an hour fast", 30min}};
    const auto& [time, span] = spans[Pick(std::size(spans))];
    const auto& [state, lead] = leads[Pick(std::size(leads))];
    Tell(fmt::format("{} later; the server's clock {}", time, state));
    // Calls of the last turn may rightly have their effect again after a day, so they are
    // forgotten first.
    _auditor.BeginTurn();
    _logOfTurn = log.lines.size();
    _serverAhead = lead;
    // Half the time the device sleeps, otherwise the clock moves on while the game is awake. The
    // content changes only with a sleep of at least an hour, because the game has to load it anew.
    if (Pick(2)) {
        if (span >= 1h && Pick(2)) ChangeContent();
        Sleep(span);  // the game begins anew after that
    } else {
        Fate::Pass(std::chrono::duration<double>(span).count());
        player.Live(10);
    }
    ComeHome();
    WaitForWhatIsDue();
    CompareBooks();
    // While things are missing from the content they may be missing from the garage, too. What was
    // there before is kept until the content is whole again.
    if (HasOtherContent()) return;
    std::vector<std::string> lost;
    // Needs both sides sorted, which sets are. With a, b and c before and a, c and d now, b is
    // lost; what is new does not matter. The exchange empties the memory, so later calls find
    // nothing lost until the content changes again.
    std::ranges::set_difference(std::exchange(_belongingsBefore, {}), Belongings(), std::back_inserter(lost));
    if (!lost.empty()) throw std::runtime_error(fmt::format("Gone for good: {}", fmt::join(lost, ", ")));
}

void Evening::Sleep(std::chrono::seconds span) {
    // The time has to pass while the game is out of focus, so that it notices the gap on its
    // return. The frames after that let it react.
    App::SetFocused(false);
    Fate::Pass(std::chrono::duration<double>(span).count());
    App::SetFocused(true);
    player.Live(10);
}

void Evening::WaitForWhatIsDue() {
    // The game renews these by itself once their time has come. Comparing before that would catch
    // it halfway, and Settle waits for the calls that this has set off.
    player.WaitFor("passes, missions and contracts that are due", [&] {
        const auto& data = Client().GameData();
        const auto hasExpired = [](const auto& contract) {
            return contract->State() == ContractState::Active && contract->IsPastExpireTime();
        };
        return !data.Wallet().IsRacePassRefreshAvailable() && !data.DailyMissions().ReadyToRefresh() &&
               std::ranges::none_of(data.Cars(), [&](const auto& car) {
                   return std::ranges::any_of(car->ContractsInfo().Contracts(), hasExpired);
               });
    });
    Settle();
}

static std::string OtherPack() { return Evening::Folder() + "/other"; }
bool Evening::HasOtherContent() const { return options.packFolder == OtherPack(); }

void Evening::ChangeContent() {
    // Written once and then used again whenever the content changes.
    if (!std::filesystem::exists(OtherPack())) {
        auto definitions =
            OtherContent({"yorune", "nibbet_hood_vent", "tier_street_intake", "susp_low", "ms_jumps", "mis_contracts"});
        definitions.push_back(DefinitionDocument::Read("other", R"({ "CurrencyBundlePurchase": { "bundle_other": {
            "Contents": { "cur_cash": 1000, "cur_token": 2 }, "Cost": { "cur_credit": 1 } } } })",
                                                       DeviceUtcNow()));
        WritePack(OtherPack(), {}, definitions);
    }
    // Must come before the folder is switched, since HasOtherContent goes by it. Only the way out
    // of the whole content takes notes; on the way back they are still needed.
    if (!HasOtherContent()) _belongingsBefore = Belongings();
    options.packFolder = HasOtherContent() ? Folder() + "/pack" : OtherPack();
    // The server reads its pack when it starts, so it has to start again for the change to count.
    Start();
    Tell(HasOtherContent() ? "  Some things have left the content" : "  The content is whole again");
}

std::set<std::string> Evening::Belongings() const {
    std::set<std::string> all;
    for (const auto& car : Client().GameData().Cars()) {
        const auto& id = car->CarDefinition->GetId();
        all.insert(id);
        // Named together with the car, so that the same part on two cars counts as two things and
        // the loss of one is seen.
        for (const auto& item : car->EarnedDefinitions()) all.insert(id + "'s " + item->GetId());
        for (const auto& pack : car->PurchasedItemPacks()) all.insert(id + "'s " + pack->GetId());
    }
    return all;
}
