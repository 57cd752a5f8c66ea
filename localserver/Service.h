// What the calls of a game server work with.
#pragma once
#include "localserver/ServerOptions.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/accounts/EmailCodes.h"
#include "localserver/accounts/Mails.h"
#include "localserver/files/FileStore.h"
#include "localserver/progress/ProgressBook.h"
#include "localserver/races/GhostBook.h"
#include "localserver/realtime/Allowance.h"
#include "localserver/shares/ShareBook.h"
#include "localserver/storage/AnswerBook.h"
#include "localserver/storage/ContentPacks.h"
#include "localserver/storage/Schema.h"
#include "localserver/storage/Settings.h"

struct Service {
    explicit Service(const ServerOptions& options);

    const ServerOptions options;
    const ContentPacks packs;
    ServerDatabase database;
    Settings settings{database};
    AnswerBook answers{database};
    const std::string name;  // stays for the life of its data: games keep what they know of a server under its name
    FileStore files;
    Accounts accounts{database};
    EmailCodes codes;
    Mails mails{database};
    ProgressBook progress{database};
    GhostBook ghosts{database};
    ShareBook shares{database};
    MaintenanceState announced = options.maintenance;                              // repairs, however far ahead
    Allowances newcomers{double(options.mostOfMachine), 0.1};                      // of a machine
    std::function<void(const Uuid& account)> onSessionEnded = [](const Uuid&) {};  // its game is in no place any more
    std::map<std::string, std::filesystem::file_time_type> soundGhosts;  // read once, and of when their files are
    std::set<std::string> troubled;  // tokens of players for whom it had no room on the disk since their last session

    DateTime Now() const { return options.clock ? options.clock() : DeviceUtcNow(); }
    GameServerDetails Details() const;
    MaintenanceState Maintenance() const;  // as games hear of it: they leave at once, and nobody comes in any more
    template<class... Values>
    void Say(fmt::format_string<Values...> text, Values&&... values) const {
        if (options.say && _lines.Take(Now()))
            options.say(InOneLine(fmt::format(text, std::forward<Values>(values)...)));
    }

private:
    mutable Allowance _lines{1000, 5};               // whoever is refused without end fills no disk
    static std::string InOneLine(std::string text);  // parts of it may come from anybody
};
