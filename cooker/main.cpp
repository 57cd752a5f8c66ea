// cook CONTENT_FOLDER PACK_FOLDER
#include <fmt/format.h>
#include <unistd.h>

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

#include "cooker/Cook.h"
#include "cooker/races/GhostDrives.h"
#include "engine/core/Log.h"
#include "engine/services/Files.h"

// The answer file holds either the ghosts or the text of the error, and the exit code tells which.
// The process that started this one reads both.
static int DriveGhosts(const std::string& content, const std::string& race, const std::string& answer) {
    Log::SetConsole(false);  // every trick of every drive
    try {
        Files::Save(answer, cook::DriveGhosts(content, race));
        return 0;
    } catch (const std::exception& error) {
        Files::Save(answer, error.what());
        return 1;
    }
}

// On one line, for whoever watches.
static void Tell(int done, int documents) {
    // Returning to the start of the line overwrites the previous count; the last call wipes the
    // line.
    fmt::print(stderr, "\rCooking the content [{}/{}]{}", done, documents, done == documents ? "\r\033[K" : "");
}

// Whoever sees no line that changes hears why nothing else happens.
static void TellOnce(const std::stop_token& end) {
    std::mutex mutex;
    std::unique_lock lock(mutex);
    // Nothing ever notifies: the wait ends after two seconds or as soon as a stop is requested.
    // The mutex is there just because waiting needs a lock.
    std::condition_variable_any().wait_for(lock, end, std::chrono::seconds(2), [] { return false; });
    if (!end.stop_requested()) fmt::print(stderr, "Cooking what changed in the content; this can take some minutes\n");
}

int main(int count, char** arguments) {
    // Comes before the check of the count, which would reject these five arguments.
    if (count == 5 && arguments[1] == std::string_view("drive"))
        return DriveGhosts(arguments[2], arguments[3], arguments[4]);
    if (count != 3) {
        fmt::print(stderr, "Usage: cook CONTENT_FOLDER PACK_FOLDER\n");
        return 2;
    }
    const auto started = std::chrono::steady_clock::now();
    const bool isSeen = isatty(STDERR_FILENO);
    try {
        // The thread hands its own stop token to TellOnce. On a terminal it stays empty, since
        // Tell shows the progress there.
        auto patience = isSeen ? std::jthread() : std::jthread(&TellOnce);
        const auto report = cook::Cook(arguments[1], arguments[2], isSeen ? Tell : nullptr);
        // Assigning an empty thread requests the stop and joins, so the note cannot appear among
        // the problems below.
        patience = {};
        for (const auto& problem : report.problems) fmt::print(stderr, "{}\n", problem);
        const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - started;
        fmt::print("{} of {} documents cooked in {:.1f} s{}\n", report.cooked, report.documents, elapsed.count(),
                   report.Succeeded() ? "" : fmt::format(", mistakes: {}", report.problems.size()));
        return report.Succeeded() ? 0 : 1;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
