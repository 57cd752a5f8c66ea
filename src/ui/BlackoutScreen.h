// The black cover over the whole screen, which hides loading and set-up from the player.
//
// Nobody shows or hides it: a flow holds a request for as long as it wants the cover black, or away. The newest request
// that is still held decides. Without any the cover is black.
//
//   co_await WithScopes([&](AsyncScopes& scopes) -> Task<> {
//       scopes.Add(co_await BlackoutScreen::Instance()->ShowScopeAsync());    // fully black from here on
//       co_await LoadDistrict();
//       scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());    // and away until the flow ends
//       ...
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "foundation/Scopes.h"

class BlackoutScreen final : public Component {
public:
    // The app's own one, made when it is first asked for.
    static BlackoutScreen* Instance();
    static void SetInstance(BlackoutScreen* instance) { _instance = instance; }

    static bool IsCovering() { return _instance && _instance->Showing(); }  // nobody sees what lies below

    Task<RuntimeAsyncDisposeCallback> ShowScopeAsync(bool waitTillShown = true, bool waitTillHidden = false);
    Task<RuntimeAsyncDisposeCallback> HideScopeAsync(bool waitTillHidden = false, bool waitTillShown = true);
    void ClearAndReset();  // drops every request: black at once
    void FinishTransitionNow();

    bool Showing() const { return _blackoutShowing; }  // black, or going black
    bool Transitioning() const;

    void Awake() override { TurnBlackAtOnce(); }
    void LateUpdate() override { Evaluate(); }
    FIELDS(BlackoutScreen, _showAnimation, _hideAnimation)

private:
    struct Request {
        bool WasShowRequest;
    };
    Task<RuntimeAsyncDisposeCallback> Hold(bool isShowRequest, bool waitsAtStart, bool waitsAtEnd);
    void Evaluate();
    void TurnBlackAtOnce();

    static inline Ref<BlackoutScreen> _instance;
    Ref<AnimationSequence> _showAnimation, _hideAnimation;
    std::vector<std::shared_ptr<Request>> _requestStack;  // the newest last
    bool _blackoutShowing = false;
};
