/*
 * Draws a race's path on a map and feeds its shader. Setup binds an entry and its colours,
 * ModifyMesh replaces the graphic's mesh with a RacePathBand, and Update hands the progress along
 * the path to the material modifier, which writes it into the material with its colours and
 * panning. LateUpdate fits the line to the zoom. Width and canvas alpha can be linked, in which
 * case a change of alpha has the mesh built anew.
 */
#include "map/layout/RacePathMapLine.h"

#include "driving/RacePathEntityTracker.h"
#include "engine/core/Time.h"
#include "foundation/MathUtility.h"
#include "map/layout/OverlayUi.h"
#include "map/layout/RacePathBand.h"
#include "map/layout/WorldMapTransform.h"
#include "model/ByContractColor.h"

REGISTER_TYPE(RacePathMapLine);
REGISTER_TYPE(RacePathMapLineMaterialModifier);

// ------------------------------------------------------------------------------------------------------------- colours

void RacePathMapLineMaterialModifier::SetContractColor(ContractColor color) {
    // Leaves the colours as they are where contract colours are not supported.
    if (!_supportsContractColors) return;
    SetColors(ByContractColor(color, _orangeContractColors, _blueContractColors, _pinkContractColors));
}

void RacePathMapLineMaterialModifier::SetValues(float racePathLength, bool fullVisibilityOn, float visibilityPosition,
                                                bool racePathClosed) {
    _racePathLength = racePathLength, _fullVisibilityOn = fullVisibilityOn;
    _visibilityPosition = visibilityPosition, _racePathClosed = racePathClosed;
    UpdateValues();
}

Material* RacePathMapLineMaterialModifier::ModifiedMaterial(Material* base) {
    return DrawWith(_uiRacePathLineShader, base, "RacePathMapLineMaterialModifier");
}

void RacePathMapLineMaterialModifier::Update() {
    // Runs on scaled time, so the pattern slows down and stops together with the game.
    _panOffset += Time::DeltaTime() * _panRate;
    UpdateValues();
}

void RacePathMapLineMaterialModifier::WriteValues(Material& material) const {
    // Static, so the names are turned into ids only once, not at each write.
    static const PropertyId RacePathLineLengthId = "_RacePathLineLength", VisibilityPositionId = "_VisibilityPosition",
                            VisibilityRangeId = "_VisibilityRange", RacePathClosedId = "_RacePathClosed",
                            VisibilityFadeStartOffsetId = "_VisibilityFadeStartOffset",
                            RearAlphaMultiplierId = "_RearAlphaMultiplier",
                            RearFadeRangeMultiplierId = "_RearFadeRangeMultiplier", ForwardTintId = "_ForwardTint",
                            RearTintId = "_RearTint", StartEndFadeRangeId = "_StartEndFadeRange",
                            PanOffsetId = "_PanOffset", ForwardTextureVisibilityId = "_ForwardTextureVisibility",
                            RearTextureVisibilityId = "_RearTextureVisibility",
                            FullVisibilityId = "_FULL_VISIBILITY_ON";
    // Without a chosen contract set the default colours apply.
    const auto& colors = _activeColors ? *_activeColors : _defaultColors;
    material.SetFloat(RacePathLineLengthId, _racePathLength);
    material.SetFloat(VisibilityPositionId, _visibilityPosition);
    material.SetFloat(VisibilityRangeId, _visibilityRange);
    material.SetFloat(RacePathClosedId, _racePathClosed ? 1 : 0);
    material.SetFloat(VisibilityFadeStartOffsetId, _visibilityFadeStartOffset);
    material.SetFloat(RearAlphaMultiplierId, _rearAlphaMultiplier);
    material.SetFloat(RearFadeRangeMultiplierId, _rearFadeRangeMultiplier);
    material.SetVector(ForwardTintId, colors.Primary.ToVec4());
    material.SetVector(RearTintId, colors.Secondary.ToVec4());
    material.SetFloat(StartEndFadeRangeId, _startEndFadeRange);
    material.SetFloat(PanOffsetId, _panOffset);
    material.SetFloat(ForwardTextureVisibilityId, _primaryTextureVisibility);
    material.SetFloat(RearTextureVisibilityId, _secondaryTextureVisibility);
    material.SetKeyword(FullVisibilityId, _fullVisibilityOn);
}

// ---------------------------------------------------------------------------------------------------------------- line

void RacePathMapLine::Setup(const Ref<WorldMapDistrict>& district,
                            std::shared_ptr<const MinimapIconCollection::RacePathEntry> entry) {
    // Only district and rotation are set here, not a position. The line's origin thus stays at the
    // overlay's default, the district's own origin, and the path's points can serve directly as
    // local coordinates.
    auto& overlay = Owner().GetOrAddComponent<OverlayUiOnDistrictPosition>();
    overlay.WorldMapDistrict = district;
    overlay.Rotation = true;
    overlay.SyncPosition();
    _entry = std::move(entry);
    // Remembered from the start, because the tracker may disappear later. Asking again then would
    // make a race in progress look like a path without a tracker, and show it in full.
    _showsProgress = bool(_entry->RacePathEntityTracker);
    if (_entry->ContractColor)
        RacePathMaterialModifier->SetContractColor(*_entry->ContractColor);
    else
        RacePathMaterialModifier->ClearContractColor();
    // After the colours are chosen, since the mark takes the primary one.
    if (EndMark) MarkEnd();
    PlayIntro();
}

void RacePathMapLine::MarkEnd() const {
    const auto& way = _entry->RacePath;
    // A closed path has no end to mark, and an empty one has no last point to read.
    const bool hasEnd = way.HasRacePath && !way.IsClosed && !way.Positions.empty();
    EndMark->Owner().SetActive(hasEnd);
    // The same coordinates as the band's points, so the mark sits on the line's end.
    if (hasEnd) EndMark->Rectangle().SetAnchoredPosition(way.Positions.back());
    EndMark->SetColour(RacePathMaterialModifier->PrimaryColor());
}

void RacePathMapLine::ModifyMesh(UiMesh& mesh) {
    if (mesh.vertices.empty()) return;
    // Read before Clear, which removes the vertices that carry the graphic's colour.
    const Colour32 tint = mesh.vertices.front().colour;
    mesh.Clear();
    // Kept so that Update can tell when the alpha has moved away from what this mesh was built
    // with.
    _lastCanvasAlpha = CanvasGroup ? CanvasGroup->Alpha() : 1;
    // A width of 10 at alpha 0.5 becomes 5, so the line grows thinner as it fades.
    const float width = Width * (CanvasAlphaMultipliesIntoWidth ? _lastCanvasAlpha : 1);
    if (_entry && _entry->RacePath.HasRacePath)
        RacePathBand{width, TileDistance, FixTightCorners, tint}.AddTo(mesh, _entry->RacePath);
}

void RacePathMapLine::Update() {
    // Only a changed alpha that also affects the width is worth a new mesh. Marking the vertices
    // dirty brings ModifyMesh back.
    if (CanvasAlphaMultipliesIntoWidth && CanvasGroup &&
        !MathUtility::IsRelativelySame(CanvasGroup->Alpha(), _lastCanvasAlpha))
        Owner().GetComponent<Graphic>()->SetVerticesDirty();
    if (_entry) ShowProgress();
}

// The tracker gives a fraction of the path, the shader wants a distance: 0.25 of a path of 2000 is
// 500.
void RacePathMapLine::ShowProgress() {
    const auto& way = _entry->RacePath;
    // Once its tracker is gone, the last place that it knew stays.
    if (const auto* tracker = _entry->RacePathEntityTracker.Get())
        _lastRacePathEntityTrackerPosition = way.PathLength * tracker->CurrentTargetTrackT();
    // Full visibility is on just for entries that had no tracker at Setup.
    RacePathMaterialModifier->SetValues(way.PathLength, !_showsProgress, _lastRacePathEntityTrackerPosition,
                                        way.IsClosed);
}

void RacePathMapLine::LateUpdate() {
    if (!WorldMapTransform) return;
    // The line is scaled with the zoom and the end mark by the inverse: a scale of 4 gives the
    // mark 0.25, and the two cancel out.
    const float scale = WorldMapTransform->ScaleForZoom();
    Owner().SetLocalScale(Vec3{scale});
    if (EndMark) EndMark->Owner().SetLocalScale(Vec3{1 / scale});  // as large from near and far
}
