// Ends a place when the game server is about to close: the car stops, the player reads why, and the next run shows when
// the game goes on. Every place holds one.
//
//   const auto maintenance = MaintenanceNavigationHandlerBuilder::Create(proceed,
//   client).WithCarManager(car).Instantiate();
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "backend/GameServerClient.h"
#include "cars/CarManager.h"
#include "foundation/InstancingStage.h"
#include "foundation/Seconds.h"

class MaintenanceNavigationHandler;

class MaintenanceNavigationHandlerBuilder {
public:
    ProceedTcs ProceedTcs;
    Ref<::GameServerClient> GameServerClient;
    Ref<::CarManager> CarManager;  // which is stopped

    static MaintenanceNavigationHandlerBuilder Create(::ProceedTcs proceedTcs, ::GameServerClient& gameServerClient) {
        return {std::move(proceedTcs), &gameServerClient, {}};
    }
    MaintenanceNavigationHandlerBuilder& WithCarManager(::CarManager& carManager) {
        return CarManager = &carManager, *this;
    }
    Scoped<MaintenanceNavigationHandler> Instantiate() const;
};

class MaintenanceNavigationHandler final : public Component {
public:
    void Pause() { _directPauseValue = true; }
    void Unpause() { _directPauseValue = false; }
    Scope PauseScope();
    // While it holds, the player is left alone. There is one condition: a new one takes the place of the other.
    Scope PauseConditionScope(std::function<bool()> pauseCondition);
    FIELDS(MaintenanceNavigationHandler, _maintenanceTitle, _maintenanceStartingMessage, _waitAfterResume)

private:
    friend MaintenanceNavigationHandlerBuilder;
    bool IsPaused() const { return _directPauseValue || (_pauseCondition && _pauseCondition()); }
    Task<> Watch(CancelToken ct);
    Task<> Announce(CancelToken ct);

    Ref<LocalizedString> _maintenanceTitle, _maintenanceStartingMessage;
    Seconds _waitAfterResume = 1;
    MaintenanceNavigationHandlerBuilder _builder;
    std::function<bool()> _pauseCondition;
    bool _directPauseValue = false;
};
