/*
 * Shows and hides a discount with an intro and an outro, each played only when the visibility
 * really changes.
 */
#include "contracts/flow/DiscountOverlayScreen.h"

#include "engine/core/Waits.h"
#include "foundation/TextFormat.h"

REGISTER_TYPE(DiscountOverlayScreen);

void DiscountOverlayScreen::Awake() {
    _visible = false;
    // Completed at once, so the overlay starts in the state after the outro.
    _outroAnimation->Play();
    _outroAnimation->Complete();
}

void DiscountOverlayScreen::SetDiscountPercent(Percent percent) {
    // Rounded down, so 12.9 reads as 12 and never promises too much.
    _discountTextTarget->SetText(FormatText(TextOf(_percentOffFormatted), int(std::floor(percent.Value0To100()))));
}

void DiscountOverlayScreen::Show() {
    if (!std::exchange(_visible, true)) _introAnimation->Play();
}

void DiscountOverlayScreen::Hide() {
    if (std::exchange(_visible, false)) _outroAnimation->Play();
}

Task<> DiscountOverlayScreen::PreDisposeDestroyAsync() {
    // Stopped first, so that it does not run against the outro awaited below.
    _introAnimation->Kill();
    Hide();
    co_await WaitWhile([outro = _outroAnimation] { return outro && outro->IsPlaying(); });
}
