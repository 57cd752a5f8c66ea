// The map of the whole city: where the player is, what there is to drive, and the way there. It is made once for a run
// of the game's loop and follows the active car and its contracts even while it is closed.
//
// Places open it, say where the player is, and wait for the first of OnNavRequestGenerated and OnClose.
//
// Its code lies in world/: the screen itself, its content, what is chosen, how its icons make room, and its animations.
#pragma once
#include "app/navigation/IWorldMap.h"
#include "backend/GameServerClient.h"
#include "driving/MinimapIconCollection.h"
#include "foundation/DestroyOnDispose.h"
#include "shell/HeaderBar.h"

class ActiveContractListDisplay;
class DailyMissionProgressList;
class DynamicDistrictTitle;
class MapRoom;
class MarkerMapIconCollection;
class QvrTapToContinue;
class RacePathMapLine;
class WorldMapBlackmarketIcon;
class WorldMapBlackmarketWidget;
class WorldMapCarDealerIcon;
class WorldMapCarDealerWidget;
class WorldMapChallengeIcon;
class WorldMapChallengeWidget;
class WorldMapContractIcon;
class WorldMapContractStartedIntroAnimation;
class WorldMapDistrict;
class WorldMapDistrictInfoSidebar;
class WorldMapDistrictLockIcon;
class WorldMapGarageIcon;
class WorldMapGarageWidget;
class WorldMapIcon;
class WorldMapLocationIcon;
class WorldMapMetagameZone;
class WorldMapNewsFeedIcon;
class WorldMapRaceIcon;
class WorldMapRaceWidget;
class WorldMapScreenController;
class WorldMapTransform;
class WorldMapWidget;
struct ContractProcessModeBase;
struct WorldMapTransformPostModification;

class WorldMapScreen final : public Component, public IWorldMap, public IRuntimeDestroyOnDispose {
public:
    static WorldMapScreen* Instance() { return dynamic_cast<WorldMapScreen*>(IWorldMap::Instance.Get()); }
    // Lives until it is disposed.
    static WorldMapScreen& Instantiate(const Ref<::GameServerClient>& gameServerClient);

    Event<> OnOpen;

    // Draws the map once, which takes long the first time. For behind a cover.
    Task<> Prepare(CancelToken ct);

    bool IsOpen() const override { return _open; }
    bool IsPlayingAnimationSequence() const { return _isPlayingAnimationSequence; }
    void Open() override;
    void Close(bool skipAnimation) override;

    // Where the player is now. Each clears what was there before.
    void EnteredDistrict(DistrictDefinition& district);
    void EnteredGarage();
    void EnteredBlackmarket();
    void EnteredCarDealer(CarDealerDefinition& carDealer);
    void ClearCurrentLocation();

    void SelectDistrict(DistrictDefinition& district, bool snapCamera) override;
    void FocusOn(Vec2 position, std::optional<float> zoom = {});  // of the screen
    void JumpTo(Vec3 place);                                      // the icons, too

    Task<> PlayContractIntroAnimation(Ref<Contract> contract) override;
    Task<> PlayKeyEarnedAnimation(Ref<DistrictDefinition> district, int keyCount) override;
    Task<> PlayDistrictFocusAnimation(Ref<DistrictDefinition> district);
    // For those who work on them: the last key to some district, some contract of the driven car.
    void PlayRandomKeyEarnedAnim();
    void PlayRandomContractIntroAnim();

    // What lessons point at: the button to the contracts, and a race, which the map turns to. None where it has no
    // icon.
    SceneObject* ActivateContractTutorialRect() const;
    Ref<RectTransform> PointAtRace(const Ref<ContractRace>& race);

    void Update() override {
        if (!_gameServerClient) return;  // the session may end before the map
        RefreshSelection();
        MakeRoom();
    }
    void OnDestroy() override { _transition.Kill(); }
    void PreDisposeDestroy() override;
    FIELDS(WorldMapScreen, _inputBlocker, _introAnimation, _outroAnimation, _hideUiAnimation, _presentUiAnimation,
           _contractStartedIntroAnimation, _controller, _worldMapTransform, _raceIconTemplate, _challengeIconTemplate,
           _raceWidgetTemplate, _challengeWidgetTemplate, _garageWidgetTemplate, _carDealerWidgetTemplate,
           _blackmarketWidgetTemplate, _minimapRacePathTemplate, _minimapRacePathTemplateNoDirection,
           _minimapRacePathInactiveTemplate, _minimapRacePathTemplateInactiveNoDirection,
           _markerMapIconCollectionTemplate, _markerMapIconInactiveCollectionTemplate, _minimapIconsContainer,
           _activeContractListDisplay, _dailyMissionProgressList, _dynamicDistrictTitle, _districtInfoSidebar,
           _tapToContinue, _introZoomOffsetFrom, _outroZoomOffsetTo, _introZoomOffsetEase, _outroZoomOffsetEase,
           _clickTweenDuration, _clickTweenEase, _interactionZoomOffset, _interactionZoomOffsetChangeRate,
           _interactionFocusOffsetChangeRate, _districtSelectFocusOffsetRatio)

private:
    using Icons = MinimapIconCollection;
    using Area = std::pair<Vec3, Vec3>;  // two corners, in the world

    // ------------------------------------------------------------------ the screen (world/WorldMapScreen.cpp)
    void Setup(::GameServerClient& gameServerClient);
    void HideTemplates() const;
    void FollowPlayer();
    void ListenToParts();
    void ListenToIcons();
    Task<> ShowOpen();
    void LookAtPlayer(Vec3 place);
    template<class Icon>
    void ArriveAt(Icon& icon);
    void HoldHeader();
    void PlayIntro(bool isLaidOut);
    void PlayOutro(bool skipAnimation);
    void Leave();  // once the outro has played
    // Comes or goes with a movement towards the viewer.
    Sequence Moving(Sequence sequence, std::optional<float> from, float to, const Easing& ease) const;
    void RunContracts(std::shared_ptr<const ContractProcessModeBase> mode);
    GameData& Player() const { return _gameServerClient->GameData(); }

    // ------------------------------------------------------------------ what it shows (world/WorldMapContent.cpp)
    void ReinitialiseMapContent();
    void CleanUpMapContent();
    void SetupMapContentForCar(Car& car);
    void RefreshDistrictLockStates();
    void ActiveContractAdded(const Ref<Contract>& contract);
    void ActiveContractRemoved(const Ref<Contract>& contract);
    void RemoveContractIcon(const Ref<WorldMapContractIcon>& icon);
    void FollowRegistry();
    void OnMapIconAdded(const std::shared_ptr<const Icons::IconEntry>& entry);
    void OnMapRacePathAdded(const std::shared_ptr<const Icons::RacePathEntry>& entry);
    void OnMapMarkerCollectionAdded(const std::shared_ptr<const Icons::MarkerCollectionEntry>& entry);
    Ref<WorldMapDistrict> Find(const Ref<DistrictDefinition>& district) const;  // none where the map lacks it

    // ------------------------------------------------------------------ what is chosen (world/WorldMapSelection.cpp)
    void UpdateSelection(const SceneObject* selected);
    void HighlightContract(const SceneObject* selected);
    void RefreshSelection();
    void RefreshTitle();
    Ref<WorldMapDistrict> DistrictInMiddle() const;  // none over the sea
    void FocusOn(const Area& area);
    void FocusOn(const ActivityDefinition& activity);
    void SelectIcon(WorldMapLocationIcon& icon);
    // Follows the icon, where one is given.
    template<class Widget, class SetUp, class Travel>
    void ShowWidget(const Ref<Widget>& original, const Ref<SceneObject>& icon, SetUp setUp, Travel travel);
    template<class Widget>
    Widget* Shown() const;
    template<class Widget, class Activity>
    void SetUp(Widget& widget, const Ref<Activity>& activity);
    void ChooseGarage(WorldMapGarageIcon& icon);
    void ChooseCarDealer(WorldMapCarDealerIcon& icon);
    void ChooseBlackmarket(WorldMapBlackmarketIcon& icon);
    void ChooseRace(WorldMapRaceIcon& icon);
    void ChooseChallenge(WorldMapChallengeIcon& icon);
    Ref<WorldMapContractIcon> WhatIsOpenOf(const Ref<Contract>& contract) const;  // the first that can be driven
    void BeginKeysAt(const Ref<WorldMapContractIcon>& icon);                      // until something is chosen
    Task<> ShowNews();

    // ------------------------------------------------------------------ who stands where (world/WorldMapCrowd.cpp)
    void MakeRoom();
    void TakeInterface(MapRoom& room, const RectTransform& map) const;
    std::vector<Ref<WorldMapIcon>> IconsByImportance() const;

    // ------------------------------------------------------------------ its animations (world/WorldMapAnimations.cpp)
    struct LockDown;
    std::shared_ptr<LockDown> BlockEverything();
    Scope PlayingScope();
    Task<> OpenForAnimation();
    void EndAnimation();
    Task<> CloseAfterAnimation(std::shared_ptr<LockDown> blocked);
    void ResetSelection();
    void AppendTapToContinue(Sequence& sequence);
    Sequence FocusStep(const WorldMapDistrict& district);
    using Reveals = std::vector<Ref<AnimationSequence>>;
    void AppendPresentUi(Sequence& sequence, const Reveals& reveals) const;
    Reveals RevealsOfContracts(const std::function<bool(const WorldMapContractIcon&)>& wanted) const;  // west to east
    void AddRevealsOfPlaces(Reveals& reveals, const DistrictDefinition* leavesOutLockOf = nullptr) const;
    Task<> Play(Sequence sequence);

    // ------------------------------------------------------------------ parts of the template
    Ref<SceneObject> _inputBlocker;
    Ref<AnimationSequence> _introAnimation, _outroAnimation;
    Ref<AnimationSequence> _hideUiAnimation, _presentUiAnimation;  // while something plays on the map
    Ref<WorldMapContractStartedIntroAnimation> _contractStartedIntroAnimation;
    Ref<WorldMapScreenController> _controller;
    Ref<WorldMapTransform> _worldMapTransform;
    Ref<WorldMapRaceIcon> _raceIconTemplate;
    Ref<WorldMapChallengeIcon> _challengeIconTemplate;
    Ref<WorldMapRaceWidget> _raceWidgetTemplate;
    Ref<WorldMapChallengeWidget> _challengeWidgetTemplate;
    Ref<WorldMapGarageWidget> _garageWidgetTemplate;
    Ref<WorldMapCarDealerWidget> _carDealerWidgetTemplate;
    Ref<WorldMapBlackmarketWidget> _blackmarketWidgetTemplate;
    Ref<RacePathMapLine> _minimapRacePathTemplate, _minimapRacePathTemplateNoDirection,
        _minimapRacePathInactiveTemplate, _minimapRacePathTemplateInactiveNoDirection;
    Ref<MarkerMapIconCollection> _markerMapIconCollectionTemplate, _markerMapIconInactiveCollectionTemplate;
    Ref<SceneObject> _minimapIconsContainer;
    Ref<ActiveContractListDisplay> _activeContractListDisplay;
    Ref<DailyMissionProgressList> _dailyMissionProgressList;
    Ref<DynamicDistrictTitle> _dynamicDistrictTitle;
    Ref<WorldMapDistrictInfoSidebar> _districtInfoSidebar;
    Ref<QvrTapToContinue> _tapToContinue;

    float _introZoomOffsetFrom = -0.3f, _outroZoomOffsetTo = 0.3f;  // the map comes and goes with a movement
    Easing _introZoomOffsetEase = Ease::OutCubic, _outroZoomOffsetEase = Ease::InCubic;
    float _clickTweenDuration = 0.5f;  // seconds
    Easing _clickTweenEase = Ease::InOutCubic;
    float _interactionZoomOffset = 0;  // nearer while something is chosen
    float _interactionZoomOffsetChangeRate = 6, _interactionFocusOffsetChangeRate = 6;
    float _districtSelectFocusOffsetRatio = 0.5f;  // by how much of its width a chosen district stands aside

    std::vector<Ref<WorldMapDistrict>> _districts;
    std::vector<Ref<WorldMapCarDealerIcon>> _carDealerIcons;
    std::vector<Ref<WorldMapGarageIcon>> _garageIcons;
    std::vector<Ref<WorldMapBlackmarketIcon>> _blackmarketIcons;
    std::vector<Ref<WorldMapMetagameZone>> _metagameZones;
    std::vector<Ref<WorldMapDistrictLockIcon>> _districtLockIcons;
    Ref<WorldMapNewsFeedIcon> _newsFeedIcon;

    // ------------------------------------------------------------------ state
    Ref<::GameServerClient> _gameServerClient;
    std::vector<Subscription> _subscriptions;
    std::vector<Ref<WorldMapContractIcon>> _contractIcons;
    std::map<std::shared_ptr<const void>, Ref<IRuntimeDestroyOnDisposeAsync>> _registered;  // shown, by their entries
    std::vector<Ref<MinimapIcon>> _minimapIconInstances;  // from the lowest to the highest
    std::vector<Ref<WorldMapIcon>> _iconsInOrder;         // as they lie over each other, from the highest

    Ref<DistrictDefinition> _districtCurrentlyEntered;
    Ref<CarDealerDefinition> _carDealerCurrentlyEntered;
    bool _isInGarage = false, _isInBlackmarket = false;
    Vec2 _focusOnPlayer{0};

    Ref<WorldMapDistrict> _selectedWorldMapDistrict;
    Sequence _selectedWorldMapOnDeselectSequence;
    bool _hasSelection = false;
    Ref<Selectable> _keysBegin;
    float _selectionZoomOffset = 0;
    Vec2 _selectionFocusOffset{0};
    std::shared_ptr<WorldMapTransformPostModification> _selectionZoomPostModification;
    Ref<WorldMapWidget> _widgetInstance;  // of what is chosen

    CancelOnDisposeCts _visit;  // what is opened from the map goes with it
    Scope _headerRequest, _chatBubbleShowRequest;
    std::optional<HeaderBar::DynamicContentGroup> _headerDynamicContentGroup;
    std::shared_ptr<WorldMapTransformPostModification> _transitionZoom;
    Tween _transition;  // the intro or the outro
    Tween _animation;   // that plays, or played last
    bool _isFirstOpen = true, _layoutInitialized = false, _open = false, _isPlayingAnimationSequence = false;
};
