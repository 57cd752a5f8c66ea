/*
 * Does on the screens what players do, by tapping the texts they see. Each search looks in the
 * client's model whether the screen will have something to offer and returns an empty way if not;
 * the way runs later, from the garage on, and one step needs the screen that the step before has
 * opened. Ways keep no reference to the client, only copies of the few values they need. The texts
 * have to match those on the screens, or the player finds nothing to tap.
 */
#include "tools/evenings/Errand.h"

#include "app/links/InboundLinkManager.h"
#include "foundation/QvrTime.h"
#include "model/CarPurchase.h"
#include "model/ContractOffer.h"
#include "model/CurrencyExchange.h"
#include "shell/HeaderBar.h"

namespace {

const Errand Sign("signs a contract on the board", [](GameServerClient& client) -> Errand::Way {
    const auto& car = *client.GameData().ActiveCar();
    // The item only proves that the board has something to sign. The way does not ask for it, but
    // takes what the board shows under that text.
    const auto item = AnyOf(car.GetUnlockAllRegularItemsOfferItems(), [&](CarEarnableDefinition& one) {
        const auto offer = ContractOffer::For(car, &one);
        return offer && !offer->WhyNot(car, client.GameData().Wallet());
    });
    if (!item) return {};
    return [](TestPlayer& player) {
        player.Tap("Browse contracts");
        player.Tap("Pays in items and car XP.");
        player.Tap("START");
        player.TapToContinue();
    };
});

const Errand Collect("collects contracts on the board", [](GameServerClient& client) -> Errand::Way {
    // Only contracts of the active car are looked at.
    const auto contract = AnyOf(client.GameData().ActiveCar()->ContractsInfo().Contracts(),
                                [](const Contract& one) { return one.State() == ContractState::ReadyToCollect; });
    if (!contract) return {};
    return [](TestPlayer& player) {
        player.Tap("Ready to collect");
        player.Tap("COLLECT");
    };
});

const Errand CollectMission("collects a mission at the board", [](GameServerClient& client) -> Errand::Way {
    // A mission has to be completed and not yet paid, or there is no button to collect it.
    const auto mission = AnyOf(client.GameData().DailyMissions().Missions(),
                               [](const Mission& one) { return one.Completed() && !one.Collected(); });
    if (!mission) return {};
    return [](TestPlayer& player) {
        player.Tap("Missions");
        player.Tap("COLLECT");
        player.TapToContinue();
    };
});

const Errand OpenLetter("opens a letter", [](GameServerClient& client) -> Errand::Way {
    const auto mail =
        AnyOf(client.Mailbox().RetrievedMails(), [](const Mail& one) { return one.RewardsAwaitingCollection(); });
    if (!mail) return {};
    // The subject is copied, so the way does not depend on the letter still being in the mailbox.
    // It is also the text by which the letter is found on the screen.
    return [subject = mail->Subject()](TestPlayer& player) {
        player.TapButton("Mail");
        player.Tap(subject);
        player.Tap("COLLECT");
        player.TapToContinue();
    };
});

const Errand VisitStore("goes to the store", [](GameServerClient& client) -> Errand::Way {
    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    // The offer is found by its price, "20", so no other amount on the screen may read the same.
    // With 19 credits it is too dear; with exactly 20 the header would show that number as well,
    // and the errand is left for another time; with 21 it goes ahead, unless another currency
    // stands at 20.
    constexpr int price = 20;  // and nothing else in the header reads like that
    const auto& money = client.GameData().Wallet().CurrencyBundle();
    if (money.AmountOf(currencies.Credits) < price) return {};
    for (const auto& part : money)
        if (part.Amount == price) return {};
    return [cash = currencies.Cash](TestPlayer& player) {
        // Opened through the header bar itself rather than by a tap, at the page for this
        // currency.
        HeaderBar::Instance()->OpenStore(cash);
        player.Tap("20");  // credits
        player.Tap("Yes");
        player.TapToContinue();
    };
});

const Errand VisitDealer("goes to a dealer", [](GameServerClient& client) -> Errand::Way {
    // The rule takes the time, too, so a car that can be bought now may be refused at another
    // hour.
    const auto car = AnyDefinition<CarDefinition>(
        [&](const auto& one) { return !CarPurchase::WhyNot(one, client.GameData(), QvrTime::UtcNow()); });
    if (!car) return {};
    return [id = car->GetId()](TestPlayer& player) {
        // A link leads straight to the dealer of that car, so the way need not be found on the
        // map. The id is a copy.
        InboundLinkManager::TryHandleInboundLink("play-qvr://car/" + id);
        player.Tap("BUY");
        player.TapToContinue();
    };
});

}  // namespace
