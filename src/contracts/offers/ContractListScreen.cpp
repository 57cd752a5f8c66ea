/*
 * Asks for the header bar while a list of contracts is shown, and tells the two dialogues of the
 * lessons. The back handler captures the mode that Enter is given: in the lessons a press opens
 * the refusal and is reported as ignored, otherwise it raises OnBack and is consumed.
 */
#include "contracts/offers/ContractListScreen.h"

#include "shell/HeaderBar.h"
#include "shell/TutorialDialogueScreenBuilder.h"

void ContractListScreen::Enter(bool tutorialMode) {
    PlayIntro();
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .AddBackHandler([this, tutorialMode] {
                                 if (tutorialMode) return RefuseToLeave(), BackAction::Ignored;
                                 return OnBack(), BackAction::Consumed;
                             })
                             .WithStoreButton()
                             .HidingAnyDynamicContent()
                             .ShowScope();
}

void ContractListScreen::Welcome() {
    TutorialDialogueScreenBuilder::Create(TextOf(_activateWhicheverYouLike))
        .SplitDialogueUp()
        .WithBlackout(true, true)
        .Show(DestroyToken())
        .Forget();
}

void ContractListScreen::RefuseToLeave() {
    TutorialDialogueScreenBuilder::Create(TextOf(_needToActivateContract))
        .SplitDialogueUp()
        .SetCharacterBackwardsOnLastStep()
        .WithBlackout(true, true)
        .AddOptions(_needToActivateContractChoices)
        .Show(DestroyToken())
        .Forget();
}

Task<> ContractListScreen::PreDisposeDestroyAsync() {
    // The ending of the base class is awaited first, so the request for the header bar is held
    // until that is over.
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    _headerShowRequest.Dispose();
}
