// News that come with the content packs. An item shows from its date on, and may ask for versions of the game and its
// content. The news are written in English: in other languages there are none.
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/EpochDateTime.h"
#include "foundation/SemVer.h"
#include "gamedata/GameDatabaseElement.h"

class Texture;

enum class NewsCategory { General, Content, Features, EarlyAccess };
ENUM_NAMES(NewsCategory, General, Content, Features, EarlyAccess)

class NewsItem {
public:
    enum class CompareFn { GreaterThan, GreaterThanOrEqualTo, LessThan, LessThanOrEqualTo, EqualTo, NotEqualTo };
    struct VersionRequirement {
        CompareFn Compare = CompareFn::GreaterThan;
        SemVer Version;

        bool IsMetBy(const SemVer& actual) const;
        FIELDS(VersionRequirement, Compare, Version)
    };

    std::string Title;
    AssetReference<Texture> Image;
    std::string Body;
    NewsCategory Category = NewsCategory::General;
    std::string ImageVideoLink;  // opens in the browser
    std::string DeepLinkUrl;     // leads to a place in the game

    static NewsItem Create();  // dated now
    DateTime Date() const { return _timestamp; }
    bool IsDated() const { return _timestamp.IsSet(); }
    bool IsNew(DateTime lastViewDate) const { return Date() > lastViewDate; }
    bool IsVisible() const;

    // For authors.
    void SetDateToNow() { _timestamp.ResetToNow(); }
    void AddHour() { _timestamp.AddHour(); }
    void SubtractHour() { _timestamp.SubtractHour(); }
    void RoundToNearestHour() { _timestamp.RoundToNearestHour(); }
    std::string DateLocal() const;

    FIELDS(NewsItem, Title, Image, Body, Category, ImageVideoLink, DeepLinkUrl, _timestamp, _hasBuildVersionRequirement,
           _buildVersionRequirement, _hasPackVersionRequirement, _packVersionRequirement)

private:
    EpochDateTime _timestamp;
    bool _hasBuildVersionRequirement = false;
    VersionRequirement _buildVersionRequirement;
    bool _hasPackVersionRequirement = false;
    VersionRequirement _packVersionRequirement;
};
ENUM_NAMES(NewsItem::CompareFn, GreaterThan, GreaterThanOrEqualTo, LessThan, LessThanOrEqualTo, EqualTo, NotEqualTo)

// Dates given are those of the last look at the feed.
class NewsFeed : public GameDatabaseElement {
public:
    std::vector<NewsItem> NewsItems;

    bool AnyNew(DateTime date) const { return !GetNew(date).empty(); }
    std::vector<const NewsItem*> GetNew(DateTime date) const;  // the newest first
    std::vector<const NewsItem*> GetOld(DateTime date) const;
    DateTime GetNewestItemDate() const;  // NoDate where there is none
    NewsItem& AddNewsItem() { return NewsItems.emplace_back(NewsItem::Create()); }

    FIELDS_OF_DERIVED(NewsFeed, GameDatabaseElement, NewsItems)

private:
    std::vector<const NewsItem*> VisibleItems() const;
};
