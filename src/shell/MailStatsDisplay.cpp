/*
 * Writes the mailbox's three counts into labels and badges, once at Setup and again at each change
 * the mailbox reports, until CleanUp ends the subscription.
 */
#include "shell/MailStatsDisplay.h"

#include "foundation/TextFormat.h"

REGISTER_TYPE(MailStatsDisplay);

void MailStatsDisplay::Setup(Mailbox& mailbox) {
    _boundMailbox = mailbox.Changed.Subscribe([this](const auto& changed) { Refresh(*changed); });
    // Draws the present counts without waiting for a change.
    Refresh(mailbox);
}

void MailStatsDisplay::CleanUp() { _boundMailbox.End(); }

void MailStatsDisplay::Refresh(const Mailbox& mailbox) {
    const auto show = [](const Ref<Label>& label, const Ref<LocalizedString>& format, const Ref<SceneObject>& badge,
                         int count) {
        // Without a format the bare number stands there, such as "3".
        if (label) label->SetText(format ? FormatText(TextOf(format), count) : std::to_string(count));
        // At 0 the badge goes, though the label's text is still set.
        if (badge) badge->SetActive(count > 0);
    };
    show(_totalMailCount, _totalMailCountLocalizedStringFormatted, _totalMailCountRoot, mailbox.TotalCount());
    show(_unreadMailCount, _unreadMailCountLocalizedStringFormatted, _unreadMailCountRoot, mailbox.UnreadCount());
    show(_unclaimedRewardedMailCount, _unclaimedRewardedMailCountLocalizedStringFormatted,
         _unclaimedRewardedMailCountRoot, mailbox.RewardsAwaitingCollectionCount());
}
