/*
 * Collects the screen rectangles that graphics on lower canvases occupy and tests places against
 * them. The constructor walks the canvases below the layer and fills _taken once; Has only reads
 * it. An object is therefore a snapshot, and after the views move or change a new one is needed.
 */
#include "ui/FreePlaces.h"

#include <algorithm>

#include "engine/controls/ScrollRect.h"
#include "engine/controls/Selectable.h"
#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

// Rectangles that do not meet get size 0 rather than a negative one: spans 0 to 10 and 15 to 20
// give 10 - 15 = -5, raised to 0.
static Rect Overlap(const Rect& one, const Rect& other) {
    const Vec2 low = glm::max(one.Min(), other.Min()), size = glm::max(glm::min(one.Max(), other.Max()) - low, Vec2{0});
    return {low.x, low.y, size.x, size.y};
}

// What is seen of it, or all that a finger presses; only what lists show.
static Rect PartOnScreen(const Graphic& graphic) {
    const auto& rectangle = graphic.Rectangle();
    const bool isControl = graphic.RaycastTarget && graphic.Owner().GetInParents<Selectable>();
    const auto drawn = isControl ? std::nullopt : graphic.DrawnArea();
    Rect part = rectangle.OnScreen(drawn.value_or(rectangle.GetRect()));
    // Clips by each list around it, nested ones included. A graphic scrolled out of view ends with
    // no size and is skipped later.
    for (const auto* object = graphic.Owner().Parent(); object; object = object->Parent())
        if (const auto* list = object->GetComponent<ScrollRect>())
            part = Overlap(part, list->View().OnScreen(list->View().GetRect()));
    return part;
}

std::vector<const Canvas*> FreePlaces::ViewsBelow(const Canvas& layer) {
    std::vector<const Canvas*> views;
    for (const auto* view : Canvas::All())  // names over cars are no view
        if (!view->Outer() && view->SortingOrder() >= 0 && view->SortingOrder() < layer.SortingOrder())
            views.push_back(view);
    std::ranges::reverse(views);
    return views;
}

FreePlaces::FreePlaces(const Canvas& layer) {
    constexpr float faint = 0.1f;
    // Allows a pixel for rounding: on a screen 1920 wide, 1919 counts as full width.
    const Vec2 screen = Vec2(Devices::ScreenSize()) - Vec2{1};
    for (const auto* view : ViewsBelow(layer)) {
        auto graphics = view->Owner().GetAllInChildren<Graphic>();
        // Taken from last to first, so that what lies in front of a full-screen blocker is noted
        // before the blocker ends the search.
        std::ranges::reverse(graphics);
        for (const auto* graphic : graphics) {
            if (!graphic->IsActiveAndEnabled()) continue;
            const Rect part = PartOnScreen(*graphic);
            const bool isWide = part.width >= screen.x, isHigh = part.height >= screen.y;
            if (isWide && isHigh && graphic->RaycastTarget && CanvasGroup::BlocksRaycasts(graphic->Owner()))
                return;                                                             // nothing below it matters now
            if (isWide || isHigh || part.width <= 0 || part.height <= 0) continue;  // shade
            // The blocker test above comes before this one, so even a transparent blocker ends the
            // search.
            if (graphic->GetColour().a * CanvasGroup::AlphaOf(graphic->Owner()) > faint) _taken.push_back(part);
        }
    }
}

bool FreePlaces::Has(Rect place) const {
    // Merely touching edges leave a common width or height of 0 and do not count as taken.
    return std::ranges::none_of(_taken, [&](const Rect& taken) {
        const Rect common = Overlap(taken, place);
        return common.width > 0 && common.height > 0;
    });
}
