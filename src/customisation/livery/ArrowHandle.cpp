/*
 * Lets a handle be held by a click or key, and gathers arrow presses as steps while it is.
 * OnPointerClick takes hold, Take adds to _steps until TakeSteps empties them, and LetGo ends the
 * hold. Update lets go as soon as the focus is on neither the handle nor the controls beside it.
 */
#include "customisation/livery/ArrowHandle.h"

#include <algorithm>

#include "engine/controls/Selectable.h"
#include "ui/GlobalBack.h"

REGISTER_TYPE(ArrowHandle);

void ArrowHandle::OnPointerClick(PointerEvent& pointer) {
    if (pointer.IsKey() && _isHeld) return LetGo();
    _isHeld = true;
    if (_shownWhileHeld) _shownWhileHeld->SetActive(true);
    // Only a hold taken by key claims the way back; LetGo disposes of the claim.
    if (pointer.IsKey()) _back = GlobalBack::BackHandlerScope([this] { LetGo(); });
}

void ArrowHandle::LetGo() {
    // Calls without a hold end here, so several causes may let go in turn.
    if (!std::exchange(_isHeld, false)) return;
    _steps = Vec2{0};
    if (_shownWhileHeld) _shownWhileHeld->SetActive(false);
    _back.Dispose();
}

bool ArrowHandle::Take(const Selectable& from, Vec2 direction) {
    constexpr float growth = 1.2f;
    if (!_isHeld) return false;
    auto& handle = *Owner().GetComponent<Selectable>();
    // Left from a control beside the handle leads back to it, and right from the handle leads
    // there, so these presses do not count as steps.
    if (IsBeside(from) && direction.x < 0) return Focus::LeadTo(handle), true;
    if (&from != &handle) return false;
    if (_beside && direction.x > 0) return Focus::LeadTo(*_beside->GetInChildren<Selectable>()), true;
    // Repeats grow by a fifth up to the limit: with _longestStep at 2, a held arrow adds 1, 1.2,
    // 1.44, 1.728, then 2. A fresh press starts at 1.
    _step = Focus::IsRepeating() ? std::min(_step * growth, _longestStep) : 1;
    _steps += _step * direction;
    return true;
}

void ArrowHandle::Update() {
    const auto* selected = Focus::Selected();
    if (_isHeld && (!selected || (&selected->Owner() != &Owner() && !IsBeside(*selected)))) LetGo();
}
