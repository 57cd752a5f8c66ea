/*
 * Lets a race start in up to three steps: a refusal over anything but money is shown and ends it,
 * an entry already paid passes at once, and otherwise the pre-approval of the entry cost decides.
 */
#include "contracts/RaceEntry.h"

#include "model/ContractActivities.h"
#include "shell/UiHelper.h"
#include "store/TransactionPreApprovalHandler.h"

Task<bool> AskForRaceEntry(Ref<GameServerClient> client, Ref<ContractRace> race, CancelToken ct) {
    const auto refusal = ContractActivities::WhyNotEnter(*race, client->GameData().Wallet());
    if (Refusal::BesidesMoney(refusal)) {
        co_await UiHelper::ShowRefusal(*refusal, ct);
        co_return false;
    }
    // Asked before the cost, so that a paid entry leads to no second approval.
    if (client->IsEntryPaid(*race)) co_return true;
    const auto approval = co_await TransactionPreApprovalHandler::Create(*client, race->EntryCost()).RunOrTell(ct);
    co_return approval->MayProceed();
}
