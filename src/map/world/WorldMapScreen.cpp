#include "map/WorldMapScreen.h"

#include "app/navigation/DistrictNavReqs.h"
#include "cars/WhatCarsAsk.h"
#include "contracts/ActiveContractListDisplay.h"
#include "contracts/ContractsProcess.h"
#include "contracts/DailyMissionProgressList.h"
#include "contracts/MilestoneAndMissionsButton.h"
#include "contracts/MissionsAndMilestonesScreen.h"
#include "engine/core/Waits.h"
#include "foundation/InstancingStage.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "foundation/ui/UiUtilities.h"
#include "map/districts/DynamicDistrictTitle.h"
#include "map/districts/WorldMapDistrictInfoSidebar.h"
#include "map/layout/MarkerMapIconCollection.h"
#include "map/layout/RacePathMapLine.h"
#include "map/layout/WorldMapDistrict.h"
#include "map/layout/WorldMapDistrictLockIcon.h"
#include "map/layout/WorldMapMetagameZone.h"
#include "map/layout/WorldMapScreenController.h"
#include "map/places/ContractIcons.h"
#include "map/places/ContractWidgets.h"
#include "map/places/LocationIcons.h"
#include "map/places/LocationWidgets.h"
#include "map/places/WorldMapContractStartedIntroAnimation.h"
#include "realtime/ChatHub.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(WorldMapScreen);

static const bool HaveCarsIt = [] {
    WhatCarsAsk::All().IsWorldMapOpen = [] { return IWorldMap::Instance && IWorldMap::Instance->IsOpen(); };
    return true;
}();

WorldMapScreen& WorldMapScreen::Instantiate(const Ref<::GameServerClient>& gameServerClient) {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().WorldMapScreen.Get(), [&](WorldMapScreen& map) {
        map.Owner().KeepAcrossScenes();
        map.Setup(*gameServerClient);
        IWorldMap::Instance = &map;
    });
}

// -------------------------------------------------------------------------------------------------------------- set-up

void WorldMapScreen::Setup(::GameServerClient& gameServerClient) {
    _gameServerClient = &gameServerClient;
    HideTemplates();
    _activeContractListDisplay->SetupWithGameData(Player());
    _dailyMissionProgressList->Setup(Player());
    FollowRegistry();
    Owner().SetActive(false);
    _selectionZoomPostModification = std::make_shared<WorldMapTransformPostModification>();
    _transitionZoom = std::make_shared<WorldMapTransformPostModification>();
    _worldMapTransform->AddPostModifier(_selectionZoomPostModification);
    _worldMapTransform->AddPostModifier(_transitionZoom);

    const auto collect = [this]<class Part>(std::vector<Ref<Part>>& parts) {
        for (auto* part : Owner().GetAllInChildren<Part>(true)) parts.emplace_back(part);
    };
    collect(_districts);
    collect(_carDealerIcons);
    collect(_garageIcons);
    collect(_blackmarketIcons);
    collect(_metagameZones);
    collect(_districtLockIcons);
    _newsFeedIcon = Owner().GetInChildren<WorldMapNewsFeedIcon>(true);
    FollowPlayer();
    ListenToParts();
    ListenToIcons();
    _worldMapTransform->SyncMapWithState();
    ReinitialiseMapContent();
}

void WorldMapScreen::HideTemplates() const {
    for (const Component* original : std::initializer_list<const Component*>{
             _challengeIconTemplate.Get(), _raceIconTemplate.Get(), _raceWidgetTemplate.Get(),
             _challengeWidgetTemplate.Get(), _blackmarketWidgetTemplate.Get(), _carDealerWidgetTemplate.Get(),
             _garageWidgetTemplate.Get(), _contractStartedIntroAnimation.Get(), _minimapRacePathTemplate.Get(),
             _minimapRacePathTemplateNoDirection.Get(), _minimapRacePathInactiveTemplate.Get(),
             _minimapRacePathTemplateInactiveNoDirection.Get(), _markerMapIconCollectionTemplate.Get(),
             _markerMapIconInactiveCollectionTemplate.Get()})
        original->Owner().SetActive(false);
}

void WorldMapScreen::FollowPlayer() {
    auto& player = Player().Player();
    _subscriptions.push_back(
        player.OnActiveCarSwapped.Subscribe([this](const auto&, const auto&) { ReinitialiseMapContent(); }));
    _subscriptions.push_back(
        player.OnActiveContractAdded.Subscribe([this](const auto& contract) { ActiveContractAdded(contract); }));
    _subscriptions.push_back(
        player.OnActiveContractRemoved.Subscribe([this](const auto& contract) { ActiveContractRemoved(contract); }));
}

void WorldMapScreen::ListenToParts() {
    const auto cruise = [this](const auto& district) { OnNavRequestGenerated(CruiseNavReq::InDistrict(district)); };
    _dynamicDistrictTitle->OnCruiseClick.Add(this, cruise);
    _dynamicDistrictTitle->OnInfoClick.Add(this, [this](const auto& district) { SelectDistrict(*district, false); });
    _districtInfoSidebar->OnCruiseClick.Add(this, cruise);
    _districtInfoSidebar->OnCloseClick.Add(this, [this] { UpdateSelection(nullptr); });
    _districtInfoSidebar->OnContractClick.Add(this, [this](const auto& district, const auto& key) {
        const auto& car = Player().ActiveCar();
        RunContracts(std::make_shared<ViewSingleDistrictKeyMode>(car ? car->CarDefinition : nullptr, district, key));
    });
    _activeContractListDisplay->OnClicked.Add(this, [this](const auto&) {
        UpdateSelection(nullptr);
        RunContracts(std::make_shared<RegularMode>());
    });
    _activeContractListDisplay->OnBrowseContractsClick().Add(this, [this] {
        UpdateSelection(nullptr);
        RunContracts(std::make_shared<ActivateContractMode>());
    });
    _controller->InteractionStarted.Add(this, [this] {
        _worldMapTransform->KillTweens();
        UpdateSelection(nullptr);
    });
}

void WorldMapScreen::ListenToIcons() {
    for (const auto& lock : _districtLockIcons)
        lock->OnClick.Add(this, [this, lock] { SelectDistrict(*lock->DistrictDefinition(), false); });
    for (const auto& icon : _garageIcons) icon->OnClick.Add(this, [this, icon] { ChooseGarage(*icon); });
    for (const auto& icon : _carDealerIcons) icon->OnClick.Add(this, [this, icon] { ChooseCarDealer(*icon); });
    for (const auto& icon : _blackmarketIcons) icon->OnClick.Add(this, [this, icon] { ChooseBlackmarket(*icon); });
    if (_newsFeedIcon) _newsFeedIcon->OnClick.Add(this, [this] { ShowNews().Forget(); });
}

void WorldMapScreen::RunContracts(std::shared_ptr<const ContractProcessModeBase> mode) {
    ContractsProcess::Run(_gameServerClient, std::move(mode), _visit.Token()).Forget();
}

void WorldMapScreen::PreDisposeDestroy() {
    _subscriptions.clear();
    _activeContractListDisplay->CleanUp();
    _dailyMissionProgressList->CleanUp();
    CleanUpMapContent();
}

// ------------------------------------------------------------------------------------------------------ open and close

Task<> WorldMapScreen::Prepare(CancelToken ct) {
    Owner().SetActive(true);
    const Scope ends([self = Ref(this)] {
        if (self && !self->_open) self->Owner().SetActive(false);
    });
    constexpr int untilAllHasCome = 10;  // frames: some of it waits for its place
    for (int frame = 0; frame < untilAllHasCome; ++frame) co_await NextFrame(ct);
}

void WorldMapScreen::Open() {
    if (std::exchange(_open, true)) return;
    _transition.Complete();  // an outro that still plays would switch the map off later
    _visit = CancelOnDisposeCts::Create(DestroyToken());
    _chatBubbleShowRequest = ChatHub::ShowBubbleScope();  // whoever opened the map may have another wish
    ShowOpen().Forget();
    OnOpen();
}

void WorldMapScreen::Close(bool skipAnimation) {
    if (!std::exchange(_open, false)) return;
    _visit.Cancel();
    _headerRequest.Dispose();
    _chatBubbleShowRequest.Dispose();
    _headerDynamicContentGroup.reset();
    PlayOutro(skipAnimation);
    OnClose();
    EndAnimation();
}

Task<> WorldMapScreen::ShowOpen() {
    Owner().SetActive(true);
    if (_newsFeedIcon && Player().ActiveCar()) _newsFeedIcon->Refresh();
    _worldMapTransform->KillTweens();  // to what was chosen the last time
    const bool isFirst = std::exchange(_isFirstOpen, false);
    if (isFirst) {
        const auto ct = DestroyToken();
        co_await UiUtilities::ForceUpdateCanvasesOncePerFrame(ct);
        if (!_garageIcons.empty()) LookAtPlayer(_garageIcons.front()->PlaceOnMap());
        if (_selectedWorldMapDistrict)  // by the link that opened the map
            _worldMapTransform->SetFocus(
                _worldMapTransform->GetFocusPositionForTarget(_selectedWorldMapDistrict->Owner().Position()));
        _layoutInitialized = true;
        if (!_open) co_return;
    } else if (const auto district = DistrictInMiddle(); !district || district->IsLocked()) {
        _worldMapTransform->SetFocus(_focusOnPlayer);  // who read the news, say, finds the way back to the streets
    }
    HoldHeader();
    PlayIntro(isFirst);
}

void WorldMapScreen::HoldHeader() {
    if (_headerRequest) return;
    _headerRequest =
        HeaderBarShowRequestBuilder::Create().WithStoreButton().AddBackHandler([this] { Close(false); }).ShowScope();
    _headerDynamicContentGroup = HeaderBar::Instance()->CreateDynamicContentGroup();
    auto& missions = MilestoneAndMissionsButton::Instantiate(Player());
    _headerDynamicContentGroup->AddContent(missions);
    missions.OnClick().Add(this,
                           [this] { MissionsAndMilestonesScreen::Show(_gameServerClient, _visit.Token()).Forget(); });
}

Sequence WorldMapScreen::Moving(Sequence sequence, std::optional<float> from, float to, const Easing& ease) const {
    const auto zoom = _transitionZoom;
    return sequence.Insert(
        0, Tween::To([zoom] { return zoom->ZoomOffset; }, [zoom](float offset) { zoom->ZoomOffset = offset; }, to,
                     sequence.Duration(), from)
               .SetEase(ease));
}

void WorldMapScreen::PlayIntro(bool isLaidOut) {
    const auto build = [this] {
        if (!_open) return Sequence();
        auto intro = Moving(_introAnimation->GenerateSequence(), _introZoomOffsetFrom, 0, _introZoomOffsetEase);
        _transition = intro;
        return intro;
    };
    // Who waits for the layout again shows the whole map for a frame.
    if (isLaidOut)
        UiAnimationUtility::PlaySmoothlyAsync(build(), DestroyToken()).Forget();
    else
        UiAnimationUtility::QueueIntroAnimation(Owner(), build);
}

void WorldMapScreen::PlayOutro(bool skipAnimation) {
    _transition.Kill();
    _inputBlocker->SetActive(true);
    auto outro = Moving(_outroAnimation->GenerateSequence(), {}, _outroZoomOffsetTo, _outroZoomOffsetEase);
    outro.OnComplete([this] { Leave(); });
    _transition = outro;
    _transition.Play();
    if (skipAnimation) _transition.Complete();
}

void WorldMapScreen::Leave() {
    UpdateSelection(nullptr);
    _transitionZoom->ZoomOffset = 0;
    Owner().SetActive(false);
    _inputBlocker->SetActive(false);
}

// ------------------------------------------------------------------------------------------------- where the player is

void WorldMapScreen::LookAtPlayer(Vec3 place) {
    _focusOnPlayer = _worldMapTransform->GetFocusPositionForTarget(place);
    _worldMapTransform->SetFocus(_focusOnPlayer);
}

void WorldMapScreen::ClearCurrentLocation() {
    _districtCurrentlyEntered = {};
    _carDealerCurrentlyEntered = {};
    _isInGarage = _isInBlackmarket = false;
    for (const auto& icon : _blackmarketIcons) icon->SetCurrentLocation(false);
    for (const auto& icon : _garageIcons) icon->SetCurrentLocation(false);
    for (const auto& icon : _carDealerIcons) icon->SetCurrentLocation(false);
    for (const auto& district : _districts) district->SetCurrentLocation(false);
}

void WorldMapScreen::EnteredDistrict(DistrictDefinition& district) {
    ClearCurrentLocation();
    _districtCurrentlyEntered = &district;
    if (const auto shown = Find(&district)) {
        shown->SetCurrentLocation(true);
        LookAtPlayer(shown->Owner().Position());
    }
}

template<class Icon>
void WorldMapScreen::ArriveAt(Icon& icon) {
    LookAtPlayer(icon.PlaceOnMap());
    icon.SetCurrentLocation(true);
}

void WorldMapScreen::EnteredGarage() {
    ClearCurrentLocation();
    _isInGarage = true;
    for (const auto& icon : _garageIcons) ArriveAt(*icon);
}

void WorldMapScreen::EnteredBlackmarket() {
    ClearCurrentLocation();
    _isInBlackmarket = true;
    for (const auto& icon : _blackmarketIcons) ArriveAt(*icon);
}

void WorldMapScreen::EnteredCarDealer(CarDealerDefinition& carDealer) {
    ClearCurrentLocation();
    _carDealerCurrentlyEntered = &carDealer;
    for (const auto& icon : _carDealerIcons)
        if (icon->CarDealerDefinition() == &carDealer) return ArriveAt(*icon);
}

SceneObject* WorldMapScreen::ActivateContractTutorialRect() const {
    return &_activeContractListDisplay->TutorialBrowseButtonRect().Owner();
}
