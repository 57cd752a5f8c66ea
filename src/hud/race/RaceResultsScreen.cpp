/*
 * Shows the table of results, which keeps changing while others still drive. Setup connects the
 * buttons, creates a row for each participant and runs Update once. Update reads the runners anew
 * each time and derives the remaining time, the order of the rows and the state of the race. The
 * player's own result is not derived here: the caller sets it through ShowPlayerResultAndActions,
 * which also picks the buttons on offer.
 */
#include "engine/controls/Selectable.h"
#include "engine/core/Time.h"
#include "foundation/InstancingStage.h"
#include "foundation/StringUtility.h"
#include "foundation/ui/TextLocalizer.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "hud/race/DriverRaceResultDisplay.h"
#include "hud/widgets/GivingUp.h"
#include "model/ContractActivities.h"
#include "model/RaceScore.h"
#include "ui/CommonTemplates.h"
#include "ui/QvrCurrencyButton.h"

REGISTER_TYPE(RaceResultsScreen);

RaceResultsScreen& RaceResultsScreenBuilder::Instantiate() const { return RaceResultsScreen::Instantiate(*this); }

RaceResultsScreen& RaceResultsScreen::Instantiate(const RaceResultsScreenBuilder& builder) {
    return InstancingStage::Instantiate(CommonTemplates::Ui().RaceResultsScreen.Get(),
                                        [&](RaceResultsScreen& screen) { screen.Setup(builder); });
}

void RaceResultsScreen::Setup(const RaceResultsScreenBuilder& builder) {
    // Forwards a button's click to one of the screen's own events. The event is captured by
    // reference, which holds because it belongs to the same screen as the button.
    const auto pass = [this](const QvrButtonBase& button, const Event<>& event) {
        button.OnClick().Add(this, [&event] { event(); });
    };
    pass(*_retryButton->Button, RetryClick);
    pass(*_quitButton, QuitClick);
    pass(*_continueButton, ContinueClick);
    // Giving up is taken from GivingUp, so ForfeitClick is raised on confirmation and not on the
    // first click.
    _forfeitButton->Owner().GetComponent<GivingUp>()->OnConfirmed.Add(this, [this] { ForfeitClick(); });

    _retryButton->CurrencyDisplay->SetCurrencyBundle(builder.ContractRace->EntryCost());
    const bool canRetry =
        ContractActivities::FailureAfter(*builder.ContractRace->Contract, false) == ContractFailureReason::None;
    _retryButton->Owner().SetActive(canRetry);
    // With the retry button hidden, the quit button is the one to take the focus first.
    _quitButton->Owner().GetComponent<Selectable>()->TakesFocusFirst = !canRetry;

    _scoreType = builder.ScoreType;
    TextLocalizerUtility::Localize(*_scoreTypeColumnHeaderText,
                                   _scoreType == ScoreType::Time ? _scoreTypeTime : _scoreTypeScore);
    // The template is there to be copied and must not appear as a row of its own.
    _driverRaceResultDisplayTemplate->Owner().SetActive(false);
    for (const auto& participant : builder.Participants)
        InstancingStage::InstantiateUiTemplate(*_driverRaceResultDisplayTemplate, [&](DriverRaceResultDisplay& row) {
            row.Setup(participant, _scoreType);
            // Participant and row are stored together, so sorting _drivers cannot separate them.
            _drivers.push_back({participant, &row});
        });

    _hasRemainingTime = builder.HasRemainingTime;
    _remainingTime = builder.RemainingTime;
    TextLocalizerUtility::Localize(*_raceStateText, _raceStateRaceInProgress);
    ShowPlayerResultAndActions(PlayerResult::Undetermined);
    // Fills in places and scores before the intro, so that it does not start with the dashes from
    // the rows' Setup.
    Update();
    PlayIntro();
}

// The remaining time is handled before the race state is renewed, so it goes by the state of the
// previous update. When the last driver stops, the time disappears one update later.
void RaceResultsScreen::Update() {
    ShowRemainingTime();
    ShowStandings();
    const auto isDriving = [](const Driver& driver) {
        return driver.Participant.RaceRunner->State() == RaceRunnerBase::States::InProgress;
    };
    // With no participants any_of gives false, and the race counts as finished.
    UpdateRaceState(std::ranges::any_of(_drivers, isDriving) ? RaceState::RaceInProgress : RaceState::RaceFinished);
}

void RaceResultsScreen::ShowRemainingTime() {
    const bool isRunning = _hasRemainingTime && _raceState == RaceState::RaceInProgress;
    _remainingTimeRoot->SetActive(isRunning);
    if (!isRunning) return;
    // The time is counted down here frame by frame and is not asked for again after Setup.
    _remainingTime -= Time::DeltaTime();
    _remainingTimeText->SetText(StringUtility::TimeSpanToDigitalString(_remainingTime, false, true));
}

void RaceResultsScreen::ShowStandings() {
    using enum RaceRunnerBase::States;
    // Who gave up comes last.
    std::ranges::stable_sort(_drivers, [this](const Driver& a, const Driver& b) {
        const auto &one = *a.Participant.RaceRunner, &other = *b.Participant.RaceRunner;
        const bool hasGivenUp = one.State() == Forfeit;
        // If just one of the two has given up, the other goes first whatever the scores say: 62.5
        // seconds still on the road beats 60 seconds given up. Otherwise the score decides. Equal
        // scores keep their order because the sort is stable, so tied rows do not swap back and
        // forth.
        if (hasGivenUp != (other.State() == Forfeit)) return !hasGivenUp;
        return RaceScore::IsAhead(_scoreType, one.ScoringValue(), other.ScoringValue());
    });
    for (int position = 0; const auto& driver : _drivers) {
        const auto& runner = *driver.Participant.RaceRunner;
        // A driver in any other state gets a dash instead of a place, but still uses up a position
        // in the count.
        driver.Display->UpdatePositionAndScore(runner.State() == InProgress || runner.State() == Finished, position++,
                                               runner.ScoringValue(), runner.Finished());
        if (runner.State() == Forfeit) driver.Display->ShowAsDnf();
    }
}

void RaceResultsScreen::UpdateRaceState(RaceState state) {
    // Update comes here every time, so without this check the sheen would start over on each call.
    if (state == _raceState) return;
    _raceState = state;
    _raceStateSheen->Play();
    TextLocalizerUtility::Localize(
        *_raceStateText, state == RaceState::RaceFinished ? _raceStateRaceFinished : _raceStateRaceInProgress);
}

void RaceResultsScreen::ShowPlayerResultAndActions(PlayerResult result) {
    using enum PlayerResult;
    const auto before = std::exchange(_playerResult, result);
    // UpdateRaceState may have started the same sheen just before, and it should not begin again
    // halfway.
    if (result != before && !_raceStateSheen->IsPlaying()) _raceStateSheen->Play();
    // An intro is queued when the undetermined state is entered, confirmed or left. A change
    // between two final results just swaps the roots below. Giving up shares the animation of
    // losing.
    if (before == Undetermined || result == Undetermined)
        UiAnimationUtility::QueueIntroAnimation(Owner(), result == Undetermined ? *_undeterminedActionsIntroAnim
                                                         : result == Won        ? *_wonActionsIntroAnimation
                                                                                : *_lostActionsIntroAnimation);

    _youWonRoot->SetActive(result == Won);
    _youLostRoot->SetActive(result == Lost);
    _youForfeitRoot->SetActive(result == Forfeit);
    _wonActionsRoot->SetActive(result == Won);
    // Giving up has its own heading but offers the same actions as losing.
    _lostActionsRoot->SetActive(result == Lost || result == Forfeit);
    _undeterminedActionsRoot->SetActive(result == Undetermined);
}
