/*
 * Logs one line when a timer is made and another with the elapsed time when it is destroyed,
 * counting from after the first line is written.
 */
#include "foundation/D.h"

#include "foundation/StringUtility.h"

ExecutionTimer::ExecutionTimer(std::string timerName) : _timerName(std::move(timerName)) {
    D::Log("ExecutionTimer: {} started...", _timerName);
    _started = std::chrono::steady_clock::now();
}

ExecutionTimer::~ExecutionTimer() {
    const auto elapsed = std::chrono::duration_cast<TimeSpan>(std::chrono::steady_clock::now() - _started);
    D::Log("ExecutionTimer: ...{} completed in {}", _timerName,
           StringUtility::TimeSpanToDigitalString(elapsed, false, true));
}
