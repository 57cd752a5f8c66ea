/*
 * Combines the wishes of the components on one rectangle into a single number for each axis, which
 * layout groups then read. LayoutElement is the component with settable wishes; its changes mark
 * the rectangle for a new layout.
 */
#include "engine/ui/Layout.h"

#include <algorithm>

REGISTER_TYPE(LayoutElement);

// Of the elements with the highest priority that have a wish, the largest one.
template<class Ask>
static float Wish(const RectTransform& rectangle, Ask ask) {
    int priority = 0;
    // Below zero until a wish is found, so that even an element of negative priority can set the
    // first one.
    float wish = -1;
    for (auto* component : rectangle.Owner().Components()) {
        auto* element = component->As<ILayoutElement>();
        if (!element || !component->IsActiveAndEnabled()) continue;
        const float wanted = ask(*element);
        if (wanted < 0 || (wish >= 0 && element->Priority() < priority)) continue;
        // A higher priority replaces and an equal one competes: 80 at priority 0 gives way to 50
        // at priority 1, and another 60 at priority 1 makes it 60. Elements without a wish were
        // skipped, whatever their priority.
        wish = element->Priority() > priority ? wanted : std::max(wish, wanted);
        priority = element->Priority();
    }
    return std::max(0.0f, wish);
}

float LayoutWish::Min(const RectTransform& rectangle, int axis) {
    return Wish(rectangle, [&](ILayoutElement& element) { return element.Min(axis); });
}
float LayoutWish::Preferred(const RectTransform& rectangle, int axis) {
    return std::max(Min(rectangle, axis),
                    Wish(rectangle, [&](ILayoutElement& element) { return element.Preferred(axis); }));
}
float LayoutWish::Flexible(const RectTransform& rectangle, int axis) {
    return Wish(rectangle, [&](ILayoutElement& element) { return element.Flexible(axis); });
}

// ------------------------------------------------------------------------------------------------------------- element

void LayoutElement::Set(float& value, float wanted) {
    if (value == wanted) return;
    value = wanted;
    RectTransform::Of(*this).MarkForLayout();
}
void LayoutElement::SetIgnoreLayout(bool ignores) {
    if (_ignoreLayout == ignores) return;
    _ignoreLayout = ignores;
    RectTransform::Of(*this).MarkForLayout();
}
// Disabled elements don't count in Wish, so switching one changes the result.
void LayoutElement::OnEnable() { RectTransform::Of(*this).MarkForLayout(); }
void LayoutElement::OnDisable() { RectTransform::Of(*this).MarkForLayout(); }
