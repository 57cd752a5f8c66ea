/*
 * Instantiate starts a watch that waits until maintenance is due, lets pauses hold it back, then
 * announces it once and completes the place's proceed source with a request to terminate.
 */
#include "shell/MaintenanceNavigationHandler.h"

#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "shell/UiHelper.h"

REGISTER_TYPE(MaintenanceNavigationHandler);

Scoped<MaintenanceNavigationHandler> MaintenanceNavigationHandlerBuilder::Instantiate() const {
    auto& handler = InstantiateAsset<MaintenanceNavigationHandler>("ui/shell/MaintenanceWatch");
    // Must come before Watch, which reads the client from this copy.
    handler._builder = *this;
    handler.Watch(handler.Owner().DestroyToken()).Forget();
    return Scoped(handler);
}

Scope MaintenanceNavigationHandler::PauseScope() {
    Pause();
    // The scope may outlive the handler, hence the check.
    return Scope([handler = Ref(this)] {
        if (handler) handler->Unpause();
    });
}

Scope MaintenanceNavigationHandler::PauseConditionScope(std::function<bool()> pauseCondition) {
    _pauseCondition = std::move(pauseCondition);
    return Scope([handler = Ref(this)] {
        if (handler) handler->_pauseCondition = nullptr;
    });
}

Task<> MaintenanceNavigationHandler::Watch(CancelToken ct) {
    const auto isDue = [this] {
        return _builder.GameServerClient && _builder.GameServerClient->IsMaintenanceScheduledOrActive();
    };
    while (true) {
        // A pause ends this wait too. After it the loop comes round through the delay again, so
        // with 1 second set the player has that second between resuming and the dialog.
        co_await WaitUntil([&] { return isDue() || IsPaused(); }, ct);
        if (_waitAfterResume > 0) co_await Delay(_waitAfterResume, Clock::Scaled, ct);
        // Both are asked again, as a pause may have begun during the delay, or the maintenance may
        // no longer be due; then the loop starts over.
        if (IsPaused())
            co_await WaitWhile([&] { return IsPaused(); }, ct);
        else if (isDue())
            co_return co_await Announce(ct);
    }
}

Task<> MaintenanceNavigationHandler::Announce(CancelToken ct) {
    Scope brake;
    // Held until this task ends, so the car stays braked while the dialog is open.
    if (const auto* car = _builder.CarManager.Get()) brake = car->HoldBrake();
    co_await UiHelper::ShowInfo({.Title = TextOf(_maintenanceTitle), .Body = TextOf(_maintenanceStartingMessage)},
                                UiHelper::DialogTheme::Error, ct);
    _builder.ProceedTcs.TrySet(std::make_shared<TerminateNavReq>());
}
