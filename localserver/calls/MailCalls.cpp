/*
 * Players list their mail, mark it as read, collect its rewards and delete it here, and each
 * lookup goes by the caller's own account. Marking and collecting end in Show, which reads the
 * mail and the counts anew, so that the answer tells how things stand after the change.
 */
#include "localserver/calls/Calls.h"
#include "localserver/progress/Rewards.h"

static MailDto Find(Caller& caller, const Uuid& id) {
    if (auto mail = caller.service.mails.Find(caller.Id(), id)) return std::move(*mail);
    throw Refused({Refusal::NoLongerThere});
}

template<class TResponse>
static TResponse Show(Caller& caller, const Uuid& id) {
    TResponse response;
    response.Mail = Find(caller, id);
    response.Stats = caller.service.mails.Stats(caller.Id());
    return response;
}

void AddMailCalls(CallTable& table) {
    table.Add(Operations::GetAllMail, [](Caller& caller) {
        GetMailResponse response;
        response.Mails = caller.service.mails.All(caller.Id());
        return response;
    });
    table.Add(Operations::MarkAsRead, [](Caller& caller, const Uuid& id) {
        // Whether the mail exists is left to Show, which refuses where it is gone.
        caller.service.mails.MarkAsRead(caller.Id(), id);
        return Show<MailModifiedResponse>(caller, id);
    });
    table.Add(Operations::CollectMailRewards, [](Caller& caller, const Uuid& id) {
        // A repeat finds no rewards waiting, skips the gift and still gets the full answer.
        if (const auto mail = Find(caller, id); mail.RewardsAwaitingCollection) {
            caller.service.mails.MarkAsCollected(caller.Id(), id);
            Rewards::Give(caller, caller.progress.Data().Player.ActiveCarDefinition, mail.Content.AttachedRewards);
        }
        return Show<MailCollectRewardResponse>(caller, id);
    });
    table.Add(Operations::DeleteMail, [](Caller& caller, const Uuid& id) {
        const auto mail = caller.service.mails.Find(caller.Id(), id);
        // A mail that is not found passes this check and is refused by the deletion below.
        if (mail && mail->RewardsAwaitingCollection) throw BadCall("Its rewards have not been collected.");
        if (!caller.service.mails.Delete(caller.Id(), id)) throw Refused({Refusal::NoLongerThere});
        MailDeletedResponse response;
        response.Stats = caller.service.mails.Stats(caller.Id());
        return response;
    });
}
