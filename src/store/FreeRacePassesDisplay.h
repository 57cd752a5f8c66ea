// The wait for the next free race pass: a clock, and a slice that fills until it is there. Where an advertisement can
// end the wait, a tap asks for it.
#pragma once
#include "model/player/Wallet.h"
#include "store/RacePassFillUiEffect.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/QvrButton.h"
#include "ui/QvrTouchFeedback.h"
#include "ui/QvrUiClickHandler.h"

class FreeRacePassesDisplay final : public Component, public IQvrUiClickHandler {
public:
    Event<> OnSkipWithTimerClicked;
    void Setup(::Wallet& wallet, bool watchAdSupported);  // before it wakes

    void OnQvrClick() override;
    void Awake() override;
    void OnEnable() override { UpdateUi(); }
    void Update() override;
    FIELDS(FreeRacePassesDisplay, _availableUnavailableState, _watchButton, _touchFeedback, _freeRacePassTimerText,
           _racePassFill)

private:
    bool CanSkip() const { return _wallet && _watchAdSupported && _wallet->CanSkipTimerWithAd(); }
    void UpdateUi();
    void ShowTime();
    void FillSlice();

    IntroOutroAnimationState _availableUnavailableState;  // shown while passes are still to come
    Ref<QvrButtonBase> _watchButton;
    Ref<QvrTouchFeedback> _touchFeedback;
    Ref<Label> _freeRacePassTimerText;
    Ref<RacePassFillUiEffect> _racePassFill;
    Ref<::Wallet> _wallet;
    bool _watchAdSupported = false;
    double _nextTick = 0;
    Subscription _onWalletChange;
};
