// One way to log in: whether the account has it, and the buttons to add and remove it.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "ui/QvrButton.h"

class UiLinkedAccountDisplay final : public Component {
public:
    bool IsLinked() const { return _isLinked; }
    void SetIsLinked(bool isLinked);
    const std::string& Hint() const { return _hint; }
    void SetHint(const std::string& hint);
    Event<>& OnLink() const { return _linkButton->OnClick(); }
    Event<>& OnUnlink() const { return _unlinkButton->OnClick(); }
    FIELDS(UiLinkedAccountDisplay, _accountHint, _linkButton, _unlinkButton, _visibleWhenLinked, _visibleWhenNotLinked,
           _sheen)

private:
    void Refresh();
    Ref<Label> _accountHint;
    Ref<QvrButton> _linkButton, _unlinkButton;
    std::vector<Ref<SceneObject>> _visibleWhenLinked, _visibleWhenNotLinked;
    Ref<AnimationSequence> _sheen;
    std::string _hint;
    bool _isLinked = false, _isLinkedSet = false;
};
