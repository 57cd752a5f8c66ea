// The small map over a drive: the district around the player's car, turned so that the view points up. The template
// ui/map/Minimap holds one, which driving displays include.
#pragma once
#include "cars/CarManager.h"
#include "driving/MinimapIconCollection.h"
#include "engine/input/InputAction.h"
#include "ui/GraphicColorSet.h"
#include "ui/QvrButton.h"

class Camera;
class MinimapOffscreenIndicator;
class RacePathMapLine;
class WorldMapDistrict;
class WorldMapTransform;

class Minimap final : public Component {
public:
    Event<>& OnClick() const { return _minimapButton->OnClick; }
    Event<>& OnPhotoModeClick() const { return _photoButton->OnClick(); }
    std::function<bool()> LeadsNowhere = [] { return false; };  // both do nothing then, and look like it

    // Where the maps don't know the district, it goes away.
    void Setup(DistrictDefinition& district, CarManager& car, bool photoButtonEnabled, bool quickSettingsButtonEnabled);
    // Pulses around it: a contract gains by what the player does, or has failed.
    void ShowOutline(bool positive);
    void HideOutline() { _showingOutline = false; }

    void Awake() override;
    void OnEnable() override { _keys.Enable(); }
    void OnDisable() override { _keys.Disable(); }
    void OnDestroy() override { _registryEvents.clear(); }
    void Update() override;
    void LateUpdate() override;
    FIELDS(Minimap, _minimapButton, _photoButton, _photoButtonCanvasGroup, _quickSettingsButton,
           _quickSettingsButtonCanvasGroup, _worldMapTransform, _minimapContainer, _iconsContainer,
           _offscreenIndicatorTemplate, _minimapRacePathTemplate, _minimapRacePathTemplateDirectionless,
           _mapOutlineCanvasGroup, _mapOutlinePositiveColorSet, _mapOutlineNegativeColorSet, _lowSpeedThreshold,
           _highSpeedThreshold, _minimapLookAheadLowSpeed, _minimapLookAheadHighSpeed, _zoomSmoothing,
           _rotationSmoothing, _focusSmoothing, _lookAheadSmoothing, _mapOutlinePulseRate, _mapOutlineFadeRate,
           _mapOutlineFadeMinAlpha, _mapCap)

private:
    using Icons = MinimapIconCollection;
    struct ShownIcon {
        std::shared_ptr<const Icons::IconEntry> Entry;
        Ref<MinimapIcon> Icon;
        Ref<MinimapOffscreenIndicator> Arrow;  // of those that show beyond the edge
    };
    struct ShownPath {
        std::shared_ptr<const Icons::RacePathEntry> Entry;
        Ref<RacePathMapLine> Line;
    };

    void FollowRegistry();
    void AddIcon(const std::shared_ptr<const Icons::IconEntry>& entry);
    void RemoveIcon(const std::shared_ptr<const Icons::IconEntry>& entry);
    void SortIcons();
    void AddRacePath(const std::shared_ptr<const Icons::RacePathEntry>& entry);
    void RemoveRacePath(const std::shared_ptr<const Icons::RacePathEntry>& entry);
    void PulseOutline();
    Vec3 ViewDirection(float speed) const;
    void FollowCar();
    void PointToIconsOutside();

    Ref<Button> _minimapButton;
    Ref<QvrButtonBase> _photoButton, _quickSettingsButton;
    Ref<CanvasGroup> _photoButtonCanvasGroup, _quickSettingsButtonCanvasGroup, _mapOutlineCanvasGroup;
    Ref<WorldMapTransform> _worldMapTransform;
    Ref<RectTransform> _minimapContainer, _iconsContainer;
    Ref<MinimapOffscreenIndicator> _offscreenIndicatorTemplate;
    Ref<RacePathMapLine> _minimapRacePathTemplate, _minimapRacePathTemplateDirectionless;
    Ref<GraphicColorSet> _mapOutlinePositiveColorSet, _mapOutlineNegativeColorSet;
    float _lowSpeedThreshold = 40, _highSpeedThreshold = 200;               // km/h
    float _minimapLookAheadLowSpeed = 26, _minimapLookAheadHighSpeed = 48;  // metres
    float _zoomSmoothing = 2, _rotationSmoothing = 6;                       // rates a second
    float _focusSmoothing = 12, _lookAheadSmoothing = 2;
    float _mapOutlinePulseRate = 3.93f, _mapOutlineFadeRate = 4;  // radians and alpha a second
    float _mapOutlineFadeMinAlpha = 0.35f;

    Ref<SceneObject> _mapCap;  // the key, where the map opens
    bool _isPhotoButtonEnabled = false;

    InputActionMap _keys{"Minimap"};
    InputAction& _openMap = _keys.Add("open map");
    Ref<WorldMapDistrict> _activeWorldMapDistrict;
    Ref<CarManager> _carManager;
    float _lookAhead = 0;
    bool _showingOutline = false, _showingOutlineIsPositive = false;
    std::vector<ShownIcon> _icons;  // from the lowest to the highest
    std::vector<ShownPath> _racePaths;
    std::vector<Subscription> _registryEvents;
};
