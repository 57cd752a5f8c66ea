/*
 * Notes when focus is lost and, if it returns after more than thirty minutes, completes _tcs with
 * a TerminateNavReq. Reading the time also clears it, so one absence is judged once.
 */
#include "app/navigation/AppMinimizeReloadHandler.h"

static constexpr auto LongestAbsence = std::chrono::minutes(30);

void AppMinimizeReloadHandler::OnFocus(bool hasFocus) {
    if (!hasFocus) {
        _pausedTime = QvrTime::UtcNow();
    } else if (const auto left = std::exchange(_pausedTime, std::nullopt)) {
        if (QvrTime::UtcNow() - *left > LongestAbsence) _tcs.TrySet(std::make_shared<TerminateNavReq>());
    }
}
