// A row of cards with texts above it. One that runs out of the view begins at its left and scrolls, and so do its
// texts; a shorter one stands in the middle.
#pragma once
#include "engine/controls/ScrollRect.h"
#include "engine/ui/Label.h"

class ScrolledRow {
public:
    static Task<> AlignOnceLaidOut(Ref<ScrollRect> row, std::vector<Ref<Label>> texts, CancelToken ct);
};
