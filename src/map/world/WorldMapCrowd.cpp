// Icons that would lie over each other make room, those first that matter less. None lies under the title.
#include "contracts/ActiveContractListDisplay.h"
#include "contracts/DailyMissionProgressList.h"
#include "map/WorldMapScreen.h"
#include "map/districts/DynamicDistrictTitle.h"
#include "map/districts/WorldMapDistrictInfoSidebar.h"
#include "map/layout/WorldMapDistrictLockIcon.h"
#include "map/layout/WorldMapTransform.h"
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
    add(_contractIcons, [](const auto& icon) { return icon.IsOpen(); });
    add(_garageIcons, all);
    add(_carDealerIcons, all);
    add(_blackmarketIcons, all);
    add(std::array{_newsFeedIcon}, all);
    add(_contractIcons, [](const auto& icon) { return !icon.IsOpen(); });
    std::ranges::stable_partition(icons, [](const auto& icon) { return icon->IsSelected(); });
    return icons;
}

// Icons at the edge of the lists and panels stay whole.
void WorldMapScreen::TakeInterface(MapRoom& room, const RectTransform& map) const {
    const auto take = [&](const RectTransform& part) {
        if (part.Owner().ActiveInHierarchy()) room.TakeEdge(part.RectIn(map), 0);
    };
    const auto& list = RectTransform::Of(*_activeContractListDisplay);
    const Rect screen = map.GetRect();  // the header ends where the lists begin
    const float below = list.RectIn(map).Top(), beyondScreen = 200;
    room.TakeEdge({screen.x, below, screen.width, screen.Top() - below + beyondScreen}, 0);
    take(list);
    take(RectTransform::Of(*_dailyMissionProgressList));
    take(RectTransform::Of(*_districtInfoSidebar));
    if (_widgetInstance) take(_widgetInstance->Panel());
    if (const auto* title = _dynamicDistrictTitle->Area()) {
        Rect area = title->RectIn(map);
        area.height += area.y - screen.y, area.y = screen.y;
        room.TakeEdge(area, INFINITY);
    }
}

void WorldMapScreen::MakeRoom() {
    constexpr float Gap = 12;
    if (!_layoutInitialized) return;
    const auto& map = *RectTransform::On(*_raceIconTemplate->Owner().Parent());
    // While the map comes and goes, they stand as they do in the map at rest: who chose anew at each zoom would jump.
    const Vec2 middle = map.GetRect().Centre();
    const float growth =
        _worldMapTransform->CalcScaleForZoom(-_transitionZoom->ZoomOffset) / _worldMapTransform->CalcScaleForZoom(0) -
        1;
    const auto toRest = [&](const MapRoom::Shape& shape) { return (shape.Middle - middle) * growth; };
    MapRoom room(Gap);
    TakeInterface(room, map);
    // Whether it is seen at all.
    const auto findRoom = [&](MapStalk& stalk, const MapRoom::Shape& shape) {
        const bool isCovered = room.IsCovered(shape.Middle);
        const bool isSeen = !isCovered && map.GetRect().Contains(shape.Middle);
        stalk.SetCovered(isCovered);
        stalk.SetAside(isSeen ? room.FindFor(shape, stalk.Aside()) : Vec2{0});
        if (isSeen) room.Take(shape.Moved(stalk.Aside()));
        return isSeen;
    };
    const auto icons = IconsByImportance();
    for (const auto& icon : icons) {
        const Vec2 rest = toRest(icon->Shape());
        const auto shape = icon->Shape().Moved(rest);
        auto& stalk = icon->Stalk();
        const bool isSeen = findRoom(stalk, shape);
        const auto* market = dynamic_cast<const WorldMapBlackmarketIcon*>(icon.Get());
        const auto* offer = market ? market->Offer() : nullptr;
        if (offer) offer->Stalk().SetCovered(!isSeen);
        if (!isSeen) continue;
        if (stalk.Aside() != Vec2{0}) room.TakeStalk(shape.Middle + stalk.Aside(), shape.Middle);
        const Vec2 toGo = rest + stalk.Aside() - RectTransform::Of(*icon).Shift();
        if (const auto* badge = icon->Badge(); badge && badge->ActiveSelf())
            room.Take(MapRoom::Shape::Of(RectTransform::On(*badge)->RectIn(map)).Moved(toGo));
        if (!offer) continue;
        const auto card =
            MapRoom::Shape::Of(offer->Panel().RectIn(map)).Moved(rest - RectTransform::Of(*offer).Shift());
        const auto way = room.FindBeside(shape.Moved(stalk.Aside()), card, offer->Stalk().Aside());
        offer->Stalk().SetCovered(!way);
        if (!way) continue;
        offer->Stalk().SetAside(*way);
        room.Take(card.Moved(*way));
    }
    for (const auto& lock : _districtLockIcons)
        if (lock->IsShown()) findRoom(lock->Stalk(), lock->Shape().Moved(toRest(lock->Shape())));

    if (icons == _iconsInOrder) return;
    _iconsInOrder = icons;
    for (const auto& icon : icons | std::views::reverse) icon->Owner().SetSiblingIndex(INT_MAX);
}
