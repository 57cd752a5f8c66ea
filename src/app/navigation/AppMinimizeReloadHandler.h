// Starts the game anew when the player comes back after more than half an hour: the server's data, the content and the
// session are old by then. Every place holds one.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "engine/frame/App.h"
#include "foundation/QvrTime.h"

class AppMinimizeReloadHandler {
public:
    explicit AppMinimizeReloadHandler(ProceedTcs tcs) : _tcs(std::move(tcs)) {}

private:
    void OnFocus(bool hasFocus);

    ProceedTcs _tcs;
    std::optional<DateTime> _pausedTime;
    Subscription _subscription = App::OnFocus.Subscribe([this](bool hasFocus) { OnFocus(hasFocus); });
};
