/*
 * Offers a challenge at its start line and leads from the play button into the attempt. Update
 * keeps the portal screen in step with the car's distance, and its button runs LeaveStart through
 * Perform. LeaveStart hides the start under a black cover and then calls the PerformAttempt of the
 * derived class.
 */
#include "challenges/kinds/PortalChallengeProcess.h"

void PortalChallengeProcess::Setup(const Ref<ContractChallenge>& contractChallenge,
                                   std::shared_ptr<const ICarProvider> carProvider,
                                   const Ref<GameServerClient>& gameServerClient) {
    ChallengeGameplayProcessBase::Setup(contractChallenge, std::move(carProvider), gameServerClient);
    _visualiserRoots.Show(contractChallenge->Contract->Color);
}

PosAndRot PortalChallengeProcess::GetFastTravelLocation() const {
    return {_startLocation->Position() - 5.0f * _startLocation->ForwardAxis(), _startLocation->Rotation()};
}

void PortalChallengeProcess::CleanUp() {
    ChallengeGameplayProcessBase::CleanUp();
    _screen.Close();
}

void PortalChallengeProcess::SetVisibility(bool visible) {
    ChallengeGameplayProcessBase::SetVisibility(visible);
    // Closed whichever value is given; Update is what opens it again.
    _screen.Close();
}

void PortalChallengeProcess::Update() {
    // An empty Ref stands for no car to offer the screen to, which is also the case while an
    // attempt is running.
    const auto car = !AttemptActive() && HasCar() ? Ref(&Car()) : Ref<CarManager>();
    _screen.ShowNear(car, _startLocation->Position(), _activationRange, [this]() -> auto& { return OpenScreen(); });
}

ChallengePortalScreen& PortalChallengeProcess::OpenScreen() {
    auto& screen = ChallengePortalScreen::Instantiate(_gameServerClient->GameData(), _contractChallenge);
    screen.OnPlayClick.Add(this,
                           [this] { Perform([this](CancelToken ct) { return LeaveStart(std::move(ct)); }).Forget(); });
    return screen;
}

void PortalChallengeProcess::ShowStart(bool isShown) {
    for (const auto& root : _startVisualiserRoots)
        if (root) root->SetActive(isShown);
}

Task<> PortalChallengeProcess::LeaveStart(CancelToken ct) {
    const auto& step = _challengeDefinition->ChallengeType()->InstructionsTutorialStep;
    // Asked before the step is completed in the next line, or the instructions might not be shown
    // the first time either.
    const bool showInstructions = _gameServerClient->GameData().Tutorial().NeedsToCompleteStep(step);
    _gameServerClient->CompleteTutorialStep(step).Forget();
    // Brings the start back however the attempt ends, by return or by exception, and not before
    // PerformAttempt is over.
    const Scope startComesBack([this] { ShowStart(true); });
    {
        // IsAttemptBeginning answers true only within this block, until the cover is done with.
        const RuntimeSetupCleanUpScope leaving([this] { _isLeavingStart = true; }, [this] { _isLeavingStart = false; });
        co_await AttemptSteps::InTheDark(&Car(), [this] {
            ShowStart(false);
            return Finished();
        });
    }
    // The cover takes no token, so a cancellation during it is noticed only here, before the
    // attempt begins.
    ThrowIfCancelled(ct);
    co_await PerformAttempt(showInstructions, ct);
}
