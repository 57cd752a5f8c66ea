// What the calls of a game server work with.
#pragma once
#include "localserver/LocalServer.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/accounts/Mails.h"
#include "localserver/progress/ProgressBook.h"
#include "localserver/storage/ContentPacks.h"

struct Service {
    explicit Service(const LocalServer::Options& options);

    const LocalServer::Options options;
    const ContentPacks packs;
    Sqlite database;
    const std::string name;  // stays for the life of its data: games keep what they know of a server under its name
    Accounts accounts{database};
    Mails mails{database};
    ProgressBook progress{database};

    DateTime Now() const { return options.clock ? options.clock() : DeviceUtcNow(); }
    GameServerDetails Details() const;
    template<class... Values>
    void Say(fmt::format_string<Values...> text, Values&&... values) const {
        if (options.say) options.say(fmt::format(text, std::forward<Values>(values)...));
    }
};
