/*
 * Answers who stands behind an account id. The first request for an account asks over the
 * transport, requests made meanwhile wait for it, and later ones are served from the cache.
 */
#include "realtime/PlayerMetadataClient.h"

#include "engine/core/Waits.h"
#include "foundation/D.h"
#include "foundation/Scopes.h"

using State = RealtimeConnectionState;

PlayerMetadataClient::PlayerMetadataClient(Uuid localAccountId, RealtimeTransportRef transport)
    : _transport(std::move(transport)), _localAccountId(std::move(localAccountId)) {}

Task<PlayerMetadata> PlayerMetadataClient::Get(Uuid accountId) {
    co_await WaitWhile([&] { return _lookupsInProgress.contains(accountId); });
    if (const auto known = _cache.find(accountId); known != _cache.end()) co_return known->second;
    _lookupsInProgress.insert(accountId);
    // Runs however the lookup ends. If it throws, nothing is cached, and whoever waited above
    // finds no entry and asks for himself.
    const DisposeCallback ended([&] { _lookupsInProgress.erase(accountId); });
    auto player = co_await LookUp(accountId);
    co_return _cache.emplace(accountId, std::move(player)).first->second;
}

Task<PlayerMetadata> PlayerMetadataClient::LookUp(Uuid accountId) {
    if (ConnectionState() == State::Disabled) {
        D::Warn("Cannot perform this action as realtime connection is disabled...");
        co_return PlayerMetadata{false, accountId, "Unknown", Flair::None};
    }
    co_await WaitUntil([this] { return ConnectionState() == State::Open; }, _cts.Token());
    const auto answer = co_await _transport->Send(RealtimeEvents::GetPlayerMetadata, {accountId});
    co_return PlayerMetadata{accountId == _localAccountId, accountId, answer.Username, answer.Flair};
}
