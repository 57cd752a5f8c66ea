/*
 * Each frame a title's width becomes the smaller of what its layout prefers and the room before
 * the shared end.
 */
#include "shell/HeaderTitle.h"

#include "engine/ui/Layout.h"

REGISTER_TYPE(HeaderTitle);

float HeaderTitle::WantedWidth() {
    return Shown->empty() ? 0 : LayoutWish::Preferred(RectTransform::Of(*Shown->back()), 0);
}

void HeaderTitle::LateUpdate() {
    if (!*End) return;
    auto& rectangle = RectTransform::Of(*this);
    const auto& around = *rectangle.ParentRect();
    const float begin = rectangle.OffsetMin().x, end = around.Owner().ToLocal({**End, 0, 0}).x;
    // An end at local x 100, in a parent whose rectangle starts at -200, leaves 260 after a begin
    // of 40.
    const float room = std::max(end - around.GetRect().x - begin, 0.0f);
    rectangle.SetInset(RectEdge::Left, begin, std::min(LayoutWish::Preferred(rectangle, 0), room));
}
