// The screen of the news: cards side by side.
#pragma once
#include "engine/controls/ScrollRect.h"
#include "store/NewsFeedScreenBuilder.h"
#include "store/screens/NewsEntryDisplay.h"
#include "ui/AnimatedScreen.h"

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
