// Games repeat what they got no answer to, and one account may play on two connections. Whatever is sent twice at once
// is granted once.
#include <mutex>

#include "localserver/tests/ServerFixture.h"
#include "localserver/tests/ServerPlayer.h"
#include "model/Refusal.h"

using namespace std::chrono_literals;

namespace {

// Sends the same request more than once and checks what the account holds afterwards. Repeats go
// over two connections at once, from one call object kept across a restart, and after a sender has
// given up. The books are read back from the server after the calls, so the comparison rests on
// stored progress and not on what a response claims. The clock moves only through Pass, which
// keeps successive readings comparable.
class RepeatedCalls : public ServerFixture {
protected:
    // Runs after the base has filled the options. Tests that change an option call Start again,
    // since a server gets its options when it is made.
    RepeatedCalls() { Start(); }

    // Money, experience, items and contracts, as the server has them.
    static std::string BooksOf(ServerPlayer& player) {
        // Asks the server afresh, because player.data knows nothing of what came in over another
        // connection. The text holds amounts and definition ids but no ids of single mails or
        // contracts, so the books of two accounts can be compared.
        const auto data = player.Ask(Operations::GetGameData()).GameData;
        std::string books = data.Wallet.CurrencyBundle.ToString();
        for (const auto& car : data.Cars)
            books += fmt::format("; {}: {} XP, {} items, {} contracts, {} steps", car.CarDefinition->GetId(),
                                 car.LevelInfo.CumulativeXp, car.EarnedDefinitions.size(),
                                 car.ContractsInfo.Contracts.size(), data.Tutorial.CompleteStepDefinitions.size());
        for (const auto& milestone : data.Milestones) books += fmt::format(" {}", milestone.LevelIndex);
        return books;
    }
    static std::string MailAbout(ServerPlayer& player, const std::string& subject) {
        for (const auto& mail : player.Ask(Operations::GetAllMail()).Mails)
            if (mail.Content.Subject == subject) return mail.Id;
        throw std::runtime_error("There is no mail " + subject);
    }
    const Ref<CarDefinition> nibbet = Find<CarDefinition>("nibbet");
};

TEST_F(RepeatedCalls, GrantOnce) {
    options.seedsAccounts = true;
    Start();
    using Call = std::function<Task<>(RemoteGameServerTransport&, const ServerPlayer&)>;
    // Puts off making the call until it is sent, so that contract ids and entry codes come from
    // the player's data at that moment. Each use makes a call of its own, so the two of a pair are
    // separate calls and not one call repeated.
    const auto with = [](auto makeCall) -> Call {
        // Taking the closure itself by value copies it, and makeCall with it, into the coroutine's
        // frame, where it outlives the suspension. The game and the player are only referred to
        // and must outlive the task.
        return [makeCall](this auto, RemoteGameServerTransport& game, const ServerPlayer& player) -> Task<> {
            co_await game.Send(makeCall(player));
        };
    };
    const auto contract = [](const ServerPlayer& player) -> const Contract& { return *player.Contracts().at(0); };
    const auto race = [=](const ServerPlayer& player) -> const ContractRace& {
        return *contract(player).Races().at(0);
    };

    // The calls below capture both by reference. The loop fills them just before the entries that
    // need them.
    std::string mail, key;
    // The order matters: the contract is started, driven, collected and cleared in turn, and the
    // new name is cut from the id of the mail that an earlier entry collected.
    const std::pair<const char*, Call> calls[] = {
        {"start a contract", with([&](const auto&) {
             return Operations::StartRegularContract(nibbet, Find<CarEarnableDefinition>("tier_street_intake"));
         })},
        {"report a race", with([&](const auto& player) {
             return Operations::ReportContractRaceResult(nibbet, contract(player).Id, race(player).RaceDefinition,
                                                         {race(player).EntryCode(), true});
         })},
        {"report a challenge", with([&](const auto& player) {
             const auto& challenge = contract(player).Challenges().at(0)->ChallengeDefinition;
             return Operations::ReportContractChallengeResult(nibbet, contract(player).Id, challenge, {true});
         })},
        {"collect a contract",
         with([&](const auto& player) { return Operations::CollectContract(nibbet, contract(player).Id); })},
        {"clear a contract",
         with([&](const auto& player) { return Operations::ClearContract(nibbet, contract(player).Id); })},
        {"fit a part", with([&](const auto& player) {
             auto build = player.Car().Build();
             build.InstalledUpgradeDefinitions = {Find<UpgradeDefinition>("tier_street_intake")};
             return Operations::UpdateCarBuild(nibbet, {build});
         })},
        {"collect mail", with([&](const auto&) { return Operations::CollectMailRewards(mail); })},
        {"collect a milestone",
         with([&](const auto&) { return Operations::CollectMilestone(Find<MilestoneDefinition>("ms_jumps")); })},
        {"end an advertisement", with([&](const auto&) { return Operations::EndSkipRacePassTimerAd({key}); })},
        {"buy a car", with([&](const auto&) { return Operations::PurchaseCar(Find<CarDefinition>("skerrel"), {}); })},
        {"buy all items", with([&](const auto&) { return Operations::UnlockAllRegularItems(nibbet); })},
        {"take a new name", with([&](const ServerPlayer&) { return Operations::ChangeUsername({mail.substr(0, 8)}); })},
    };

    std::map<std::string, std::string> once;
    // The round with single calls must come first, as it writes the books that the round with
    // double calls is measured against.
    for (const int times : {1, 2}) {
        ServerPlayer player(Register(times == 1 ? "Once" : "Twice"));
        player.Ask(Operations::SetCarAsActive(nibbet));
        player.Ask(Operations::ReportTrackablesProgress({{{Find<TrackableDefinition>("trk_jump_performed"), 5}}}));
        auto second = Visit();
        // The same token makes the second connection speak for the same account.
        second.transport->SetPlayerAuthorization(player.transport->AuthToken());
        for (const auto& [name, call] : calls) {
            // Converted to a string because comparing two char pointers would compare addresses.
            // The entry code has to be in the player's data before the report is built from it.
            if (name == std::string("report a race"))
                player.Ask(Operations::PurchaseContractRaceEntryCode(nibbet, contract(player).Id,
                                                                     race(player).RaceDefinition));
            if (name == std::string("collect mail")) mail = MailAbout(player, "Paid in full");
            if (name == std::string("end an advertisement"))
                key = player.Ask(Operations::StartSkipRacePassTimerAd()).WatchKey;
            Pass(20s);
            std::vector<Task<>> sent{call(*player.transport, player)};
            // Both calls are under way before either is waited for, so the second doesn't wait for
            // the first one's answer.
            if (times == 2) sent.push_back(call(*second.transport, player));
            int done = 0;
            for (auto& task : sent) {
                ServerGame::Finish(task);
                // One of two may be refused, which is as good as being answered without a second
                // grant. A single call has to succeed, as done must reach 1 in both rounds.
                done += !task.HasFailed();
                task.MarkObserved();
            }
            EXPECT_GE(done, 1) << name;
            // The second connection has no handler that updates the player, so the data is fetched
            // before the next entry reads its ids.
            player.data->SetData(player.Ask(Operations::GetGameData()).GameData);
            if (times == 1)
                once[name] = BooksOf(player);
            else
                EXPECT_EQ(BooksOf(player), once[name]) << name;
        }
    }
}

// The call itself again: its answer was lost on the way, or the server was killed before it could be sent.
TEST_F(RepeatedCalls, AreKnownByTheirIds) {
    options.seedsAccounts = true;
    Start();
    // Ask takes its call by value, so this object can be sent again as the same call.
    const auto registering = Operations::RegisterAsGuest({"Lossy", Language::English});
    const auto token = Visit().Ask(registering).Token;
    // A new server on the same data folder: the token below can only match if the answer was
    // stored, not just held in memory.
    Start();
    auto game = Visit();
    EXPECT_EQ(game.Ask(registering).Token, token);
    // Same content but a call made anew, so it counts as a second player who wants a taken name.
    EXPECT_EQ(game.FailureOf(Operations::RegisterAsGuest({"Lossy", Language::English})), Refusal::UsernameTaken);
    game.transport->SetPlayerAuthorization(token);
    ServerPlayer player(std::move(game));

    const Ref tokens = Find<SingleCurrencyRegularPurchase>("store_token_s");
    const Ref jump = Find<TrackableDefinition>("trk_jump_performed");
    for (const auto& call :
         {Operations::PurchaseCurrency(tokens), Operations::ReportTrackablesProgress({{{jump, 5}}}),
          Operations::PurchaseCar(Find<CarDefinition>("skerrel"), {}),
          Operations::StartRegularContract(nibbet, Find<CarEarnableDefinition>("tier_street_intake"))}) {
        player.Ask(call);
        // Taken between the two sendings, so whatever the repeat changed anywhere in the game data
        // would show.
        const auto after = JsonSerialisation::Serialise(player.Ask(Operations::GetGameData()).GameData);
        const auto update = player.Ask(call).GameDataUpdate;
        EXPECT_EQ(JsonSerialisation::Serialise(player.Ask(Operations::GetGameData()).GameData), after) << call.path;
        // The repeated answer must still carry the wallet, cars and milestones, since a game that
        // missed the first answer learns of them only here.
        EXPECT_TRUE(update->UpdatedWallet && update->UpdatedCars && update->UpdatedMilestones) << "all may be news";
    }

    const auto deleting = Operations::DeleteAccount();
    player.Ask(deleting);
    // An empty text means no failure: the repeat is answered although the account is gone, while
    // any other call of that account finds no login.
    EXPECT_EQ(player.FailureOf(deleting), "");
    EXPECT_EQ(player.FailureOf(Operations::GetAccount()), "login_unknown");
}

// The machine was asleep, say: the player has read that it didn't work.
TEST_F(RepeatedCalls, WhatWasGivenUpIsNotDoneLater) {
    std::mutex sleep;
    options.clock = [&] {
        // Whoever reads the server's clock waits here for as long as the test holds the mutex.
        const std::scoped_lock awake(sleep);
        return now.load();
    };
    Start();
    const auto change = Operations::UpdateLanguage({Language::German});
    auto game = Register("Early");
    game.Ask(Operations::GetAccount());
    const auto impatient = MakeOwned<RemoteGameServerTransport>(server->Uri(), 0.2);
    impatient->SetPlayerAuthorization(game.transport->AuthToken());
    // Taken only after registering, which needs a server that is awake.
    std::unique_lock asleep(sleep);
    const auto first = game.transport->Send(Operations::GetAccount());  // the server falls asleep over it
    const auto second = impatient->Send(change);
    ServerGame::Finish(second);
    EXPECT_TRUE(second.HasFailed());
    second.MarkObserved();
    // Must come before waiting for the first call, which can't be answered while the clock is
    // held.
    asleep.unlock();
    ServerGame::Finish(first);
    EXPECT_EQ(game.Ask(Operations::GetAccount()).Account.Language, Language::English);
    // The very call that was given up, now over the patient connection: its failure must not have
    // been noted as its answer.
    game.Ask(change);
    EXPECT_EQ(game.Ask(Operations::GetAccount()).Account.Language, Language::German);
}

TEST_F(RepeatedCalls, OnlyTheNewestAnswersAreKept) {
    auto game = Register("Chatty");
    std::vector<ServerCall<GetAccountResponse>> calls;
    // The vector keeps each call as it was sent, with languages taking turns: calls[0] asks for
    // Language(0), calls[3] for Language(1).
    for (int i = 0; i < 52; ++i) game.Ask(calls.emplace_back(Operations::UpdateLanguage({Language(i % 2)})));
    game.Ask(Operations::UpdateLanguage({Language::German}));
    // 49 changes came after this call, and its old answer is still known. It is given again
    // without the change being made again.
    EXPECT_EQ(game.Ask(calls[3]).Account.Language, Language(1));
    EXPECT_EQ(game.Ask(Operations::GetAccount()).Account.Language, Language::German);
    // 52 changes came after this one, so its answer is gone, and the language really changes.
    game.Ask(calls[0]);  // so old that it counts as new
    EXPECT_EQ(game.Ask(Operations::GetAccount()).Account.Language, Language(0));
}

}  // namespace
