// The layers of the livery, the top one first. A tap opens one; dragged by its handle, a layer goes to another place,
// is copied or deleted. Meanwhile the car shows the order that would come of it. Keys take hold of the handle: the
// arrows move the layer at once, and lead to the places where it is copied or deleted.
//
// Each drop makes a new list of layers, of which the owner is told at once: it keeps them in the build.
#pragma once
#include "customisation/CustomisationScreen.h"
#include "customisation/livery/DecalLayerListEntry.h"
#include "customisation/livery/LiveryComplexityBar.h"
#include "engine/controls/ScrollRect.h"
#include "engine/ui/LayoutGroup.h"
#include "shell/InstructionalPanelsScreen.h"
#include "ui/QvrButton.h"

class DecalLayerListScreen final : public CustomisationScreen {
public:
    enum class DragDropAction { None, Reorder, Copy, Delete };

    void Setup(const Uuid& centerOn);  // a layer, or none

    Event<Uuid> LayerSelected;
    Event<> AddLayerClicked;
    Event<std::vector<DecalLayer>> LayersChanged;  // in the order of drawing

    // The order is that of the rows.
    void SyncDecalProjectorsWithOrder(const std::vector<Uuid>& order) const;
    void SyncEntriesWithOrder(const std::vector<Uuid>& order);

    void Update() override;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(DecalLayerListScreen, AnimatedScreen, _listLayoutGroup, _listEntryTemplate, _scrollRect,
                      _addLayerButton, _noLayersWarning, _dragParent, _dragListPlaceholder, _reorderPreview,
                      _showHideDragDropActions, _deleteZoneEngagedDisengaged, _copyZoneEngagedDisengaged,
                      _deleteZoneTestPosition, _copyZoneTestPosition, _suppressRepositioningDragZone,
                      _liveryComplexityBar, _complexityHelp, _decalListHelp, _complexityInstructionalPanels,
                      _decalListInstructionalPanels, _maxDistanceForReposition, _maxDistanceForRepositionForEnds,
                      _edgeDistanceToScroll, _maxScrollSpeed, _scrollSpeedChangeRate, _offsetTarget,
                      _newDecalsAvailableTitle)

private:
    std::vector<Uuid> LayerIdsInDisplayOrder() const;
    DecalLayerListEntry& CreateEntry(const DecalLayer& layer);
    void ShowComplexity(bool instant);
    BackAction GoBack();
    Task<> ShowIntroPopups();

    void SetUpKeys();
    DecalLayerListEntry* HeldByKey() const;
    void ShowZonesToKeys();
    void Raise(DecalLayerListEntry& entry, int rows);
    void OnDragStarted(DecalLayerListEntry& entry);
    void OnDragEnded(DecalLayerListEntry& entry);
    void ScrollNearEdges(float handleHeight);
    void ChooseAction(Vec2 handle);
    std::optional<std::size_t> FindGap() const;  // before that row; none near enough, or it leads nowhere
    Vec2 GapCentre(std::size_t gap) const;
    Rect BoundsOf(const DecalLayerListEntry& entry) const;
    void Reorder(DecalLayerListEntry& entry);
    DecalLayerListEntry& Copy(const DecalLayerListEntry& entry);
    void Delete(DecalLayerListEntry& entry);
    void ShowLayersAnew();

    Ref<LinearLayoutGroup> _listLayoutGroup;
    Ref<DecalLayerListEntry> _listEntryTemplate;
    Ref<ScrollRect> _scrollRect;
    Ref<QvrButtonBase> _addLayerButton;
    Ref<SceneObject> _noLayersWarning;
    Ref<RectTransform> _dragParent;  // all distances are in its units
    Ref<SceneObject> _dragListPlaceholder, _reorderPreview;
    IntroOutroAnimationState _showHideDragDropActions, _deleteZoneEngagedDisengaged, _copyZoneEngagedDisengaged;
    Ref<RectTransform> _deleteZoneTestPosition, _copyZoneTestPosition;
    Ref<RectTransform> _suppressRepositioningDragZone;  // no place in the list is offered here
    Ref<LiveryComplexityBar> _liveryComplexityBar;
    Ref<QvrButtonBase> _complexityHelp, _decalListHelp;
    Ref<InstructionalPanelsScreen> _complexityInstructionalPanels, _decalListInstructionalPanels;
    float _maxDistanceForReposition = 0, _maxDistanceForRepositionForEnds = 0, _edgeDistanceToScroll = 0;
    float _maxScrollSpeed = 0, _scrollSpeedChangeRate = 0;  // shares of the list a second
    CameraFramingPlacementPair _offsetTarget;
    Ref<LocalizedString> _newDecalsAvailableTitle;

    std::vector<Ref<DecalLayerListEntry>> _listEntries;
    std::vector<Uuid> _originalReverseLayerIds, _reorderedReverseLayerIds;  // the latter with the dragged row moved
    float _scrollSpeed = 0;
    Ref<DecalLayerListEntry> _entryBeingDragged;
    DragDropAction _currentDragDropAction = DragDropAction::None;
};
