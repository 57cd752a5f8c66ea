// The mailbox as the game server sends it.
#pragma once
#include "foundation/DateTime.h"
#include "model/wire/ContractDto.h"

struct MailContentDto {
    std::string Subject, Body;
    RewardList AttachedRewards;

    // A mail keeps its text even when all its rewards are unknown and dropped.
    void AfterRead() { LeaveOutUnknown(AttachedRewards); }
    FIELDS(MailContentDto, Subject, Body, AttachedRewards)
};

struct MailDto {
    Uuid Id;
    MailContentDto Content;
    bool Read = false;
    bool RewardsAwaitingCollection = false;
    DateTime CreatedAt = NoDate;
    FIELDS(MailDto, Id, Content, Read, RewardsAwaitingCollection, CreatedAt)
};

// These counts come as they are sent; they are not worked out from the mails and do not change
// when unknown rewards are dropped.
struct MailboxStatsDto {
    std::int32_t UnreadCount = 0, TotalCount = 0, RewardsAwaitingCollectionCount = 0;
    FIELDS(MailboxStatsDto, UnreadCount, TotalCount, RewardsAwaitingCollectionCount)
};
