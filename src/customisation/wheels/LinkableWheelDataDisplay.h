// Two sides of a car's wheels that are edited apart or as one: front and rear, or spokes and rim. Linking different
// ones asks first which of them stays.
#pragma once
#include "engine/controls/Selectable.h"
#include "engine/tween/AnimationSequence.h"
#include "foundation/LocalizedString.h"

class LinkableWheelDataDisplay final : public Component {
public:
    struct Link {
        std::function<bool()> AreSidesSame;
        std::function<void(bool isLinked, bool primaryStays)> Set;
    };
    Event<> OnLinkChange;
    Event<>& OnPrimaryClick() const { return _primaryButton->OnClick; }
    Event<>& OnSecondaryClick() const { return _secondaryButton->OnClick; }
    void Bind(Link link);  // once
    void Setup(bool showLinked, bool showNewAlert);
    FIELDS(LinkableWheelDataDisplay, _newAlertRoot, _activeWhenLinked, _inactiveWhenLinked, _primaryButton,
           _secondaryButton, _unlinkButton, _linkButton, _linkChange, _whichStaysTitle, _whichStaysBody, _primaryName,
           _secondaryName)

private:
    void Change(bool isLinked, bool primaryStays);
    Task<> AskAndLink();

    Ref<SceneObject> _newAlertRoot;
    std::vector<Ref<SceneObject>> _activeWhenLinked, _inactiveWhenLinked;
    Ref<Button> _primaryButton, _secondaryButton, _unlinkButton, _linkButton;
    Ref<AnimationSequence> _linkChange;
    Ref<LocalizedString> _whichStaysTitle, _whichStaysBody, _primaryName, _secondaryName;
    Link _link;
};
