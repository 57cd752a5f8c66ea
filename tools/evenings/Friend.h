// Somebody else who plays on the same server, with an account of their own: what ends one needs no more than that.
#pragma once
#include "backend/remote/RemoteGameServerTransport.h"
#include "engine/services/Folders.h"
#include "tools/evenings/Deed.h"

struct Friend {
    static inline std::string ServerUri;
    static inline std::shared_ptr<Friend> Visiting;  // until the visit has gone well

    std::shared_ptr<GameServerTransport> transport = MakeOwned<RemoteGameServerTransport>(ServerUri);
    Owned<GameServerClient> client = MakeOwned<GameServerClient>(
        transport, LocalJsonStorage(Folders::Persistent()).GetSubStorage("Friend"), CancelToken());
};
