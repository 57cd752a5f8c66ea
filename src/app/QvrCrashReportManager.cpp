/*
 * Watches the log for exceptions on the main thread and switches their capture off or on after a
 * long enough run of bad or good frames. The log sink just notes the frame number and CheckFrame
 * does the counting, so many exceptions in one frame weigh no more than one.
 */
#include "app/QvrCrashReportManager.h"

#include <thread>

#include "engine/core/Time.h"
#include "engine/frame/FrameLoop.h"
#include "engine/services/CrashReports.h"
#include "foundation/D.h"

void QvrCrashReportManager::Init() {
    D::Log("QvrCrashReportManager: Initializing crash report manager");
    CrashReports::SetLogBufferSize(50);
    // The initialiser of a local static runs once, so calling Init again adds no second sink.
    [[maybe_unused]] static const int listens =
        Log::AddSink([mainThread = std::this_thread::get_id()](const LogEntry& entry) {
            if (entry.level == LogLevel::Exception && std::this_thread::get_id() == mainThread)
                *_lastFrameException = Time::FrameCount();
        });
    FrameLoop::Add("CrashReports", &CheckFrame);
}

void QvrCrashReportManager::CheckFrame() {
    // The frame before counts too, since an exception may be logged after this check has run. One
    // logged late in frame 100 is seen in frame 101, where 100 < 100 is false.
    const bool isClean = *_lastFrameException < Time::FrameCount() - 1;
    _backToBackExceptionFrames = isClean ? 0 : _backToBackExceptionFrames + 1;
    _backToBackExceptionFreeFrames = isClean ? _backToBackExceptionFreeFrames + 1 : 0;
    if (_backToBackExceptionFreeFrames > CleanExceptionsThreshold && !_exceptionCaptureEnabled) {
        D::Log(
            "QvrCrashReportManager: Enough Exception free frames to be considered 'clean'... re-enabling crash report "
            "exception capture.");
        CrashReports::SetExceptionCapture(_exceptionCaptureEnabled = true);
    } else if (_backToBackExceptionFrames > NoisyExceptionsThreshold && _exceptionCaptureEnabled) {
        D::Warn(
            "QvrCrashReportManager: Too many exceptions in a row.. We get it - something's wrong! Disabling crash "
            "report exception capture.");
        CrashReports::SetExceptionCapture(_exceptionCaptureEnabled = false);
    }
}
