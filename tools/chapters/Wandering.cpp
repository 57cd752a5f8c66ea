// A player without a plan. SEED=7 in the environment chooses what they do; the log tells every step. With
// HANDS=keyboard or HANDS=gamepad they use nothing else.
#include <SDL.h>
#include <fmt/format.h>

#include <chrono>
#include <cstdlib>
#include <mutex>
#include <random>

#include "app/links/InboundLinkManager.h"
#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/IWorldMap.h"
#include "engine/assets/Assets.h"
#include "engine/controls/Focus.h"
#include "engine/controls/InputField.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Files.h"
#include "engine/ui/HitTest.h"
#include "foundation/LocalizedString.h"
#include "gamedata/GameDatabase.h"
#include "garage/home/GarageHomeScreen.h"
#include "start/loop/GameplayLoopProcess.h"
#include "tools/chapters/ActivityPlayer.h"
#include "tools/chapters/KeyPlayer.h"

namespace {

// Walks through the game at random in twelve stretches of up to sixty steps. Each stretch sets out
// from the garage if it can be reached, takes its steps, then waits for a picture with contrast
// and compares the local game data with a fresh sync. A step draws a number, acts through the
// player or the key player, lets the game run on and ends in Heed, which throws GaveUp for a
// logged error or a screen that stays the same too long. The log sink hands errors to Heed through
// a string guarded by a mutex.
class Wanderer {
public:
    Wanderer(TestPlayer& player, std::string folder, unsigned seed, const std::string& hands)
        : _player(player), _folder(std::move(folder)), _seed(seed), _random(seed) {
        player.BeforeTouch = nullptr;
        // Any text but an empty one limits the player to keys; only "gamepad" picks the gamepad.
        // Without this _keys stays empty, and every later choice between the two ways of playing
        // tests just that.
        if (!hands.empty()) _keys.emplace(player, hands == "gamepad");
    }
    // The sink's callback holds this, so it has to go before the mutex and the error text it uses
    // are destroyed.
    ~Wanderer() { Log::RemoveSink(_sink); }

    void Wander() {
        for (int stretch = 0; stretch < 12; ++stretch) {
            SetOut(stretch);
            // A step may close the game, so quitting is asked before each one and again after the
            // loop, where pictures and syncs would wait on a game that is ending.
            for (int step = 0; step < 60 && !App::IsQuitting(); ++step) _keys ? TakeStepByKeys() : TakeStep();
            if (App::IsQuitting()) return;
            LookAround(stretch);
            CompareBooks();
        }
    }

private:
    struct Control {
        std::string name;
        Vec2 place;
    };

    // Count must be above zero. The plain remainder, rather than a standard distribution, keeps
    // the same seed giving the same numbers with any standard library.
    int Pick(int count) { return int(_random() % unsigned(count)); }
    // Steps of a thousandth of the screen, from 0 to 0.999 of each side, so the far edge itself is
    // not hit. Braces fix the order of the two draws.
    Vec2 AnyPlace() { return Devices::ScreenSize() * Vec2{Pick(1000), Pick(1000)} / 1000.0f; }
    // Each line told raises _steps, so that number counts what was told and not the rounds of the
    // loop: one round may tell two things or none.
    void Tell(const std::string& step) { fmt::print(stderr, "{} {}: {}\n", _seed, ++_steps, step); }

    // A friend's link leads home from anywhere, and home leads everywhere.
    void SetOut(int stretch) {
        const auto* loop = Scenes::FindFirst<GameplayLoopProcess>();
        // Before there is a game loop with at least one car there is no garage to set out from,
        // and the stretch begins wherever the player stands.
        if (!loop || loop->GameServerClient().GameData().Cars().empty()) return;
        Tell("follows a link to the garage");
        InboundLinkManager::TryHandleInboundLink("play-qvr://lobby-code/GULL-42");
        const auto isHome = [](const Control& control) { return control.name.starts_with("Customise"); };
        // The link may leave something open on top, so this goes back until a control whose name
        // starts with "Customise" can be reached, at most twenty times.
        for (int tries = 0; std::ranges::none_of(Controls(), isHome); ++tries) {
            if (tries == 20) return;  // a race or unfinished work keeps them
            GoBack();
            _player.Live(60);
        }
        // Another screen may have a control of that name too; only the home screen has the buttons
        // pressed below.
        if (!Scenes::FindFirst<GarageHomeScreen>()) return;
        _player.Live(120);
        // The remainder by four sets the plan: 0 stays in the garage, 1 customises, 2 travels to a
        // race and 3 to a challenge. Stretch 6, for example, gives 2 and so a race.
        if (stretch % 4 == 1) {
            Tell("customises");
            PressButton("Customise");
        } else if (stretch % 4 > 1) {
            Tell("leaves for the street");
            const auto district = GameDatabase::Lookup<DistrictDefinition>("brinehook");
            PressButton("Play");
            _player.WaitFor("map", [] { return IWorldMap::Instance->IsOpen(); });
            _player.Live(60);
            IWorldMap::Instance->OnNavRequestGenerated(CruiseNavReq::InDistrict(district));
            ActivityPlayer activities(_player, _folder);
            // Draws one entry by way of Pick, so the list must not be empty. Just one of the two
            // calls below runs, which costs a single draw.
            const auto any = [&](const auto& all) { return all[std::size_t(Pick(int(all.size())))]->GetId(); };
            activities.TravelTo(stretch % 4 == 2 ? any(district->RaceDefinitions)
                                                 : any(district->ChallengeDefinitions));
            if (stretch % 4 == 2) PressButton("Play");
        }
    }

    void GoBack() { _keys ? _keys->GoBack() : _player.PressKey(SDL_SCANCODE_ESCAPE); }
    void PressButton(const char* name) { _keys ? _keys->ChooseButton(name) : _player.TapButton(name); }

    // Looks for the game's own text for "Quit" in its current wording, so the question is
    // recognised in whichever language is shown.
    bool IsAskedToQuit() const { return _player.Find(_garageTexts->Find("Quit")->ToString()) != nullptr; }
    void Submit() { _keys ? _keys->Submit() : _player.PressKey(SDL_SCANCODE_RETURN); }

    // In whatever language they have chosen.
    void SignIn() {
        // Built before Tell counts the line: with seed 123457 and 42 steps so far the name is
        // W3457_42, while the log shows it as step 43. The growing count keeps names within one
        // walk apart.
        const auto name = fmt::format("W{}_{}", _seed % 10000, _steps);
        Tell("signs in as " + name);
        PressButton("Guest");
        _player.Live(60);
        Submit();  // to what a guest risks
        // Writing a name needs keys even for a player who otherwise touches, so a key player is
        // made for this one call.
        _keys ? _keys->Write(name) : KeyPlayer(_player, false).Write(name);
        int frames = 0;
        _player.WaitFor("way in", [&] {
            // One Submit may come too early or meet another question, so every sixtieth check
            // sends a further one until the writing area is gone.
            if (++frames % 60 == 0) Submit();
            return !Devices::WritingArea();
        });
    }

    // Mostly where the arrows lead, and then whatever is there.
    void TakeStepByKeys() {
        // Answers the question before drawing a step, since a random Submit could accept it and
        // end the walk early.
        if (IsAskedToQuit()) GoBack();  // not yet
        const int chance = Pick(100);
        // The door is looked for only on a draw below 30. If it is not there, the draw falls
        // through to the next branch, which then gets 45 in 100 instead of 15.
        if (chance < 30 && IsAtDoor()) {
            SignIn();
        } else if (chance < 45) {
            Tell("moves the focus");
            // Pick(6) gives 0 to 5 and the loop includes zero, so there are one to six moves, each
            // a single unit along one axis.
            for (int i = Pick(6); i >= 0; --i)
                _keys->Move(Pick(2) ? Vec2{Pick(2) * 2 - 1, 0} : Vec2{0, Pick(2) * 2 - 1});
        } else if (chance < 75) {
            Tell(fmt::format("presses {}", Focus::Selected() ? Focus::Selected()->Owner().Name() : "nothing"));
            _keys->Submit();
            if (Pick(5) == 0) _keys->Submit();
        } else if (chance < 84) {
            Tell("goes back");
            GoBack();
        } else if (chance < 88) {
            Tell("opens the map");
            _keys->OpenMap();
        } else if (chance < 90) {
            Write();
        } else if (chance < 98) {
            DriveAnywhere();
        } else {
            Tell("waits");
            _player.Live(600);
        }
        // In one case of three the next step follows with no pause at all, which tries input while
        // the screen is still changing.
        _player.Live(Pick(3) ? Pick(60) : 0);
        Heed();
    }

    // What a finger would reach.
    static std::vector<Control> Controls() {
        std::vector<Control> controls;
        for (const auto* control : Scenes::FindAll<Selectable>()) {
            const Vec2 place = TestPlayer::MiddleOf(control->Owner());
            // A control counts only if it is interactable and the topmost thing at its middle
            // belongs to it; one covered by a dialog is left out.
            const auto* hit = control->IsInteractable() ? HitTest::Topmost(place) : nullptr;
            if (!hit || !hit->IsChildOf(control->Owner())) continue;
            auto* label = control->Owner().GetInChildren<Label>();
            std::string text = label ? " " + label->VisibleText() : "";
            // Digits go, so that a running number does not make a new name: "Play 12" and "Play
            // 13" both count as the same control, in _touched and in the screen Heed compares. The
            // cast is needed because isdigit must not get the negative values that bytes of UTF-8
            // can have as char.
            std::erase_if(text, [](char letter) { return std::isdigit(static_cast<unsigned char>(letter)); });
            controls.push_back({control->Owner().Name() + text, place});
        }
        return controls;
    }

    // What was pressed last may be about to close it: a second look tells.
    bool IsAtDoor() {
        const auto isThere = [] {
            return std::ranges::any_of(Controls(),
                                       [](const Control& control) { return control.name.starts_with("Guest"); });
        };
        if (!isThere()) return false;
        _player.Live(60);
        return isThere();
    }

    // Rather something new, and where there is nothing new, back.
    Vec2 PlaceToTouch() {
        const auto controls = Controls();
        if (controls.empty()) return AnyPlace();
        const Control* best = nullptr;
        for (int look = 0; look < 4; ++look) {
            const auto& control = controls[std::size_t(Pick(int(controls.size())))];
            // Of four random looks the least touched wins, and the first of equals stays. A name
            // not met before enters the map with zero, so it beats anything already touched.
            if (!best || _touched[control.name] < _touched[best->name]) best = &control;
        }
        // The count goes up before the test, so from the fourth touch of a name on, half of the
        // choices press Escape first. The place is returned in either case.
        if (++_touched[best->name] > 3 && Pick(2)) {
            Tell("goes back");
            _player.PressKey(SDL_SCANCODE_ESCAPE);
        }
        Tell("touches " + best->name);
        return best->place;
    }

    void TakeStep() {
        static constexpr int keys[]{SDL_SCANCODE_ESCAPE, SDL_SCANCODE_RETURN, SDL_SCANCODE_TAB,  SDL_SCANCODE_UP,
                                    SDL_SCANCODE_DOWN,   SDL_SCANCODE_LEFT,   SDL_SCANCODE_RIGHT};
        if (IsAskedToQuit()) _player.PressKey(SDL_SCANCODE_ESCAPE);  // not yet
        const int chance = Pick(100);
        // As with keys, a draw below 30 without a door falls through, and touching then gets 60 in
        // 100 instead of 30.
        if (chance < 30 && IsAtDoor()) {
            SignIn();
        } else if (chance < 60) {
            _player.Touch(PlaceToTouch());
        } else if (chance < 64) {
            // Asked once and kept, so the button is released where it was pressed; a second call
            // would choose anew and count another touch.
            const Vec2 place = PlaceToTouch();
            _player.PressMouse(place, true);
            _player.Live(Pick(120));
            _player.PressMouse(place, false);
        } else if (chance < 68) {
            Tell("drags");
            // Drawn in a statement of its own, because the order in which arguments are evaluated
            // is not fixed and the same seed must give the same drag.
            const Vec2 from = AnyPlace();
            _player.Drag(from, AnyPlace());
        } else if (chance < 70) {
            Tell("has enough of it");
            for (int i = 0; i < 4; ++i) _player.PressKey(SDL_SCANCODE_ESCAPE), _player.Live(60);
        } else if (chance < 80) {
            const int key = keys[Pick(std::size(keys))];
            Tell(fmt::format("presses {}", SDL_GetScancodeName(SDL_Scancode(key))));
            _player.PressKey(key);
        } else if (chance < 84) {
            Write();
        } else if (chance < 90) {
            DriveAnywhere();
        } else if (chance < 94) {
            UseGamepad();
        } else if (chance < 96) {
            // Between 400 x 300 and 1279 x 719, which covers wide and tall shapes.
            const IVec2 size{400 + Pick(880), 300 + Pick(420)};
            Tell(fmt::format("makes the window {} x {}", size.x, size.y));
            SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), size.x, size.y);
        } else if (chance < 97) {
            FollowLink();
        } else if (chance < 98) {
            Tell("minimises the window");
            _player.SetMinimised(true);
            _player.Live(Pick(200));
            _player.SetMinimised(false);
        } else {
            Tell("waits");
            _player.Live(600);
        }
        _player.Live(Pick(3) ? Pick(60) : 0);
        Heed();
    }

    void Write() {
        // Short and awkward on purpose: a lone space, an address, markup, format placeholders and
        // bytes beyond ASCII.
        static constexpr const char* texts[]{"Mio", "7",  "a@b.example",     " ", "\xc3\xa4", "<b>",
                                             "{0}", "%s", "\xf0\x9f\x9a\x97"};
        if (!Devices::WritingArea()) return;
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        const std::string text = texts[Pick(std::size(texts))];
        // Copies one byte less than the buffer holds; the event was zeroed, so the text stays
        // terminated.
        text.copy(event.text.text, sizeof event.text.text - 1);
        Tell("writes " + text);
        SDL_PushEvent(&event);
    }

    // Friends and news send them at any moment.
    void FollowLink() {
        static constexpr const char* links[]{"mailbox",   "news-feed/0", "district/vesperfell", "car/yorune",
                                             "b/nowhere", "p/nowhere",   "lobby-code/GULL-42",  "lobby-code/?"};
        const std::string link = links[Pick(std::size(links))];
        Tell("follows a link to " + link);
        InboundLinkManager::TryHandleInboundLink("play-qvr://duskline/" + link);
    }

    void DriveAnywhere() {
        Tell("drives");
        CarInput input{.Acceleration = SmoothInput::FromBool(true)};
        // One to eight bends with the accelerator held throughout. Each steers to one side for a
        // while, then clears that same side before the next is drawn.
        for (int bend = Pick(8); bend >= 0; --bend) {
            const auto side = Pick(2) ? &CarInput::Left : &CarInput::Right;
            input.*side = SmoothInput::FromBool(true);
            _player.Steer(input);
            _player.Live(Pick(20));
            input.*side = {};
            _player.Steer(input);
            _player.Live(Pick(120));
        }
        // Without this empty input the accelerator would stay down during the steps that follow.
        _player.Steer({});
    }

    void UseGamepad() {
        // The first call plugs the gamepad in without a draw. Later ones unplug it one time in
        // five and otherwise press a button.
        if (!_hasGamepad || Pick(5) == 0) {
            Tell(_hasGamepad ? "unplugs the gamepad" : "plugs in a gamepad");
            if (_hasGamepad)
                SDL_JoystickDetachVirtual(0);
            else
                SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                          SDL_CONTROLLER_BUTTON_MAX, 0);
            _hasGamepad = !_hasGamepad;
            return;
        }
        SDL_Event event{};
        event.cbutton.which = SDL_JoystickGetDeviceInstanceID(0);
        // The buttons are numbered from zero and DPAD_RIGHT is to be included, hence the one
        // added.
        event.cbutton.button = Uint8(Pick(SDL_CONTROLLER_BUTTON_DPAD_RIGHT + 1));
        Tell(fmt::format("presses {} on the gamepad",
                         SDL_GameControllerGetStringForButton(SDL_GameControllerButton(event.cbutton.button))));
        for (const auto type : {SDL_CONTROLLERBUTTONDOWN, SDL_CONTROLLERBUTTONUP}) {
            event.type = type;
            SDL_PushEvent(&event);
            // At least 1 between down and up, so the game runs in between and does not get both at
            // once.
            _player.Live(1 + Pick(20));
        }
    }

    // Errors end the walk, and so does a screen on which nothing leads anywhere.
    void Heed() {
        {
            // The block ends the lock before the screen is read, as the sink takes the same mutex
            // and it cannot be locked twice by one thread.
            const std::scoped_lock lock(_mutex);
            if (!_error.empty()) throw TestPlayer::GaveUp(fmt::format("Seed {}, step {}: {}", _seed, _steps, _error));
        }
        std::string screen;
        for (const auto& control : Controls()) screen += control.name + "\n";
        // Exchange stores the new screen and returns the old one, so step and time are noted only
        // when the two differ.
        if (std::exchange(_screen, screen) != screen) _sameSince = _steps, _sameTime = Clock::now();
        // Both limits must be passed. If the screen last changed at step 200, the walk ends at 351
        // at the earliest, and then only after more than thirty seconds; quick steps or one long
        // wait alone do not end it.
        if (_steps - _sameSince > 150 && Clock::now() - _sameTime > std::chrono::seconds(30))
            throw TestPlayer::GaveUp(fmt::format("Seed {}, step {}: nothing leads on from\n{}", _seed, _steps, screen));
    }

    void LookAround(int stretch) {
        _player.WaitFor("picture", [&] {
            // Every try writes the same file, such as wandering_7_03.png, so the last one taken is
            // what remains.
            const auto file = _player.TakePicture(fmt::format("{}/wandering_{}_{:02}.png", _folder, _seed, stretch));
            const Owned<Texture> picture(Texture::FromImage("picture", Files::Read(file), false));
            float darkest = 1, brightest = 0;
            for (int y = 0; y < picture->Height(); ++y)
                for (int x = 0; x < picture->Width(); ++x) {
                    const float green = picture->PixelAt(x, y).g;
                    darkest = std::min(darkest, green), brightest = std::max(brightest, green);
                }
            // A frame of a single colour, as while loading, has no spread in green and is taken
            // again.
            return brightest - darkest > 0.1f;
        });
    }

    // The server's, once the game has asked for all of it anew.
    void CompareBooks() {
        const Ref<GameplayLoopProcess> loop = Scenes::FindFirst<GameplayLoopProcess>();
        if (!loop) return;
        const Ref<GameServerClient> client = &loop->GameServerClient();
        // An answer still on its way could change the data between the two books. The loop may
        // disappear while the game runs on, so it is asked for again after each wait.
        _player.WaitFor("end of all calls", [&] { return !loop || !client->AnyRequestsInFlight(); });
        if (!loop) return;
        const auto here = Book(client->GameData());
        const auto sync = client->SyncGameData();
        _player.WaitFor("book", [&] { return sync.IsDone(); });
        if (loop && Book(client->GameData()) != here)
            throw TestPlayer::GaveUp(fmt::format("Seed {}, step {}: here\n{}\nat the server\n{}", _seed, _steps, here,
                                                 Book(client->GameData())));
    }

    // The books are compared as text, so the order of currencies and cars matters. Amounts of zero
    // are left out, which makes an empty currency equal to one not listed.
    static std::string Book(const GameData& data) {
        std::string book;
        for (const auto& part : data.Wallet().CurrencyBundle())
            if (part.Amount) book += part.ToString() + "\n";
        for (const auto& car : data.Cars())
            book += fmt::format("{}: level {}, {} items\n", car->CarDefinition->GetId(), car->LevelInfo().LevelIndex(),
                                car->EarnedDefinitions().size());
        return book;
    }

    using Clock = std::chrono::steady_clock;
    TestPlayer& _player;
    const std::string _folder;
    const unsigned _seed;
    std::mt19937 _random;
    std::optional<KeyPlayer> _keys;  // none: they use whatever there is
    const HeldAsset<TextGroup> _garageTexts{"texts/Garage"};
    std::map<std::string, int> _touched;
    // _sameSince is the step at which the screen last changed, and _sameTime below is the moment.
    int _steps = 0, _sameSince = 0;
    Clock::time_point _sameTime = Clock::now();
    std::string _screen;
    bool _hasGamepad = false;

    // Guards _error, since log entries may come from other threads than the one that plays.
    std::mutex _mutex;
    std::string _error;
    // Declared last, so that the mutex and the text exist before the first entry can arrive.
    const int _sink = Log::AddSink([this](const LogEntry& entry) {
        // Minimised for long, the game leaves the others, and joins them again later.
        for (const char* expected : {"realtime", "Failed to join", "no such share"})
            if (entry.message.contains(expected)) return;
        if (entry.level < LogLevel::Error) return;
        const std::scoped_lock lock(_mutex);
        // Keeps the first error, as those after it are often its consequences.
        if (_error.empty()) _error = entry.message;
    });
};

const Chapter Wandering("wandering", [](TestPlayer& player, const std::string& folder) {
    const char *seed = std::getenv("SEED"), *hands = std::getenv("HANDS");
    // Without SEED the seed is drawn by chance, and each line of the log begins with it, so a walk
    // can be started again with the same one. Text that is no number gives seed 0.
    Wanderer(player, folder, seed ? unsigned(std::strtoul(seed, nullptr, 10)) : std::random_device{}(),
             hands ? hands : "")
        .Wander();
});

}  // namespace
