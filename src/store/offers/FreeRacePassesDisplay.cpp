/*
 * Shows how long it takes until the next free race pass, as a timer text and a filling image, and
 * passes a click on while skipping is possible. Setup supplies the wallet; until then Update and
 * UpdateUi return at once. Changes of the wallet refresh the button and the state, while Update
 * moves the image with the frames and the text by the second.
 */
#include "store/FreeRacePassesDisplay.h"

#include "engine/core/Time.h"
#include "foundation/StringUtility.h"
#include "gamedata/GameDatabase.h"

REGISTER_TYPE(FreeRacePassesDisplay);

void FreeRacePassesDisplay::Setup(::Wallet& wallet, bool watchAdSupported) {
    _wallet = &wallet;
    _watchAdSupported = watchAdSupported;
    _onWalletChange = wallet.OnChange.Subscribe([this] { UpdateUi(); });
    _availableUnavailableState.InitToState(!wallet.IsAtRacePassCapacity());
    UpdateUi();
    _nextTick = Time::Now() + 1;
    ShowTime();
    FillSlice();
}

void FreeRacePassesDisplay::Awake() {
    if (_watchButton) _watchButton->OnClick().Add(this, [this] { OnQvrClick(); });
}

void FreeRacePassesDisplay::OnQvrClick() {
    // Asked again at the click, since the button and card are only as recent as the last UpdateUi.
    if (CanSkip()) OnSkipWithTimerClicked();
}

void FreeRacePassesDisplay::UpdateUi() {
    if (!_wallet) return;
    if (_watchButton) _watchButton->Owner().SetActive(CanSkip());
    if (_touchFeedback) _touchFeedback->SetEnabled(CanSkip());
    if (auto* card = Owner().GetComponent<Selectable>()) card->SetInteractable(CanSkip());
    _availableUnavailableState.SetState(!_wallet->IsAtRacePassCapacity());
}

void FreeRacePassesDisplay::Update() {
    if (!_wallet) return;
    if (!_wallet->IsAtRacePassCapacity()) FillSlice();
    if (Time::Now() < _nextTick) return;
    // Counts from the time that was due, not from now, so late frames do not add up: due at 10 and
    // reached at 10.02, the next is due at 11.
    _nextTick += 1;
    ShowTime();
}

void FreeRacePassesDisplay::ShowTime() {
    const TimeSpan left = _wallet->IsAtRacePassCapacity() ? TimeSpan{} : _wallet->TimeUntilNextRacePassRefresh();
    if (_freeRacePassTimerText)
        _freeRacePassTimerText->SetText(StringUtility::TimeSpanToDigitalString(left, true, true));
}

void FreeRacePassesDisplay::FillSlice() {
    if (!_racePassFill) return;
    const double minutes = GameDatabase::First<MetagameData>().RacePassRegenerateMinutes;
    // The share of the waiting time that has passed: with 20 minutes to a pass and 300 seconds
    // left, 300 / 60 / 20 = 0.25, so the image is filled to 0.75.
    _racePassFill->SetFillAmount(_wallet->IsAtRacePassCapacity()
                                     ? 1
                                     : float(1 - TotalSeconds(_wallet->TimeUntilNextRacePassRefresh()) / 60 / minutes));
}
