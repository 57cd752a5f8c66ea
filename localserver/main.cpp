// The game server as a program of its own, for several players in one network; ./serve starts it.
//   --packs FOLDER      where the cooked content lies
//   --data FOLDER       where it keeps what it knows
//   --address ADDRESS   127.0.0.1 for this machine alone; without it the network may join, encrypted
//   --port NUMBER       0 for any that is free
//   --account seeded    new players start with cars, money and all lessons learnt
//   --developer         answers the calls that give cars and money
#include <fmt/chrono.h>
#include <pthread.h>

#include <csignal>
#include <cstdio>

#include "localserver/LocalServer.h"
#include "localserver/storage/KeptPack.h"

// Whether anybody reads it is not the server's trouble.
static void Print(const std::string& line) {
    std::puts(line.c_str());
    std::fflush(stdout);
}
static void Log(const std::string& line) {
    const auto now = std::chrono::floor<std::chrono::seconds>(std::chrono::system_clock::now());
    Print(fmt::format("{:%F %T} {}", now, line));
}

static LocalServer::Options ReadOptions(int count, char** words) {
    LocalServer::Options options{.address = "0.0.0.0", .port = 7700};
    for (int i = 1; i < count; ++i) {
        const std::string name = words[i];
        const auto value = [&] {
            if (++i >= count) throw std::runtime_error(name + " needs a value");
            return std::string(words[i]);
        };
        if (name == "--packs")
            options.packFolder = value();
        else if (name == "--data")
            options.dataFolder = value();
        else if (name == "--address")
            options.address = value();
        else if (name == "--port")
            options.port = std::stoi(value());
        else if (name == "--account" && value() == "seeded")
            options.seedsAccounts = true;
        else if (name == "--developer")
            options.allowsDeveloperCalls = true;
        else
            throw std::runtime_error("There is no option " + name);
    }
    if (options.packFolder.empty() || options.dataFolder.empty())
        throw std::runtime_error("It needs --packs and --data");
    return options;
}

int main(int count, char** words) {
    try {
        auto options = ReadOptions(count, words);
        options.say = Log;
        options.mailCode = [](const std::string& email, const std::string& code) {
            Log(fmt::format("The code for {} is {}", email, code));
        };
        std::signal(SIGPIPE, SIG_IGN);
        sigset_t ends;
        sigemptyset(&ends);
        sigaddset(&ends, SIGINT);
        sigaddset(&ends, SIGTERM);
        pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // on the server's thread, too
        const KeptPack pack(options.packFolder, options.dataFolder);
        options.packFolder = pack.Folder();
        const LocalServer server(std::move(options));
        pack.ForgetOthers();
        Print(fmt::format("Join with ./play --server {}", server.Uri()));
        int signal = 0;
        sigwait(&ends, &signal);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "The server cannot run. {}\n", error.what());
        return 1;
    }
}
