/*
 * Lets one running program receive the links of later starts. Begin tries a file lock: its holder
 * listens on a local socket in a thread, and others hand their link over to it. A received link
 * goes through PostToMain to OnLink, while the link of the start itself is kept for LaunchLink.
 * End stops the thread before it gives up socket and lock.
 */
#include "engine/services/AppLinks.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <cstring>
#include <optional>
#include <thread>

#include "engine/core/Log.h"
#include "engine/core/Waits.h"
#include "engine/services/Folders.h"

Event<std::string> AppLinks::OnLink;

namespace {

constexpr std::size_t LongestLink = 4096;

struct Listener {
    std::string launchLink;
    int lock = -1, socket = -1;
    std::thread thread;
};
Listener& TheListener() {
    static auto& listener = *new Listener;
    return listener;
}

// Only this user can reach it. None where its path has no room in an address.
std::optional<sockaddr_un> Address() {
    sockaddr_un address{};
    address.sun_family = AF_UNIX;
    const auto path = Folders::Settings() + "/links";
    // The terminating zero needs room too: with 108 bytes in sun_path, 107 characters is the
    // longest path.
    if (path.size() >= sizeof address.sun_path) return {};
    std::memcpy(address.sun_path, path.c_str(), path.size());
    return address;
}

void Listen(int socket) {
    int connection;
    while ((connection = accept(socket, nullptr, nullptr)) >= 0) {
        std::string link;
        char buffer[LongestLink];
        ssize_t size;
        // A link may come in pieces, so this reads until the sender closes. 4096 bytes pass; at
        // 4097 reading stops and the link is dropped.
        while (link.size() <= LongestLink && (size = read(connection, buffer, sizeof buffer)) > 0)
            link.append(buffer, std::size_t(size));
        close(connection);
        if (!link.empty() && link.size() <= LongestLink) PostToMain([link] { AppLinks::OnLink.Raise(link); });
    }
}

bool HandOver(const std::string& link) {
    const auto address = Address();
    if (!address) return false;
    const int connection = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    // MSG_NOSIGNAL makes a closed connection a failed send, where SIGPIPE would end the program.
    const bool isSent = connect(connection, reinterpret_cast<const sockaddr*>(&*address), sizeof *address) == 0 &&
                        send(connection, link.data(), link.size(), MSG_NOSIGNAL) == ssize_t(link.size());
    close(connection);
    return isSent;
}

}  // namespace

const std::string& AppLinks::LaunchLink() { return TheListener().launchLink; }

bool AppLinks::Begin(const std::string& link) {
    auto& listener = TheListener();
    listener.launchLink = link;
    // Whoever holds the lock gets the links; it is free as soon as its holder has ended, however.
    const auto lockFile = Folders::Settings() + "/links.lock";
    listener.lock = open(lockFile.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (listener.lock < 0 || flock(listener.lock, LOCK_EX | LOCK_NB) != 0) {
        close(std::exchange(listener.lock, -1));
        // True lets this program go on: it had no link to pass, or handing it over failed.
        return link.empty() || !HandOver(link);
    }
    const auto address = Address();
    // A socket file left by an earlier run would make bind fail. The lock is held here, so no
    // other holder listens on it.
    if (address) unlink(address->sun_path);
    listener.socket = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (!address || bind(listener.socket, reinterpret_cast<const sockaddr*>(&*address), sizeof *address) != 0 ||
        listen(listener.socket, 4) != 0) {
        Log::Warning("Links cannot reach the running program");
        return true;
    }
    listener.thread = std::thread(&Listen, listener.socket);
    return true;
}

void AppLinks::End() {
    auto& listener = TheListener();
    if (listener.thread.joinable()) {
        // Wakes the thread out of accept, which fails and ends its loop; without this, join could
        // wait for good.
        shutdown(listener.socket, SHUT_RDWR);
        listener.thread.join();
    }
    if (listener.socket >= 0) close(std::exchange(listener.socket, -1));
    if (listener.lock >= 0) close(std::exchange(listener.lock, -1));
    listener.launchLink.clear();
}
