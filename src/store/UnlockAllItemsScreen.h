// The offer to unlock at once whatever contracts and levels would still bring a car.
#pragma once
#include "model/player/Car.h"
#include "store/TransactionPreApprovalHandler.h"
#include "store/UnlockAllItemsScreenItemRow.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrCurrencyButton.h"

class UnlockAllItemsScreen final : public AnimatedScreen {
public:
    enum class Result { Buy, Cancelled };
    // Buy: the car has them all, and the player has seen it.
    static Task<Result> Show(Ref<GameServerClient> gameServerClient, Ref<Car> car, CancelToken ct = {});

    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(UnlockAllItemsScreen, AnimatedScreen, _formattedRewardsList, _buyButton, _itemRows,
                      _formattedRewardsListLocale)

private:
    // The approval to pay; none where the player goes back.
    static Task<PreApprovalResult> Offer(Ref<GameServerClient> gameServerClient, Ref<Car> car, CancelToken ct);
    void Setup(const Ref<GameServerClient>& gameServerClient, const Car& car);
    Task<> Buy(Ref<GameServerClient> gameServerClient, CurrencyBundle cost);

    Ref<Label> _formattedRewardsList;
    Ref<QvrCurrencyButton> _buyButton;
    std::vector<Ref<UnlockAllItemsScreenItemRow>> _itemRows;
    Ref<LocalizedString> _formattedRewardsListLocale;  // {0} how many
    Completion<PreApprovalResult> _answer;
    Scope _headerShowRequest;
};
