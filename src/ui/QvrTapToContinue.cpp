/*
 * Shows its object, waits for the first Continue, then lets the outro run by itself. _running
 * stays set from Show until the outro has ended, and a second Show in that time throws.
 */
#include "ui/QvrTapToContinue.h"

#include <stdexcept>

#include "foundation/ui/UiAnimationUtility.h"

REGISTER_TYPE(QvrTapToContinue);

void QvrTapToContinue::Awake() {
    if (!_running) Owner().SetActive(false);
}

Task<> QvrTapToContinue::Show(CancelToken ct) {
    if (_running) throw std::runtime_error("TapToContinue Already running");
    // Set before the object is switched on: that may run Awake, which hides the object unless this
    // is set.
    _running = true;
    Owner().SetActive(true);
    _triggered = false;
    _introAnimation->Play();
    _loopAnimation->Play();
    co_await _onContinue.Next(ct);
    _loopAnimation->Kill();
    Leave(ct).Forget();
}

Task<> QvrTapToContinue::Leave(CancelToken ct) {
    co_await UiAnimationUtility::PlaySmoothlyAsync(*_outroAnimation, ct);
    _running = false;
    if (IsAlive()) Owner().SetActive(false);
}

void QvrTapToContinue::Continue() {
    if (std::exchange(_triggered, true)) return;
    _onContinue.Raise();
}
