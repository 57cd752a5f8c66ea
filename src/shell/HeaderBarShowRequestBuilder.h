// What a screen wants of the header bar: see there.
#pragma once
#include <functional>

#include "foundation/Scopes.h"

class CurrencyDefinition;

enum class BackAction {
    Consumed,  // the way back is taken: the button goes
    Ignored
};

class HeaderBarShowRequestBuilder {
public:
    bool MailButtonEnabled = false, StoreButtonEnabled = false, HideDynamicContent = false;
    std::function<Task<BackAction>()> BackHandler;
    std::function<void(Ref<CurrencyDefinition>)> WalletClickHandler;

    static HeaderBarShowRequestBuilder Create() { return {}; }
    // The handler returns a BackAction, a task of one, or nothing, which counts as consumed.
    template<class Handler>
    HeaderBarShowRequestBuilder& AddBackHandler(Handler handler) {
        using Result = std::invoke_result_t<Handler&>;
        if constexpr (std::is_same_v<Result, Task<BackAction>>)
            BackHandler = std::move(handler);
        else if constexpr (std::is_same_v<Result, BackAction>)
            BackHandler = [handler = std::move(handler)]() mutable { return Finished(handler()); };
        else
            BackHandler = [handler = std::move(handler)]() mutable {
                static_assert(std::is_void_v<Result>);
                handler();
                return Finished(BackAction::Consumed);
            };
        return *this;
    }
    HeaderBarShowRequestBuilder& WithStoreButton() { return StoreButtonEnabled = true, *this; }
    HeaderBarShowRequestBuilder& WithMailButton() { return MailButtonEnabled = true, *this; }
    // In place of the store.
    HeaderBarShowRequestBuilder& WithWalletClickHandler(std::function<void(Ref<CurrencyDefinition>)> handler) {
        return WalletClickHandler = std::move(handler), *this;
    }
    HeaderBarShowRequestBuilder& HidingAnyDynamicContent() { return HideDynamicContent = true, *this; }

    [[nodiscard]] RuntimeDisposeCallback ShowScope() const;  // on the app's own bar
};
