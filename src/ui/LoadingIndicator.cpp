/*
 * Keeps a stack of show and hide requests and draws the newest one. Each scope pushes its request
 * when it is set up and takes out that same one when it is cleaned up, so scopes may end in any
 * order. Update passes the frame's time to Refresh, which turns the time spent wanting to show
 * into a small ring, a large ring or neither, and starts the blackout's animations when black is
 * to come or go.
 */
#include "ui/LoadingIndicator.h"

#include "engine/core/Time.h"
#include "ui/AppOverlay.h"
#include "ui/CommonTemplates.h"
#include "ui/GlobalBack.h"

REGISTER_TYPE(LoadingIndicator);

static bool Has(LoadingIndicatorFeature features, LoadingIndicatorFeature wanted) {
    // True if they share any bit: FullScreenLoadingIndicator is 7 = 1 + 2 + 4, so it answers to
    // three features.
    return (int(features) & int(wanted)) != 0;
}

LoadingIndicator* LoadingIndicator::Instance() { return AppOverlay(_instance, CommonTemplates::Ui().LoadingIndicator); }

RuntimeSetupCleanUpScope LoadingIndicator::ShowScope(std::optional<std::string> description,
                                                     LoadingIndicatorFeature features) {
    // Only a caller's own text counts as a goal. The default text is shown, but Goal doesn't
    // report it.
    const bool hasGoal = description.has_value();
    return Hold({true, hasGoal ? std::move(*description) : TextOf(_defaultLoadingText), features, hasGoal});
}
RuntimeSetupCleanUpScope LoadingIndicator::HideScope() { return Hold({false, {}, LoadingIndicatorFeature::None}); }

RuntimeSetupCleanUpScope LoadingIndicator::Hold(Request request) {
    // Shared by both callbacks and the stack. Erasing compares pointers, so two requests with
    // equal contents don't remove each other.
    const auto held = std::make_shared<Request>(std::move(request));
    return RuntimeSetupCleanUpScope(
        [this, held] {
            if (Has(held->Features, LoadingIndicatorFeature::Blackout))
                held->NoWayBack = GlobalBack::BackBlockerScope();
            _requestStack.push_back(held);
            const bool hasText = !StringUtility::IsBlank(held->Description);
            _minorLoadingDescription->SetText(held->Description);
            _majorLoadingDescription->SetText(held->Description);
            _minorLoadingDescription->Owner().SetActive(
                hasText && Has(held->Features, LoadingIndicatorFeature::DescriptionAlwaysVisible));
            _majorLoadingDescription->Owner().SetActive(hasText);
        },
        [self = Ref(this), held] {
            // Comes before the check on self, so the back key is freed even if the indicator is
            // gone by then.
            held->NoWayBack = {};
            if (self) std::erase(self->_requestStack, held);
        });
}

RuntimeSetupCleanUpScope LoadingIndicator::GlobalSuppressScope() {
    const auto held = std::make_shared<GlobalSuppressRequest>();
    return RuntimeSetupCleanUpScope([this, held] { _suppressRequestStack.push_back(held); },
                                    [self = Ref(this), held] {
                                        if (self) std::erase(self->_suppressRequestStack, held);
                                    });
}

void LoadingIndicator::ClearAndReset() {
    // Scopes still open keep their own request; when they end, they find nothing to erase.
    _requestStack.clear();
    _timeShowing = 0;
    Refresh(0);
}

bool LoadingIndicator::WantsToShow() const {
    // A hide request on top wins over the show requests below it until its scope ends.
    return _suppressRequestStack.empty() && !_requestStack.empty() && _requestStack.back()->WasShowRequest;
}

std::optional<std::string> LoadingIndicator::Goal() const {
    if (!WantsToShow() || !_requestStack.back()->HasGoal) return {};
    return _requestStack.back()->Description;
}

Scope LoadingIndicator::ReplaceRingScope() {
    _isReplaced = true;
    return Scope([self = Ref(this)] {
        if (self) self->_isReplaced = false;
    });
}

void LoadingIndicator::Update() { Refresh(Time::DeltaTime()); }

void LoadingIndicator::Refresh(float seconds) {
    bool showsMinor = false, showsMajor = false, isBlack = false;
    if (WantsToShow()) {
        _timeShowing += seconds;
        const auto features = _requestStack.back()->Features;
        const bool skipsMinor = Has(features, LoadingIndicatorFeature::SkipMinorStage);
        const bool holdsMinor = Has(features, LoadingIndicatorFeature::HoldMinorStage) && !skipsMinor;
        const bool isLong = _timeShowing >= _loadingTimeToShowMinor;
        const bool isVeryLong = _timeShowing >= _loadingTimeToShowMajor;
        // With 0.4 and 2.5 seconds and no features, the small ring shows at 1 second and the large
        // one at 3. SkipMinorStage brings the large one at 0.4; HoldMinorStage keeps the small one
        // at 3.
        showsMinor = isLong && (holdsMinor || (!isVeryLong && !skipsMinor));
        showsMajor = !holdsMinor && (isVeryLong || (isLong && skipsMinor));
        // Black waits for neither time, and a replaced ring doesn't hold it back.
        isBlack = Has(features, LoadingIndicatorFeature::Blackout);
    } else {
        _timeShowing = 0;
    }
    _minorLoadingRoot->SetActive((showsMinor && !_isReplaced) || _forceMinorVisible);
    _majorLoadingRoot->SetActive((showsMajor && !_isReplaced) || _forceMajorVisible);
    if (isBlack == _blackoutShowing) return;
    _blackoutShowing = isBlack;
    (isBlack ? _loadingBlackoutOutroAnimation : _loadingBlackoutIntroAnimation)->Kill();
    (isBlack ? _loadingBlackoutIntroAnimation : _loadingBlackoutOutroAnimation)->Play();
}
