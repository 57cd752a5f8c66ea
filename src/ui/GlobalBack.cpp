/*
 * Keeps a stack of back handlers and gives each press to one of them. Scopes add a handler at the
 * end and take it out again; WatchKey turns released keys into Invoke, which searches from the
 * newest.
 */
#include "ui/GlobalBack.h"

#include <algorithm>
#include <ranges>

#include "engine/controls/Focus.h"
#include "engine/core/Time.h"
#include "engine/frame/App.h"
#include "engine/input/Devices.h"

Scope GlobalBack::BackHandlerScope(std::function<bool()> activationCondition, std::function<void()> onBack) {
    const auto handler = std::make_shared<BackHandler>(std::move(activationCondition), std::move(onBack));
    Requests->push_back(handler);
    *_lastRegisterTime = Time::UnscaledNow();
    // Removed by identity, so scopes may end in any order.
    return Scope([handler] { std::erase(*Requests, handler); });
}
Scope GlobalBack::BackHandlerScope(std::function<void()> onBack) {
    return BackHandlerScope([] { return true; }, std::move(onBack));
}
Scope GlobalBack::BackBlockerScope() {
    return BackHandlerScope([] {});
}

bool GlobalBack::LeadsAnywhere() {
    return std::ranges::any_of(std::vector(*Requests), [](const auto& handler) { return handler->ConsumeCondition(); });
}

void GlobalBack::Invoke() {
    const double now = Time::UnscaledNow();
    // A stamp later than now does not count as recent; its negative difference would otherwise
    // pass as under 0.5.
    const auto isRecent = [now](double time) { return now >= time && now - time < 0.5; };
    // Dropped presses leave the stamp alone: after one at 0 s, 0.4 s is ignored but 0.6 s counts.
    if (isRecent(*_lastBackTime) || isRecent(*_lastRegisterTime)) return;
    *_lastBackTime = now;
    // Goes over a copy, since a callback may end its own scope and change Requests.
    for (const auto& handler : std::vector(*Requests) | std::views::reverse) {
        if (!handler->ConsumeCondition()) continue;
        handler->Callback();
        return;
    }
}

void GlobalBack::WatchKey() {
    const bool isKey = Devices::IsPresent(DeviceKind::Keyboard) && Devices::WasReleased("<Keyboard>/escape");
    const bool isButton =
        Devices::WasReleased("<Gamepad>/start") || (Focus::HasKeys() && Devices::WasReleased("<Gamepad>/buttonEast"));
    if (!App::IsQuitting() && (isKey || isButton)) Invoke();
}
