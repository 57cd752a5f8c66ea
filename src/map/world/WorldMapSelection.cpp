// What is chosen on the map, where it looks then, and the ways out of it.
#include "app/navigation/DistrictNavReqs.h"
#include "contracts/ActiveContractListDisplay.h"
#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "foundation/InstancingStage.h"
#include "foundation/VectorUtility.h"
#include "gamedata/GameDatabase.h"
#include "map/WorldMapScreen.h"
#include "map/districts/DynamicDistrictTitle.h"
#include "map/districts/WorldMapDistrictInfoSidebar.h"
#include "map/layout/WorldMapDistrict.h"
#include "map/layout/WorldMapDistrictLockIcon.h"
#include "map/layout/WorldMapMetagameZone.h"
#include "map/layout/WorldMapTransform.h"
#include "map/places/ContractIcons.h"
#include "map/places/ContractWidgets.h"
#include "map/places/LocationIcons.h"
#include "map/places/LocationWidgets.h"
#include "model/DistrictUtilities.h"
#include "shell/Openers.h"

static constexpr float DistrictZoomOffset = -0.2f;  // a chosen district leaves room for its panel

// Each choice on the map goes through here first, and null clears the choice. It undoes what the
// last one left behind: key focus, offsets, widget, sidebar and the paused reveals. Callers
// therefore set their own offsets, widget and sidebar after the call; anything set before it would
// be reset or closed.
void WorldMapScreen::UpdateSelection(const SceneObject* selected) {
    _hasSelection = selected;
    BeginKeysAt({});
    // A choice starts from the common zoom offset and no shift. SelectDistrict and the FocusOn for
    // an area replace these values afterwards.
    _selectionZoomOffset = _interactionZoomOffset;
    _selectionFocusOffset = Vec2{0};
    // The member is emptied before the disposal starts and nobody waits for its end, so Shown()
    // finds nothing at once and a new widget can be stored while the old one is still going.
    DisposeDestroyAsync(std::exchange(_widgetInstance, {})).Forget();
    _districtInfoSidebar->Close();
    // SelectDistrict leaves this sequence paused. Taking it out of the member lets it play once
    // for each district that is left.
    std::exchange(_selectedWorldMapOnDeselectSequence, {}).Play();

    // Parts are recognised by the address of their scene object. As Owner() gives a reference, a
    // null selection matches none of them, and each icon is deselected.
    const auto isSelected = [&](const auto& part) { return selected == &part->Owner(); };
    if (_newsFeedIcon) _newsFeedIcon->SetSelectionState(isSelected(_newsFeedIcon));
    for (const auto& icon : _blackmarketIcons) icon->UpdateSelection(selected);
    for (const auto& icon : _garageIcons) icon->SetSelectionState(isSelected(icon));
    for (const auto& icon : _carDealerIcons) icon->SetSelectionState(isSelected(icon));
    const auto district = std::ranges::find_if(_districts, isSelected);
    _selectedWorldMapDistrict = district == _districts.end() ? nullptr : *district;
    // The other districts step back only while one is chosen. If an icon or nothing is chosen, all
    // of them come back into focus.
    for (const auto& shown : _districts)
        shown->SetDefocus(_selectedWorldMapDistrict && shown != _selectedWorldMapDistrict);
    for (const auto& zone : _metagameZones) zone->SetDefocus(bool(_selectedWorldMapDistrict));
    HighlightContract(selected);
}

// The contract of a chosen race or challenge stands out in the list, and its icon among the others.
void WorldMapScreen::HighlightContract(const SceneObject* selected) {
    const auto& displays = _activeContractListDisplay->ActiveContractDisplays();
    const auto chosen =
        std::ranges::find_if(_contractIcons, [&](const auto& icon) { return selected == &icon->Owner(); });
    // There are two ways to end up without a highlight: no contract icon is chosen, or the chosen
    // one's contract has no display in the list. In the second case the icon is still marked as
    // selected below, but nothing is darkened.
    const auto highlighted =
        chosen == _contractIcons.end()
            ? displays.end()
            : std::ranges::find(displays, (*chosen)->Contract(), [](const auto& shown) { return shown->Contract(); });
    const bool isAnyHighlighted = highlighted != displays.end();
    for (const auto& icon : _contractIcons) {
        const bool isChosen = selected == &icon->Owner();
        icon->SetDarken(isAnyHighlighted && !isChosen);
        icon->SetSelectionState(isChosen);
    }
    // The null check is for the news icon, which may be absent. It is wrapped in an array of one
    // so that it can go through the same loop as the lists.
    const auto darken = [&](const auto& places) {
        for (const auto& icon : places)
            if (icon) icon->SetDarken(isAnyHighlighted);
    };
    darken(_garageIcons), darken(_carDealerIcons), darken(_blackmarketIcons), darken(std::array{_newsFeedIcon});
    _activeContractListDisplay->Highlight(isAnyHighlighted ? highlighted->Get() : nullptr);
}

// Without an active car, or for a district that the map does not show, nothing happens and the
// previous choice stays. Otherwise the offsets, the camera, the sidebar and the reveals for
// leaving are set up in turn, all after UpdateSelection, which resets them.
void WorldMapScreen::SelectDistrict(DistrictDefinition& district, bool snapCamera) {
    const auto shown = Find(&district);
    const auto& car = Player().ActiveCar();
    if (!shown || !car) return;
    UpdateSelection(&shown->Owner());
    _selectionZoomOffset = DistrictZoomOffset;
    // The shift grows with the district's width: at a ratio of 0.25, a district 400 wide is
    // shifted by 100.
    _selectionFocusOffset = {shown->DistrictBounds().Size().x * _districtSelectFocusOffsetRatio, 0};
    const Vec3 place = shown->Owner().Position();
    if (snapCamera) {
        // To snap, the offsets are written straight to where they would otherwise ease to, so
        // RefreshSelection finds nothing left to blend and merely brings the title up to date in
        // the same frame.
        const Vec2 focus = _worldMapTransform->GetFocusPositionForTarget(place);
        _selectionZoomPostModification->ZoomOffset = _selectionZoomOffset;
        _selectionZoomPostModification->FocusOffset = _selectionFocusOffset;
        _worldMapTransform->Set(focus, 0, _worldMapTransform->Rotation());
        RefreshSelection();
    } else {
        // Here only the camera is tweened; the offsets follow by themselves as RefreshSelection
        // runs.
        FocusOn(Vec2(place), 0);
    }
    _districtInfoSidebar->Open(&district, Player(), car, &district == _districtCurrentlyEntered);

    // What lies elsewhere appears anew when the district is left.
    auto reveals = RevealsOfContracts(
        [&](const auto& icon) { return &DistrictUtilities::GetDistrictForActivity(*icon.Activity()) != &district; });
    // Places are added to the same list as the contracts, so that one sequence brings back both.
    AddRevealsOfPlaces(reveals, &district);
    // UpdateSelection has already taken out and played the sequence of the district chosen before,
    // so none is lost by this assignment.
    _selectedWorldMapOnDeselectSequence = Sequence();
    // All are inserted at time 0, so they run side by side and not one after another.
    for (const auto& reveal : reveals) _selectedWorldMapOnDeselectSequence.Insert(0, reveal->GenerateSequence());
    _selectedWorldMapOnDeselectSequence.Play();  // what it starts from shows until then
    _selectedWorldMapOnDeselectSequence.Pause();
}

// --------------------------------------------------------------------------------------------------------------- focus

void WorldMapScreen::FocusOn(Vec2 position, std::optional<float> zoom) {
    _worldMapTransform->TweenToFocusPosition(_worldMapTransform->GetFocusPositionForTarget(Vec3(position, 0)),
                                             _clickTweenDuration, _clickTweenEase, zoom);
}

void WorldMapScreen::JumpTo(Vec3 place) {
    // A tween still running would go on moving the map away from the place that is set next.
    _worldMapTransform->KillTweens();
    _worldMapTransform->SetFocus(_worldMapTransform->GetFocusPositionForTarget(place));
    // The overlays are placed again at once, so that they do not stay where the map was before the
    // jump.
    for (auto* overlay : Owner().GetAllInChildren<OverlayUiOnTransform>()) overlay->SyncPosition();
    for (auto* overlay : Owner().GetAllInChildren<OverlayUiOnDistrictPosition>()) overlay->SyncPosition();
    MakeRoom();
}

// Moves the map to the first icon that shows this race and returns the area to click on it.
// Without such an icon the map stays and the result is empty, which callers have to expect.
Ref<RectTransform> WorldMapScreen::PointAtRace(const Ref<ContractRace>& race) {
    for (auto* icon : Owner().GetAllInChildren<WorldMapRaceIcon>()) {
        if (icon->ContractRace() != race) continue;
        FocusOn(Vec2(icon->Owner().Position()));
        return &icon->TutorialClickArea();
    }
    return {};
}

// It lies between the contracts and the panel of what is chosen. What the map's own zoom cannot reach is added to it
// while the selection lasts.
void WorldMapScreen::FocusOn(const Area& area) {
    // UpdateSelection has to come before this, because it would overwrite the zoom offset set
    // below.
    constexpr float BetweenPanels = 780;
    const auto [focus, framed] = _worldMapTransform->GetFramingFocusForTarget(area.first, area.second);
    // The width is measured between the focus positions of the two corners, not in world units,
    // and without regard to which corner lies further left.
    const float width = std::abs(_worldMapTransform->GetFocusPositionForTarget(area.first).x -
                                 _worldMapTransform->GetFocusPositionForTarget(area.second).x);
    // The smaller zoom wins, so the area is framed and also fits between the panels. A width of
    // 1560 asks for a scale of 780 / 1560 = 0.5. An area that is a single point has width 0, and
    // the lower bound of 1 keeps the division valid.
    const float wanted = std::min(framed, _worldMapTransform->CalcZoomForScale(BetweenPanels / std::max(width, 1.0f)));
    const float zoom = MathUtility::Clamp01(wanted);
    // The map's zoom ends at 0 and 1, and the rest becomes the offset. Wanted -0.15 gives zoom 0
    // and offset -0.15; wanted 0.4 gives zoom 0.4 and leaves the offset as UpdateSelection set it.
    if (wanted != zoom) _selectionZoomOffset = wanted - zoom;
    _worldMapTransform->TweenToFocusPosition(focus, _clickTweenDuration, _clickTweenEase, zoom);
}

void WorldMapScreen::FocusOn(const ActivityDefinition& activity) {
    const auto& ui = activity.Ui();
    // The box starts as the start line alone and grows with each point. From (2, 5), the points
    // (-1, 7) and (4, 3) widen it to (-1, 3) and (4, 7).
    Vec2 min = ui.StartLine.Position, max = min;
    const auto widen = [&](const std::vector<Vec2>& points) {
        for (const Vec2& point : points) min = glm::min(min, point), max = glm::max(max, point);
    };
    // A race path goes before markers, which count only where there is no path. With neither, the
    // box stays a single point.
    if (ui.RacePath.HasRacePath)
        widen(ui.RacePath.Positions);
    else if (ui.Markers.HasMarkers)
        widen(ui.Markers.MarkerPositions);
    const auto district = Find(&DistrictUtilities::GetDistrictForActivity(activity));
    // The activity's positions are flat, and their y is the z of the district's scene.
    FocusOn(Area{district->DistrictScenePositionToWorldSpace({min.x, 0, min.y}),
                 district->DistrictScenePositionToWorldSpace({max.x, 0, max.y})});
}

// ---------------------------------------------------------------------------------------------------------- each frame

void WorldMapScreen::RefreshSelection() {
    // This runs from SelectDistrict as well, so it has to bear being called before the layout is
    // there.
    if (!_layoutInitialized) return;
    auto& shown = *_selectionZoomPostModification;
    const float dt = Time::DeltaTime();
    // Both offsets ease towards those of the selection, or back to zero once nothing is selected.
    // The stored targets may keep old values then, since _hasSelection decides whether they count.
    shown.ZoomOffset = MathUtility::LerpOverTime(shown.ZoomOffset, _hasSelection ? _selectionZoomOffset : 0,
                                                 _interactionZoomOffsetChangeRate, dt);
    shown.FocusOffset = VectorUtility::LerpOverTime(shown.FocusOffset, _hasSelection ? _selectionFocusOffset : Vec2{0},
                                                    _interactionFocusOffsetChangeRate, dt);
    RefreshTitle();
}

// The first district that lies under the position of the map's transform, or null if there is
// none.
Ref<WorldMapDistrict> WorldMapScreen::DistrictInMiddle() const {
    const Vec3 middle = _worldMapTransform->Owner().Position();
    const auto found = std::ranges::find_if(_districts, [&](const auto& shown) { return shown->IsUnder(middle); });
    return found == _districts.end() ? nullptr : *found;
}

void WorldMapScreen::RefreshTitle() {
    const auto shown = DistrictInMiddle();
    // An open contract widget hides the title, whatever district is in the middle. With no widget
    // at all the cast gives null, and the title may show.
    if (!shown || dynamic_cast<WorldMapContractWidget*>(_widgetInstance.Get())) return _dynamicDistrictTitle->Hide();
    const auto& district = shown->DistrictDefinition();
    // The title names the district in the middle even if another one is chosen; the choice only
    // decides that it gets the default options.
    if (_selectedWorldMapDistrict) return _dynamicDistrictTitle->Show(district, {});
    const auto& car = Player().ActiveCar();
    // An unlocked district elsewhere gets the cruise button, the one the player is in gets the
    // badge instead, and a locked one gets the locked badge. Without a car there is neither button
    // nor locked badge.
    const bool isHere = district == _districtCurrentlyEntered, isOpen = car && car->IsDistrictUnlocked(district);
    _dynamicDistrictTitle->Show(
        district,
        {.CruiseButton = isOpen && !isHere, .InfoButton = true, .IsHereBadge = isHere, .LockedBadge = car && !isOpen});
}

// --------------------------------------------------------------------------------------------------------------- icons

void WorldMapScreen::SelectIcon(WorldMapLocationIcon& icon) {
    // This disposes of the open widget, so callers check what is shown before it and create their
    // own widget after it.
    UpdateSelection(&icon.Owner());
    FocusOn(Vec2(icon.PlaceOnMap()));
}

// The open widget if it is of this kind, otherwise null, also when none is open.
template<class Widget>
Widget* WorldMapScreen::Shown() const {
    return dynamic_cast<Widget*>(_widgetInstance.Get());
}

// With an icon the widget follows it over the map; races and challenges pass none. The travel
// function is copied into the click handler and runs only on the click, so it must hold its own
// copies of what it needs and not refer to the caller's locals.
template<class Widget, class SetUp, class Travel>
void WorldMapScreen::ShowWidget(const Ref<Widget>& original, const Ref<SceneObject>& icon, SetUp setUp, Travel travel) {
    _widgetInstance = &InstancingStage::InstantiateUiTemplate(*original, [&](Widget& widget) {
        setUp(widget);
        if (icon) widget.Owner().template GetOrAddComponent<OverlayUiOnTransform>().SetTarget(icon);
        widget.OnTravelClick().Add(this, [this, travel] { OnNavRequestGenerated(travel()); });
    });
}

// If the widget is open already, the click changes nothing. The question has to come before
// SelectIcon, which would close that widget.
void WorldMapScreen::ChooseGarage(WorldMapGarageIcon& icon) {
    if (Shown<WorldMapGarageWidget>()) return;
    SelectIcon(icon);
    ShowWidget(
        _garageWidgetTemplate, &icon.Owner(), [this](auto& widget) { widget.Setup(Player(), _isInGarage); },
        [] { return std::make_shared<GarageNavReq>(); });
}

// The kind of widget is not enough here, because dealers differ: the same dealer's widget stays,
// and another's is replaced.
void WorldMapScreen::ChooseCarDealer(WorldMapCarDealerIcon& icon) {
    const auto dealer = icon.CarDealerDefinition();
    const auto* shown = Shown<WorldMapCarDealerWidget>();
    if (shown && shown->CarDealerDefinition() == dealer) return;
    SelectIcon(icon);
    ShowWidget(
        _carDealerWidgetTemplate, &icon.Owner(),
        [&](auto& widget) { widget.Setup(dealer, dealer == _carDealerCurrentlyEntered); },
        [dealer] { return std::make_shared<CarDealerNavReq>(dealer); });
}

void WorldMapScreen::ChooseBlackmarket(WorldMapBlackmarketIcon& icon) {
    if (Shown<WorldMapBlackmarketWidget>()) return;
    SelectIcon(icon);
    ShowWidget(
        _blackmarketWidgetTemplate, &icon.Owner(), [this](auto& widget) { widget.Setup(_isInBlackmarket); },
        [] { return std::make_shared<BlackmarketNavReq>(); });
}

Ref<WorldMapContractIcon> WorldMapScreen::WhatIsOpenOf(const Ref<Contract>& contract) const {
    const auto open = std::ranges::find_if(
        _contractIcons, [&](const auto& icon) { return icon->Contract() == contract && icon->IsOpen(); });
    return open == _contractIcons.end() ? nullptr : *open;
}

// One icon at most takes the focus first: the previous one gives it up before the next gets it. An
// empty icon only clears it.
void WorldMapScreen::BeginKeysAt(const Ref<WorldMapContractIcon>& icon) {
    if (_keysBegin) _keysBegin->TakesFocusFirst = false;
    _keysBegin = icon ? icon->Owner().GetComponent<Selectable>() : nullptr;
    if (_keysBegin) _keysBegin->TakesFocusFirst = true;
}

template<class Widget, class Activity>
void WorldMapScreen::SetUp(Widget& widget, const Ref<Activity>& activity) {
    widget.Setup(*activity);
    // The open icon is looked up at the click and not when the widget is made, because by then
    // another one may be open, or none, in which case the click does nothing.
    widget.OnFirstClick().Add(this, [this, contract = activity->Contract] {
        if (const auto first = WhatIsOpenOf(contract)) first->OnClick();
    });
}

void WorldMapScreen::ChooseRace(WorldMapRaceIcon& icon) {
    const auto race = icon.ContractRace();
    if (const auto* shown = Shown<WorldMapRaceWidget>(); shown && shown->IsFor(race)) return;
    // The order matters: UpdateSelection resets the zoom offset that FocusOn may set, and disposes
    // of the widget that ShowWidget replaces.
    UpdateSelection(&icon.Owner());
    FocusOn(*race->RaceDefinition);
    ShowWidget(
        _raceWidgetTemplate, nullptr, [&](auto& widget) { SetUp(widget, race); },
        [race = race->RaceDefinition] { return CruiseNavReq::FastTravelTo(race); });
}

// Works as ChooseRace does, with the challenge's own widget and destination.
void WorldMapScreen::ChooseChallenge(WorldMapChallengeIcon& icon) {
    const auto challenge = icon.ContractChallenge();
    if (const auto* shown = Shown<WorldMapChallengeWidget>(); shown && shown->IsFor(challenge)) return;
    UpdateSelection(&icon.Owner());
    FocusOn(*challenge->ChallengeDefinition);
    ShowWidget(
        _challengeWidgetTemplate, nullptr, [&](auto& widget) { SetUp(widget, challenge); },
        [challenge = challenge->ChallengeDefinition] { return CruiseNavReq::FastTravelTo(challenge); });
}

Task<> WorldMapScreen::ShowNews() {
    if (_newsFeedIcon->IsSelected()) co_return;
    // The token is taken once at the start, so both waits belong to the visit in which the news
    // was chosen.
    const auto ct = _visit.Token();
    SelectIcon(*_newsFeedIcon);
    co_await Delay(0.3, Clock::Scaled, ct);
    // During the delay something else may have been chosen, and then the news must not open over
    // it.
    if (!_newsFeedIcon->IsSelected()) co_return;
    co_await Openers::All().NewsFeed(_gameServerClient, {}, ct);
    if (_newsFeedIcon->IsSelected()) UpdateSelection(nullptr);  // an item of the news may have led elsewhere
}
