/*
 * Opens the store and moves its scroll view to the section of a currency. Show instantiates the
 * template, sets the copy up and waits for OnClose. Setup jumps to the requested section and gives
 * the base class a callback, through which later requests reach HighlightCurrencySection without
 * the instant jump.
 */
#include "store/screens/StoreScreen.h"

#include "foundation/InstancingStage.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "foundation/ui/UiUtilities.h"
#include "gamedata/GameDatabase.h"
#include "shell/Openers.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(StoreScreen);

// The comma operator makes the flag true after the assignment; having a flag lets the assignment
// run during static initialisation.
static const bool IsKnown = (Openers::All().Store = &StoreScreen::Show, true);

Task<> StoreScreen::Show(Ref<::GameServerClient> gameServerClient, Ref<CurrencyDefinition> highlightCurrency,
                         CancelToken ct) {
    co_await WithScopes([=](AsyncScopes& scopes) -> Task<> {
        auto& screen =
            scopes.Add(InstancingStage::InstantiateUi(CommonTemplates::Ui().StoreScreen.Get(), [&](StoreScreen& copy) {
                copy.Setup(*gameServerClient, highlightCurrency);
            }));
        return screen.OnClose.Next(ct);
    });
}

void StoreScreen::Setup(::GameServerClient& gameServerClient, const Ref<CurrencyDefinition>& highlightCurrency) {
    // Null means that no section was asked for; then nothing is scrolled here.
    if (highlightCurrency) HighlightCurrencySection(highlightCurrency, true);
    CurrencyShopScreen::Setup(gameServerClient, true,
                              [this](const auto& currency) { HighlightCurrencySection(currency, false); });
}

void StoreScreen::HighlightCurrencySection(const Ref<CurrencyDefinition>& currency, bool instant) {
    const auto& types = GameDatabase::First<CurrencyTypes>();
    const auto show = [&](const Ref<RectTransform>& section, const Ref<AnimationSequence>& highlight) {
        UiUtilities::CentreOn(*_scrollRect, *section, CentrePoint::TopLeft, instant);
        // The first card of the section gets the first focus. The flag is written on the cards of
        // the other sections too, because an earlier highlight may have set it there.
        const auto* first = section->Owner().GetInChildren<SingleCurrencyRegularPurchaseDisplay>(true);
        for (const auto* card : Owner().GetAllInChildren<SingleCurrencyRegularPurchaseDisplay>(true))
            card->Owner().GetInChildren<Selectable>(true)->TakesFocusFirst = card == first;
        UiAnimationUtility::PlaySmoothlyAsync(*highlight, DestroyToken()).Forget();
    };
    // A currency that matches none of these four leaves scroll, focus and highlight as they are.
    if (currency == types.Cash) return show(_cashSection, _cashSectionHighlight);
    if (currency == types.Credits) return show(_creditsSection, _creditsSectionHighlight);
    if (currency == types.RacePasses) return show(_racePassSection, _racePassSectionHighlight);
    if (currency == types.ContractTokens) return show(_contractTokensSection, _contractTokensSectionHighlight);
}
