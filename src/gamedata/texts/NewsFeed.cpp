/*
 * Decides which news are shown and in what order. VisibleItems filters by language, date and
 * versions and then sorts; the other feed queries all start from its result. The pointers lead
 * into NewsItems, so they can dangle once that vector changes.
 */
#include "gamedata/texts/NewsFeed.h"

#include <algorithm>
#include <stdexcept>

#include "engine/services/Build.h"
#include "foundation/LocalizedValue.h"
#include "foundation/QvrTime.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/packs/PackVersion.h"

// The actual version stands on the left: GreaterThan with Version 1.2.0 is met by 1.3.0, but not
// by 1.2.0 itself.
bool NewsItem::VersionRequirement::IsMetBy(const SemVer& actual) const {
    switch (Compare) {
        case CompareFn::GreaterThan:
            return actual > Version;
        case CompareFn::GreaterThanOrEqualTo:
            return actual >= Version;
        case CompareFn::LessThan:
            return actual < Version;
        case CompareFn::LessThanOrEqualTo:
            return actual <= Version;
        case CompareFn::EqualTo:
            return actual == Version;
        case CompareFn::NotEqualTo:
            return actual != Version;
    }
    // Reached only when Compare holds a value that is none of the enumerators.
    throw std::out_of_range("Compare");
}

NewsItem NewsItem::Create() {
    NewsItem item;
    item.SetDateToNow();
    return item;
}

bool NewsItem::IsVisible() const {
    if (QvrTime::UtcNow() < Date()) return false;
    if (_hasBuildVersionRequirement && !_buildVersionRequirement.IsMetBy(SemVer(Build::Version()))) return false;
    // The pack version is looked up only for items that ask for one.
    return !_hasPackVersionRequirement ||
           _packVersionRequirement.IsMetBy(SemVer(GameDatabase::First<PackVersion>().Version));
}

std::string NewsItem::DateLocal() const { return Culture::Invariant().FormatLocal(Date(), "dd/MM/yyyy hh:mm:ss a"); }

std::vector<const NewsItem*> NewsFeed::VisibleItems() const {
    std::vector<const NewsItem*> items;
    if (LocalizedValueSettings::DefaultLanguageForGetValue() != Language::English) return items;
    for (const auto& item : NewsItems)
        if (item.IsVisible()) items.push_back(&item);
    // Newest first, which GetNewestItemDate relies on; items of equal date keep their order in the
    // feed.
    std::ranges::stable_sort(items, std::greater{}, &NewsItem::Date);
    return items;
}

std::vector<const NewsItem*> NewsFeed::GetNew(DateTime date) const {
    auto items = VisibleItems();
    std::erase_if(items, [&](const auto* item) { return !item->IsNew(date); });
    return items;
}

std::vector<const NewsItem*> NewsFeed::GetOld(DateTime date) const {
    auto items = VisibleItems();
    // The exact complement of GetNew: an item dated precisely at the given date counts as old.
    std::erase_if(items, [&](const auto* item) { return item->IsNew(date); });
    return items;
}

DateTime NewsFeed::GetNewestItemDate() const {
    const auto items = VisibleItems();
    return items.empty() ? NoDate : items.front()->Date();
}
