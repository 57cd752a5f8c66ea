// Screens and overlays of the features above, which any screen may open or close.
#pragma once
#include <optional>
#include <string>

#include "engine/core/Task.h"
#include "foundation/FilledInAbove.h"

class CurrencyDefinition;
class GameServerClient;

struct Openers : FilledInAbove<Openers> {
    // These last until the player leaves the screen, or the token is cancelled.
    std::function<Task<>(Ref<GameServerClient> client, Ref<CurrencyDefinition> highlighted, CancelToken ct)> Store;
    std::function<Task<>(Ref<GameServerClient> client, CancelToken ct)> Mailbox;
    std::function<Task<>(Ref<GameServerClient> client, CancelToken ct)> RacePassExplainer;
    // With the item that a link names, if it names one.
    std::function<Task<>(Ref<GameServerClient> client, std::optional<int> entryIndex, CancelToken ct)> NewsFeed;
    std::function<Task<>(Ref<GameServerClient> client, std::string shareId, CancelToken ct)> PhotoShare;

    std::function<void()> OpenChat, CloseChat;
};
