// What the store and the explainer of race passes have in common: cards that sell one currency for another, the wait
// for the next free race pass, and a way back.
#pragma once
#include "backend/GameServerClient.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "store/FreeRacePassesDisplay.h"
#include "store/PurchaseDisplays.h"
#include "ui/AnimatedScreen.h"

class CurrencyShopScreen : public AnimatedScreen {
public:
    Event<> OnClose;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(CurrencyShopScreen, AnimatedScreen, _confirmTitle, _confirmBody)

protected:
    void Setup(::GameServerClient& gameServerClient, bool watchAdSupported,
               std::function<void(Ref<CurrencyDefinition>)> walletClickHandler);
    virtual void OnBought() {}
    const Ref<::GameServerClient>& GameServerClient() const { return _gameServerClient; }

private:
    Task<> PerformPurchase(Ref<SingleCurrencyRegularPurchase> purchase);
    Task<bool> Confirm(const SingleCurrencyRegularPurchase& purchase);
    static Task<> WatchAdToSkipRacePassTimer(Ref<::GameServerClient> client);

    Ref<LocalizedString> _confirmTitle;
    Ref<LocalizedString> _confirmBody;  // {0} what is bought, {1} how much of it, {2} the price
    Ref<::GameServerClient> _gameServerClient;
    bool _isPurchasing = false;
    Scope _headerShowRequest;
};
