/*
 * Takes a child's sizes along one axis from its layout wishes or, if not controlled, from its
 * present size.
 */
#include "engine/ui/ChildSizes.h"

ChildSizes ChildSizes::Of(const RectTransform& child, int axis, bool isControlled, bool isExpanded) {
    ChildSizes sizes;
    if (isControlled)
        sizes = {LayoutWish::Min(child, axis), LayoutWish::Preferred(child, axis), LayoutWish::Flexible(child, axis)};
    else
        sizes = {child.Size()[axis], child.Size()[axis], 0};
    // A flexible size of 0 becomes 1, while 2 stays 2.
    if (isExpanded) sizes.flexible = std::max(sizes.flexible, 1.0f);
    return sizes;
}
