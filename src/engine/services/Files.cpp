/*
 * Reads files whole and replaces them whole. Save writes to a temporary file beside the target,
 * then Publish flushes it and renames it over the target, so that a reader finds the old content
 * or the new, not half of it. Failures carry the system's errno, which IsDiskFull and IsForbidden
 * sort.
 */
#include "engine/services/Files.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <cstdio>
#include <filesystem>

namespace {
[[noreturn]] void Fail(const std::string& path) {
    // Takes errno, so it must be called before anything else can change it.
    throw std::filesystem::filesystem_error("cannot read or write", path, {errno, std::generic_category()});
}

struct Descriptor {
    int number;
    ~Descriptor() {
        if (number >= 0) close(number);
    }
};
}  // namespace

std::string Files::Read(const std::string& path) {
    const Descriptor file{open(path.c_str(), O_RDONLY | O_CLOEXEC)};
    if (file.number < 0) Fail(path);
    std::string content;
    struct stat status{};
    if (fstat(file.number, &status) == 0) content.reserve(std::size_t(status.st_size) + 1);
    char buffer[65536];
    while (const auto size = read(file.number, buffer, sizeof buffer)) {
        if (size > 0)
            content.append(buffer, std::size_t(size));
        else if (errno != EINTR)
            Fail(path);
    }
    return content;
}

std::string Files::TemporaryBeside(const std::string& path) {
    // The process id sets programs apart, the atomic counter threads: "a.txt" gives
    // "a.txt.412-1.part".
    static std::atomic<int> last = 0;
    return path + "." + std::to_string(getpid()) + "-" + std::to_string(++last) + ".part";
}

void Files::Publish(const std::string& temporary, const std::string& path) {
    {
        const Descriptor file{open(temporary.c_str(), O_RDONLY | O_CLOEXEC)};
        // Flushed before the rename: otherwise a power cut could leave the new name with
        // incomplete content.
        if (file.number < 0 || fsync(file.number) != 0) Fail(temporary);
    }
    if (std::rename(temporary.c_str(), path.c_str()) != 0) Fail(path);
}

bool Files::IsDiskFull(const std::system_error& failure) {
    return failure.code() == std::errc::no_space_on_device || failure.code().value() == EDQUOT;
}

bool Files::IsForbidden(const std::system_error& failure) {
    return failure.code() == std::errc::permission_denied || failure.code() == std::errc::read_only_file_system;
}

// Writing to a mapped file on a full disk can raise SIGBUS. The handler puts a private empty page
// there, so the write goes on, but what lands in it does not reach the file.
void Files::OutliveFullDisk() {
    static const auto page = std::uintptr_t(sysconf(_SC_PAGESIZE));
    struct sigaction action{};
    action.sa_flags = SA_SIGINFO;
    action.sa_sigaction = [](int, siginfo_t* fault, void*) {
        // Rounds down to the page's start: 20771 with pages of 4096 gives 5 * 4096 = 20480.
        auto* const start = reinterpret_cast<void*>(std::uintptr_t(fault->si_addr) / page * page);
        if (fault->si_code != BUS_ADRERR ||
            mmap(start, page, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_FIXED, -1, 0) == MAP_FAILED)
            std::signal(SIGBUS, SIG_DFL);  // it comes again
    };
    sigaction(SIGBUS, &action, nullptr);
}

void Files::Save(const std::string& path, std::string_view content, Access access) {
    const auto temporary = TemporaryBeside(path);
    try {
        {
            // O_EXCL refuses a file that is already there, and the mode holds from its creation,
            // so OwnerOnly content is not readable by others in between.
            const Descriptor file{open(temporary.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC,
                                       access == Access::OwnerOnly ? 0600 : 0644)};
            if (file.number < 0) Fail(path);
            while (!content.empty()) {
                // May take fewer bytes than offered; the rest goes in the next round.
                const auto size = write(file.number, content.data(), content.size());
                if (size > 0)
                    content.remove_prefix(std::size_t(size));
                else if (errno != EINTR)
                    Fail(path);
            }
        }
        Publish(temporary, path);
    } catch (...) {
        // A failed removal must not hide the first failure.
        std::error_code ignored;
        std::filesystem::remove(temporary, ignored);
        throw;
    }
}
