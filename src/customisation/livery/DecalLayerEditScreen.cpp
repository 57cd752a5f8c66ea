/*
 * Runs the editing of one decal layer on the car, from finding its projector to reporting the
 * outcome. Setup builds the shared ScreenState, which the frame and the tools then work on. Update
 * lets the frame and tools change the projector, then reads it back into _layer, and OnLayerChange
 * tells of it once it has been still. The visit ends through OnResult with Apply, Cancel or
 * Delete, and _isClosing stops further updates once Update or GoBack has decided that.
 */
#include "customisation/livery/DecalLayerEditScreen.h"

#include "customisation/livery/FindProjector.h"
#include "engine/controls/Focus.h"
#include "engine/core/Time.h"
#include "gamedata/GameDatabase.h"
#include "model/metagame/LiveryData.h"

REGISTER_TYPE(DecalLayerEditScreen);

void DecalLayerEditScreen::Setup(const DecalLayer& decalLayer, bool isNewLayer) {
    // What may fail comes first: nothing is changed then.
    const Ref projector = FindProjector(*_garageState, decalLayer.LayerId);
    if (!projector) throw std::out_of_range("no decal on the car has the layer's id");

    // _layerBefore stays as it came, while _layer follows the edits.
    _layerBefore = _layer = decalLayer;
    // This creates _screenState, which the tools and the subscription below need.
    _view = LookAtDecal(projector);
    SetupTools();
    _frame.Setup(*projector);
    _screenState->OnDecalProjectorChanged.Add(this, [this](ChangeFlags changes) {
        if (changes & ChangeFlags::DecalDefinition) _frame.FitToDecal(*_screenState->DecalProjector);
    });
    // Reads _layer at the moment of the press, so it applies the latest state that was followed.
    _updateLiveryButton->OnClick().Add(this, [this] { OnResult(Apply{_layer}); });
    ShowComplexity();
    Appear(HeaderBarShowRequestBuilder::Create().WithStoreButton().AddBackHandler(
        [this, isNewLayer] { return GoBack(isNewLayer); }));
    ShowFirstVisitHelp();  // over all that: the way back closes it first
}

// The garage's own camera rests where it will be seen again. Each change of the decal is painted within its frame.
Scope DecalLayerEditScreen::LookAtDecal(const Ref<DecalProjector>& projector) {
    const Ref decalManager = projector->Owner().GetInParents<DecalManager>();
    auto& camera = InstancingStage::Instantiate(CommonTemplates::Cameras().DecalPlacementCamera.Get(),
                                                [&](DecalPlacementCamera& copy) { copy.TargetProjector = projector; });
    using enum ItemDisplayFeatures;
    _screenState =
        std::make_unique<ScreenState>(Build().CarDefinition, &camera, decalManager, projector,
                                      std::make_shared<CustomisationQueryResolver>(
                                          Session(), _gameServerClient->GameData(), New | Locked | Cost | Equipped));
    auto& garageCamera = _garageState->CameraController();
    // The offset is set and snapped to while the camera is still active; only then is it switched
    // off.
    garageCamera.OffsetTarget = _exitOffsetTarget;
    garageCamera.SnapToTargetOffset();
    garageCamera.Owner().SetActive(false);
    decalManager->SetAsyncBake(false);
    // Undoes the view when disposed. Each object is checked first, because the car or a camera may
    // be gone by then.
    return Scope([decalManager, garageCamera = Ref(&garageCamera), camera = Ref(&camera)] {
        if (decalManager) decalManager->SetAsyncBake(true);
        if (garageCamera) garageCamera->Owner().SetActive(true);
        if (camera) Destroy(&camera->Owner());
    });
}

void DecalLayerEditScreen::SetupTools() {
    for (const auto& tool : _tools) {
        tool->SetupTool(*_screenState);
        tool->WantsToChangeTool.Add(this, [this](std::type_index type) { OpenToolOfType(type); });
        // The tool is captured by its address, so _tools has to keep it alive as long as the
        // handler can be called.
        tool->WantsToOpen.Add(this, [this, &tool = *tool] { OpenTool(&tool); });
        tool->WantsToClose.Add(this, [this] { CloseAllTools(false); });
        if (tool->AlwaysOpen) tool->Open();
    }
}

void DecalLayerEditScreen::ShowFirstVisitHelp() {
    const auto& lesson = GameDatabase::First<LiveryData>().DecalEditInstructions;
    if (!_gameServerClient->GameData().Tutorial().NeedsToCompleteStep(lesson)) return;
    // The step is reported as the help is shown, not when it has been read. Neither task is waited
    // for, so Setup goes on.
    _gameServerClient->CompleteTutorialStep(lesson).Forget();
    InstructionalPanelsScreen::Show(_editLayerInstructionalPanels, false, DestroyToken()).Forget();
}

void DecalLayerEditScreen::Update() {
    if (_isClosing || !_screenState) return;
    if (!_screenState->DecalProjector) {  // the car has been built anew
        // The projector can no longer be read, so the last followed layer is the result. The flag
        // keeps this from being raised again on the next frame.
        _isClosing = true;
        return OnResult(Apply{_layer});
    }
    if (!_screenState->ActivePlane) return;
    // The frame comes first, so the complexity, the tools and FollowDecal see this frame's decal.
    _frame.Update(*_screenState->DecalProjector, *_screenState->ActivePlane);
    if (std::ranges::any_of(_toolDismissingDragZones, [](const auto& zone) { return zone->IsClicked(); }))
        CloseAllTools(false);
    // Set after the frame has turned, which would otherwise tilt these elements with it.
    for (const auto& element : _keepUpright) element->SetRotation(NoRotation);
    ShowComplexity();
    for (const auto& tool : _tools) tool->UpdateTool();
    FollowDecal();
}

void DecalLayerEditScreen::ShowComplexity() {
    _layers = Build().DecalLayers;
    const auto& projector = *_screenState->DecalProjector;
    // The entry with the projector's id is brought up to date, so the bar counts the decal as it
    // looks now, before it is applied.
    const auto edited = std::ranges::find(_layers, projector.Id(), &DecalLayer::LayerId);
    if (edited != _layers.end()) edited->SyncWith(projector);
    _liveryComplexityBar->UpdateComplexity(Livery::CalculateLiveryComplexityValue(_layers), true);
}

void DecalLayerEditScreen::FollowDecal() {
    constexpr double still = 0.2;  // seconds
    DecalLayer layer;
    layer.SyncWith(*_screenState->DecalProjector);
    // The first reading is kept as the mark of an untouched decal. A decal that still looks like
    // it, or does so again, counts as exactly _layerBefore, so small differences from reading it
    // back are no change.
    if (!_opened) _opened = layer;
    if (layer.IsApproxSameStyle(*_opened)) layer = _layerBefore;
    if (!layer.IsApproxSameStyle(_layer)) {
        _layer = layer;
        // Each change puts the telling off again: changes at 0 and 0.1 seconds are told together
        // at about 0.3.
        _tellsAt = Time::UnscaledNow() + still;
    } else if (Time::UnscaledNow() >= _tellsAt) {
        // Nothing more is told until the next change sets a time.
        _tellsAt = INFINITY;
        OnLayerChange(_layer);
    }
}

// An open tool closes first, and what was changed is not lost by a press.
Task<BackAction> DecalLayerEditScreen::GoBack(bool isNewLayer) {
    const auto isInTheWay = [](const auto& tool) { return tool->IsOpen() && !tool->AlwaysOpen; };
    // Focus goes to the tool's tab before the tool closes, and the press is used up by that. Tools
    // that are always open do not block the way out.
    if (const auto open = std::ranges::find_if(_tools, isInTheWay); open != _tools.end()) {
        (*open)->LeadToTab();
        (*open)->Close();
        co_return BackAction::Ignored;
    }
    // Asked only if something changed. Refusing keeps the editor open with the edits intact.
    if (IsChanged() && !co_await UiHelper::RequestConfirmation({.Body = TextOf(_leaveWarning), .Ok = TextOf(_leave)},
                                                               UiHelper::Safe::Cancel, DestroyToken()))
        co_return BackAction::Ignored;
    // Set before the result is raised, so that neither Update nor the disposal tells of the
    // abandoned edits.
    _isClosing = true;
    // A new layer has no earlier state to return to, so leaving deletes it.
    isNewLayer ? OnResult(Delete{}) : OnResult(Cancel{});
    co_return BackAction::Consumed;
}

Task<> DecalLayerEditScreen::PreDisposeDestroyAsync() {
    // If neither Update nor GoBack has closed the editor, the last change is still told here, even
    // when its delay has not run out.
    if (!std::exchange(_isClosing, true)) OnLayerChange(_layer);
    co_await StageScreen::PreDisposeDestroyAsync();
    // The garage view comes back only after the base class has finished its own part.
    _view.Dispose();
    for (const auto& tool : _tools) tool->CleanUpTool();
}

// ---------------------------------------------------------------------------------------------------------------------
// Tools: of those that are not always open, one at a time

void DecalLayerEditScreen::OpenToolOfType(std::type_index type) {
    // Matches the tool's exact type; a base class finds nothing, and then nothing opens.
    const auto found = std::ranges::find_if(_tools, [&](const auto& tool) { return typeid(*tool) == type; });
    if (found == _tools.end()) return;
    OpenTool(found->get());
    (*found)->TakeKeys();
}

void DecalLayerEditScreen::OpenTool(Tool* tool) {
    if (!tool || tool->IsOpen()) return;
    // Closing the others first keeps one tool open at a time, apart from those always open.
    CloseAllTools(false);
    tool->Open();
}

void DecalLayerEditScreen::CloseAllTools(bool includingAlwaysOpenTools) {
    for (const auto& tool : _tools)
        if (includingAlwaysOpenTools || !tool->AlwaysOpen) tool->Close();
}

void DecalLayerEditScreen::Tool::SetupTool(DecalLayerEditScreen::ScreenState& screenState) {
    // Only the address is kept, so the state has to outlive the tool's use of it.
    ScreenState = &screenState;
    _openClose.InitToState(false);
    if (!_toggle) return;
    _toggle->SetIfWillBeDrivenByCode(true);
    _toggle->SetState(false, true);
    // A click only asks. The toggle itself changes in OnToolOpened and OnToolClosed, so it shows
    // what the tool really does, also when something else opens or closes it.
    _toggle->OnClick.Add([this] { _toggle->GetState() ? WantsToClose() : WantsToOpen(); });
}

void DecalLayerEditScreen::Tool::OnToolOpened() {
    _openClose.SetState(true);
    if (_toggle) _toggle->SetState(true, false);
}

void DecalLayerEditScreen::Tool::OnToolClosed() {
    _openClose.SetState(false);
    if (_toggle) _toggle->SetState(false, false);
}

void DecalLayerEditScreen::Tool::LeadToTab() const {
    if (_toggle) Focus::Select(_toggle->Owner().GetComponent<Selectable>());
}

void DecalLayerEditScreen::Tool::Open() {
    // The exchange lets OnToolOpened run once per opening, however often this is called.
    if (!std::exchange(_isOpen, true)) OnToolOpened();
}

void DecalLayerEditScreen::Tool::Close() {
    // A tool that is already closed does nothing here, which lets CloseAllTools call it on each
    // one.
    if (std::exchange(_isOpen, false)) OnToolClosed();
}
