// The news, as cards side by side: first what the player has not seen, then the rest. Openers::NewsFeed shows them to
// the player.
#pragma once
#include "engine/controls/ScrollRect.h"
#include "store/screens/NewsEntryDisplay.h"
#include "ui/AnimatedScreen.h"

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

class NewsFeedScreen final : public AnimatedScreen {
public:
    static Task<> Show(NewsFeedScreenBuilder builder, CancelToken ct);

    Event<> OnBack;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(NewsFeedScreen, AnimatedScreen, _scrollRect, _newsEntryDisplayTemplate, _breakTemplate,
                      _noNewsMessageRoot)

private:
    void Setup(const NewsFeedScreenBuilder& builder);
    void Add(const NewsItem& item, bool isNew, const NewsItem* focus);

    Ref<ScrollRect> _scrollRect;
    Ref<NewsEntryDisplay> _newsEntryDisplayTemplate;
    Ref<RectTransform> _breakTemplate;  // between what is new and the rest
    Ref<SceneObject> _noNewsMessageRoot;
    Scope _headerShowRequest;
};
