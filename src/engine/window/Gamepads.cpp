#include "engine/window/Gamepads.h"

#include <SDL.h>
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <map>
#include <string>

#include "engine/input/Devices.h"

namespace {

struct Gamepad {
    SDL_GameController* controller = nullptr;
    std::array<bool, SDL_CONTROLLER_BUTTON_MAX> buttons{};
    std::array<float, SDL_CONTROLLER_AXIS_MAX> axes{};  // as it says, up is negative
};
std::map<SDL_JoystickID, Gamepad>& All() {
    static auto& gamepads = *new std::map<SDL_JoystickID, Gamepad>;
    return gamepads;
}

// -------------------------------------------------------------------------------------------------------- what they
// say

// At both ends of the way of a stick or trigger, so much of it says nothing.
constexpr float Play = 0.12f;

float WithoutPlay(float way) { return std::clamp((way - Play) / (1 - 2 * Play), 0.0f, 1.0f); }
Vec2 WithoutPlay(Vec2 stick) {
    const float way = glm::length(stick);
    return way > Play ? stick / way * WithoutPlay(way) : Vec2{0};
}

void WriteButton(int button) {
    static constexpr const char* names[SDL_CONTROLLER_BUTTON_MAX] = {
        "buttonSouth",   "buttonEast", "buttonWest",     "buttonNorth",     "select",
        nullptr,         "start",      "leftStickPress", "rightStickPress", "leftShoulder",
        "rightShoulder", "dpad/up",    "dpad/down",      "dpad/left",       "dpad/right"};
    if (!names[button]) return;
    const bool isDown = std::ranges::any_of(All(), [&](const auto& each) { return each.second.buttons[button]; });
    Devices::Write(std::string("<Gamepad>/") + names[button], isDown ? 1 : 0);
}

void WriteTrigger(const std::string& path, SDL_GameControllerAxis axis) {
    float farthest = 0;
    for (const auto& [id, gamepad] : All()) farthest = std::max(farthest, WithoutPlay(gamepad.axes[axis]));
    Devices::Write(path, farthest);
}

void WriteStick(const std::string& path, SDL_GameControllerAxis across, SDL_GameControllerAxis down) {
    Vec2 farthest{0};
    for (const auto& [id, gamepad] : All())
        if (const Vec2 stick = WithoutPlay(Vec2{gamepad.axes[across], -gamepad.axes[down]});
            glm::length(stick) > glm::length(farthest))
            farthest = stick;
    Devices::Write(path + "/x", farthest.x);
    Devices::Write(path + "/y", farthest.y);
    Devices::Write(path + "/right", std::max(farthest.x, 0.0f));
    Devices::Write(path + "/left", std::max(-farthest.x, 0.0f));
    Devices::Write(path + "/up", std::max(farthest.y, 0.0f));
    Devices::Write(path + "/down", std::max(-farthest.y, 0.0f));
}

void WriteAxes() {
    WriteStick("<Gamepad>/leftStick", SDL_CONTROLLER_AXIS_LEFTX, SDL_CONTROLLER_AXIS_LEFTY);
    WriteStick("<Gamepad>/rightStick", SDL_CONTROLLER_AXIS_RIGHTX, SDL_CONTROLLER_AXIS_RIGHTY);
    WriteTrigger("<Gamepad>/leftTrigger", SDL_CONTROLLER_AXIS_TRIGGERLEFT);
    WriteTrigger("<Gamepad>/rightTrigger", SDL_CONTROLLER_AXIS_TRIGGERRIGHT);
}

// --------------------------------------------------------------------------------------------------------- who is
// there

bool HasLetters(SDL_GameController* gamepad) {
    switch (SDL_GameControllerGetType(gamepad)) {
        case SDL_CONTROLLER_TYPE_UNKNOWN:
        case SDL_CONTROLLER_TYPE_PS3:
        case SDL_CONTROLLER_TYPE_PS4:
        case SDL_CONTROLLER_TYPE_PS5:
            return false;
        default:
            return true;
    }
}

void TellWhoIsThere() {
    auto* first = All().empty() ? nullptr : All().begin()->second.controller;
    Devices::SetLetteredGamepad(!first || HasLetters(first));
    const char* name = first ? SDL_GameControllerName(first) : nullptr;
    Devices::SetPresent(DeviceKind::Gamepad, first, name ? name : "Gamepad");
}

void Open(int index) {
    const auto id = SDL_JoystickGetDeviceInstanceID(index);
    if (All().contains(id)) return;
    if (auto* controller = SDL_GameControllerOpen(index)) All()[id].controller = controller;
    TellWhoIsThere();
}

// Many a cheap gamepad only says how many axes and buttons it has. Most of these have them in the same order. What has
// hardly any button is none, or many, or three axes and no cross: a notebook's sensor of falls or an aeroplane's
// levers, which stay where they are, would steer.
bool LooksLikeGamepad(SDL_Joystick* joystick) {
    constexpr int fewest = 8, most = 23;
    const int buttons = SDL_JoystickNumButtons(joystick), axes = SDL_JoystickNumAxes(joystick);
    const char* name = SDL_JoystickName(joystick);
    return buttons >= fewest && buttons <= most && axes >= 2 && (axes != 3 || SDL_JoystickNumHats(joystick) > 0) &&
           !(name && SDL_strcasestr(name, "throttle"));
}

void OpenUnknown(int index) {
    const auto type = SDL_JoystickGetDeviceType(index);
    if (SDL_IsGameController(index) || (type != SDL_JOYSTICK_TYPE_UNKNOWN && type != SDL_JOYSTICK_TYPE_GAMECONTROLLER))
        return;
    auto* joystick = SDL_JoystickOpen(index);
    const bool isGamepad = joystick && LooksLikeGamepad(joystick);
    if (joystick) SDL_JoystickClose(joystick);
    if (!isGamepad) return;
    std::array<char, 33> guid{};
    SDL_JoystickGetGUIDString(SDL_JoystickGetDeviceGUID(index), guid.data(), guid.size());
    std::fill_n(guid.begin() + 4, 4, '0');  // the sum of its name, with which SDL would not find it
    const auto order = fmt::format(
        "{},Gamepad,y:b0,b:b1,a:b2,x:b3,leftshoulder:b4,rightshoulder:b5,lefttrigger:b6,righttrigger:b7,back:b8,"
        "start:b9,leftstick:b10,rightstick:b11,dpup:h0.1,dpright:h0.2,dpdown:h0.4,dpleft:h0.8,leftx:a0,lefty:a1,"
        "rightx:a2,righty:a3",
        guid.data());
    if (SDL_GameControllerAddMapping(order.c_str()) < 0) return;
    // SDL tells nobody that it knows others of the kind now, too, which came with this one.
    for (int each = 0; each < SDL_NumJoysticks(); ++each)
        if (SDL_IsGameController(each)) Open(each);
}

// It lets go of all that it held.
void Forget(SDL_JoystickID id) {
    const auto gone = All().find(id);
    if (gone == All().end()) return;
    SDL_GameControllerClose(gone->second.controller);
    All().erase(gone);
    for (int button = 0; button < SDL_CONTROLLER_BUTTON_MAX; ++button) WriteButton(button);
    WriteAxes();
    TellWhoIsThere();
}

}  // namespace

void Gamepads::Take(const SDL_Event& event) {
    switch (event.type) {
        case SDL_JOYDEVICEADDED:
            OpenUnknown(event.jdevice.which);
            break;
        case SDL_CONTROLLERDEVICEADDED:
            Open(event.cdevice.which);
            break;
        case SDL_CONTROLLERDEVICEREMOVED:
            Forget(event.cdevice.which);
            break;
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            if (const auto from = All().find(event.cbutton.which); from != All().end()) {
                from->second.buttons[event.cbutton.button] = event.type == SDL_CONTROLLERBUTTONDOWN;
                WriteButton(event.cbutton.button);
            }
            break;
        case SDL_CONTROLLERAXISMOTION:
            if (const auto from = All().find(event.caxis.which); from != All().end()) {
                from->second.axes[event.caxis.axis] = float(event.caxis.value) / SDL_JOYSTICK_AXIS_MAX;
                WriteAxes();
            }
            break;
        default:
            break;
    }
}

void Gamepads::Close() {
    for (const auto& [id, gamepad] : All()) SDL_GameControllerClose(gamepad.controller);
    All().clear();
}
