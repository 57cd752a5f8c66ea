/*
 * Keeps the cover black or away by following a stack of requests. ShowScopeAsync() and
 * HideScopeAsync() push one through Hold(), and the callback they return takes it off again. Both
 * steps call Evaluate(), which starts the matching animation. LateUpdate() evaluates again, for a
 * change that had to wait, and counts the frames since the screen was last all black.
 */
#include "ui/BlackoutScreen.h"

#include "engine/core/Waits.h"
#include "engine/graphics/ShaderPrograms.h"
#include "foundation/ExpensiveWork.h"
#include "foundation/LoadingPriorityScope.h"
#include "ui/AppOverlay.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(BlackoutScreen);

// Outside play AppOverlay() makes none, so this is null unless SetInstance() gave one.
BlackoutScreen* BlackoutScreen::Instance() { return AppOverlay(_instance, CommonTemplates::Ui().BlackoutScreen); }

static bool IsBlackWanted(const auto& requests) { return requests.empty() || requests.back()->WasShowRequest; }

bool BlackoutScreen::Transitioning() const {
    // A change that Evaluate() has put off counts as a transition too, so waiting flows do not go
    // on early.
    return IsBlackWanted(_requestStack) != _blackoutShowing || (_showAnimation && _showAnimation->IsPlaying()) ||
           (_hideAnimation && _hideAnimation->IsPlaying());
}

void BlackoutScreen::Evaluate() {
    const bool isBlackWanted = IsBlackWanted(_requestStack);
    if (isBlackWanted == _blackoutShowing) return;
    // The first picture of a place takes long: it is drawn while the cover is still black.
    if (!isBlackWanted && _framesAway == 0) return ShaderPrograms::CompileExpected();
    // Flips as the animation starts, not when it ends: Showing() is already true while the cover
    // is still going black.
    _blackoutShowing = isBlackWanted;
    (isBlackWanted ? _hideAnimation : _showAnimation)->Kill();
    (isBlackWanted ? _showAnimation : _hideAnimation)->Play();
    // One flow gives it back, the next one takes it: nobody has seen anything yet.
    constexpr int unseen = 2;
    // With _framesAway at 2 the cover jumps to black; at 3 the animation plays.
    if (isBlackWanted && _framesAway <= unseen) _showAnimation->Complete();
}

// Frames that nobody sees may take long.
void BlackoutScreen::LateUpdate() {
    Evaluate();
    _framesAway = IsAllBlack() ? 0 : _framesAway + 1;
    if (IsAllBlack() == bool(_hurry.first)) return;
    constexpr float wholeFrames = 25;
    _hurry = {};
    if (IsAllBlack()) _hurry = {LoadAtHighPriority(), ExpensiveWorkCoordinator::MultiplierScope(wholeFrames)};
}

Task<RuntimeAsyncDisposeCallback> BlackoutScreen::ShowScopeAsync(bool waitTillShown, bool waitTillHidden) {
    return Hold(true, waitTillShown, waitTillHidden);
}
Task<RuntimeAsyncDisposeCallback> BlackoutScreen::HideScopeAsync(bool waitTillHidden, bool waitTillShown) {
    return Hold(false, waitTillHidden, waitTillShown);
}

Task<RuntimeAsyncDisposeCallback> BlackoutScreen::Hold(bool isShowRequest, bool waitsAtStart, bool waitsAtEnd) {
    const auto request = std::make_shared<Request>(isShowRequest);
    _requestStack.push_back(request);
    Evaluate();
    const auto settle = [](Ref<BlackoutScreen> screen) {
        return WaitWhile([screen] { return screen && screen->Transitioning(); });
    };
    if (waitsAtStart) co_await settle(this);
    // The request leaves the cover that it was made on, whichever is the app's own by then.
    co_return RuntimeAsyncDisposeCallback([screen = Ref(this), request, waitsAtEnd, settle]() -> Task<> {
        // The coroutine takes its values as parameters, which are copied into its own frame.
        // Captures would go with the lambda object, perhaps while the wait still runs.
        return
            [](Ref<BlackoutScreen> screen, std::shared_ptr<Request> request, bool waitsAtEnd, auto settle) -> Task<> {
                if (!screen) co_return;
                // Removes just this request, wherever it lies: with [hide, show], dropping the
                // hide leaves the cover black.
                std::erase(screen->_requestStack, request);
                screen->Evaluate();
                if (waitsAtEnd) co_await settle(screen);
            }(screen, request, waitsAtEnd, settle);
    });
}

void BlackoutScreen::TurnBlackAtOnce() {
    if (_hideAnimation) _hideAnimation->Kill();
    if (_showAnimation) _showAnimation->Play(), _showAnimation->Complete();
    _blackoutShowing = true;
}

void BlackoutScreen::ClearAndReset() {
    // Callbacks that are still held find nothing to erase later.
    _requestStack.clear();
    TurnBlackAtOnce();
}

void BlackoutScreen::FinishTransitionNow() {
    _showAnimation->Complete();
    _hideAnimation->Complete();
}
