#include "shell/UsernameDisplay.h"

REGISTER_TYPE(UsernameDisplay);

void UsernameDisplay::Refresh() {
    const auto badge = _developerBadge ? "<sprite name=" + _developerBadgeSpriteName + "> " : "";
    _usernameText->SetText(badge + Label::Literal(_username));
}
