// How many mails there are, wait to be read, and have rewards that wait. Each count has a badge, which goes with the
// last of them; a view may leave out any part.
#pragma once
#include "engine/ui/Label.h"
#include "foundation/LocalizedString.h"
#include "model/player/Mailbox.h"
#include "ui/QvrUiClickHandler.h"

class MailStatsDisplay final : public Component, public IQvrUiClickHandler {
public:
    Event<> OnClicked;
    void Setup(Mailbox& mailbox);
    void CleanUp();

    void OnQvrClick() override { OnClicked(); }
    void OnDestroy() override { CleanUp(); }
    FIELDS(MailStatsDisplay, _totalMailCount, _unreadMailCount, _unclaimedRewardedMailCount, _totalMailCountRoot,
           _unreadMailCountRoot, _unclaimedRewardedMailCountRoot, _totalMailCountLocalizedStringFormatted,
           _unreadMailCountLocalizedStringFormatted, _unclaimedRewardedMailCountLocalizedStringFormatted)

private:
    void Refresh(const Mailbox& mailbox);
    Ref<Label> _totalMailCount, _unreadMailCount, _unclaimedRewardedMailCount;
    Ref<SceneObject> _totalMailCountRoot, _unreadMailCountRoot, _unclaimedRewardedMailCountRoot;
    Ref<LocalizedString> _totalMailCountLocalizedStringFormatted, _unreadMailCountLocalizedStringFormatted,
        _unclaimedRewardedMailCountLocalizedStringFormatted;
    Subscription _boundMailbox;
};
