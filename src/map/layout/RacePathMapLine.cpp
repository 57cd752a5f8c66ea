#include "map/layout/RacePathMapLine.h"

#include "driving/RacePathEntityTracker.h"
#include "engine/core/Time.h"
#include "foundation/MathUtility.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "map/layout/OverlayUi.h"
#include "map/layout/RacePathBand.h"
#include "map/layout/WorldMapTransform.h"

REGISTER_TYPE(RacePathMapLine);
REGISTER_TYPE(RacePathMapLineMaterialModifier);

// ------------------------------------------------------------------------------------------------------------- colours

void RacePathMapLineMaterialModifier::SetContractColor(ContractColor color) {
    if (!_supportsContractColors) return;
    switch (color) {
        case ContractColor::Orange:
            return SetColors(_orangeContractColors);
        case ContractColor::Blue:
            return SetColors(_blueContractColors);
        case ContractColor::Pink:
            return SetColors(_pinkContractColors);
    }
    ClearContractColor();
}

void RacePathMapLineMaterialModifier::SetValues(float racePathLength, bool fullVisibilityOn, float visibilityPosition,
                                                bool racePathClosed) {
    _racePathLength = racePathLength, _fullVisibilityOn = fullVisibilityOn;
    _visibilityPosition = visibilityPosition, _racePathClosed = racePathClosed;
    UpdateValues();
}

Material* RacePathMapLineMaterialModifier::ModifiedMaterial(Material* base) {
    if (!_uiRacePathLineShader) return base;
    _modifiedMaterial = CopyWith(*_uiRacePathLineShader, base, "RacePathMapLineMaterialModifier");
    UpdateValues();
    return _modifiedMaterial.get();
}

void RacePathMapLineMaterialModifier::Update() {
    _panOffset += Time::DeltaTime() * _panRate;
    UpdateValues();
}

void RacePathMapLineMaterialModifier::UpdateValues() const {
    if (!_modifiedMaterial) return;
    auto& material = *_modifiedMaterial;
    const auto& colors = _activeColors ? *_activeColors : _defaultColors;
    material.SetFloat("_RacePathLineLength", _racePathLength);
    material.SetFloat("_VisibilityPosition", _visibilityPosition);
    material.SetFloat("_VisibilityRange", _visibilityRange);
    material.SetFloat("_RacePathClosed", _racePathClosed ? 1 : 0);
    material.SetFloat("_VisibilityFadeStartOffset", _visibilityFadeStartOffset);
    material.SetFloat("_RearAlphaMultiplier", _rearAlphaMultiplier);
    material.SetFloat("_RearFadeRangeMultiplier", _rearFadeRangeMultiplier);
    material.SetVector("_ForwardTint", colors.Primary.ToVec4());
    material.SetVector("_RearTint", colors.Secondary.ToVec4());
    material.SetFloat("_StartEndFadeRange", _startEndFadeRange);
    material.SetFloat("_PanOffset", _panOffset);
    material.SetFloat("_ForwardTextureVisibility", _primaryTextureVisibility);
    material.SetFloat("_RearTextureVisibility", _secondaryTextureVisibility);
    material.SetKeyword("_FULL_VISIBILITY_ON", _fullVisibilityOn);
}

void RacePathMapLineMaterialModifier::OnDisable() {
    GraphicEffect::OnDisable();
    _modifiedMaterial.reset();
}

// ---------------------------------------------------------------------------------------------------------------- line

void RacePathMapLine::Setup(const Ref<WorldMapDistrict>& district,
                            std::shared_ptr<const MinimapIconCollection::RacePathEntry> entry) {
    auto& overlay = Owner().GetOrAddComponent<OverlayUiOnDistrictPosition>();
    overlay.WorldMapDistrict = district;
    overlay.Rotation = true;
    overlay.SyncPosition();
    _entry = std::move(entry);
    _showsProgress = bool(_entry->RacePathEntityTracker);
    if (_entry->ContractColor)
        RacePathMaterialModifier->SetContractColor(*_entry->ContractColor);
    else
        RacePathMaterialModifier->ClearContractColor();
    UiAnimationUtility::QueueIntroAnimation(Owner(), *IntroAnimation);
}

void RacePathMapLine::ModifyMesh(UiMesh& mesh) {
    if (mesh.vertices.empty()) return;
    const Colour32 tint = mesh.vertices.front().colour;
    mesh.Clear();
    _lastCanvasAlpha = CanvasGroup ? CanvasGroup->Alpha() : 1;
    const float width = Width * (CanvasAlphaMultipliesIntoWidth ? _lastCanvasAlpha : 1);
    if (_entry && _entry->RacePath.HasRacePath)
        RacePathBand{width, TileDistance, FixTightCorners, tint}.AddTo(mesh, _entry->RacePath);
}

void RacePathMapLine::Update() {
    if (CanvasAlphaMultipliesIntoWidth && CanvasGroup &&
        !MathUtility::IsRelativelySame(CanvasGroup->Alpha(), _lastCanvasAlpha))
        Owner().GetComponent<Graphic>()->SetVerticesDirty();
    if (_entry) ShowProgress();
}

void RacePathMapLine::ShowProgress() {
    const auto& way = _entry->RacePath;
    // Once its tracker is gone, the last place that it knew stays.
    if (const auto* tracker = _entry->RacePathEntityTracker.Get())
        _lastRacePathEntityTrackerPosition = way.PathLength * tracker->CurrentTargetTrackT();
    RacePathMaterialModifier->SetValues(way.PathLength, !_showsProgress, _lastRacePathEntityTrackerPosition,
                                        way.IsClosed);
}

void RacePathMapLine::LateUpdate() {
    if (WorldMapTransform) Owner().SetLocalScale(Vec3{WorldMapTransform->ScaleForZoom()});
}

Task<> RacePathMapLine::PreDisposeDestroyAsync() {
    IntroAnimation->Kill();
    return UiAnimationUtility::PlaySmoothlyAsync(*OutroAnimation);
}
