// Which surfaces and parts of the car take the decal; whether it lies on both sides and shines through. The parts that
// take it light up for a moment.
#pragma once
#include "customisation/livery/DecalLayerEditScreen.h"
#include "engine/controls/ScrollRect.h"
#include "engine/tween/Ease.h"

class DecalReceiver;

class PlacementTool final : public DecalLayerEditScreen::Tool {
public:
    // One part of the car, and how brightly it is lit.
    class HighlightMaterialInstances {
    public:
        HighlightMaterialInstances(const DecalReceiver& receiver, const Material& highlightMaterial);
        void Update(bool highlightCanShow, DecalCategory decalCategories, float highlightRate);

    private:
        void SetOpacity(float opacity);
        Ref<const DecalReceiver> _receiver;
        Owned<Material> _highlightMaterial;
        Ref<Mesh> _mesh;
        float _opacity = 0;
    };

    void SetupTool(DecalLayerEditScreen::ScreenState& screenState) override;
    void CleanUpTool() override { _highlightMaterialInstances.clear(); }
    void UpdateTool() override;
    void OnToolOpened() override;
    std::array<std::pair<DecalSurfaces, Ref<QvrToggle>>, 4> SurfaceToggles() const;
    FIELDS_OF_DERIVED(PlacementTool, DecalLayerEditScreen::Tool, _mirror, _cutThrough, _surfacesBodyToggle,
                      _surfacesWindowsToggle, _surfacesAllToggle, _surfacesMixedToggle, _mixedSurfacesRoot,
                      _partToggleTemplate, _layoutAnimSpaceFillerTemplate, _selectedTogglesRoot, _unselectedTogglesRoot,
                      _selectedTogglesScrollRect, _unselectedTogglesScrollRect, _mirrorActiveIndicators,
                      _cutThroughActiveIndicators, _fillerAnimateOutTime, _fillerAnimateOutEase, _highlightMaterial,
                      _highlightRate, _highlightDuration)

private:
    void SetupOption(QvrToggle& toggle, bool isOn, void (DecalProjector::*set)(bool));
    void CreatePartToggle(DecalCategory part);
    void UpdateParent(QvrLabelToggle& labelToggle, bool selected, bool instant) const;
    void CloseGap(SceneObject& list, int index, Vec2 size) const;
    bool Takes(DecalCategory part) const { return (Projector().DecalCategories() & part) == part; }
    void OnProjectorChanged(DecalLayerEditScreen::ChangeFlags changes);
    void ShowOptions() const;
    void RestartHighlight();

    Ref<QvrToggle> _mirror, _cutThrough;
    Ref<QvrToggle> _surfacesBodyToggle, _surfacesWindowsToggle, _surfacesAllToggle, _surfacesMixedToggle;
    Ref<SceneObject> _mixedSurfacesRoot;
    Ref<QvrLabelToggle> _partToggleTemplate;
    Ref<LayoutElement> _layoutAnimSpaceFillerTemplate;  // closes the gap that a part leaves
    Ref<SceneObject> _selectedTogglesRoot, _unselectedTogglesRoot;
    Ref<ScrollRect> _selectedTogglesScrollRect, _unselectedTogglesScrollRect;
    std::vector<Ref<SceneObject>> _mirrorActiveIndicators, _cutThroughActiveIndicators;
    float _fillerAnimateOutTime = 0.2f;  // seconds
    Ease _fillerAnimateOutEase = Ease::OutCubic;
    Ref<Material> _highlightMaterial;
    float _highlightRate = 8, _highlightDuration = 1;  // per second; seconds

    std::vector<HighlightMaterialInstances> _highlightMaterialInstances;
    std::map<DecalCategory, Ref<QvrLabelToggle>> _partToggles;
    double _showHighlightUntilTime = 0;
};
