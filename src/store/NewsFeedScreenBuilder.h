// The news: first what the player has not seen, then the rest. Openers::NewsFeed shows them to the player.
#pragma once
#include "engine/core/Task.h"
#include "gamedata/texts/NewsFeed.h"

class NewsFeedScreenBuilder {
public:
    using Items = std::vector<const NewsItem*>;

    static NewsFeedScreenBuilder Create() { return {}; }
    NewsFeedScreenBuilder& WithItemsConsideringLastLook(DateTime date);
    NewsFeedScreenBuilder& WithNewItems(Items items) { return NewItems = std::move(items), *this; }
    NewsFeedScreenBuilder& WithOldItems(Items items) { return OldItems = std::move(items), *this; }
    NewsFeedScreenBuilder& FocusingOnItem(const NewsItem* item) { return FocusOn = item, *this; }  // may be none
    Task<> Show(CancelToken ct = {}) const;  // until the player goes back, or to where an item leads

    Items NewItems, OldItems;
    const NewsItem* FocusOn = nullptr;
};
