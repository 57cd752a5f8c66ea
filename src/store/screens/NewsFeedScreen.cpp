/*
 * Builds the news feed and makes it available to the rest of the program through Openers.
 * ShowToPlayer sorts the items by the player's last look, opens the screen and marks the feed as
 * seen. The screen adds a card for each item, new ones first, and its task ends with the next
 * OnBack, which the header's back handler and a card's deep link both raise.
 */
#include "store/screens/NewsFeedScreen.h"

#include "app/links/InboundLinkManager.h"
#include "backend/GameServerClient.h"
#include "foundation/InstancingStage.h"
#include "foundation/ui/UiUtilities.h"
#include "gamedata/GameDatabase.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "shell/Openers.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(NewsFeedScreen);

// Whoever opens the feed has seen it. An entry that there is not gets no place in the middle.
static Task<> ShowToPlayer(Ref<GameServerClient> client, std::optional<int> entryIndex, CancelToken ct) {
    const auto& feed = GameDatabase::First<NewsFeed>();
    auto& state = client->NewsFeedState();
    // The split into new and old is made here, before the feed is marked as seen below; the other
    // way round nothing would count as new.
    auto news = NewsFeedScreenBuilder::Create().WithItemsConsideringLastLook(state.LastLook);
    // The index may come from outside the feed's range: with five items 0 to 4 are taken, and -1
    // or 5 just opens the feed without a focus.
    if (entryIndex && *entryIndex >= 0 && *entryIndex < int(feed.NewsItems.size()))
        news.FocusingOnItem(&feed.NewsItems[std::size_t(*entryIndex)]);
    const auto shown = news.Show(std::move(ct));
    // Marked once the screen has been started, without waiting for the player to close it.
    state.MarkFeedAsSeen(feed.GetNewestItemDate());
    return shown;
}
// The initialiser registers the function when the program's static objects are set up; the value
// itself only gives it a place to run.
static const bool IsKnown = (Openers::All().NewsFeed = &ShowToPlayer, true);

NewsFeedScreenBuilder& NewsFeedScreenBuilder::WithItemsConsideringLastLook(DateTime date) {
    const auto& feed = GameDatabase::First<NewsFeed>();
    return WithNewItems(feed.GetNew(date)).WithOldItems(feed.GetOld(date));
}

Task<> NewsFeedScreenBuilder::Show(CancelToken ct) const { return NewsFeedScreen::Show(*this, std::move(ct)); }

Task<> NewsFeedScreen::Show(NewsFeedScreenBuilder builder, CancelToken ct) {
    co_await WithScopes([&](AsyncScopes& scopes) -> Task<> {
        auto& screen = scopes.Add(InstancingStage::InstantiateUi(CommonTemplates::Ui().NewsFeedScreen.Get(),
                                                                 [&](NewsFeedScreen& copy) { copy.Setup(builder); }));
        // The screen belongs to the scopes, so it is taken down after the player has gone back.
        return screen.OnBack.Next(ct);
    });
}

void NewsFeedScreen::Setup(const NewsFeedScreenBuilder& builder) {
    PlayIntro();
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .AddBackHandler([this] { OnBack(); })
                             .WithWalletClickHandler([](const auto&) {})
                             .HidingAnyDynamicContent()
                             .ShowScope();
    _noNewsMessageRoot->SetActive(builder.NewItems.empty() && builder.OldItems.empty());
    _breakTemplate->Owner().SetActive(false);
    _newsEntryDisplayTemplate->Owner().SetActive(false);
    for (const auto* item : builder.NewItems) Add(*item, true, builder.FocusOn);
    // The break is made only when there is something on both sides of it.
    if (!builder.NewItems.empty() && !builder.OldItems.empty()) InstancingStage::InstantiateUiTemplate(*_breakTemplate);
    for (const auto* item : builder.OldItems) Add(*item, false, builder.FocusOn);
}

void NewsFeedScreen::Add(const NewsItem& item, bool isNew, const NewsItem* focus) {
    auto& entry = InstancingStage::InstantiateUiTemplate(*_newsEntryDisplayTemplate, [&](NewsEntryDisplay& copy) {
        copy.Setup(item, isNew);
        copy.OnDeepLinkOpen().Add(this, [this, link = item.DeepLinkUrl] {
            // The feed is told to close before the link is handled, so that the target does not
            // open under it.
            OnBack();
            InboundLinkManager::TryHandleInboundLink(link);
        });
    });
    // Compared by address: the focus must point to the very item in the lists, an equal copy would
    // not be found.
    if (&item == focus) UiUtilities::CentreOn(*_scrollRect, entry, CentrePoint::Centre, true, DestroyToken());
}

Task<> NewsFeedScreen::PreDisposeDestroyAsync() {
    // The header content is given back only after the base class has finished its part.
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    _headerShowRequest.Dispose();
}
