// What has just been unlocked, drifting past.
#pragma once
#include "foundation/Scopes.h"
#include "store/UnlockAllItemsScreenItemRow.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"

class UnlockAllItemsConfirmationScreen final : public AnimatedScreen {
public:
    // Ends when OK is pressed or the player goes back. The list comes by value, since the
    // coroutine needs it beyond the caller's statement.
    static Task<> Show(std::vector<Ref<CarEarnableDefinition>> items, CancelToken ct);
    FIELDS_OF_DERIVED(UnlockAllItemsConfirmationScreen, AnimatedScreen, _itemRow, _okButton)

private:
    void Setup(const std::vector<Ref<CarEarnableDefinition>>& items);
    Ref<UnlockAllItemsScreenItemRow> _itemRow;
    Ref<QvrButtonBase> _okButton;
    // Holds the header request for as long as this screen exists.
    Scope _header;
};
