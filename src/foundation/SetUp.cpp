/*
 * Registers the per-frame reset of the work timers and the time update, by name.
 */
#include "SetUp.h"

#include "engine/frame/FrameLoop.h"
#include "foundation/ExpensiveWork.h"
#include "foundation/TimeController.h"

void SetUpFoundation() {
    FrameLoop::Add("ResetExpensiveWorkTimers", &ExpensiveWorkCoordinator::Reset);
    FrameLoop::Add("TimeScale", &TimeController::UpdateTime);
}
