/*
 * Opens the shop for race passes with a contract that pays them beside it, and holds it until
 * OnClose is raised. Buying raises OnClose through OnBought, and a started contract raises it
 * through OnStarted, so ShowIfNeeded has one event to wait for.
 */
#include "contracts/offers/RacePassExplainerScreen.h"

#include "contracts/flow/ContractActivation.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "shell/Openers.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(RacePassExplainerScreen);

// The assignment runs when the program's statics are initialised, which lets Openers start this
// screen through a function pointer. The constant itself only carries the comma's true.
static const bool IsKnown = (Openers::All().RacePassExplainer = &RacePassExplainerScreen::ShowIfNeeded, true);

Task<> RacePassExplainerScreen::ShowIfNeeded(Ref<::GameServerClient> gameServerClient, CancelToken ct) {
    co_await WithScopes([=](AsyncScopes& scopes) -> Task<> {
        // The scopes own the screen, so it lasts as long as the wait for OnClose below.
        auto& screen = scopes.Add(
            InstancingStage::InstantiateUi(CommonTemplates::Ui().RacePassExplainerScreen.Get(),
                                           [&](RacePassExplainerScreen& copy) { copy.Setup(gameServerClient); }));
        return screen.OnClose.Next(ct);
    });
}

void RacePassExplainerScreen::Setup(const Ref<::GameServerClient>& gameServerClient) {
    CurrencyShopScreen::Setup(*gameServerClient, false, [](const auto&) {});
    const auto racePasses = GameDatabase::First<CurrencyTypes>().RacePasses;
    _racePassContractBlueprintDisplay->Setup(gameServerClient->GameData(), racePasses);
    _racePassContractBlueprintDisplay->OnActivateClicked.Add(this, [=, this] { StartContract(racePasses); });
}

void RacePassExplainerScreen::StartContract(const Ref<CurrencyDefinition>& racePasses) {
    const auto& gameData = GameServerClient()->GameData();
    ContractActivation{.Client = GameServerClient(),
                       .Offer = ContractOffer::For(*gameData.ActiveCar(), racePasses, gameData.Wallet()).value(),
                       .Start = [client = GameServerClient(),
                                 racePasses](Ref<Car> car) { return client->StartCurrencyContract(car, racePasses); },
                       .OnStarted =
                           [screen = Ref(this)] {
                               // The start is asynchronous and the screen may be gone when it
                               // succeeds, hence the test of the reference.
                               if (screen) screen->OnClose();
                           }}
        .RunOrTell(DestroyToken())
        .Forget();
}
