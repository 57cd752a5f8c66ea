// The store: a section for each currency, side by side. What it sells stands in its template.
#pragma once
#include "engine/controls/ScrollRect.h"
#include "store/CurrencyShopScreen.h"

class StoreScreen final : public CurrencyShopScreen {
public:
    // Until the player goes back. It begins at the section of a currency, where one is given.
    static Task<> Show(Ref<::GameServerClient> gameServerClient, Ref<CurrencyDefinition> highlightCurrency,
                       CancelToken ct);
    // Keys go on there, too.
    void HighlightCurrencySection(const Ref<CurrencyDefinition>& currency, bool instant);
    FIELDS_OF_DERIVED(StoreScreen, CurrencyShopScreen, _scrollRect, _racePassSection, _racePassSectionHighlight,
                      _cashSection, _cashSectionHighlight, _creditsSection, _creditsSectionHighlight,
                      _contractTokensSection, _contractTokensSectionHighlight)

private:
    void Setup(::GameServerClient& gameServerClient, const Ref<CurrencyDefinition>& highlightCurrency);
    Ref<ScrollRect> _scrollRect;
    Ref<RectTransform> _racePassSection, _cashSection, _creditsSection, _contractTokensSection;
    Ref<AnimationSequence> _racePassSectionHighlight, _cashSectionHighlight, _creditsSectionHighlight,
        _contractTokensSectionHighlight;
};
