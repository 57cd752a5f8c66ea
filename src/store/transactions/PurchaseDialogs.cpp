/*
 * Puts a purchase that failed into words and shows them in an error dialog with a single button.
 * TellFailure picks the text by the type of the exception and TellWhatIsMissing by currency; both
 * then go through Tell.
 */
#include "store/transactions/PurchaseDialogs.h"

#include "backend/QvrRestApiException.h"
#include "engine/net/HttpMessage.h"
#include "foundation/D.h"
#include "gamedata/GameDatabase.h"
#include "ui/CommonLocalization.h"
#include "ui/CommonTemplates.h"
#include "ui/Dialog.h"

Task<> PurchaseDialogs::Tell(std::string message, CancelToken ct) {
    const auto& texts = GameDatabase::First<CommonLocalization>();
    co_await DialogBuilder::Create()
        .WithTitle(TextOf(texts.ErrorTitle))
        .WithBody(std::move(message))
        .WithTemplate(CommonTemplates::Ui().ErrorDialog.Get())
        .AddOption(DialogOption::Create(TextOf(texts.OkButton), true))
        .Show(ct);
}

// Needs a real exception, as rethrowing a null pointer is undefined. It is rethrown only to sort
// it by type. Tell takes its message as a string of its own, so the text outlives the caught
// exception.
Task<> PurchaseDialogs::TellFailure(std::exception_ptr failure) {
    const auto& texts = GameDatabase::First<CommonLocalization>();
    try {
        std::rethrow_exception(failure);
    } catch (const QvrRestApiException& refusal) {
        return Tell(refusal.what());
    } catch (const HttpError&) {
        return Tell(TextOf(texts.ConnectionError));
    } catch (...) {
        // Only the unexpected kind is reported here as well.
        D::Exception();
        return Tell(TextOf(texts.SomethingWentWrong));
    }
}

Task<> PurchaseDialogs::TellWhatIsMissing(CurrencyBundle wallet, CurrencyBundle cost, CancelToken ct) {
    // Stops at the first gap: with 40 cash against a cost of 100 the player reads the message for
    // cash, and later currencies are not mentioned. If the wallet covers everything, no dialog
    // appears.
    for (const auto& part : cost)
        if (wallet.AmountOf(part.CurrencyDefinition) < part.Amount)
            co_return co_await Tell(TextOf(part.CurrencyDefinition->InsufficientFundsMessage), ct);
}
