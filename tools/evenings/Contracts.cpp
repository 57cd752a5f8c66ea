// Contracts, from the signature to the payday. Drives are reported instead of driven.
#include "backend/LoginToken.h"
#include "cars/replay/CarReplay.h"
#include "gamedata/GameDatabase.h"
#include "model/ContractActivities.h"
#include "model/ContractOffer.h"
#include "tools/evenings/Deed.h"
#include "tools/evenings/Fate.h"
#include "tools/evenings/Friend.h"

namespace {

// The pattern of most deeds here: look in the model for something that the offer does not refuse,
// pick one by the dice, and return a call that holds on to the pick. The search itself asks
// nothing of the server. Calling the result twice means the same car and the same item.
const Deed SignForPart("signs a contract for a part", [](GameServerClient& client) -> Deed::Call {
    const auto car = client.GameData().ActiveCar();
    const auto item = AnyOf(car->GetUnlockAllRegularItemsOfferItems(), [&](CarEarnableDefinition& one) {
        const auto offer = ContractOffer::For(*car, &one);
        return offer && !offer->WhyNot(*car, client.GameData().Wallet());
    });
    if (!item) return {};
    return [&client, car, item] { return Drop(client.StartRegularContract(car, item)); };
});

// The offer for a currency takes the wallet as well. That reference serves the search only; the
// call keeps the client, the car and the currency.
const Deed SignForMoney("signs a contract for money", [](GameServerClient& client) -> Deed::Call {
    const auto car = client.GameData().ActiveCar();
    const auto& wallet = client.GameData().Wallet();
    const auto currency = AnyDefinition<CurrencyDefinition>([&](CurrencyDefinition& one) {
        const auto offer = ContractOffer::For(*car, &one, wallet);
        return offer && !offer->WhyNot(*car, wallet);
    });
    if (!currency) return {};
    return [&client, car, currency] { return Drop(client.StartCurrencyContract(car, currency)); };
});

// No dice here: the first key that can be had is taken, in the order of the database.
const Deed SignForKey("signs a contract for a key", [](GameServerClient& client) -> Deed::Call {
    const auto car = client.GameData().ActiveCar();
    for (const auto& district : GameDatabase::GetAllElements<DistrictDefinition>())
        for (const auto& key : district->KeyContracts) {
            const auto offer = ContractOffer::For(*car, district, key.KeyId);
            // The id is copied into the call, which runs after the loop and its variables are
            // gone.
            if (offer && !offer->WhyNot(*car, client.GameData().Wallet()))
                return [&client, car, district, id = key.KeyId] {
                    return Drop(client.StartDistrictKeyContract(car, district, id));
                };
        }
    return {};
});

// Signs, completes and collects one contract after the other, each step awaited because the next
// one needs its contract in that state. The client is held by reference and has to outlive the
// task.
Task<> EarnKeys(GameServerClient& client, Ref<Car> car, Ref<DistrictDefinition> district) {
    for (const auto& key : district->KeyContracts) {
        // Looked up anew for each key, since the contract before has changed it. Keys already
        // earned are passed over, so a second try goes on where the first broke off: with one of
        // three keys earned it begins at the second.
        const auto& earned = car->GetOrCreateDistrictAccessState(district).EarnedKeyIds();
        if (std::ranges::find(earned, key.KeyId) != earned.end()) continue;
        const auto contract = co_await client.StartDistrictKeyContract(car, district, key.KeyId);
        co_await client.DebugCompleteContract(contract);
        co_await client.CollectAndClearSafe(contract);
    }
}
const Deed OpenDistrict("earns the keys to a district", [](GameServerClient& client) -> Deed::Call {
    const auto car = client.GameData().ActiveCar();
    const auto district = AnyDefinition<DistrictDefinition>([&](DistrictDefinition& one) {
        // all_of is true for an empty list, so districts without key contracts are ruled out
        // first. A key that is earned already does no harm; any other must have an offer that is
        // not refused.
        return !one.KeyContracts.empty() && std::ranges::all_of(one.KeyContracts, [&](const auto& key) {
            const auto offer = ContractOffer::For(*car, &one, key.KeyId);
            return offer && (offer->IsEarned || !offer->WhyNot(*car, client.GameData().Wallet()));
        }) && !car->IsDistrictUnlocked(&one);
    });
    if (!district) return {};
    return [&client, car, district] { return EarnKeys(client, car, district); };
});

// What the contracts of the car still ask for.
template<class Activity>
Ref<Activity> AnyOpen(GameServerClient& client, const std::vector<Owned<Activity>>& (Contract::*list)() const,
                      auto fits) {
    // The list is a pointer to a member function, so one walk serves both races and challenges.
    // Only active contracts of the active car count, and of these only what is not completed.
    // Where nothing fits the Ref is empty.
    std::vector<Ref<Activity>> open;
    for (const auto& contract : client.GameData().ActiveCar()->ContractsInfo().Contracts())
        if (contract->State() == ContractState::Active)
            for (const auto& activity : (contract.Get()->*list)())
                if (!activity->Completed()) open.emplace_back(activity.get());
    return AnyOf(open, fits);
}

// Each entry is for one result.
bool HasEntry(const ContractRace& race) {
    // Remembers how many attempts the race had when its code was first seen; try_emplace leaves a
    // known code as it is. With a code first seen at 2 attempts this is true until a result makes
    // it 3; then the entry is spent and EnterRace may buy another. An empty code is no entry. The
    // map is kept for the whole run, so the first look at a code must come before its result.
    static auto& attempts = *new std::map<std::string, int>;  // before the race, by the entry's code
    return !race.EntryCode().empty() &&
           attempts.try_emplace(race.EntryCode(), race.Attempts()).first->second == race.Attempts();
}

// PaidOnce puts the name on a list of its own: when an answer was lost though the race was paid
// for, Evening::TryOnce makes the call again and expects the books to stay as they are.
const Deed EnterRace("pays for a race", Deed::PaidOnce(), [](GameServerClient& client) -> Deed::Call {
    const auto race = AnyOpen(client, &Contract::Races, [&](const ContractRace& one) {
        return !HasEntry(one) && !ContractActivities::WhyNotEnter(one, client.GameData().Wallet());
    });
    if (!race) return {};
    return [&client, race] { return client.PurchaseEntryCode(race); };
});

void Drive() {
    // Time has to pass between the start and the result, as it would on the track.
    constexpr double seconds = 90;
    Fate::Pass(seconds);
}

// As the race does it: the result, and the drive for others to race against.
const Deed FinishRace("finishes a race", [](GameServerClient& client) -> Deed::Call {
    const auto race = AnyOpen(client, &Contract::Races, &HasEntry);
    if (!race) return {};
    // The dice fall during the search, not in the call: 1, 2 or 3 out of 0 to 3 wins, three times
    // in four. This is no coroutine, so the entry is used and the drive is over as soon as it is
    // called. The task returned is that of the result alone; nobody waits here for the replay.
    return [&client, race, won = Random::Below(4) > 0] -> Task<> {
        client.UseEntry(*race);
        Drive();
        const auto drive = std::make_shared<CarReplay>();
        client
            .SubmitContractRaceReplay(race, drive, StartLinePosition::Left,
                                      race->RaceDefinition->MaxScoreForValidReplay, 60)
            .Forget();
        return Drop(client.ReportContractRaceResult(race, won));
    };
});

// The game is sent back to its start, and tells the result from there.
const Deed FinishSignedOut("wins a race and has signed in elsewhere meanwhile",
                           [](GameServerClient& client) -> Deed::Call {
                               const auto race = AnyOpen(client, &Contract::Races, &HasEntry);
                               if (!race) return {};
                               // A coroutine that takes its own closure by value: the captures are
                               // copied into its frame and survive the function object that
                               // started it. With a plain lambda they would be gone if that object
                               // went before the task ended.
                               return [&client, race](this auto) -> Task<> {
                                   client.UseEntry(*race);
                                   Drive();
                                   const auto elsewhere = MakeOwned<RemoteGameServerTransport>(Friend::ServerUri);
                                   // The same player's token on a second transport, so that the
                                   // server sees the same player come in from elsewhere.
                                   elsewhere->SetPlayerAuthorization(LoginToken(client.LocalStorage()).Token());
                                   // Awaited, so that the new session stands before the result is
                                   // told with the old one. If that ends in a
                                   // QvrSilentRebootException, Evening::Ask has the game begin
                                   // anew.
                                   co_await elsewhere->Send(Operations::StartNewSession());
                                   co_await client.ReportContractRaceResult(race, true);
                               };
                           });

// The rule gives a reason for a refusal; none means yes.
bool MayAttempt(const ContractChallenge& challenge) { return !ContractActivities::WhyNotAttempt(challenge); }

const Deed FinishChallenge("takes on a challenge", [](GameServerClient& client) -> Deed::Call {
    const auto challenge = AnyOpen(client, &Contract::Challenges, &MayAttempt);
    if (!challenge) return {};
    // Made one time in three, and settled during the search, so that a repeated call tells the
    // same result.
    return [&client, challenge, made = Random::Below(3) == 0] {
        Drive();
        return Drop(client.ReportContractChallengeResult(challenge, made));
    };
});

// After as many attempts as it takes to be offered that.
Task<> GiveUp(GameServerClient& client, Ref<ContractChallenge> challenge) {
    // Skipping is refused until the requirements are met, so the challenge is failed once more and
    // the question put again, with the wallet as it is then. A refusal of another kind, such as
    // one that more attempts do not lift, ends the deed without a skip.
    while (const auto refusal = ContractActivities::WhyNotSkip(*challenge, client.GameData().Wallet())) {
        if (refusal->ErrorId != Refusal::RequirementsNotMet) co_return;
        co_await client.ReportContractChallengeResult(challenge, false);
    }
    co_await client.SkipContractChallenge(challenge);
}
const Deed SkipChallenge("buys off a challenge", [](GameServerClient& client) -> Deed::Call {
    const auto challenge = AnyOpen(client, &Contract::Challenges, [](const ContractChallenge& one) {
        // GiveUp fails attempts on purpose, so contracts with SuddenDeath are left out.
        return MayAttempt(one) && !one.Contract->Features.SuddenDeath;
    });
    if (!challenge) return {};
    return [&client, challenge] { return GiveUp(client, challenge); };
});

const Deed FindOpponent("looks for an opponent", [](GameServerClient& client) -> Deed::Call {
    // Only a race with a valid entry will do. Asking HasEntry also notes the attempts of a code
    // that is new to it.
    const auto race = AnyOpen(client, &Contract::Races, &HasEntry);
    if (!race) return {};
    return [&client, race] { return Drop(client.FindOpponent(race)); };
});

const Deed RecordAttempt("drives a challenge for fun", [](GameServerClient& client) -> Deed::Call {
    const auto challenge = AnyDefinition<ChallengeDefinition>([](const auto&) { return true; });
    return [&client, challenge] {
        // A bit above the least score, so that the attempt is valid: with a least score of 500 it
        // reports 600. No contract is needed, as any definition will do.
        return client.RecordChallengeDefinitionAttempt(challenge, float(challenge->MinScoreForValidAttempt()) + 100);
    };
});

// Looks through all cars of the player, not only the active one as AnyOpen does, because a
// contract can be collected or put away whichever car is driven.
template<class Fits>
Ref<Contract> AnyContract(GameServerClient& client, Fits fits) {
    std::vector<Ref<Contract>> all;
    for (const auto& car : client.GameData().Cars())
        all.insert(all.end(), car->ContractsInfo().Contracts().begin(), car->ContractsInfo().Contracts().end());
    return AnyOf(all, fits);
}

const Deed Collect("is paid for a contract", [](GameServerClient& client) -> Deed::Call {
    const auto contract =
        AnyContract(client, [](const Contract& one) { return one.State() == ContractState::ReadyToCollect; });
    if (!contract) return {};
    // The same call that EarnKeys ends with: it pays and then clears.
    return [&client, contract] { return client.CollectAndClearSafe(contract); };
});
const Deed Clear("puts a contract away", [](GameServerClient& client) -> Deed::Call {
    // The contract itself tells whether it may go; its state is not looked at here.
    const auto contract = AnyContract(client, [](const Contract& one) { return one.IsReadyToClear(); });
    if (!contract) return {};
    return [&client, contract] { return client.ClearContract(contract); };
});
// Reaches the end without drives, which gives Collect something to find in later turns.
const Deed Complete("has a contract done", [](GameServerClient& client) -> Deed::Call {
    const auto contract = AnyContract(client, [](const Contract& one) { return one.State() == ContractState::Active; });
    if (!contract) return {};
    return [&client, contract] { return client.DebugCompleteContract(contract); };
});

}  // namespace
