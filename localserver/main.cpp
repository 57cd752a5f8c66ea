// The game server as a program of its own, for several players in one network; ./serve starts it.
#include <fmt/chrono.h>
#include <pthread.h>
#include <sys/stat.h>

#include <boost/system/system_error.hpp>
#include <csignal>
#include <cstdio>
#include <filesystem>

#include "engine/core/Log.h"
#include "foundation/CommandLine.h"
#include "localserver/LocalServer.h"
#include "localserver/realtime/Allowance.h"
#include "localserver/storage/KeptPack.h"
#include "localserver/storage/Schema.h"

// ./serve --help prints it, too, before anything is built.
static constexpr auto Help = R"help(./serve starts a game server for several players in one network.
  --address ADDRESS   127.0.0.1 for this machine alone; without it the network may join, encrypted
  --port NUMBER       7700 without it; 0 for any that is free
  --data FOLDER       where it keeps what it knows
  --packs FOLDER      where the cooked content lies
  --account seeded    new players start with cars, money and all lessons learnt
  --developer         answers the calls that give cars and money
)help";

// Whether anybody reads it is not the server's trouble.
static void Print(const std::string& line) {
    std::puts(line.c_str());
    std::fflush(stdout);
}
static void Tell(std::string_view line) {
    const auto now = std::chrono::floor<std::chrono::seconds>(std::chrono::system_clock::now());
    Print(fmt::format("{:%F %T} {}", now, line));
}

// Whoever sends rubbish writes a line each time: not more of them than a disk bears.
static void BridleLog() {
    Log::SetConsole(false);
    Log::AddSink([](const LogEntry& entry) {
        static Allowance lines(100, 1);
        if (lines.Take(DeviceUtcNow())) Tell(entry.message);
    });
}

static LocalServer::Options ReadOptions(int count, char** words) {
    LocalServer::Options options{.address = "::", .port = 7700};
    for (CommandLine line(count, words); line.Next();) {
        const auto name = line.Name();
        if (name == "--packs")
            options.packFolder = line.Value();
        else if (name == "--data")
            options.dataFolder = line.Value();
        else if (name == "--address")
            options.address = line.Value();
        else if (name == "--port")
            options.port = line.Number(0, 65535);
        else if (name == "--account" && line.Value() == "seeded")
            options.seedsAccounts = true;
        else if (name == "--developer")
            options.allowsDeveloperCalls = true;
        else
            line.Refuse();
    }
    if (options.packFolder.empty() || options.dataFolder.empty())
        throw std::runtime_error("It needs --packs and --data");
    return options;
}

// Where there are copies, there were players: a server that began anew would turn them away, and in a week their copies
// would be overwritten.
static void CheckData(const std::string& folder) {
    const std::filesystem::path copies = folder + "/copies";
    if (!std::filesystem::exists(copies) || std::filesystem::is_empty(copies) ||
        ServerDatabase::StateOf(folder + "/server.sqlite") != DatabaseState::Empty)
        return;
    throw std::runtime_error(
        fmt::format("{}/server.sqlite is missing or empty. Put one of the copies from {} in its place, or move that "
                    "folder away to begin anew.",
                    folder, copies.string()));
}

// What whoever starts it can do something about, in words.
static std::string WhyNot(const std::exception& failure, const LocalServer::Options& options) {
    if (const auto* database = dynamic_cast<const SqliteError*>(&failure); database && database->IsInUse())
        return fmt::format("Another one runs already, with the same data in {}.", options.dataFolder);
    if (IsForWantOfRoom(failure)) return fmt::format("The disk is full: there is no room in {}.", options.dataFolder);
    if (const auto* system = dynamic_cast<const boost::system::system_error*>(&failure)) {
        if (system->code() == boost::system::errc::address_in_use)
            return fmt::format("Another program has port {}; --port takes another one.", options.port);
        return fmt::format("It cannot listen at {}, port {}: {}", options.address, options.port,
                           system->code().message());
    }
    return failure.what();
}

int main(int count, char** words) {
    LocalServer::Options options;
    try {
        if (std::find(words, words + count, std::string_view("--help")) != words + count)
            return fmt::print("{}", Help), 0;
        options = ReadOptions(count, words);
        BridleLog();
        options.say = Tell;
        options.mailCode = [](const std::string& email, const std::string& code, const std::string& machine) {
            Tell(fmt::format("No mail leaves this server. Pass the code for {} on to who asks from {}: {}", email,
                             machine, code));
        };
        umask(S_IRWXG | S_IRWXO);  // what it makes is its owner's alone; the folder may be there for others, too
        std::signal(SIGPIPE, SIG_IGN);
        sigset_t ends;
        sigemptyset(&ends);
        sigaddset(&ends, SIGINT);
        sigaddset(&ends, SIGTERM);
        pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // on the server's thread, too
        CheckData(options.dataFolder);
        const KeptPack pack(options.packFolder, options.dataFolder);
        options.packFolder = pack.Folder();
        const LocalServer server(options);
        pack.ForgetOthers();
        Print(fmt::format("Join with ./play --server {}", server.Uri()));
        int signal = 0;
        sigwait(&ends, &signal);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "The server cannot run. {}\n", WhyNot(error, options));
        return 1;
    }
}
