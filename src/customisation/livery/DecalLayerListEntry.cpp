/*
 * Fills a row from its layer and passes on what is done to it by handle or arrows. Update reports
 * drags and steps as events and leaves the order of layers to the listeners.
 */
#include "customisation/livery/DecalLayerListEntry.h"

#include "engine/controls/Selectable.h"

REGISTER_TYPE(DecalLayerListEntry);

void DecalLayerListEntry::Setup(const DecalLayer& layer) {
    _layerId = layer.LayerId;
    for (const auto& hint : _colorHints) hint->SetColour(layer.Color.WithAlpha(1));
    for (const auto& image : _decalUiImages) image->SetDecalDefinition(layer.DecalDefinition);
    _eraseIcon->SetActive(layer.Erase);
    _cutThroughIcon->SetActive(layer.CutThrough);
    _mirrorIcon->SetActive(layer.Mirror);
    _invertIcon->SetActive(layer.Invert);
}

void DecalLayerListEntry::Update() {
    if (const float up = _arrows->TakeSteps().y; up != 0) Raised(up > 0 ? 1 : -1);
    if (_dragZone->IsDragging()) {
        if (!std::exchange(_dragging, true)) DragStarted();
        // The offset keeps the handle, not the row's origin, at the pointer: with the handle 40 to
        // the right, the row goes 40 to the left.
        const Vec2 fromHandle = Owner().Position() - DraggingPosition();
        Owner().SetPosition(Vec3(fromHandle + _dragZone->GetScreenPosition(), 0));
    } else if (std::exchange(_dragging, false)) {
        _arrows->LetGo();
        DragEnded();
    }
    _draggingNotDragging.SetState(_dragging);
}

void DecalLayerListEntry::TakeFocus() const { Focus::LeadTo(*_arrows->Owner().GetComponent<Selectable>()); }
