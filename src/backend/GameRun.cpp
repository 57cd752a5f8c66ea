/*
 * Connects a run to its server and takes it down in a fixed order.
 */
#include "backend/GameRun.h"

#include "engine/core/PerRun.h"

// The client goes first, as its unload events may still reach PerRun values, which are renewed
// last.
GameRun::~GameRun() {
    _client.reset();
    _tasks.Dispose();
    RunValue::RenewAll();
}

GameServerClient& GameRun::Connect(std::shared_ptr<GameServerTransport> transport, LocalJsonStorage storage,
                                   const std::string& serverData) {
    _client = MakeOwned<GameServerClient>(std::move(transport), std::move(storage), Token(), serverData);
    return *_client;
}
