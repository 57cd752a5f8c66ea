// Gives others a link. It is made once, and shared as often as the player likes.
#pragma once
#include "ui/AnimatedScreen.h"
#include "ui/Toast.h"

class LinkSharingScreen : public AnimatedScreen {
public:
    FIELDS_OF_DERIVED(LinkSharingScreen, AnimatedScreen, _sharingLocale, _linkCopiedLocale, _toast)

protected:
    // Where the link leads to decides whether a new one is due. The player is told of failures. Whether there is one.
    Task<bool> ShareLink(std::string target, std::function<Task<std::string>()> make);

    Ref<Toast> _toast;

private:
    Task<> MakeLink(std::function<Task<std::string>()> make);

    Ref<LocalizedString> _sharingLocale, _linkCopiedLocale;
    std::string _link, _target;
};
