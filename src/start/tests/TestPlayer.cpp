#include "start/tests/TestPlayer.h"

#include <SDL.h>
#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <fstream>
#include <thread>

#include "engine/controls/InputField.h"
#include "engine/controls/Selectable.h"
#include "engine/frame/App.h"
#include "engine/graphics/Graphics.h"
#include "engine/input/Devices.h"
#include "engine/render/RenderPipeline.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/HitTest.h"
#include "foundation/CountedFrames.h"
#include "shell/InstructionalPanelsScreen.h"
#include "ui/PlayersHand.h"

void TestPlayer::CountOnlyFrames() {
    _countsOnlyFrames = true;
    CountedFrames::Begin();
}

void TestPlayer::Live(int frames) {
    for (int i = 0; i < frames && !App::IsQuitting(); ++i) {
        const auto begin = std::chrono::steady_clock::now();
        if (_countsOnlyFrames) CountedFrames::AwaitOthers();
        _window.TakeEvents();
        const int second = ++_frames / FramesOfSecond, left = FramesOfSecond - 1 - _frames % FramesOfSecond;
        const bool isFilmed = !_film.empty() && left < FramesOfPicture;
        if (isFilmed) RenderPipeline::SetResting(false);
        App::RunFrame(FrameSeconds);
        const auto frame = std::chrono::duration<double>(FrameSeconds);
        const auto lead = std::chrono::duration_cast<TimeSpan>(frame - (std::chrono::steady_clock::now() - begin));
        _ahead = _ahead.load() + std::max(lead, TimeSpan{});
        if (AfterFrame) AfterFrame();
        if (!isFilmed || left > 0) continue;
        Save(fmt::format("{}/{:04}.png", _film, second));
        RenderPipeline::SetResting(true);
    }
}

static std::string AllTexts() {
    std::string texts;
    for (auto* label : Scenes::FindAll<Label>()) texts += "\n  " + label->VisibleText();
    return texts;
}

// Of the game's own thread: on a busy machine, seconds pass in which it does nothing.
static double SecondsWorked() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

void TestPlayer::WaitFor(const std::string& what, const std::function<bool()>& isThere) {
    const auto start = std::chrono::steady_clock::now();
    const double worked = SecondsWorked(), patience = _film.empty() ? Patience : 10 * Patience;
    while (!isThere()) {
        if (App::IsQuitting()) throw GaveUp("The game ended before there was " + what);
        const double waited = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        if (waited > 10 * patience || (waited > patience && SecondsWorked() - worked > patience / 2))
            throw GaveUp("There is no " + what + ". There is:" + AllTexts());
        Live(1);
        // Servers and disks keep real time.
        if (!AfterFrame) std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
}

Vec2 TestPlayer::MiddleOf(const SceneObject& object) {
    const auto corners = object.GetComponent<RectTransform>()->WorldCorners();
    return Vec2(corners[0] + corners[2]) * 0.5f;
}

static std::vector<Label*> AllWith(std::string_view text) {
    auto labels = Scenes::FindAll<Label>();
    std::erase_if(labels, [&](Label* label) {
        if (CanvasGroup::AlphaOf(label->Owner()) == 0) return true;
        auto shown = label->VisibleText();
        if (shown == text || shown.starts_with(std::string(text) + "\n")) return false;
        std::ranges::replace(shown, '\n', ' ');
        return shown != text;  // broken where it reads best
    });
    return labels;
}

Label* TestPlayer::Find(std::string_view text) const {
    const auto found = AllWith(text);
    return found.empty() ? nullptr : found.front();
}

void TestPlayer::Read(const std::string& text) {
    WaitFor("\"" + text + "\"", [&] { return Find(text) != nullptr; });
}

void TestPlayer::Tap(const std::string& text) {
    TapOneOf("\"" + text + "\"", [&] {
        std::vector<const SceneObject*> objects;
        for (const auto* label : AllWith(text)) objects.push_back(&label->Owner());
        return objects;
    });
}

void TestPlayer::TapButton(const std::string& name) {
    TapOneOf("button " + name, [&] {
        std::vector<const SceneObject*> objects;
        for (const auto* button : Scenes::FindAll<Selectable>())
            if (button->Owner().Name() == name) objects.push_back(&button->Owner());
        return objects;
    });
}

// Whatever lies over it takes the touch, as on a real screen.
Vec2 TestPlayer::WaitForPlace(const std::string& what, const FindObjects& find) {
    Vec2 last{-1};
    WaitFor(what + " that can be touched", [&] {
        for (const auto* object : find()) {
            const auto* button = object->GetInParents<Selectable>();
            if (!button || !button->IsInteractable()) continue;
            const Vec2 place = MiddleOf(*object);
            const auto* hit = HitTest::Topmost(place);
            // While it moves, nobody touches it.
            if (hit && hit->IsChildOf(button->Owner())) return std::exchange(last, place) == place;
        }
        return false;
    });
    return last;
}

void TestPlayer::LookAround() const {
    if (BeforeTouch && !_countsOnlyFrames) BeforeTouch();
}

void TestPlayer::TapOneOf(const std::string& what, const FindObjects& find) {
    WaitForPlace(what, find);
    LookAround();
    Touch(WaitForPlace(what, find));
}

bool TestPlayer::IsAskedToGoOn() const {
    return Find("Tap to continue") || std::ranges::any_of(AllWith("Continue"), [](const Label* label) {
               return label->Owner().Parent()->GetComponent<ShownByHand>() != nullptr;
           });
}

void TestPlayer::TapToContinue() {
    WaitFor("question to go on", [this] { return IsAskedToGoOn(); });
    Live(60);
    Touch(Devices::ScreenSize() / 2.0f);
}

void TestPlayer::TapWhereTold() {
    const Button* place = nullptr;
    WaitFor("place to press", [&] {
        for (const auto* button : Scenes::FindAll<Button>())
            if (button->Owner().Name() == "Hotspot") place = button;
        return place != nullptr;
    });
    Live(60);
    Touch(MiddleOf(place->Owner()));
}

void TestPlayer::Touch(Vec2 place) {
    for (int times = IsHasty ? 2 : 1; times > 0; --times) {
        PressMouse(place, true);
        PressMouse(place, false);
    }
}

void TestPlayer::Drag(Vec2 from, Vec2 to) {
    LookAround();
    PressMouse(from, true);
    for (int step = 1; step <= 20; ++step) {
        MoveMouse(glm::mix(from, to, float(step) / 20));
        Live(1);
    }
    PressMouse(to, false);
}

void TestPlayer::TurnWheel(float steps) {
    SDL_Event event{};
    event.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = steps};
    SDL_PushEvent(&event);
    Live(1);
}

void TestPlayer::SpreadFingers() {
    const auto touch = [this](Uint32 type, float aside) {
        for (const float side : {-1.0f, 1.0f}) {
            SDL_Event event{};
            event.tfinger = {.type = type, .fingerId = side > 0, .x = 0.5f + side * aside, .y = 0.5f};
            SDL_PushEvent(&event);
        }
        Live(1);
    };
    touch(SDL_FINGERDOWN, 0.03f);
    for (int step = 0; step < 20; ++step) touch(SDL_FINGERMOTION, 0.03f + 0.005f * float(step));
    touch(SDL_FINGERUP, 0.13f);
}

void TestPlayer::MoveMouse(Vec2 place) {
    SDL_Event event{};
    event.type = SDL_MOUSEMOTION;
    event.motion.x = int(place.x);
    event.motion.y = int(Devices::ScreenSize().y - place.y);
    event.motion.state = _isMouseDown ? SDL_BUTTON_LMASK : 0;
    SDL_PushEvent(&event);
}

void TestPlayer::PressMouse(Vec2 place, bool isDown) {
    MoveMouse(place);
    _isMouseDown = isDown;
    SDL_Event event{};
    event.type = isDown ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP;
    event.button = {.type = event.type,
                    .button = SDL_BUTTON_LEFT,
                    .state = isDown ? Uint8(SDL_PRESSED) : Uint8(SDL_RELEASED),
                    .clicks = 1,
                    .x = int(place.x),
                    .y = int(Devices::ScreenSize().y - place.y)};
    SDL_PushEvent(&event);
    Live(6);
}

void TestPlayer::SignInAsGuest(const std::string& name) {
    Tap("PLAY AS GUEST");
    Tap("OK");  // to what a guest risks
    Type(name);
    Read("That one is free");
    Tap("Join in");
}

void TestPlayer::BuyFirstCar() {
    Tap("SEE THE CARS");
    Tap("BUY");
    TapToContinue();  // past what was bought
}

void TestPlayer::LeaveGarage() {
    Tap("PLAY");
    Tap("CRUISE");
}

void TestPlayer::CloseHelp() {
    const auto isThere = [] { return Scenes::FindFirst<InstructionalPanelsScreen>() != nullptr; };
    if (!isThere()) return;
    Live(60);
    PressKey(SDL_SCANCODE_ESCAPE);
    WaitFor("end of the help", [&] { return !isThere(); });
}

void TestPlayer::Type(const std::string& text) {
    WaitFor("field", [] { return Scenes::FindFirst<InputField>() != nullptr; });
    Live(40);
    LookAround();
    Touch(MiddleOf(Scenes::FindFirst<InputField>()->Owner()));
    Write(text);
}

void TestPlayer::Write(const std::string& text) {
    if (!SDL_IsTextInputActive()) throw GaveUp("Nobody hears that \"" + text + "\" is typed");
    for (const char letter : text) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        event.text.text[0] = letter;
        SDL_PushEvent(&event);
        Live(2);
    }
}

void TestPlayer::SetKey(int scancode, bool isDown) {
    SDL_Event event{};
    event.type = isDown ? SDL_KEYDOWN : SDL_KEYUP;
    event.key.state = isDown ? SDL_PRESSED : SDL_RELEASED;
    event.key.keysym.scancode = SDL_Scancode(scancode);
    event.key.keysym.sym = SDL_GetKeyFromScancode(SDL_Scancode(scancode));
    SDL_PushEvent(&event);
}

void TestPlayer::SetMinimised(bool isMinimised) {
    SDL_Event event{};
    event.window = {.type = SDL_WINDOWEVENT,
                    .event = Uint8(isMinimised ? SDL_WINDOWEVENT_MINIMIZED : SDL_WINDOWEVENT_RESTORED)};
    SDL_PushEvent(&event);
}

void TestPlayer::PressKey(int scancode) {
    SetKey(scancode, true);
    Live(4);
    SetKey(scancode, false);
    Live(4);
}

static void SteerByGamepad(const CarInput& input) {
    const auto write = [](const char* control, float value) {
        Devices::Write(std::string("<Gamepad>/") + control, value);
    };
    write("rightTrigger", input.Acceleration.Activation().Value0To1());
    write("leftTrigger", input.Brake.Activation().Value0To1());
    write("leftStick/left", input.Left.Activation().Value0To1());
    write("leftStick/right", input.Right.Activation().Value0To1());
    write("buttonWest", input.Handbrake);
}

void TestPlayer::Steer(const CarInput& input) {
    if (SteersByGamepad) return SteerByGamepad(input);
    std::vector<int> wanted;
    const auto want = [&](bool isDown, int scancode) {
        if (isDown) wanted.push_back(scancode);
    };
    // A key is pressed or not: it is down for as much of the time as a stick or a trigger is moved.
    const auto wantShare = [&](SmoothInput held, int scancode) {
        float& owed = _owedByKeys[scancode];
        owed += held.Activation().Value0To1();
        const bool isDown = owed >= 0.5f;
        owed -= float(isDown);
        want(isDown, scancode);
    };
    wantShare(input.Acceleration, SDL_SCANCODE_W);
    wantShare(input.Brake, SDL_SCANCODE_S);
    wantShare(input.Left, SDL_SCANCODE_A);
    wantShare(input.Right, SDL_SCANCODE_D);
    want(input.Handbrake, SDL_SCANCODE_SPACE);
    // It fires when the key is let go.
    want(input.TriggerNitro && std::ranges::find(_heldKeys, SDL_SCANCODE_LSHIFT) == _heldKeys.end(),
         SDL_SCANCODE_LSHIFT);
    for (const int key : _heldKeys)
        if (std::ranges::find(wanted, key) == wanted.end()) SetKey(key, false);
    for (const int key : wanted)
        if (std::ranges::find(_heldKeys, key) == _heldKeys.end()) SetKey(key, true);
    _heldKeys = std::move(wanted);
}

std::string TestPlayer::TakePicture(const std::string& file) {
    RenderPipeline::SetResting(false);
    Live(FramesOfPicture);
    Save(file);
    RenderPipeline::SetResting(true);
    return file;
}

void TestPlayer::Save(const std::string& file) {
    const IVec2 size{Devices::ScreenSize()};
    const auto picture =
        MakeOwned<Texture>(TextureShape{.width = size.x, .height = size.y, .format = TextureFormat::Rgb8});
    Graphics::SetActiveTarget(nullptr);
    Graphics::ReadPixels({0, 0}, size, *picture);
    std::ofstream(file, std::ios::binary) << picture->ToPng();
}
