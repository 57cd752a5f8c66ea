/*
 * Builds the screens a player meets at a portal, for a race, a challenge or a lent car. The race
 * and challenge screens store their activity and set up their own parts, then share one Setup for
 * the contract's colours, status and buttons. A click on play goes through Play, which may warn
 * first, and ends in OnPlayClick. The car screen skips that path and ties its two buttons directly
 * to a drive mode.
 */
#include "hud/PortalScreens.h"

#include "contracts/ActiveContractDisplay.h"
#include "foundation/InstancingStage.h"
#include "hud/portals/ChallengeTargets.h"
#include "hud/widgets/ActivityTitle.h"
#include "model/ContractActivities.h"
#include "shell/UiHelper.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(RacePortalScreen);
REGISTER_TYPE(ChallengePortalScreen);
REGISTER_TYPE(AprilFoolsCarEnterPortalScreen);

// Serves races and challenges alike, as both offer a Contract and Completed. The intro comes last,
// once the texts and visible parts are settled.
template<class Activity>
void ActivityPortalScreen::Setup(const GameData& gameData, const Activity& activity) {
    const auto& contract = activity.Contract;
    for (const auto& colours : _contractColorSets) colours->Apply(contract->Color);
    _activeContractDisplay->Setup(gameData, contract);
    _completedRoot->SetActive(activity.Completed());
    _contractFailedRoot->SetActive(contract->FailureReason() != ContractFailureReason::None);
    _playButton->Owner().SetActive(ContractActivities::IsToDo(activity));
    // Sudden death is read once, when the handler is made, and travels with it as a copy.
    _playButton->OnClick().Add(
        this, [this, isSuddenDeath = contract->Features.SuddenDeath] { Play(isSuddenDeath).Forget(); });
    _helpButton->OnClick().Add(this, [this] { _activityType->ShowHelp(false, DestroyToken()).Forget(); });
    PlayIntro();
}

Task<> ActivityPortalScreen::Play(bool isSuddenDeath) {
    // Taken before the wait, so the check after it can use a local copy even if the screen has
    // been destroyed meanwhile.
    const auto ct = DestroyToken();
    if (isSuddenDeath)
        co_await UiHelper::ShowInfo(
            {.Title = TextOf(_suddenDeathWarningPopup.Title), .Body = TextOf(_suddenDeathWarningPopup.Body)},
            UiHelper::DialogTheme::Warning, ct);
    // Stops here if the screen went away during the warning, before OnPlayClick would touch it.
    ThrowIfCancelled(ct);
    OnPlayClick();
}

Task<> ActivityPortalScreen::PreDisposeDestroyAsync() {
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    // Waits for the base to finish first, so the contract display is intact while the screen
    // leaves. It may be absent by then, hence the check.
    if (_activeContractDisplay) _activeContractDisplay->CleanUp();
}

RacePortalScreen& RacePortalScreen::Instantiate(GameServerClient& client, const Ref<::ContractRace>& contractRace) {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().RacePortalScreen.Get(), [&](RacePortalScreen& screen) {
        screen._contractRace = contractRace;
        screen._activityType->Setup(*contractRace->RaceDefinition->RaceType);
        // A price is set only while the entry is unpaid.
        if (!client.IsEntryPaid(*contractRace))
            screen._priceButton->CurrencyDisplay->SetCurrencyBundle(contractRace->EntryCost());
        screen.Setup(client.GameData(), *contractRace);
    });
}

ChallengePortalScreen& ChallengePortalScreen::Instantiate(const GameData& gameData,
                                                          const Ref<::ContractChallenge>& challenge) {
    return InstancingStage::InstantiateUi(
        CommonTemplates::Ui().ChallengePortalScreen.Get(), [&](ChallengePortalScreen& screen) {
            screen._contractChallenge = challenge;
            screen._activityType->Setup(*challenge->ChallengeDefinition->ChallengeType());
            // Every target part gets the challenge, and those meant for another type hide
            // themselves.
            for (auto* part : screen.Owner().GetAllInChildren<IChallengeActivityUiComponent>(true))
                part->Setup(challenge);
            screen.Setup(gameData, *challenge);
        });
}

AprilFoolsCarEnterPortalScreen& AprilFoolsCarEnterPortalScreen::Instantiate(const Ref<CarDefinition>& carDefinition) {
    return InstancingStage::InstantiateUi(
        CommonTemplates::Ui().AprilFoolsCarEnterPortalScreen.Get(), [&](AprilFoolsCarEnterPortalScreen& screen) {
            screen._loadedIcon.Set(carDefinition->Icon);
            screen._carIcon->SetTexture(screen._loadedIcon.Get());
            TextLocalizerUtility::Localize(*screen._carName, carDefinition->Name);
            // The click handler refers to the screen itself, not to this helper's variables, so it
            // still works after the helper is gone. The mode is copied.
            const auto offer = [&screen](const QvrButtonBase& button, AprilFools::DriveMode mode) {
                button.OnClick().Add(&screen, [&screen, mode] { screen.OnDriveClicked(mode); });
            };
            offer(*screen._driveStock, AprilFools::DriveMode::Stock);
            offer(*screen._driveModded, AprilFools::DriveMode::Modded);
            screen.PlayIntro();
        });
}
