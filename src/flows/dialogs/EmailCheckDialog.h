// Lets the player look at an address once more before it is registered, and offers the right domain where the one that
// was typed looks like a slip.
#pragma once
#include "foundation/LocalizedString.h"
#include "foundation/Scopes.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"
#include "ui/effects/CircleGraphic.h"

struct EmailCheckResult {
    bool Proceed = false;
    std::string FinalEmail;
};

struct EasyToMixUpDomainPairs {
    std::string InputDomain, PotentialDomain;
    FIELDS(EasyToMixUpDomainPairs, InputDomain, PotentialDomain)
};

class EmailCheckDialog final : public AnimatedScreen {
public:
    static Task<EmailCheckResult> Show(std::string emailInput, CancelToken ct);

    Event<EmailCheckResult> OnResult;
    void Update() override;
    FIELDS_OF_DERIVED(EmailCheckDialog, AnimatedScreen, _emailFirstPart, _emailSecondPart, _continueButtonAlpha,
                      _sliceImageTimer, _didYouMeanSection, _actionsSection, _didYouMeanButton, _keepButton,
                      _backButtons, _continueButton, _didYouMeanFormattedLocale, _keepFormattedLocale, _forceCheckTime,
                      _forceCheckDistance, _commonDomains, _easyToMixUpDomains)

private:
    void Setup(const std::string& email);
    std::string Suggestion() const;  // for the domain; the same where there is none
    Task<> ContinueToActions(bool animated, std::string domain);
    void Answer(bool proceed) { OnResult({proceed, _name + "@" + _domain}); }

    Ref<Label> _emailFirstPart, _emailSecondPart;
    Ref<CanvasGroup> _continueButtonAlpha;
    Ref<CircleGraphic> _sliceImageTimer;
    Ref<SceneObject> _didYouMeanSection, _actionsSection;
    Ref<QvrButton> _didYouMeanButton, _keepButton;
    std::vector<Ref<QvrButton>> _backButtons;
    Ref<QvrButton> _continueButton;
    Ref<LocalizedString> _didYouMeanFormattedLocale, _keepFormattedLocale;
    float _forceCheckTime = 3;    // seconds
    int _forceCheckDistance = 3;  // the most slips
    std::vector<std::string> _commonDomains;
    std::vector<EasyToMixUpDomainPairs> _easyToMixUpDomains;

    std::string _name, _domain;
    bool _hasChosen = false, _counting = false;
    float _forceCheckTimer = 0;
};
