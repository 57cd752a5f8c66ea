/*
 * Plays out what a second player does on the server that the first player uses too. Each deed
 * draws its random address or name when it is made and hands With a visit; the call that With
 * returns runs that visit for the one friend in Friend::Visiting. A visit that throws leaves this
 * friend in place, so a repeated call starts again from the visit's first line, with the client
 * and the account as they were.
 */
#include "tools/evenings/Friend.h"

#include "gamedata/GameDatabase.h"
#include "tools/evenings/Fate.h"

namespace {

using Visit = std::function<Task<>(std::shared_ptr<Friend>)>;
Deed::Call With(Visit visit) {
    // The lambda takes itself by value, so its captures lie in the coroutine's frame and stay
    // valid across the co_await, even when the call object is gone.
    return [visit = std::move(visit)](this auto) -> Task<> {
        if (!Friend::Visiting) Friend::Visiting = std::make_shared<Friend>();
        co_await visit(Friend::Visiting);
        Friend::Visiting = nullptr;
    };
}

// By the address that they have an account for, or else with a new one.
Task<> SignIn(std::shared_ptr<Friend> visitor, std::string email) {
    auto& client = *visitor->client;
    if (co_await client.InitiateLoginWithEmail(email)) {
        co_await client.CompleteLoginWithEmail(email, Deed::CodeFor(email));
    } else {
        co_await client.InitiateRegisterWithEmail(email);
        co_await client.CompleteRegisterWithEmail(email, Deed::CodeFor(email), email.substr(0, email.find('@')));
    }
    co_await client.StartSession();
}

const Deed Leave("sees a friend come and leave for good", [](GameServerClient&) {
    const auto email = fmt::format("Tarn_{}@post.example", Random::Below(1'000'000));
    return With([email](this auto, std::shared_ptr<Friend> visitor) -> Task<> {
        co_await SignIn(visitor, email);
        co_await visitor->client->LogoutAll();
        co_await SignIn(visitor, email);
        co_await visitor->client->DeleteAccount();
        co_await visitor->client->LogoutAll();
    });
});

// What this game has no use for at present, but its server answers.
const Deed Try("sees a friend play another version", [](GameServerClient& player) {
    const auto name = fmt::format("Saffi_{}", Random::Below(1'000'000));
    return With([name, suspect = player.Account().Id](this auto, std::shared_ptr<Friend> visitor) -> Task<> {
        auto& client = *visitor->client;
        auto& transport = *visitor->transport;
        co_await client.ValidateEmail(name + "@post.example");
        // After a visit that broke off, a session or a token may still be there; then no second
        // guest is registered.
        if (!client.HasSession()) {
            if (client.HasLoginToken())
                client.RestoreAuthorization();
            else
                co_await client.RegisterAsGuest(name);
            co_await client.StartSession();
        }
        const Ref car = GameDatabase::Lookup<CarDefinition>("nibbet");
        if (client.GameData().Cars().empty()) co_await client.PurchaseCar(car, car->StockColorOptions.front());
        co_await transport.Send(Operations::ClearAllCarNewAlerts(car));
        co_await transport.Send(Operations::AddOrUpdatePushToken({"a phone", {}}));
        co_await transport.Send(Operations::DeletePushToken({"a phone"}));
        const auto advertisement = co_await transport.Send(Operations::StartSkipRacePassTimerAd());
        // The clock stands still unless told, so without this no time would lie between the start
        // and the end of the advertisement.
        Fate::Pass(30);
        co_await transport.Send(Operations::EndSkipRacePassTimerAd({advertisement.WatchKey}));
        co_await transport.Send(Operations::ReportCorruptRaceReplay(suspect));
        co_await transport.Send(Operations::ReportCheater({suspect, false, CheatReportContext::Race, "a race"}));
        client.DeleteLoginToken();
    });
});

}  // namespace
