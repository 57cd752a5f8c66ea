// A way on a map: a band along its points, in metres of the district's world.
#pragma once
#include "driving/MinimapIconCollection.h"
#include "ui/AnimatedScreen.h"
#include "ui/effects/GraphicEffect.h"

class OverlayUiOnDistrictPosition;
class WorldMapDistrict;
class WorldMapTransform;

// Feeds the line's shader: how far somebody has come, and the colours of the contract.
class RacePathMapLineMaterialModifier final : public GraphicEffect {
public:
    struct RacePathLineColors {
        Colour Primary, Secondary;  // still to come, and behind
        FIELDS(RacePathLineColors, Primary, Secondary)
    };

    void SetContractColor(ContractColor color);
    void ClearContractColor() { SetColors(_defaultColors); }
    Colour PrimaryColor() const { return _activeColors ? _activeColors->Primary : _defaultColors.Primary; }
    // Without full visibility the way counts from the position on.
    void SetValues(float racePathLength, bool fullVisibilityOn, float visibilityPosition, bool racePathClosed);

    Material* ModifiedMaterial(Material* base) override;
    void Update() override;
    FIELDS(RacePathMapLineMaterialModifier, _uiRacePathLineShader, _rearAlphaMultiplier, _rearFadeRangeMultiplier,
           _panRate, _visibilityRange, _visibilityFadeStartOffset, _startEndFadeRange, _primaryTextureVisibility,
           _secondaryTextureVisibility, _defaultColors, _orangeContractColors, _blueContractColors, _pinkContractColors,
           _supportsContractColors)

private:
    void SetColors(const RacePathLineColors& colors) { _activeColors = colors, UpdateValues(); }
    void WriteValues(Material& material) const override;

    Ref<Shader> _uiRacePathLineShader;
    float _rearAlphaMultiplier = 1, _rearFadeRangeMultiplier = 1, _panRate = 0, _visibilityRange = 1e6f,
          _visibilityFadeStartOffset = 0, _startEndFadeRange = 0, _primaryTextureVisibility = 0,
          _secondaryTextureVisibility = 0;
    RacePathLineColors _defaultColors, _orangeContractColors, _blueContractColors, _pinkContractColors;
    bool _supportsContractColors = true;

    std::optional<RacePathLineColors> _activeColors;
    bool _fullVisibilityOn = true, _racePathClosed = false;
    float _racePathLength = 0, _visibilityPosition = 0, _panOffset = 0;
};

class RacePathMapLine final : public AnimatedScreen, public IMeshModifier {
public:
    float Width = 12, TileDistance = 30;  // metres
    bool FixTightCorners = true;          // no quad folds back over the one before
    bool CanvasAlphaMultipliesIntoWidth = true;
    Ref<::CanvasGroup> CanvasGroup;
    Ref<::WorldMapTransform> WorldMapTransform;  // whose scale it takes
    Ref<RacePathMapLineMaterialModifier> RacePathMaterialModifier;
    Ref<Graphic> EndMark;  // of ways that don't lead back to their start

    void Setup(const Ref<WorldMapDistrict>& district,
               std::shared_ptr<const MinimapIconCollection::RacePathEntry> entry);
    void ModifyMesh(UiMesh& mesh) override;
    void Update() override;
    void LateUpdate() override;
    FIELDS_OF_DERIVED(RacePathMapLine, AnimatedScreen, Width, TileDistance, FixTightCorners,
                      CanvasAlphaMultipliesIntoWidth, CanvasGroup, WorldMapTransform, RacePathMaterialModifier, EndMark)

private:
    void ShowProgress();
    void MarkEnd() const;

    std::shared_ptr<const MinimapIconCollection::RacePathEntry> _entry;
    bool _showsProgress = false;
    float _lastRacePathEntityTrackerPosition = 0;  // metres
    float _lastCanvasAlpha = 1;
};
