/*
 * Sends the mail operations to the server and copies the mails and counters it answers with into
 * the Mailbox.
 */
#include "backend/GameServerClient.h"

void GameServerClient::SetMail(const MailDto& mail, const MailboxStatsDto& stats) {
    Mailbox().AddOrUpdateMail(mail);
    Mailbox().SetStats(stats);
}

Task<std::vector<Ref<Mail>>> GameServerClient::RetrieveAllMail(CancelToken ct) {
    const auto response = co_await Send(Operations::GetAllMail(), ct);
    Mailbox().SetMailList(response.Mails);
    co_return Mailbox().RetrievedMails();
}

Task<> GameServerClient::MarkAsRead(Ref<Mail> mail, CancelToken ct) {
    if (mail->Read()) co_return;
    mail->MarkReadLocally();
    const auto response = co_await Send(Operations::MarkAsRead(mail->Id), ct);
    SetMail(response.Mail, response.Stats);
}

Task<> GameServerClient::CollectMailReward(Ref<Mail> mail, CancelToken ct) {
    mail->MarkRewardsCollectedLocally();
    const auto call = Send(Operations::CollectMailRewards(mail->Id), ct);
    // Waits for the end without taking the result, so that a failure first puts the rewards back;
    // awaiting the call again below then throws it to the caller.
    co_await call.Ended();
    if (call.HasFailed() && mail) mail->RestoreRewardsLocally();
    const auto response = co_await call;
    SetMail(response.Mail, response.Stats);
}

Task<> GameServerClient::DeleteMail(Ref<Mail> mail, CancelToken ct) {
    const auto response = co_await Send(Operations::DeleteMail(mail->Id), ct);
    // Removed only after the answer, so a failed deletion leaves the mail listed.
    Mailbox().RemoveMail(mail);
    Mailbox().SetStats(response.Stats);
}
