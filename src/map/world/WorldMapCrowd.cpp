// Icons that would lie over each other make room, those first that matter less. None lies under the title.
#include "contracts/ActiveContractListDisplay.h"
#include "contracts/DailyMissionProgressList.h"
#include "map/WorldMapScreen.h"
#include "map/districts/DynamicDistrictTitle.h"
#include "map/districts/WorldMapDistrictInfoSidebar.h"
#include "map/layout/WorldMapDistrictLockIcon.h"
#include "map/places/ContractIcons.h"
#include "map/places/LocationIcons.h"
#include "map/places/LocationWidgets.h"

std::vector<Ref<WorldMapIcon>> WorldMapScreen::IconsByImportance() const {
    std::vector<Ref<WorldMapIcon>> icons;
    const auto add = [&](const auto& group, auto isMeant) {
        for (const auto& icon : group)
            if (icon && icon->Owner().ActiveInHierarchy() && isMeant(*icon)) icons.emplace_back(icon.Get());
    };
    const auto all = [](const auto&) { return true; };
    add(_contractIcons, [](const auto& icon) { return icon.IsToDo(); });
    add(_garageIcons, all);
    add(_carDealerIcons, all);
    add(_blackmarketIcons, all);
    add(std::array{_newsFeedIcon}, all);
    add(_contractIcons, [](const auto& icon) { return !icon.IsToDo(); });
    std::ranges::stable_partition(icons, [](const auto& icon) { return icon->IsSelected(); });
    return icons;
}

// Icons at the edge of the lists and panels stay whole.
void WorldMapScreen::TakeInterface(MapRoom& room, const RectTransform& map) const {
    constexpr float Edge = 0;
    const auto take = [&](const RectTransform& part, float depth) {
        if (part.Owner().ActiveInHierarchy()) room.TakeEdge(part.RectIn(map), depth);
    };
    const auto& list = RectTransform::Of(*_activeContractListDisplay);
    Rect header = map.GetRect();  // ends where the lists begin
    header.height -= list.RectIn(map).Top() - header.y, header.y = list.RectIn(map).Top();
    room.TakeEdge(header, Edge);
    take(list, Edge);
    take(RectTransform::Of(*_dailyMissionProgressList), Edge);
    take(RectTransform::Of(*_districtInfoSidebar), Edge);
    if (_widgetInstance) take(_widgetInstance->Panel(), Edge);
    if (const auto* title = _dynamicDistrictTitle->Area()) {
        Rect area = title->RectIn(map);
        const float below = area.y - map.GetRect().y;
        area.y -= below, area.height += below;
        room.TakeEdge(area, INFINITY);
    }
}

void WorldMapScreen::MakeRoom() {
    constexpr float Gap = 12;
    if (!_layoutInitialized) return;
    const auto& map = *RectTransform::On(*_raceIconTemplate->Owner().Parent());
    const bool atOnce = _transition.IsPlaying();
    MapRoom room(Gap);
    TakeInterface(room, map);
    const auto stand = [&](MapStalk& stalk, const MapRoom::Shape& shape, Vec2 aside) {
        stalk.SetAside(aside, atOnce);
        room.Take(shape.Moved(aside));
    };
    const auto findRoom = [&](MapStalk& stalk, const MapRoom::Shape& shape) {
        const bool isCovered = room.IsCovered(shape.Middle), isSeen = map.GetRect().Contains(shape.Middle);
        stalk.SetCovered(isCovered);
        stand(stalk, shape, isSeen && !isCovered ? room.FindFor(shape, stalk.Aside()) : Vec2{0});
    };
    const auto icons = IconsByImportance();
    for (const auto& icon : icons) {
        const auto shape = icon->Shape();
        auto& stalk = icon->Stalk();
        findRoom(stalk, shape);
        if (stalk.Aside() != Vec2{0}) room.TakeStalk(shape.Middle + stalk.Aside(), shape.Middle);
        const Vec2 still = stalk.Aside() - RectTransform::Of(*icon).Shift();  // to go
        if (const auto* badge = icon->Badge(); badge && badge->ActiveSelf())
            room.Take(MapRoom::Shape::Of(RectTransform::On(*badge)->RectIn(map)).Moved(still));
        const auto* market = dynamic_cast<const WorldMapBlackmarketIcon*>(icon.Get());
        if (const auto* offer = market ? market->Offer() : nullptr) {
            const auto card = MapRoom::Shape::Of(offer->Panel().RectIn(map)).Moved(-RectTransform::Of(*offer).Shift());
            stand(offer->Stalk(), card, room.FindBeside(shape.Moved(stalk.Aside()), card));
        }
    }
    for (const auto& lock : _districtLockIcons)
        if (lock->IsShown()) findRoom(lock->Stalk(), lock->Shape());

    if (icons == _iconsInOrder) return;
    _iconsInOrder = icons;
    for (const auto& icon : icons | std::views::reverse) icon->Owner().SetSiblingIndex(INT_MAX);
}
