/*
 * Presents a contract race before it starts and reports through OnResult whether the player wants
 * to race or to take photos. Show copies the builder, instantiates the screen, lets Setup fill it
 * and waits for one result. Setup ends either in the instructions or directly in the intro; the
 * help button opens the same instructions later. While they are open, the screen is hidden and the
 * camera's target distance is changed.
 */
#include "cameras/BeautyCameraController.h"
#include "contracts/ActiveContractDisplay.h"
#include "engine/graphics/Graphics.h"
#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "hud/RaceScreens.h"
#include "hud/widgets/ActivityTitle.h"
#include "shell/PhotoMode.h"
#include "shell/UsernameDisplay.h"
#include "store/CarDetailDisplay.h"
#include "ui/CommonTemplates.h"
#include "ui/QvrButton.h"

class RaceFaceOffScreen final : public AnimatedScreen {
public:
    // Raised by the start button at once, by the photo button after MayTakePhotos has agreed. Show
    // takes the first result and ignores what follows.
    Event<RaceFaceOffResult> OnResult;

    void Setup(const RaceFaceOffScreenBuilder& builder);
    Task<> PreDisposeDestroyAsync() override;
    void Awake() override;
    FIELDS_OF_DERIVED(RaceFaceOffScreen, AnimatedScreen, _raceType, _playerName, _opponentName, _playerCarDetails,
                      _opponentCarDetails, _contractColorSet, _activeContractDisplay, _hasOpponentCarInfoRoot,
                      _noOpponentCarInfoRoot, _startButton, _photoModeButton, _helpButton, _photoModeDisabled)

private:
    Task<> AskForPhotoMode();
    Task<> ShowInstructions(bool initialising);

    Ref<ActivityTitle> _raceType;
    Ref<UsernameDisplay> _playerName, _opponentName;
    Ref<CarDetailDisplay> _playerCarDetails, _opponentCarDetails;
    Ref<ContractColorSet> _contractColorSet;
    Ref<ActiveContractDisplay> _activeContractDisplay;
    Ref<SceneObject> _hasOpponentCarInfoRoot, _noOpponentCarInfoRoot;
    Ref<QvrButtonBase> _startButton, _photoModeButton, _helpButton;
    Ref<LocalizedString> _photoModeDisabled;
    // Assigned in Setup, so nothing that moves the camera may run before it.
    Ref<BeautyCameraController> _cameraController;
    // True from the moment ShowInstructions begins until the help has closed, which keeps a second
    // click from opening it twice.
    bool _isHelpOpen = false;
};
REGISTER_TYPE(RaceFaceOffScreen);

RaceFaceOffScreenBuilder RaceFaceOffScreenBuilder::Create(const Ref<::GameServerClient>& gameServerClient,
                                                          const Ref<::ContractRace>& contractRace,
                                                          const Ref<BeautyCameraController>& cameraController,
                                                          std::string playerName, Flair playerFlairs,
                                                          CarBuild playerCarBuild) {
    RaceFaceOffScreenBuilder builder;
    builder.GameServerClient = gameServerClient;
    builder.ContractRace = contractRace;
    builder.CameraController = cameraController;
    builder.PlayerName = std::move(playerName);
    builder.PlayerFlair = playerFlairs;
    builder.PlayerCarBuild = std::move(playerCarBuild);
    return builder;
}

// Sets HasOpponent together with the data. Without this call the screen shows its variant for a
// race with no opponent and never reads the opponent fields.
RaceFaceOffScreenBuilder& RaceFaceOffScreenBuilder::WithOpponent(std::string opponentName, Flair opponentFlair,
                                                                 CarBuild carBuild) {
    HasOpponent = true;
    OpponentName = std::move(opponentName);
    OpponentFlair = opponentFlair;
    OpponentCarBuild = std::move(carBuild);
    return *this;
}

Task<RaceFaceOffResult> RaceFaceOffScreenBuilder::Show(CancelToken ct) const {
    // The task may outlive the builder, so the lambda holds a copy of it. Taking the lambda itself
    // by value, as "this auto", puts its captures into the coroutine's own frame, where they
    // survive each suspension.
    return WithScopes([builder = *this, ct](this auto, AsyncScopes& scopes) -> Task<RaceFaceOffResult> {
        auto& screen = scopes.Add(InstancingStage::InstantiateUi(
            CommonTemplates::Ui().RaceFaceOffScreen.Get(), [&](RaceFaceOffScreen& copy) { copy.Setup(builder); }));
        co_return co_await screen.OnResult.Next(ct);
    });
}

// Their drivers fail in photo mode.
static bool CanTakePhotos() {
    const auto& culture = Culture::Invariant();
    // Both names are joined into one text, so a match in either of them is enough.
    const auto device = culture.ToLower(Graphics::DeviceName() + " " + Graphics::VendorName());
    return !device.contains("powervr") && !device.contains("mediatek");
}

void RaceFaceOffScreen::Awake() {
    _startButton->OnClick().Add(this, [this] { OnResult(RaceFaceOffResult::Race); });
    _photoModeButton->OnClick().Add(this, [this] { AskForPhotoMode().Forget(); });
    _helpButton->OnClick().Add(this, [this] { ShowInstructions(false).Forget(); });
    _photoModeButton->Owner().SetActive(CanTakePhotos());
}

Task<> RaceFaceOffScreen::AskForPhotoMode() {
    // If the answer is no, nothing is raised and the screen stays open. The token ends the wait
    // when the screen is destroyed.
    if (co_await MayTakePhotos(_photoModeDisabled, DestroyToken())) OnResult(RaceFaceOffResult::PhotoMode);
}

void RaceFaceOffScreen::Setup(const RaceFaceOffScreenBuilder& builder) {
    const auto& contract = builder.ContractRace->Contract;
    _cameraController = builder.CameraController;
    _contractColorSet->Apply(contract->Color);
    _raceType->Setup(*builder.ContractRace->RaceDefinition->RaceType);
    _playerName->SetWithFlair(builder.PlayerName, builder.PlayerFlair);
    _playerCarDetails->SetupForCarBuild(builder.PlayerCarBuild);
    _activeContractDisplay->Setup(builder.GameServerClient->GameData(), contract);
    _activeContractDisplay->OverrideState(ContractState::Active, ContractFailureReason::None, true);
    // Either root may be unset in the prefab. Of those that exist, just the one that fits
    // HasOpponent is active.
    if (_hasOpponentCarInfoRoot) _hasOpponentCarInfoRoot->SetActive(builder.HasOpponent);
    if (_noOpponentCarInfoRoot) _noOpponentCarInfoRoot->SetActive(!builder.HasOpponent);
    if (builder.HasOpponent) {
        _opponentName->SetWithFlair(builder.OpponentName, builder.OpponentFlair);
        _opponentCarDetails->SetupForCarBuild(builder.OpponentCarBuild);
    }
    if (builder.ShowInstructionsAutomatically) {
        // PlayIntro is left out here because ShowInstructions plays it once the help has closed.
        ShowInstructions(true).Forget();
    } else {
        _cameraController->ZoomAnimation(1);
        PlayIntro();
    }
}

// The camera steps back meanwhile.
Task<> RaceFaceOffScreen::ShowInstructions(bool initialising) {
    // The flag is read and set in one step before the first await, so a call made while the help
    // is opening returns here.
    if (std::exchange(_isHelpOpen, true)) co_return;
    const auto ct = DestroyToken();
    // At the start there is nothing on show yet that has to leave. The base version is named on
    // purpose: the override would also clean up the contract display, which is needed again after
    // the help.
    if (!initialising) co_await AnimatedScreen::PreDisposeDestroyAsync();
    // The screen may have been destroyed during the await above, and the lines below use its
    // members.
    ThrowIfCancelled(ct);
    _cameraController->OffsetTarget.Placement.Distance = 1;
    // At the start the camera is put in its place directly, without travelling there.
    if (initialising) _cameraController->SnapToTargetOffset();
    {
        // The inner block ends this scope before PlayIntro, so the screen is back when its intro
        // runs. It also ends if ShowHelp throws.
        const RuntimeDisableSceneObjectScope hidden(*this);
        co_await _raceType->ShowHelp(initialising, ct);
    }
    ThrowIfCancelled(ct);  // the player may have gone meanwhile
    _isHelpOpen = false;
    PlayIntro();
    _cameraController->OffsetTarget.Placement.Distance = 0;
}

// The contract display is cleaned up after the base class has finished, so it stays intact while
// the screen leaves. It may be unset by then, hence the check.
Task<> RaceFaceOffScreen::PreDisposeDestroyAsync() {
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    if (_activeContractDisplay) _activeContractDisplay->CleanUp();
}
