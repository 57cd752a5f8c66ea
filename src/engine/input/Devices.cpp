#include "engine/input/Devices.h"

#include <algorithm>
#include <map>
#include <set>

Event<std::string> Devices::OnPressed;

namespace {

struct Control {
    float value = 0;
    float before = 0;
};

constexpr const char* Keyboard = "<Keyboard>";

// Keys and buttons know only these two.
bool IsStep(float value) { return value == 0 || value == 1; }

// Does nothing to a text by itself.
bool IsModifier(std::string_view key) {
    return key.ends_with("Shift") || key.ends_with("Ctrl") || key.ends_with("Alt");
}

// What was done with a device.
struct Change {
    // A letter is a key that only writes, as long as somebody does.
    enum class Kind { Moved, Letter, Repeated, Written, Composed } kind;
    std::string path;  // of what was written, the device
    float value = 0;
    std::string text = {};
};

struct PendingTouch {
    int id;
    TouchPhase phase;
    Vec2 position;
};
struct State {
    std::map<std::string, Control, std::less<>> controls;
    std::vector<Change> pending;
    std::vector<PendingTouch> pendingTouches;
    std::vector<Touch> touches;
    std::set<std::string, std::less<>> changed;
    std::vector<Devices::Device> devices;
    bool hasLetteredGamepad = true;
    Vec2 pointer{0}, scroll{0}, nextScroll{0};
    std::string typed, composition;
    std::set<std::string, std::less<>> repeated;
    std::optional<Rect> writingArea;
    Vec2 screen{1280, 720};
    float dotsPerInch = 160;
    Rect safeArea;
};
State& Now() {
    static auto& state = *new State;
    return state;
}

}  // namespace

void Devices::Write(std::string_view path, float value) {
    Now().pending.push_back({Change::Kind::Moved, std::string(path), value});
}
void Devices::WriteLetter(std::string_view path) {
    Now().pending.push_back({Change::Kind::Letter, std::string(path), 1});
}
void Devices::WriteTouch(int id, TouchPhase phase, Vec2 position) {
    Now().pendingTouches.push_back({id, phase, position});
}
void Devices::WritePointer(Vec2 position) { Now().pointer = position; }
void Devices::WriteScroll(Vec2 steps) { Now().nextScroll += steps; }
// No platform sends letters while nobody writes.
void Devices::WriteText(std::string_view utf8) {
    if (WritingArea()) Now().pending.push_back({Change::Kind::Written, Keyboard, 0, std::string(utf8)});
}
void Devices::WriteRepeat(std::string_view path) {
    if (WritingArea()) Now().pending.push_back({Change::Kind::Repeated, std::string(path), 1});
}
void Devices::WriteComposition(std::string_view utf8) {
    Now().pending.push_back({Change::Kind::Composed, Keyboard, 0, std::string(utf8)});
}

void Devices::SetPresent(DeviceKind kind, bool isPresent, std::string displayName, bool isNative) {
    auto& devices = Now().devices;
    std::erase_if(devices, [&](const Device& device) { return device.kind == kind && device.isNative == isNative; });
    if (isPresent) devices.push_back({kind, std::move(displayName), isNative});
}

bool Devices::HasLetteredGamepad() { return Now().hasLetteredGamepad; }
void Devices::SetLetteredGamepad(bool isLettered) { Now().hasLetteredGamepad = isLettered; }

static const Control* Find(std::string_view path) {
    const auto& controls = Now().controls;
    const auto found = controls.find(path);
    return found == controls.end() ? nullptr : &found->second;
}

float Devices::Value(std::string_view path) {
    const auto* control = Find(path);
    return control ? control->value : 0;
}
bool Devices::WasPressed(std::string_view path) {
    const auto* control = Find(path);
    return control && control->value >= 0.5f && control->before < 0.5f;
}
bool Devices::WasReleased(std::string_view path) {
    const auto* control = Find(path);
    return control && control->value < 0.5f && control->before >= 0.5f;
}
bool Devices::WasTyped(std::string_view path) { return WasPressed(path) || Now().repeated.contains(path); }
bool Devices::IsPresent(DeviceKind kind) { return std::ranges::count(Now().devices, kind, &Device::kind) > 0; }
std::vector<Devices::Device> Devices::All() { return Now().devices; }

const std::vector<Touch>& Devices::Touches() { return Now().touches; }
Vec2 Devices::PointerPosition() { return Now().pointer; }
Vec2 Devices::Scroll() { return Now().scroll; }
const std::string& Devices::TypedText() { return Now().typed; }
const std::string& Devices::Composition() { return Now().composition; }
std::optional<Rect> Devices::WritingArea() { return Now().writingArea; }
void Devices::SetWritingArea(std::optional<Rect> area) { Now().writingArea = area; }
Vec2 Devices::ScreenSize() { return Now().screen; }
Rect Devices::SafeArea() {
    const auto& state = Now();
    if (state.safeArea != Rect{}) return state.safeArea;
    const float width = std::min(state.screen.x, state.screen.y * 21 / 9);
    return {(state.screen.x - width) / 2, 0, width, state.screen.y};
}
void Devices::SetSafeArea(const Rect& area) { Now().safeArea = area; }
float Devices::DotsPerInch() { return Now().dotsPerInch; }
void Devices::SetScreen(Vec2 size, float dotsPerInch) { Now().screen = size, Now().dotsPerInch = dotsPerInch; }

// What is pressed in a frame stays down until the next one, and everything that came after it waits: a tap is seen
// down, then up, and a chord whole, however short they are. While somebody writes, the next key and letter wait as
// well: where frames are slow, a backspace would erase what was typed behind it. Sticks and triggers are where they
// were last.
static void TakeControls(State& state) {
    using enum Change::Kind;
    for (const auto& path : state.changed) state.controls[path].before = state.controls[path].value;
    state.changed.clear(), state.repeated.clear(), state.typed.clear();
    std::vector<Change> later;
    std::set<std::string> pressed, waiting;  // devices
    for (auto& change : state.pending) {
        const auto& [kind, path, value, text] = change;
        const auto device = path.substr(0, path.find('/'));
        const bool isWriting = state.writingArea && device == Keyboard;
        auto& control = state.controls[path];
        const bool isButton =
            IsStep(value) && IsStep(control.value) && value != control.value && !(isWriting && IsModifier(path));
        const bool hidesOther = isButton && (value == 0 ? pressed.contains(device) : state.changed.contains(path));
        if (hidesOther || (isWriting && pressed.contains(device))) waiting.insert(device);
        if (waiting.contains(device)) {
            if (kind != Repeated) later.push_back(std::move(change));
            continue;
        }
        switch (kind) {
            case Written:
                state.typed += text;
                break;
            case Composed:
                state.composition = text;
                break;
            case Repeated:
                state.repeated.insert(path), pressed.insert(device);
                break;
            case Letter:
                if (isWriting) break;
                [[fallthrough]];
            case Moved:
                if (control.value == value) break;
                if (state.changed.insert(path).second) control.before = control.value;
                control.value = value;
                if (isButton && value == 1) pressed.insert(device);
        }
    }
    state.pending = std::move(later);
}

// The same holds for a finger.
static void TakeTouches(State& state) {
    std::erase_if(state.touches, [](const Touch& touch) { return touch.phase >= TouchPhase::Ended; });
    for (auto& touch : state.touches) touch.phase = TouchPhase::Stationary, touch.delta = Vec2{0};
    std::vector<PendingTouch> laterTouches;
    for (const auto& change : state.pendingTouches) {
        const auto touch = std::ranges::find(state.touches, change.id, &Touch::id);
        const bool waits = std::ranges::count(laterTouches, change.id, &PendingTouch::id) > 0;
        if (change.phase == TouchPhase::Began) {
            if (touch == state.touches.end() && !waits)
                state.touches.push_back({change.id, TouchPhase::Began, change.position, change.position, Vec2{0}});
            else
                laterTouches.push_back(change);
        } else if (touch == state.touches.end() && !waits) {
            continue;
        } else if (waits || (touch->phase == TouchPhase::Began && change.phase >= TouchPhase::Ended)) {
            laterTouches.push_back(change);
        } else {
            touch->delta += change.position - touch->position;
            touch->position = change.position;
            if (touch->phase != TouchPhase::Began) touch->phase = change.phase;
        }
    }
    state.pendingTouches = std::move(laterTouches);
}

void Devices::Update() {
    auto& state = Now();
    TakeControls(state);
    TakeTouches(state);
    state.scroll = std::exchange(state.nextScroll, Vec2{0});
    for (const auto& path : std::vector(state.changed.begin(), state.changed.end()))
        if (WasPressed(path)) OnPressed.Raise(path);
}

void Devices::Reset() { Now() = {}; }
