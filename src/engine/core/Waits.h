// The points of a frame at which tasks can wait.
//
// Conditions are tested once a frame, first at the next time the point comes, in the order in which the waits began;
// a satisfied wait resumes its task before the next condition is tested. Every wait takes a token.
#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <optional>

#include "engine/core/Task.h"
#include "engine/core/Time.h"

class FramePoint {
public:
    static FramePoint PhysicsStep;  // the end of each fixed step
    static FramePoint PreUpdate;
    static FramePoint Update;
    static FramePoint Last;  // after late updates, with the canvases laid out

    Task<> Next(CancelToken token = {});
    Task<> Until(std::function<bool()> isMet, CancelToken token = {});
    void Run();
    std::size_t WaitCount() const { return _waits.size(); }
    static void CancelAll();  // at every point, until nothing waits

private:
    struct Wait {
        std::function<bool()> isMet;  // none: the next time
        Completion<> done;
        std::optional<std::stop_callback<std::function<void()>>> onCancel;
    };
    std::deque<std::unique_ptr<Wait>> _waits;
};

inline Task<> NextFrame(CancelToken token = {}) { return FramePoint::Update.Next(std::move(token)); }
inline Task<> NextPhysicsStep(CancelToken token = {}) { return FramePoint::PhysicsStep.Next(std::move(token)); }
inline Task<> EndOfFrame(CancelToken token = {}) { return FramePoint::Last.Next(std::move(token)); }
Task<> DelayFrames(int frames, CancelToken token = {});
Task<> Delay(double seconds, Clock clock = Clock::Scaled, CancelToken token = {});
Task<> WaitUntil(std::function<bool()> isMet, CancelToken token = {});
Task<> WaitWhile(std::function<bool()> holds, CancelToken token = {});
Task<> WaitUntilCancelled(CancelToken token);  // ends without failure

// Runs an action on the main thread before the next update. From any thread, in order; a failing one is logged.
void PostToMain(std::function<void()> action);
void RunPostedActions();
