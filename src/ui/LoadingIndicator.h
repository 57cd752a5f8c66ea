// Tells the player to wait. Code holds a request for as long as it waits; the newest one that is still held decides
// whether and how the indicator shows.
//
// The longer it has wanted to show without a break, the further it goes: nothing, then a small ring that leaves the
// game in view, then the large one. A new request that takes over does not begin the count anew; any frame without a
// wish to show does.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/Label.h"
#include "foundation/LocalizedString.h"
#include "foundation/Scopes.h"

enum class LoadingIndicatorFeature {
    None = 0,
    SkipMinorStage = 1,            // the large ring at once when the small one's time has come
    DescriptionAlwaysVisible = 2,  // also beside the small ring
    Blackout = 4,                  // black behind it
    HoldMinorStage = 8,            // never the large ring, unless the small one is skipped
    FullScreenLoadingIndicator = 7
};
ENUM_NAMES(LoadingIndicatorFeature, None, SkipMinorStage, DescriptionAlwaysVisible, Blackout, HoldMinorStage,
           FullScreenLoadingIndicator)
constexpr LoadingIndicatorFeature operator|(LoadingIndicatorFeature a, LoadingIndicatorFeature b) {
    return LoadingIndicatorFeature(int(a) | int(b));
}

class LoadingIndicator final : public Component {
public:
    // The app's own one, made when it is first asked for.
    static LoadingIndicator* Instance();
    static void SetInstance(LoadingIndicator* instance) { _instance = instance; }

    // Without a description it shows the common one.
    RuntimeSetupCleanUpScope ShowScope(std::optional<std::string> description = {},
                                       LoadingIndicatorFeature features = LoadingIndicatorFeature::None);
    RuntimeSetupCleanUpScope HideScope();
    RuntimeSetupCleanUpScope GlobalSuppressScope();  // nothing shows, whatever the requests say
    void ClearAndReset();                            // suppressing ones stay
    bool IsBlack() const { return _blackoutShowing; }
    std::optional<std::string> Goal() const;  // what the player waits for, where somebody has said so
    Scope ReplaceRingScope();                 // something larger shows that the game loads

    void Update() override;
    FIELDS(LoadingIndicator, _forceMinorVisible, _forceMajorVisible, _loadingTimeToShowMinor, _loadingTimeToShowMajor,
           _defaultLoadingText, _minorLoadingRoot, _minorLoadingDescription, _majorLoadingRoot,
           _majorLoadingDescription, _loadingBlackoutIntroAnimation, _loadingBlackoutOutroAnimation)

private:
    struct Request {
        bool WasShowRequest;
        std::string Description;
        LoadingIndicatorFeature Features;
        bool HasGoal = false;
        Scope NoWayBack{};  // while black lies over the game, the back key does nothing behind it
    };
    struct GlobalSuppressRequest {};
    RuntimeSetupCleanUpScope Hold(Request request);
    bool WantsToShow() const;
    void Refresh(float seconds);

    static inline Ref<LoadingIndicator> _instance;
    bool _forceMinorVisible = false, _forceMajorVisible = false, _isReplaced = false;
    float _loadingTimeToShowMinor = 0.4f, _loadingTimeToShowMajor = 2.5f;
    Ref<LocalizedString> _defaultLoadingText;
    Ref<SceneObject> _minorLoadingRoot;
    Ref<Label> _minorLoadingDescription;
    Ref<SceneObject> _majorLoadingRoot;
    Ref<Label> _majorLoadingDescription;
    Ref<AnimationSequence> _loadingBlackoutIntroAnimation, _loadingBlackoutOutroAnimation;
    std::vector<std::shared_ptr<Request>> _requestStack;  // the newest last
    std::vector<std::shared_ptr<GlobalSuppressRequest>> _suppressRequestStack;
    float _timeShowing = 0;
    bool _blackoutShowing = false;
};
