// The player's messages. What is done here - reading, collecting - shows at once, before the server has confirmed it.
#pragma once
#include "engine/core/Event.h"
#include "model/wire/MailDto.h"

class Mail final : public Object {
public:
    explicit Mail(Uuid id) : Id(std::move(id)) {}

    Event<Ref<Mail>> Changed;
    const Uuid Id;
    const std::string& Subject() const { return _subject; }
    const std::string& Body() const { return _body; }
    DateTime ReceivedAt() const { return _receivedAt; }
    const RewardList& AttachedRewards() const { return _attachedRewards; }

    bool Read() const { return _isLocallyRead || _isRemoteRead; }
    bool RewardsAwaitingCollection() const {
        return _isLocallyRewardsAwaitingCollection && _isRemoteRewardsAwaitingCollection;
    }
    bool HasRewards() const { return !_attachedRewards.empty(); }

    void SetData(const MailDto& dto);
    void MarkReadLocally();
    void MarkRewardsCollectedLocally();
    void RestoreRewardsLocally();  // the server could not hand them out: they wait again

private:
    std::string _subject, _body;
    DateTime _receivedAt = NoDate;
    RewardList _attachedRewards;
    bool _isLocallyRead = false, _isRemoteRead = false;
    bool _isLocallyRewardsAwaitingCollection = false, _isRemoteRewardsAwaitingCollection = false;
};

class Mailbox final : public Object {
public:
    Event<Ref<Mailbox>> Changed;
    Event<Ref<Mail>> AnyMailAdded, AnyMailChanged, AnyMailRemoved;
    int UnreadCount() const { return _stats.UnreadCount; }
    int TotalCount() const { return _stats.TotalCount; }
    int RewardsAwaitingCollectionCount() const { return _stats.RewardsAwaitingCollectionCount; }
    const std::vector<Ref<Mail>>& RetrievedMails() const { return _retrievedMails; }

    void SetStats(const MailboxStatsDto& dto);
    void AddOrUpdateMail(const MailDto& dto);
    void RemoveMail(const Ref<Mail>& mail);
    void SetMailList(const std::vector<MailDto>& list);  // all of the player's mails; they are counted anew

private:
    bool AddOrUpdate(const MailDto& dto);  // whether it is new
    MailboxStatsDto _stats;
    std::vector<Ref<Mail>> _retrievedMails;
    std::vector<Owned<Mail>> _allMails;  // removed ones too, for who still shows one
};
