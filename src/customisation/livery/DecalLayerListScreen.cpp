/*
 * Shows the layers of the edited car's livery as rows and turns key presses and drops into new
 * lists of layers. The build holds layers bottom first, while rows and id lists run top first, so
 * the order is reversed on the way between them. A change edits a copy of the build's layers,
 * raises LayersChanged and then calls ShowLayersAnew, which reads the build again: the listener
 * must have stored the list by then. During a drag, Update chooses an action and previews its
 * order on the car, and OnDragEnded carries out the last one chosen.
 */
#include "customisation/livery/DecalLayerListScreen.h"

#include "cars/spawning/CarFactory.h"
#include "cars/visuals/livery/DecalManager.h"
#include "customisation/livery/FindProjector.h"
#include "engine/core/Time.h"
#include "foundation/ui/UiUtilities.h"
#include "gamedata/GameDatabase.h"
#include "model/CarUtilities.h"
#include "model/metagame/LiveryData.h"
#include "store/ShowItemListScreenBuilder.h"

REGISTER_TYPE(DecalLayerListScreen);

void DecalLayerListScreen::Setup(const Uuid& centerOn) {
    _listEntryTemplate->Owner().SetActive(false);
    _dragListPlaceholder->SetActive(false);
    _reorderPreview->SetActive(false);
    const auto showsHelp = [this](const Ref<QvrButtonBase>& button, const Ref<InstructionalPanelsScreen>& panels) {
        button->OnClick().Add(
            this, [this, panels] { InstructionalPanelsScreen::Show(panels, false, DestroyToken()).Forget(); });
    };
    showsHelp(_complexityHelp, _complexityInstructionalPanels);
    showsHelp(_decalListHelp, _decalListInstructionalPanels);
    _showHideDragDropActions.InitToState(false);
    SetUpKeys();

    _originalReverseLayerIds = LayerIdsInDisplayOrder();
    for (const auto& layer : Build().DecalLayers | std::views::reverse) {
        auto& entry = CreateEntry(layer);
        // Rows are made for the whole list; the rest of the loop is for the one to centre on. An
        // id that matches no layer leaves the scroll position and first focus alone.
        if (entry.LayerId() != centerOn) continue;
        UiUtilities::CentreOn(*_scrollRect, entry, CentrePoint::Centre, true, DestroyToken());
        entry.Owner().GetComponent<Selectable>()->TakesFocusFirst = true;
    }
    _noLayersWarning->SetActive(_listEntries.empty());
    _addLayerButton->OnClick().Add(this, [this] { AddLayerClicked(); });
    Appear(HeaderBarShowRequestBuilder::Create().WithStoreButton().AddBackHandler([this] { return GoBack(); }));
    _garageState->CameraController().OffsetTarget = _offsetTarget;
    ShowIntroPopups().Forget();
    ShowComplexity(true);
}

// The new row goes to the end of _listEntries, whatever its layer's place. Setup creates rows in
// display order; Copy relies on ShowLayersAnew to sort the row in.
DecalLayerListEntry& DecalLayerListScreen::CreateEntry(const DecalLayer& layer) {
    return InstancingStage::InstantiateUiTemplate(*_listEntryTemplate, [&](DecalLayerListEntry& entry) {
        entry.Setup(layer);
        entry.Clicked.Add(this, [this](const Uuid& id) { LayerSelected(id); });
        entry.DragStarted.Add(this, [this, &entry] { OnDragStarted(entry); });
        entry.DragEnded.Add(this, [this, &entry] { OnDragEnded(entry); });
        entry.Raised.Add(this, [this, &entry](int rows) { Raise(entry, rows); });
        _listEntries.emplace_back(&entry);
    });
}

std::vector<Uuid> DecalLayerListScreen::LayerIdsInDisplayOrder() const {
    std::vector<Uuid> ids;
    for (const auto& layer : Build().DecalLayers | std::views::reverse) ids.push_back(layer.LayerId);
    return ids;
}

void DecalLayerListScreen::ShowComplexity(bool instant) {
    _liveryComplexityBar->UpdateComplexity(Livery::CalculateLiveryComplexityValue(Build()), instant);
}

BackAction DecalLayerListScreen::GoBack() {
    if (!CanCarryLivery()) return BackAction::Ignored;
    OnBackClicked();
    return BackAction::Consumed;
}

// The two pop-ups come one after the other, as the list of new packs is awaited before the lesson
// is considered. Packs are filtered before they are marked as seen, so the list still holds them.
Task<> DecalLayerListScreen::ShowIntroPopups() {
    const auto& player = _gameServerClient->GameData();
    const Ref car = &EditedCar();
    auto packs = CarItems::GetAllCompatibleItems<DecalPackDefinition>(*car->CarDefinition);
    std::erase_if(packs, [&](const auto& pack) { return !car->CarNewAlerts->IsNewEarnable(pack); });
    if (!packs.empty()) {
        _gameServerClient->MarkEarnablesAsSeen(car, packs).Forget();
        co_await ShowItemListScreenBuilder::Create(player)
            .WithTitleText(TextOf(_newDecalsAvailableTitle))
            .WithItemList(packs)
            .WithItemDisplayFeatures(ItemDisplayFeatures::New)
            .Show(DestroyToken());
    }
    const auto& lesson = GameDatabase::First<LiveryData>().DecalLayersInstructions;
    if (!player.Tutorial().NeedsToCompleteStep(lesson)) co_return;
    // Reported before the panels are awaited, so completing the step does not depend on their
    // being closed.
    _gameServerClient->CompleteTutorialStep(lesson).Forget();
    co_await InstructionalPanelsScreen::Show(_decalListInstructionalPanels, false, DestroyToken());
}

Task<> DecalLayerListScreen::PreDisposeDestroyAsync() {
    co_await StageScreen::PreDisposeDestroyAsync();
    // A drag cut short has only previewed its order on the projectors; the build never heard of
    // it. They go back to the order from before the drag.
    if (_entryBeingDragged) SyncDecalProjectorsWithOrder(_originalReverseLayerIds);
}

// Turns display order into sibling order: ids C, B, A give A index 0, B 1 and C 2. Indices are
// given out from the bottom up, and a layer without a projector still uses one.
void DecalLayerListScreen::SyncDecalProjectorsWithOrder(const std::vector<Uuid>& order) const {
    int index = 0;
    for (const auto& id : order | std::views::reverse) {
        if (auto* projector = FindProjector(*_garageState, id)) projector->Owner().SetSiblingIndex(index);
        ++index;
    }
}

void DecalLayerListScreen::SyncEntriesWithOrder(const std::vector<Uuid>& order) {
    std::ranges::stable_sort(_listEntries, {}, [&](const auto& entry) {
        const auto place = std::ranges::find(order, entry->LayerId());
        // Rows whose id is not in the order sort to the front, and the stable sort keeps them in
        // their present order among themselves.
        return place == order.end() ? -1 : place - order.begin();
    });
    // Sending each row to the last place in turn leaves the rows in list order, behind whatever
    // else shares their parent, such as an inactive placeholder.
    for (const auto& entry : _listEntries)
        entry->Owner().SetSiblingIndex(int(entry->Owner().Parent()->Children().size()) - 1);
}

// ---------------------------------------------------------------------------------------------------------------------
// While a key holds a row

void DecalLayerListScreen::SetUpKeys() {
    const auto does = [this](const Ref<RectTransform>& zone, auto work) {
        zone->Owner().GetComponent<Button>()->OnClick.Add(this, [this, work] {
            // A press on a zone does nothing unless a key holds a row.
            if (auto* entry = HeldByKey()) work(*entry), ShowComplexity(false);
        });
    };
    does(_copyZoneTestPosition, [this](const auto& entry) { Copy(entry).TakeFocus(); });
    does(_deleteZoneTestPosition, [this](auto& entry) {
        // The place is taken before Delete removes the row. Focus then goes to the row that moved
        // up into it, or to the last one: deleting index 4 of five rows leaves four, and min(4, 3)
        // picks index 3.
        const auto place = std::size_t(std::ranges::find(_listEntries, &entry) - _listEntries.begin());
        Delete(entry);
        if (_listEntries.empty()) return;
        _listEntries[std::min(place, _listEntries.size() - 1)]->TakeFocus();
    });
}

DecalLayerListEntry* DecalLayerListScreen::HeldByKey() const {
    const auto held = std::ranges::find_if(_listEntries, [](const auto& entry) { return entry->IsHeldByKey(); });
    return held == _listEntries.end() ? nullptr : held->Get();
}

void DecalLayerListScreen::ShowZonesToKeys() {
    const bool isHeld = HeldByKey();
    const auto isOn = [&](const Ref<RectTransform>& zone) {
        return isHeld && Focus::Selected() && &Focus::Selected()->Owner() == &zone->Owner();
    };
    // The zones catch the pointer only while a key holds a row. Drags don't need this, since
    // ChooseAction compares the handle with the zones' rectangles.
    _copyZoneTestPosition->Owner().GetInParents<CanvasGroup>()->SetBlocksRaycasts(isHeld);
    _showHideDragDropActions.SetState(isHeld);
    _copyZoneEngagedDisengaged.SetState(isOn(_copyZoneTestPosition));
    _deleteZoneEngagedDisengaged.SetState(isOn(_deleteZoneTestPosition));
}

// Up means a smaller index in display order: one row up from index 2 swaps with index 1. A step
// past either end is dropped before anything changes. Reorder reads the result from
// _reorderedReverseLayerIds, so that must be filled first.
void DecalLayerListScreen::Raise(DecalLayerListEntry& entry, int rows) {
    auto& order = _reorderedReverseLayerIds = _originalReverseLayerIds;
    const auto place = std::ranges::find(order, entry.LayerId()) - order.begin(), wanted = place - rows;
    if (wanted < 0 || wanted >= std::ssize(order)) return;
    std::swap(order[std::size_t(place)], order[std::size_t(wanted)]);
    Reorder(entry);
}

// ---------------------------------------------------------------------------------------------------------------------
// While a row is dragged

void DecalLayerListScreen::OnDragStarted(DecalLayerListEntry& entry) {
    // One drag at a time: a second finger's row is not taken up here, and OnDragEnded puts it back
    // in line.
    if (_entryBeingDragged) return;
    _entryBeingDragged = &entry;
    // The placeholder takes the row's index while the row is still in the list; after SetParent
    // that index would be lost. It then keeps the gap open and stands in for the row in BoundsOf.
    _dragListPlaceholder->SetSiblingIndex(entry.Owner().SiblingIndex());
    _dragListPlaceholder->SetActive(true);
    entry.Owner().SetParent(&_dragParent->Owner());
    _deleteZoneEngagedDisengaged.InitToState(false);
    _copyZoneEngagedDisengaged.InitToState(false);
    _showHideDragDropActions.SetState(true);
}

void DecalLayerListScreen::Update() {
    if (!_entryBeingDragged) return ShowZonesToKeys();
    const Vec2 handle = _dragParent->Owner().ToLocal(_entryBeingDragged->DraggingPosition());
    ScrollNearEdges(handle.y);
    ChooseAction(handle);
    _copyZoneEngagedDisengaged.SetState(_currentDragDropAction == DragDropAction::Copy);
    _deleteZoneEngagedDisengaged.SetState(_currentDragDropAction == DragDropAction::Delete);
    _reorderPreview->SetActive(_currentDragDropAction == DragDropAction::Reorder);
    // Without a Reorder action this is the original order, so the car drops the preview as soon as
    // the handle leaves a valid gap.
    SyncDecalProjectorsWithOrder(_reorderedReverseLayerIds);
}

// The normalised position is 1 at the top and 0 at the bottom, and scrolling stops there. Speed
// builds up from zero towards the maximum while the handle stays near an edge, and starts afresh
// once it leaves.
void DecalLayerListScreen::ScrollNearEdges(float handleHeight) {
    const Rect view = _scrollRect->View().RectIn(*_dragParent);
    const float position = _scrollRect->VerticalNormalisedPosition();
    const bool isAtTop = std::abs(view.Top() - handleHeight) < _edgeDistanceToScroll && position < 1;
    const bool isAtBottom = std::abs(handleHeight - view.y) < _edgeDistanceToScroll && position > 0;
    if (!isAtTop && !isAtBottom) {
        _scrollSpeed = 0;
        return;
    }
    _scrollRect->SetVerticalNormalisedPosition(position + (isAtTop ? 1 : -1) * _scrollSpeed * Time::DeltaTime());
    _scrollSpeed = MathUtility::LerpOverTime(_scrollSpeed, _maxScrollSpeed, _scrollSpeedChangeRate, Time::DeltaTime());
}

void DecalLayerListScreen::ChooseAction(Vec2 handle) {
    const auto isOver = [&](const Ref<RectTransform>& zone) { return zone->RectIn(*_dragParent).Contains(handle); };
    _currentDragDropAction = DragDropAction::None;
    // Each frame starts again from the original order, so that moves previewed in earlier frames
    // don't add up. The zones are tested before the gaps and so win over them.
    _reorderedReverseLayerIds = _originalReverseLayerIds;
    if (isOver(_deleteZoneTestPosition)) {
        _currentDragDropAction = DragDropAction::Delete;
    } else if (isOver(_copyZoneTestPosition)) {
        _currentDragDropAction = DragDropAction::Copy;
    } else if (const auto gap = FindGap(); gap && !isOver(_suppressRepositioningDragZone)) {
        _currentDragDropAction = DragDropAction::Reorder;
        _reorderPreview->SetPosition(_dragParent->Owner().ToWorld(Vec3(GapCentre(*gap), 0)));
        auto& order = _reorderedReverseLayerIds;
        const auto from = std::ranges::find(order, _entryBeingDragged->LayerId()), to = order.begin() + long(*gap);
        // The gap counts places before the row is taken out. In A, B, C, D, moving A to gap 3
        // gives B, C, A, D; moving D to gap 1 gives A, D, B, C. The rows between shift by one and
        // keep their order.
        to > from ? std::rotate(from, from + 1, to) : std::rotate(to, from, from + 1);
    }
}

// Tries each gap, from 0 above the first row to count below the last, and keeps the nearest within
// its limit; the two ends have a limit of their own. On a tie the upper gap stays.
std::optional<std::size_t> DecalLayerListScreen::FindGap() const {
    const float height = _dragParent->Owner().ToLocal(_entryBeingDragged->Owner().Position()).y;
    const std::size_t count = _listEntries.size();
    const auto place = std::size_t(std::ranges::find(_listEntries, _entryBeingDragged) - _listEntries.begin());
    std::optional<std::size_t> best;
    float bestDistance = INFINITY;
    for (std::size_t gap = 0; gap <= count; ++gap) {
        const bool isEnd = gap == 0 || gap == count;
        const float distance = std::abs(GapCentre(gap).y - height);
        if (distance >= std::min(bestDistance, isEnd ? _maxDistanceForRepositionForEnds : _maxDistanceForReposition))
            continue;
        best = gap, bestDistance = distance;
    }
    // The gaps just above and just below the row's own place would leave it where it is: for index
    // 2 these are gaps 2 and 3.
    return best && (*best == place || *best == place + 1) ? std::nullopt : best;
}

Rect DecalLayerListScreen::BoundsOf(const DecalLayerListEntry& entry) const {
    const auto& shown = _entryBeingDragged == &entry ? *_dragListPlaceholder : entry.Owner();
    return shown.GetComponent<RectTransform>()->RectIn(*_dragParent);
}

// Needs at least one row, which a drag guarantees, as the dragged row stays in _listEntries. End
// gaps lie half the spacing outside the outer row; the others lie midway between the centres of
// their neighbours, so centres at 100 and 60 give 80.
Vec2 DecalLayerListScreen::GapCentre(std::size_t gap) const {
    const float half = _listLayoutGroup->Spacing() / 2;
    if (gap == 0) {
        const Rect first = BoundsOf(*_listEntries.front());
        return {first.Centre().x, first.Top() + half};
    }
    const Rect before = BoundsOf(*_listEntries[gap - 1]);
    if (gap == _listEntries.size()) return {before.Centre().x, before.y - half};
    return (before.Centre() + BoundsOf(*_listEntries[gap]).Centre()) / 2.0f;
}

// ---------------------------------------------------------------------------------------------------------------------
// What a drop does

void DecalLayerListScreen::OnDragEnded(DecalLayerListEntry& entry) {
    if (_entryBeingDragged != &entry) return _scrollRect->Content->MarkForLayout();  // a second finger: back in line
    // Cleared before the action runs, so that BoundsOf measures the row itself again and Update
    // stops treating it as dragged, even if Delete destroys it.
    _entryBeingDragged = nullptr;
    entry.Owner().SetParent(&_scrollRect->Content->Owner());
    _dragListPlaceholder->SetActive(false);
    _reorderPreview->SetActive(false);
    _showHideDragDropActions.SetState(false);
    switch (std::exchange(_currentDragDropAction, DragDropAction::None)) {
        case DragDropAction::None:
            // Nothing was chosen, but the row now hangs at some other place under the content and
            // has to be sorted back.
            ShowLayersAnew();
            break;
        case DragDropAction::Reorder:
            Reorder(entry);
            break;
        case DragDropAction::Copy:
            Copy(entry);
            break;
        case DragDropAction::Delete:
            Delete(entry);
            break;
    }
    ShowComplexity(false);
}

// Brings ids, projectors and rows back in line with the build. They must agree, because FindGap
// counts in _listEntries and ChooseAction uses that number as an index into the ids.
void DecalLayerListScreen::ShowLayersAnew() {
    _originalReverseLayerIds = LayerIdsInDisplayOrder();
    SyncDecalProjectorsWithOrder(_originalReverseLayerIds);
    SyncEntriesWithOrder(_originalReverseLayerIds);
}

void DecalLayerListScreen::Reorder(DecalLayerListEntry& entry) {
    auto layers = Build().DecalLayers;
    // Sorts by display index, highest first, which gives the order of drawing: with C, B, A on
    // display, A has index 2 and comes first.
    std::ranges::stable_sort(layers, std::greater(), [this](const DecalLayer& layer) {
        return std::ranges::find(_reorderedReverseLayerIds, layer.LayerId) - _reorderedReverseLayerIds.begin();
    });
    LayersChanged(layers);
    ShowLayersAnew();
    UiUtilities::CentreOn(*_scrollRect, entry, CentrePoint::Centre, false, DestroyToken());
}

DecalLayerListEntry& DecalLayerListScreen::Copy(const DecalLayerListEntry& entry) {
    auto layers = Build().DecalLayers;
    const auto original = std::ranges::find(layers, entry.LayerId(), &DecalLayer::LayerId);
    // Copied out before the insert, which may move the vector's memory. The row's layer must be in
    // the build, as the search result is used unchecked. Copying B in A, B, C gives A, copy, B, C,
    // so the copy's row appears just below B's.
    DecalLayer copy = *original;
    copy.LayerId = Uuid::Random();
    layers.insert(original, copy);  // beneath it
    LayersChanged(layers);
    if (const auto car = _garageState->GetCar())
        CarFactory::SpawnDecalProjector(*car->Owner().GetInChildren<DecalManager>(true), copy);
    auto& copyEntry = CreateEntry(copy);
    ShowLayersAnew();
    UiUtilities::CentreOn(*_scrollRect, copyEntry, CentrePoint::Centre, false, DestroyToken());
    return copyEntry;
}

void DecalLayerListScreen::Delete(DecalLayerListEntry& entry) {
    const Uuid id = entry.LayerId();
    auto layers = Build().DecalLayers;
    std::erase_if(layers, [&](const DecalLayer& layer) { return layer.LayerId == id; });
    LayersChanged(layers);
    if (auto* projector = FindProjector(*_garageState, id)) Destroy(&projector->Owner());
    // The row leaves the list before ShowLayersAnew, which touches each row still in it.
    std::erase(_listEntries, &entry);
    Destroy(&entry.Owner());
    ShowLayersAnew();
}
