/*
 * Waits for the end of the frame, when the sizes are known, then asks once whether the content is
 * wider than the view, and sets the row and its texts alike by the answer.
 */
#include "ui/lists/ScrolledRow.h"

#include "engine/core/Waits.h"

Task<> ScrolledRow::AlignOnceLaidOut(Ref<ScrollRect> row, std::vector<Ref<Label>> texts, CancelToken ct) {
    co_await EndOfFrame(ct);
    const bool scrolls = row->Content->Size().x > row->View().Size().x;
    if (scrolls) {
        row->SetHorizontalNormalisedPosition(0);
    } else {
        row->Horizontal = false;
        row->Content->SetAnchoredPosition(Vec2{0});  // it was on its way to the left
    }
    for (const auto& text : texts)
        text->SetAlignment(scrolls ? ChildAlignment::MiddleLeft : ChildAlignment::MiddleCentre);
}
