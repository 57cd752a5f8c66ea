/*
 * Shows the part of the world map around the car, with the icons and race paths that the registry
 * marks for the minimap. Setup picks the car's district and then follows the registry, whose
 * events add and remove what is shown. In each LateUpdate the map moves after the car first, and
 * then the arrows at the rim are set from the icons' new positions. Until Setup has found a
 * district, only the outline and the buttons are kept up to date.
 */
#include "map/Minimap.h"

#include "engine/controls/Focus.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "flows/QuickSettingsScreen.h"
#include "foundation/InstancingStage.h"
#include "foundation/VectorUtility.h"
#include "map/layout/MinimapIcon.h"
#include "map/layout/RacePathMapLine.h"
#include "map/layout/WorldMapDistrict.h"
#include "map/layout/WorldMapMetagameZone.h"
#include "map/layout/WorldMapTransform.h"
#include "map/minimap/MinimapOffscreenIndicator.h"

REGISTER_TYPE(Minimap);
REGISTER_TYPE(MinimapOffscreenIndicator);

static constexpr float SnapDistance = 25;  // metres: farther than any car drives between two frames

// A button that is off stays faintly visible, but lets presses through to what lies behind it.
static void SwitchOn(CanvasGroup& button, bool isEnabled) {
    button.SetAlpha(isEnabled ? 1 : 0.2f);
    button.SetInteractable(isEnabled);
    button.SetBlocksRaycasts(isEnabled);
}

void Minimap::Awake() {
    _openMap.AddBinding("<Keyboard>/m").AddBinding("<Gamepad>/select");
    // The car manager is read at the click, so Setup may fill it in later.
    _quickSettingsButton->OnClick().Add(
        this, [this] { QuickSettingsScreen::ShowToDriver(_carManager, DestroyToken()).Forget(); });
}

void Minimap::Update() {
    const bool leadsOn = !LeadsNowhere();
    SwitchOn(*_photoButtonCanvasGroup, _isPhotoButtonEnabled && leadsOn);
    // The key's hint and the key itself share this condition, so the hint never promises a key
    // that does nothing.
    const bool opensMap = leadsOn && OnClick().HasHandlers() && !Focus::HasKeys();  // nothing lies over the drive
    _mapCap->SetActive(opensMap);
    if (opensMap && _openMap.WasPressed()) OnClick()();
}

void Minimap::Setup(DistrictDefinition& district, CarManager& car, bool photoButtonEnabled,
                    bool quickSettingsButtonEnabled) {
    _offscreenIndicatorTemplate->Owner().SetActive(false);
    _minimapRacePathTemplate->Owner().SetActive(false);
    _minimapRacePathTemplateDirectionless->Owner().SetActive(false);
    _carManager = &car;
    const auto districts = _worldMapTransform->Owner().GetAllInChildren<WorldMapDistrict>(true);
    const auto active = std::ranges::find(districts, &district, &WorldMapDistrict::DistrictDefinition);
    // Without a matching district the whole minimap switches off and the registry is not followed.
    if (active == districts.end()) return Owner().SetActive(false);
    _activeWorldMapDistrict = *active;
    for (auto* shown : districts) shown->SetVisible(shown == *active);
    if (auto* zone = _worldMapTransform->Owner().GetInChildren<WorldMapMetagameZone>()) zone->SetVisible(false);
    _isPhotoButtonEnabled = photoButtonEnabled;
    SwitchOn(*_photoButtonCanvasGroup, photoButtonEnabled);
    SwitchOn(*_quickSettingsButtonCanvasGroup, quickSettingsButtonEnabled);
    // Comes last, because entries that already exist are added right here and need the active
    // district.
    FollowRegistry();
}

// ------------------------------------------------------------------------------------------------------- what it shows

void Minimap::FollowRegistry() {
    auto& icons = Icons::Instance();
    // Dropping the earlier subscriptions keeps a second Setup from handling each event twice.
    _registryEvents.clear();
    _registryEvents.push_back(icons.OnIconAdded.Subscribe([this](const auto& entry) { AddIcon(entry); }));
    _registryEvents.push_back(icons.OnIconRemoved.Subscribe([this](const auto& entry) { RemoveIcon(entry); }));
    _registryEvents.push_back(icons.OnRacePathAdded.Subscribe([this](const auto& entry) { AddRacePath(entry); }));
    _registryEvents.push_back(icons.OnRacePathRemoved.Subscribe([this](const auto& entry) { RemoveRacePath(entry); }));
    // The events tell only of later changes, so what is already registered is added by hand. An
    // entry that comes both ways is caught by the duplicate checks.
    for (const auto& entry : icons.IconEntries()) AddIcon(entry);
    for (const auto& entry : icons.RacePathEntries()) AddRacePath(entry);
}

void Minimap::AddIcon(const std::shared_ptr<const Icons::IconEntry>& entry) {
    if (!Icons::Has(entry->Visibility, Icons::Visibility::Minimap)) return;
    if (std::ranges::find(_icons, entry, &ShownIcon::Entry) != _icons.end()) return;
    const auto& original = entry->Template.Get();
    ShownIcon shown{entry, {}, {}};
    shown.Icon = &InstancingStage::InstantiateUi(
        original, &_iconsContainer->Owner(), [&](MinimapIcon& icon) { icon.Setup(_activeWorldMapDistrict, entry); });
    // Whether there is an arrow, and its colour, is read from the template rather than from the
    // new icon. Other icons keep an empty Arrow, which the later steps check for.
    if (original.VisibleOffscreen)
        shown.Arrow = &InstancingStage::InstantiateUiTemplate(
            *_offscreenIndicatorTemplate,
            [&](MinimapOffscreenIndicator& arrow) { arrow.Setup(original.PrimaryColor); });
    _icons.push_back(std::move(shown));
    SortIcons();
}

void Minimap::SortIcons() {
    // Stable, so icons of equal order stay as they came: orders 2, 0, 2 become 0, 2, 2 with the
    // first 2 still ahead of the second.
    std::ranges::stable_sort(_icons, {}, [](const auto& shown) { return shown.Icon->SortingOrder; });
    for (int i = 0; i < int(_icons.size()); ++i) _icons[std::size_t(i)].Icon->Owner().SetSiblingIndex(i);
}

void Minimap::RemoveIcon(const std::shared_ptr<const Icons::IconEntry>& entry) {
    const auto found = std::ranges::find(_icons, entry, &ShownIcon::Entry);
    // Removals are reported for entries that the minimap never took as well.
    if (found == _icons.end()) return;
    // A copy, since erasing the element would leave a reference to it dangling.
    const auto shown = *found;
    _icons.erase(found);
    // The icon leaves the list at once but may take its time to go. The arrow has no such farewell
    // and is destroyed directly.
    DisposeDestroyAsync(shown.Icon).Forget();
    if (shown.Arrow) Destroy(&shown.Arrow->Owner());
}

void Minimap::AddRacePath(const std::shared_ptr<const Icons::RacePathEntry>& entry) {
    if (!Icons::Has(entry->Visibility, Icons::Visibility::Minimap)) return;
    // Only the active district is visible, so a path of another one would have no ground under it.
    if (entry->LocatedDistrict != _activeWorldMapDistrict->DistrictDefinition()) return;
    if (std::ranges::find(_racePaths, entry, &ShownPath::Entry) != _racePaths.end()) return;
    const auto& original =
        entry->RacePath.IsDirectionless ? *_minimapRacePathTemplateDirectionless : *_minimapRacePathTemplate;
    auto& line = InstancingStage::InstantiateUiTemplate(
        original, [&](RacePathMapLine& line) { line.Setup(_activeWorldMapDistrict, entry); });
    _racePaths.push_back({entry, &line});
}

void Minimap::RemoveRacePath(const std::shared_ptr<const Icons::RacePathEntry>& entry) {
    const auto found = std::ranges::find(_racePaths, entry, &ShownPath::Entry);
    if (found == _racePaths.end()) return;
    // Copied before the erase, as with the icons.
    const auto line = found->Line;
    _racePaths.erase(found);
    DisposeDestroyAsync(line).Forget();
}

// ------------------------------------------------------------------------------------------------------------- buttons

void Minimap::ShowOutline(bool positive) {
    // Asking again for the same outline must not restart its fade.
    if (_showingOutline && _showingOutlineIsPositive == positive) return;
    (positive ? _mapOutlinePositiveColorSet : _mapOutlineNegativeColorSet)->Apply();
    // Starting from nothing hides the change of colours; PulseOutline then brings the new ones in.
    _mapOutlineCanvasGroup->SetAlpha(0);
    _showingOutline = true, _showingOutlineIsPositive = positive;
}

// ---------------------------------------------------------------------------------------------------------- each frame

void Minimap::LateUpdate() {
    // Stands before the check because the outline needs neither car nor district.
    PulseOutline();
    if (!_carManager || !_activeWorldMapDistrict) return;
    FollowCar();
    PointToIconsOutside();
}

void Minimap::PulseOutline() {
    // The remainder is taken before the narrowing to float, so the wave stays smooth however long
    // the clock has run.
    const float wave = std::sin(float(std::fmod(Time::UnscaledNow() * _mapOutlinePulseRate, 2 * M_PI)));
    // With a least alpha of 0.4 the target swings between 0.4 and 1 and is 0.7 in the middle of
    // the wave. Once no outline is wanted it is 0, and the same limited step fades it out.
    const float target = _showingOutline ? MathUtility::Remap(wave, -1, 1, _mapOutlineFadeMinAlpha, 1) : 0;
    const float step = _mapOutlineFadeRate * Time::UnscaledDeltaTime();
    _mapOutlineCanvasGroup->SetAlpha(MathUtility::MoveTowards(_mapOutlineCanvasGroup->Alpha(), target, step));
}

Vec3 Minimap::ViewDirection(float speed) const {
    if (const auto* camera = Camera::Main()) return camera->Owner().ForwardAxis();
    const auto& body = _carManager->Rigidbody();
    // Without a camera the car's nose counts up to speed 20 and its direction of travel from 50
    // on; at 35 both count half. A slow car's velocity says too little about where it is heading.
    return glm::mix(body.Rotation() * Forward, VectorUtility::Normalised(body.Velocity()),
                    MathUtility::Clamp01((speed - 20) / 30));
}

void Minimap::FollowCar() {
    const float dt = Time::UnscaledDeltaTime();
    const float speed = _carManager->GetCarSimulatorState().Body.Dynamic.Speed;
    // From 0 at the low threshold to 1 at the high one: with thresholds 10 and 50, speed 30 gives
    // 0.5. It drives both the look-ahead and the zoom.
    const float swiftness =
        MathUtility::Clamp01(MathUtility::InverseLerpUnclamped(_lowSpeedThreshold, _highSpeedThreshold, speed));
    _lookAhead = MathUtility::LerpOverTime(
        _lookAhead, MathUtility::Lerp(_minimapLookAheadLowSpeed, _minimapLookAheadHighSpeed, swiftness),
        _lookAheadSmoothing, dt);
    // Flattened, so that a camera looking down neither shortens the look-ahead nor disturbs the
    // heading.
    const Vec3 view = VectorUtility::ZeroY(ViewDirection(speed));
    const float heading = ToEuler(LookRotation(view)).y;
    const Vec3 ahead = _carManager->Rigidbody().Position() + VectorUtility::Normalised(view) * _lookAhead;

    auto& map = *_worldMapTransform;
    // The point ahead of the car, not the car itself, goes into the middle. The result builds on
    // the view of the last sync, so it must be found before the map is set below.
    const Vec2 target =
        map.GetFocusPositionForTarget(_activeWorldMapDistrict->DistrictScenePositionToWorldSpace(ahead));
    // Takes the shorter way round: from 350 to 10 degrees the plain difference is -340, but the
    // turn is 20.
    const float turn = std::remainder(heading - map.Rotation(), 360.0f);
    // One call for all three values, so the artwork is moved once and never shows a half-updated
    // view.
    map.Set(VectorUtility::LerpOverTime(map.Focus(), target, _focusSmoothing, dt),
            MathUtility::LerpOverTime(map.Zoom(), 1 - swiftness, _zoomSmoothing, dt),
            map.Rotation() + turn * MathUtility::Clamp01(MathUtility::GetLerpOverTime(_rotationSmoothing, dt)));
    // After a jump, such as a car placed somewhere new, gliding would sweep across the map, so
    // view, zoom and heading are taken over at once.
    if (glm::distance(map.Focus(), target) > SnapDistance) map.Set(target, 1 - swiftness, heading);
}

void Minimap::PointToIconsOutside() {
    const auto corners = _minimapContainer->WorldCorners();
    const Vec3 centre = _minimapContainer->Owner().Position();
    // Half the width between opposite corners, used as the radius of a round map: corners at x =
    // 100 and 300 give 100.
    const float radius = (corners[2].x - corners[0].x) / 2;
    for (const auto& [entry, icon, arrow] : _icons) {
        // The icon may be gone already, and an icon that is not shown offscreen has no arrow.
        if (!icon || !arrow) continue;
        const Vec3 way = icon->Owner().Position() - centre;
        // Measured to the icon's position, not its edge, so the arrow appears when that point
        // crosses the rim.
        arrow->SetShowing(glm::length(way) > radius);
        // Set for hidden arrows too, so that one points the right way in the frame in which it
        // appears.
        arrow->SetAngle(SignedAngle(Up, way, Forward));
    }
}
