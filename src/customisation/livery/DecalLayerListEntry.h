// A row of the list of layers. By its handle it can be taken elsewhere: it follows the finger or the arrows, its list
// decides what comes of that.
#pragma once
#include "customisation/livery/ArrowHandle.h"
#include "customisation/livery/DecalUiImage.h"
#include "gamedata/carbuild/DecalLayer.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/QvrUiClickHandler.h"
#include "ui/UiDragEventGenerator.h"

class DecalLayerListEntry final : public Component, public IQvrUiClickHandler {
public:
    Event<Uuid> Clicked;
    Event<> DragStarted, DragEnded;
    Event<int> Raised;  // by the arrows, by so many rows
    void Setup(const DecalLayer& layer);
    const Uuid& LayerId() const { return _layerId; }
    Vec3 DraggingPosition() const { return _dragZone->Owner().Position(); }  // of the handle
    bool IsHeldByKey() const { return _arrows->IsHeld() && !_dragging; }
    void TakeFocus() const;  // on the handle

    void OnQvrClick() override { Clicked(_layerId); }
    void Update() override;
    FIELDS(DecalLayerListEntry, _colorHints, _decalUiImages, _eraseIcon, _cutThroughIcon, _mirrorIcon, _invertIcon,
           _dragZone, _arrows, _draggingNotDragging)

private:
    std::vector<Ref<Graphic>> _colorHints;
    std::vector<Ref<DecalUiImage>> _decalUiImages;
    Ref<SceneObject> _eraseIcon, _cutThroughIcon, _mirrorIcon, _invertIcon;
    Ref<UiDragEventGenerator> _dragZone;
    Ref<ArrowHandle> _arrows;
    IntroOutroAnimationState _draggingNotDragging;
    Uuid _layerId;
    bool _dragging = false;
};
