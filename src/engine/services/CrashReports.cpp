/*
 * Remembers the latest log lines and writes them to a file when an exception is logged. Begin
 * hooks Hear into the log; each entry then goes into the buffer, and an exception makes
 * WriteReport save metadata and lines. One mutex guards buffer, metadata and settings.
 */
#include "engine/services/CrashReports.h"

#include <fmt/chrono.h>

#include <deque>
#include <filesystem>
#include <map>
#include <mutex>
#include <set>
#include <utility>

#include "engine/core/Log.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"

namespace fs = std::filesystem;

constexpr std::size_t MostReports = 10;

namespace {

struct State {
    std::mutex mutex;
    std::size_t bufferSize = 50;
    bool capturesExceptions = true;
    bool hasBegun = false;
    std::deque<std::string> lines;
    std::map<std::string, std::string> metadata;
    int written = 0;
};
State& TheState() {
    static auto& state = *new State;
    return state;
}

// The caller must hold the mutex: this reads lines and metadata without locking.
void WriteReport(State& state) {
    std::string text;
    for (const auto& [name, value] : state.metadata) text += name + ": " + value + "\n";
    for (const auto& line : state.lines) text += line + "\n";
    const auto folder = CrashReports::Folder();
    fs::create_directories(folder);
    // The counter keeps reports of the same second apart: one ends in _0000, the next in _0001.
    Files::Save(
        fmt::format("{}/{:%Y-%m-%d_%H-%M-%S}_{:04}.txt", folder, fmt::gmtime(std::time(nullptr)), state.written++),
        text, Files::Access::OwnerOnly);
    // Names begin with the UTC time, so the set is sorted by age and its first is the oldest.
    std::set<fs::path> reports;
    for (const auto& entry : fs::directory_iterator(folder)) reports.insert(entry.path());
    while (reports.size() > MostReports) fs::remove(reports.extract(reports.begin()).value());
}

void Hear(const LogEntry& entry) {
    auto& state = TheState();
    const std::scoped_lock lock(state.mutex);
    // Added before the report is written, so the exception's own message is in it, as the last
    // line.
    state.lines.emplace_back(entry.message);
    while (state.lines.size() > state.bufferSize) state.lines.pop_front();
    if (entry.level != LogLevel::Exception || !state.capturesExceptions) return;
    try {
        WriteReport(state);
    } catch (const std::exception&) {  // a full disk must not make it worse
    }
}

}  // namespace

std::string CrashReports::Folder() { return Folders::Persistent() + "/CrashReports"; }

void CrashReports::Begin() {
    // A second call must not add Hear again, or each line would be kept twice.
    if (!std::exchange(TheState().hasBegun, true)) Log::AddSink(&Hear);
}
void CrashReports::SetLogBufferSize(int lines) {
    const std::scoped_lock lock(TheState().mutex);
    // A negative size counts as 0, as it would turn huge in a size_t. A smaller buffer is trimmed
    // at the next entry.
    TheState().bufferSize = std::size_t(std::max(lines, 0));
}
void CrashReports::SetExceptionCapture(bool isOn) {
    const std::scoped_lock lock(TheState().mutex);
    TheState().capturesExceptions = isOn;
}
void CrashReports::SetMetadata(const std::string& name, const std::string& value) {
    const std::scoped_lock lock(TheState().mutex);
    TheState().metadata[name] = value;
}
