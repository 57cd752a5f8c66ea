/*
 * Places a card's maker, name and price in two passes. The horizontal pass decides whether the
 * price moves up to the maker's line, and the vertical pass reads that decision, so it has to run
 * second.
 */
#include "store/CardTexts.h"

REGISTER_TYPE(CardTexts);

void CardTexts::PlaceHorizontal() {
    constexpr float shrinksTo = 0.8f, gap = 8;  // before the name would rather have the whole line
    const float width = Rectangle().Size().x;
    const float cost = _cost->Owner().ActiveSelf() ? LayoutWish::Preferred(*_cost, 0) : 0;
    const float beside = cost > 0 ? width - cost - gap : width;
    // At width 300 and cost 80, 212 stay beside the price: a name that wants 250 counts as 200 and
    // fits, one that wants 270 counts as 216 and gets the whole line.
    _isPriceAbove = LayoutWish::Preferred(*_name, 0) * shrinksTo > beside;
    PlaceChild(*_maker, 0, 0, _isPriceAbove ? beside : width, 1);
    PlaceChild(*_name, 0, 0, _isPriceAbove ? width : beside, 1);
    PlaceChild(*_cost, 0, width - cost, cost, 1);
}

void CardTexts::PlaceVertical() {
    constexpr float line = 36, makersLine = 28;
    const float height = Rectangle().Size().y, name = std::max(line, LayoutWish::Preferred(*_name, 1));
    // Counted back from the height: at 120, a name of 36 starts at 84 and the maker at 56.
    const float aboveName = height - name - makersLine;
    PlaceChild(*_maker, 1, aboveName, makersLine, 1);
    PlaceChild(*_name, 1, height - name, name, 1);
    PlaceChild(*_cost, 1, _isPriceAbove ? aboveName : height - line, _isPriceAbove ? makersLine : line, 1);
}
