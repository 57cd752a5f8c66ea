/*
 * Fills the driving HUD from its builder and keeps it up to date. Setup hands car, district and
 * chat to the widgets, then subscribes to pressed controls and to contract changes. Pressed
 * controls and touches only flip _touchControlsVisible, which Update turns into a gradual fade
 * between two groups. Contract changes light or clear the minimap's outline, the lighting after a
 * short wait and a second look. PreDisposeDestroy ends what Setup registered outside the screen.
 */
#include "hud/GameplayHudScreen.h"

#include "app/testers/TestDriveKit.h"
#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/input/Devices.h"
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/CanvasGroup.h"
#include "foundation/InstancingStage.h"
#include "foundation/MathUtility.h"
#include "gamedata/GameDatabase.h"
#include "hud/controls/ActiveTrickListDisplay.h"
#include "hud/controls/CarInput.h"
#include "hud/controls/NitroStateDisplay.h"
#include "map/Minimap.h"
#include "model/DistrictUtilities.h"
#include "realtime/ChatHub.h"
#include "shell/HeaderBar.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(GameplayHudScreen);

GameplayHudScreen& GameplayHudScreenBuilder::Instantiate() const { return GameplayHudScreen::Instantiate(*this); }

GameplayHudScreen& GameplayHudScreen::Instantiate(const GameplayHudScreenBuilder& builder) {
    return InstancingStage::Instantiate(CommonTemplates::Ui().GameplayHudScreen.Get(),
                                        [&](GameplayHudScreen& screen) { screen.Setup(builder); });
}

void GameplayHudScreen::Setup(const GameplayHudScreenBuilder& builder) {
    for (const auto& gauge : _nitroStateDisplays) gauge->Setup(builder.CarManager);
    _activeTrickListDisplay->Setup(builder.CarManager);

    using Icons = MinimapIconCollection;
    _carMinimapIconEntry = Icons::Instance().AddScope(std::make_shared<Icons::IconEntry>(
        GameDatabase::First<MinimapIconTemplates>().PlayerIcon,
        std::make_shared<TransformMinimapIconLocationProvider>(&builder.CarManager->Owner(), true),
        Icons::Visibility::Both));
    // Without a district the minimap is switched off and its Setup left out.
    _minimap->Owner().SetActive(bool(builder.DistrictDefinition));
    if (builder.DistrictDefinition)
        _minimap->Setup(*builder.DistrictDefinition, *builder.CarManager, builder.PhotoModeAccessible,
                        builder.QuickSettingsAccessible);
    // Completing right after playing puts the end of the animation in place at once, with no
    // motion to be seen.
    if (!builder.PhotoModeAccessible) _roomBelowButtons->Play(), _roomBelowButtons->Complete();
    ChatHub::SetUpFeed(*_chatFeed, builder.ChatChannel);

    _anyButtonPressedHandle =
        Devices::OnPressed.Subscribe([this](const std::string& control) { OnInputControlPressed(control); });
    // Sets both groups to their final alpha, so that the HUD does not open with a fade.
    UpdateAlphas(true);

    _contractsInfo = builder.ContractsInfo;
    // Leaves early, so anything added below runs only with contracts.
    if (!_contractsInfo) return;
    _onContractsInfoChange = _contractsInfo->OnChange.Subscribe([this](const auto&) { OnContractsInfoChange(); });
    // The subscription tells only of later changes, so the state at the start is looked at once by
    // hand.
    OnContractsInfoChange();
}

// --------------------------------------------------------------------------------- by fingers, or by keys and gamepad

// What fingers press on the screen arrives as keys, too.
void GameplayHudScreen::OnInputControlPressed(std::string_view control) {
    const bool isKeyOrButton = control.starts_with("<Keyboard>") || control.starts_with("<Gamepad>");
    // A real "<Keyboard>/w" hides the touch controls, but the same name coming from a pedal on the
    // screen does not, because _carInput is pressing it.
    if (isKeyOrButton && !_carInput->IsPressing(control)) _touchControlsVisible = false;
}

void GameplayHudScreen::Update() {
    // Asked in each frame, so while a finger holds a control, a key can hide the controls no
    // longer than until the next update.
    if (_carInput->AnyInput()) _touchControlsVisible = true;
    // Fingers bring them back where they were. The mouse of a desktop has nothing to press there.
    _touchControlsVisibleUi->SetBlocksRaycasts(_touchControlsVisible || Devices::IsPresent(DeviceKind::Touchscreen));
    UpdateAlphas(false);
    _chatAside.SetState(HeaderBar::Instance() && HeaderBar::Instance()->IsShown());
}

void GameplayHudScreen::UpdateAlphas(bool instant) const {
    // At speed 5 and 0.02 seconds a frame the step is 0.1, so a whole fade takes 0.2 seconds. An
    // instant step of 1 spans the whole range.
    const float step = instant ? 1 : _crossFadeSpeed * Time::DeltaTime();
    const auto fade = [step](CanvasGroup& group, bool isVisible) {
        group.SetAlpha(MathUtility::MoveTowards(group.Alpha(), isVisible ? 1 : 0, step));
    };
    fade(*_touchControlsVisibleUi, _touchControlsVisible);
    fade(*_touchControlsHiddenUi, !_touchControlsVisible);
}

// ----------------------------------------------------------------------------------------------------------- contracts

static bool HasAny(const ContractsInfo& contracts, ContractState state) {
    return std::ranges::any_of(contracts.Contracts(), [&](const auto& contract) { return contract->State() == state; });
}
static bool NeedsAttention(const ContractsInfo& contracts) {
    return HasAny(contracts, ContractState::ReadyToCollect) || HasAny(contracts, ContractState::Failed);
}

void GameplayHudScreen::OnContractsInfoChange() {
    if (NeedsAttention(*_contractsInfo))
        ShowOutline().Forget();
    else
        _minimap->HideOutline();
}

// The contracts may have changed again meanwhile.
Task<> GameplayHudScreen::ShowOutline() {
    // The token ends the wait together with the screen, so the lines below do not touch a
    // destroyed one.
    co_await Delay(1, Clock::Scaled, DestroyToken());
    // Something to collect outweighs a failure: with both, the minimap gets true, with only a
    // failed contract false.
    if (_contractsInfo && NeedsAttention(*_contractsInfo))
        _minimap->ShowOutline(HasAny(*_contractsInfo, ContractState::ReadyToCollect));
}

void GameplayHudScreen::PreDisposeDestroy() {
    _carMinimapIconEntry.Dispose();
    _anyButtonPressedHandle.End();
    _onContractsInfoChange.End();
}

// ------------------------------------------------------------------------------------------------------- trying a car

static const bool HaveTestersIt = [] {
    // Runs while the program starts; the bool exists only to give the lambda a place to run. The
    // tester's HUD has no chat, contracts or photo button.
    TestDriveKit::Features::All().ShowDrivingDisplay = [](CarManager& car) {
        GameplayHudScreenBuilder::Create(&car)
            .WithDistrict(DistrictUtilities::TryDetermineDistrictFromActiveScene())
            .Instantiate();
    };
    return true;
}();
