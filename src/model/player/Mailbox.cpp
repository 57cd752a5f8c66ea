/*
 * Keeps the player's mails and their counts, with local marks that show before the server answers.
 * A mail holds a local and a remote copy of its two flags; the next record sets both, so the
 * server has the last word. Mails are matched by Id, and removed ones leave _retrievedMails but
 * stay owned by _allMails.
 */
#include "model/player/Mailbox.h"

#include "foundation/ListUtility.h"

void Mail::SetData(const MailDto& dto) {
    // The visible flags are compared as well as the remote ones. If a mail was marked read here
    // and the server still says unread, the remote flag is unchanged but Read() goes from true to
    // false, and that must be announced.
    const bool isNew = _subject != dto.Content.Subject || _body != dto.Content.Body || _receivedAt != dto.CreatedAt ||
                       _isRemoteRead != dto.Read ||
                       _isRemoteRewardsAwaitingCollection != dto.RewardsAwaitingCollection || Read() != dto.Read ||
                       RewardsAwaitingCollection() != dto.RewardsAwaitingCollection;
    _subject = dto.Content.Subject;
    _body = dto.Content.Body;
    _isLocallyRead = _isRemoteRead = dto.Read;
    _isLocallyRewardsAwaitingCollection = _isRemoteRewardsAwaitingCollection = dto.RewardsAwaitingCollection;
    _receivedAt = dto.CreatedAt;
    _attachedRewards = dto.Content.AttachedRewards;
    if (isNew) Changed(this);
}

// The exchange returns the old flag, so marking twice raises Changed once.
void Mail::MarkReadLocally() {
    if (!std::exchange(_isLocallyRead, true)) Changed(this);
}
void Mail::MarkRewardsCollectedLocally() {
    if (std::exchange(_isLocallyRewardsAwaitingCollection, false)) Changed(this);
}
void Mail::RestoreRewardsLocally() {
    if (!std::exchange(_isLocallyRewardsAwaitingCollection, true)) Changed(this);
}

static bool IsSame(const MailboxStatsDto& one, const MailboxStatsDto& other) {
    return one.UnreadCount == other.UnreadCount && one.TotalCount == other.TotalCount &&
           one.RewardsAwaitingCollectionCount == other.RewardsAwaitingCollectionCount;
}

void Mailbox::SetStats(const MailboxStatsDto& dto) {
    if (!IsSame(std::exchange(_stats, dto), dto)) Changed(this);
}

bool Mailbox::AddOrUpdate(const MailDto& dto) {
    for (const auto& mail : _retrievedMails)
        if (mail->Id == dto.Id) {
            mail->SetData(dto);
            return false;
        }
    auto& mail = *_allMails.emplace_back(MakeOwned<Mail>(dto.Id));
    // Filled before it is subscribed, so a newcomer is announced by AnyMailAdded and not also by
    // AnyMailChanged.
    mail.SetData(dto);
    mail.Changed.Add(this, [this](const auto& changed) { AnyMailChanged(changed); });
    _retrievedMails.emplace_back(&mail);
    AnyMailAdded(&mail);
    return true;
}

// An update of a known mail reaches listeners through AnyMailChanged alone. The counts are left as
// they are.
void Mailbox::AddOrUpdateMail(const MailDto& dto) {
    if (AddOrUpdate(dto)) Changed(this);
}

void Mailbox::RemoveMail(const Ref<Mail>& mail) {
    // The parameter may refer to an element of _retrievedMails, which the erase overwrites or
    // destroys; the copy still names the right mail.
    const auto removed = mail;
    if (std::erase(_retrievedMails, removed) == 0) return;
    AnyMailRemoved(removed);
    Changed(this);
}

void Mailbox::SetMailList(const std::vector<MailDto>& list) {
    bool isNew = false;
    for (const auto& dto : list) isNew |= AddOrUpdate(dto);
    // Walks a copy, since entries are erased from the original inside the loop.
    for (const auto& mail : std::vector(_retrievedMails)) {
        if (std::ranges::find(list, mail->Id, &MailDto::Id) != list.end()) continue;
        std::erase(_retrievedMails, mail);
        AnyMailRemoved(mail);
        isNew = true;
    }
    // Counted from the list itself, each flag adding 0 or 1: three mails, one unread and two with
    // rewards waiting, give 3, 1 and 2.
    MailboxStatsDto stats;
    for (const auto& dto : list) {
        ++stats.TotalCount;
        stats.UnreadCount += !dto.Read;
        stats.RewardsAwaitingCollectionCount += dto.RewardsAwaitingCollection;
    }
    isNew |= !IsSame(std::exchange(_stats, stats), stats);
    if (!isNew) return;
    // Newest first.
    std::ranges::sort(_retrievedMails, std::greater{}, [](const auto& mail) { return mail->ReceivedAt(); });
    Changed(this);
}
