/*
 * Sets where a decal lands: the mirror and cut-through options, the kind of surface and the parts
 * of the car. Changes go to the projector, and OnDecalProjectorChanged then leads to
 * OnProjectorChanged, which sets toggles and indicators from the projector. New surfaces or parts,
 * and opening the tool, also light up the parts that take the decal; UpdateTool fades and draws
 * that light, so it has to run every frame.
 */
#include "customisation/livery/tools/PlacementTool.h"

#include "cars/visuals/livery/DecalReceiver.h"
#include "engine/render/DrawList.h"
#include "engine/render/LodGroup.h"
#include "foundation/EnumUtility.h"
#include "foundation/ui/TextLocalizer.h"

REGISTER_TYPE(PlacementTool);

using ChangeFlags = DecalLayerEditScreen::ChangeFlags;

static void SetActive(const std::vector<Ref<SceneObject>>& objects, bool isActive) {
    for (const auto& object : objects) object->SetActive(isActive);
}

static bool StandsInFromAfar(const DecalReceiver& receiver) {
    const auto* group = receiver.Owner().GetInParents<LodGroup>();
    // A receiver outside any group stands in for nothing and gets its highlight.
    return group && std::ranges::count(group->Levels.front().Renderers, Ref<Renderer>(receiver.MeshRenderer())) == 0;
}

void PlacementTool::SetupTool(DecalLayerEditScreen::ScreenState& screenState) {
    Tool::SetupTool(screenState);
    // Starts at the root above the projector, since the receivers are not beneath the projector
    // itself.
    for (const auto* receiver : Projector().Owner().Root().GetAllInChildren<DecalReceiver>(true))
        if (!StandsInFromAfar(*receiver)) _highlightMaterialInstances.emplace_back(*receiver, *_highlightMaterial);
    SetupOption(*_mirror, Projector().Mirror(), &DecalProjector::SetMirror);
    SetupOption(*_cutThrough, Projector().CutThrough(), &DecalProjector::SetCutThrough);
    ShowOptions();
    for (const auto& [surfaces, toggle] : SurfaceToggles()) {
        // Of these four only the one that matches the projector is on. A click therefore just
        // passes on the surfaces, and OnProjectorChanged sets all four.
        toggle->SetIfWillBeDrivenByCode(true);
        toggle->SetState(Projector().DecalSurfaces() == surfaces, true);
        toggle->OnClick.Add([this, surfaces] { ScreenState->SetDecalSurfaces(surfaces); });
    }
    _layoutAnimSpaceFillerTemplate->Owner().SetActive(false);
    _partToggleTemplate->Owner().SetActive(false);
    // None is left out by name, because 0 & x == 0 would let it pass on any car. If the car has
    // the parts 1 and 4, together 5, then 4 & 5 is 4 and gets a toggle, while 2 & 5 is 0 and does
    // not.
    for (const auto part : EnumUtility::GetSingleOrZeroBitFlags<DecalCategory>())
        if (part != DecalCategory::None && (part & screenState.CategoriesPresentOnCar) == part) CreatePartToggle(part);
    screenState.OnDecalProjectorChanged.Add([this](ChangeFlags changes) { OnProjectorChanged(changes); });
    _mixedSurfacesRoot->SetActive(Projector().DecalSurfaces() == DecalSurfaces::Mixed);
}

std::array<std::pair<DecalSurfaces, Ref<QvrToggle>>, 4> PlacementTool::SurfaceToggles() const {
    return {{{DecalSurfaces::Body, _surfacesBodyToggle},
             {DecalSurfaces::Windows, _surfacesWindowsToggle},
             {DecalSurfaces::All, _surfacesAllToggle},
             {DecalSurfaces::Mixed, _surfacesMixedToggle}}};
}

void PlacementTool::SetupOption(QvrToggle& toggle, bool isOn, void (DecalProjector::*set)(bool)) {
    toggle.SetIfWillBeDrivenByCode(false);
    toggle.SetState(isOn, true);
    toggle.OnToggle.Add([this, set](bool isOn) {
        (Projector().*set)(isOn);
        // Raised by hand, as the setter is called on the projector directly. Without it the
        // indicators would keep their old state.
        ScreenState->OnDecalProjectorChanged(ChangeFlags::Other);
    });
}

void PlacementTool::ShowOptions() const {
    SetActive(_mirrorActiveIndicators, Projector().Mirror());
    SetActive(_cutThroughActiveIndicators, Projector().CutThrough());
}

// Several flags can be set in one call, so each is tested by itself. Everything shown is read from
// the projector, which has to hold the new values by then.
void PlacementTool::OnProjectorChanged(ChangeFlags changes) {
    const bool isMixed = Projector().DecalSurfaces() == DecalSurfaces::Mixed;
    if (changes & ChangeFlags::Other) ShowOptions();
    if (changes & ChangeFlags::DecalSurfaces) {
        for (const auto& [surfaces, toggle] : SurfaceToggles())
            toggle->SetState(Projector().DecalSurfaces() == surfaces, false);
        _mixedSurfacesRoot->SetActive(isMixed);
    }
    if (changes & ChangeFlags::DecalCategories) {
        // Only a change of parts while the surfaces stay mixed is animated. If the surfaces change
        // in the same call, or are not mixed, the toggles are set instantly.
        const bool isInstant = changes & ChangeFlags::DecalSurfaces || !isMixed;
        for (const auto& [part, labelToggle] : _partToggles) labelToggle->Toggle->SetState(Takes(part), isInstant);
    }
    // Other alone does not restart the light, as the options leave the parts as they are.
    if (changes & (ChangeFlags::DecalCategories | ChangeFlags::DecalSurfaces)) RestartHighlight();
}

// ---------------------------------------------------------------------------------------------------------------------
// The parts of mixed surfaces: those that take the decal in one list, the others in the other

void PlacementTool::CreatePartToggle(DecalCategory part) {
    auto& entry = InstancingStage::InstantiateUiTemplate(*_partToggleTemplate, [&](QvrLabelToggle& copy) {
        if (const auto* metadata = DecalCategoryUtility::GetMetadata(part))
            copy.Label->SetText(metadata->Name.ToString());
        auto& toggle = *copy.Toggle;
        toggle.SetIfWillBeDrivenByCode(false);
        toggle.SetState(Takes(part), true);
        toggle.Specialized.OnToggleRegular.Add([this, part, &copy](bool isSelected) {
            UpdateParent(copy, isSelected, false);
            // Clears the bit of this part and keeps the rest. With categories 5 and part 4, others
            // is 1: deselecting gives 1, selecting gives 1 | 4 = 5.
            const int others = int(Projector().DecalCategories()) & ~int(part);
            ScreenState->SetDecalCategory(DecalCategory(isSelected ? others | int(part) : others));
        });
        // The instant way only moves the entry to its list and writes nothing to the projector.
        toggle.Specialized.OnToggleInstant.Add(
            [this, &copy](bool isSelected) { UpdateParent(copy, isSelected, true); });
    });
    _partToggles[part] = &entry;
    // The state was set before the listeners were added, so nothing has put the copy into its list
    // yet.
    UpdateParent(entry, Takes(part), true);
}

// Moves an entry to the front of the list it now belongs to. Unless instant, that list also
// scrolls to its start, and a filler closes the gap in the old one.
void PlacementTool::UpdateParent(QvrLabelToggle& labelToggle, bool selected, bool instant) const {
    auto& entry = labelToggle.Owner();
    // Parent and index are read before SetParent, which changes both.
    auto& left = *entry.Parent();
    const int index = entry.SiblingIndex();
    entry.SetParent((selected ? _selectedTogglesRoot : _unselectedTogglesRoot).Get(), false);
    entry.SetSiblingIndex(0);
    if (instant) return;
    (selected ? _selectedTogglesScrollRect : _unselectedTogglesScrollRect)->SetVerticalNormalisedPosition(1);
    CloseGap(left, index, entry.GetComponent<RectTransform>()->Size());
}

// Puts an empty element of the entry's size where the entry was and shrinks its height to 0, so
// that the entries after it move up gradually instead of jumping.
void PlacementTool::CloseGap(SceneObject& list, int index, Vec2 size) const {
    auto& filler = InstancingStage::InstantiateUi(*_layoutAnimSpaceFillerTemplate, &list);
    // If B has left A, B, C, its index 1 puts the filler between A and C.
    filler.Owner().SetSiblingIndex(index);
    // Axis 0 is the width and axis 1 the height; only the height is animated below.
    for (const int axis : {0, 1}) filler.SetMin(axis, size[axis]);
    // The template was switched off in SetupTool, so the copy is switched on here, once it has its
    // size.
    filler.Owner().SetActive(true);
    // Runs from the present height to 0. The filler is destroyed at the end, or one would stay in
    // the list after each move.
    Tween::Of(
        filler, [](LayoutElement& element) { return element.Min(1); },
        [](LayoutElement& element, float height) { element.SetMin(1, height); }, 0, _fillerAnimateOutTime)
        .SetEase(_fillerAnimateOutEase)
        .OnComplete([filler = Ref(&filler)] { Destroy(&filler->Owner()); })
        .Play();
}

// ---------------------------------------------------------------------------------------------------------------------
// The light on the parts

void PlacementTool::OnToolOpened() {
    Tool::OnToolOpened();
    RestartHighlight();
}

// Only moves the end time, so a restart while the light is on prolongs it. With a duration of 2,
// restarts at 10 and 11 keep it on until 13.
void PlacementTool::RestartHighlight() { _showHighlightUntilTime = Time::Now() + _highlightDuration; }

void PlacementTool::UpdateTool() {
    const bool highlightCanShow = Time::Now() < _showHighlightUntilTime;
    // Goes on after the time is up as well, because fading out takes further frames.
    for (auto& part : _highlightMaterialInstances)
        part.Update(highlightCanShow, Projector().DecalCategories(), _highlightRate);
}

// Each receiver has its own copy of the material, since the opacity differs from part to part. A
// receiver without a renderer gets no mesh, and Update then skips it.
PlacementTool::HighlightMaterialInstances::HighlightMaterialInstances(const DecalReceiver& receiver,
                                                                      const Material& highlightMaterial)
    : _receiver(&receiver),
      _highlightMaterial(MakeOwned<Material>(highlightMaterial)),
      _mesh(receiver.MeshRenderer() ? receiver.MeshRenderer()->Shape : nullptr) {
    SetOpacity(0);
}

void PlacementTool::HighlightMaterialInstances::SetOpacity(float opacity) {
    static const PropertyId OpacityPropertyId = "_Opacity";
    // Kept beside the material, as Update takes its next step from this value.
    _opacity = opacity;
    _highlightMaterial->SetFloat(OpacityPropertyId, opacity);
}

void PlacementTool::HighlightMaterialInstances::Update(bool highlightCanShow, DecalCategory decalCategories,
                                                       float highlightRate) {
    if (!_receiver || !_mesh) return;
    const auto part = _receiver->DecalCategory();
    // Every bit of the receiver's part has to be among the categories. With part 6 and categories
    // 2, 6 & 2 is 2 and not 6, so it stays dark.
    const bool isLit = highlightCanShow && (part & decalCategories) == part;
    SetOpacity(MathUtility::LerpOverTime(_opacity, isLit ? 1 : 0, highlightRate, Time::DeltaTime()));
    // Added for one frame at a time, also while fading out; at opacity 0 the drawing is spared.
    if (_opacity > 0) DrawList::AddForFrame(*_mesh, _receiver->Owner().LocalToWorld(), *_highlightMaterial);
}
