/*
 * Gathers the topmost rectangle of each layout chain in which something changed, then measures and
 * places each chain, width before height. Measuring climbs from the children to their parents, and
 * placing goes down again. The sizes that placing notes on a rectangle are what the next gathering
 * compares with.
 */
#include "engine/ui/LayoutPasses.h"

#include <utility>

#include "engine/ui/Layout.h"

bool LayoutPasses::Run() {
    Collect(_canvas, nullptr);
    for (auto* root : _roots) {
        root->_isLayoutRoot = false;
        // The widths are settled before heights are measured, so a height may depend on the width
        // that its rectangle got.
        for (int axis = 0; axis < 2; ++axis) {
            Measure(*root, axis);
            Place(*root, axis);
        }
    }
    return !_roots.empty();
}

void LayoutPasses::Collect(SceneObject& object, RectTransform* chain) {
    auto* rectangle = RectTransform::On(object);
    bool hasController = false, hasGroup = false, placesItself = false;
    for (auto* component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (const auto* controller = component->As<ILayoutController>()) {
            hasController = true;
            (controller->PlacesItself() ? placesItself : hasGroup) = true;
        }
    }
    // A group within a group keeps the outer root, since its own size can change what the outer
    // one does.
    if (!chain && hasController) chain = rectangle;
    if (rectangle) {
        const auto* parent = placesItself ? rectangle->ParentRect() : nullptr;
        const bool needsLayout = rectangle->_needsLayout ||
                                 (hasController && rectangle->_laidOutSize != rectangle->Size()) ||
                                 (parent && rectangle->_laidOutIn != parent->Size());
        rectangle->_needsLayout = false;
        // The exchange lets a root in once, however many rectangles of its chain ask. The flag
        // above is cleared even where no chain is there to act on it.
        if (needsLayout && chain && !std::exchange(chain->_isLayoutRoot, true)) _roots.push_back(chain);
    }
    if (!hasGroup) chain = nullptr;
    for (auto* child : object.Children())
        if (child->ActiveSelf()) Collect(*child, chain);
}

void LayoutPasses::Measure(RectTransform& rectangle, int axis) {
    bool hasElement = false;
    for (auto* component : rectangle.Owner().Components())
        hasElement |= component->IsActiveAndEnabled() && component->As<ILayoutElement>();
    if (!hasElement) return;
    for (auto* child : rectangle.Owner().Children()) {
        if (!child->ActiveSelf()) continue;
        if (auto* below = RectTransform::On(*child)) Measure(*below, axis);
    }
    for (auto* component : rectangle.Owner().Components()) {
        auto* element = component->IsActiveAndEnabled() ? component->As<ILayoutElement>() : nullptr;
        if (!element) continue;
        if (axis == 0)
            element->MeasureHorizontal();
        else
            element->MeasureVertical();
    }
}

void LayoutPasses::Place(RectTransform& rectangle, int axis) {
    bool hasController = false;
    // Those that place themselves settle the size first, and groups then spread their children in
    // it.
    for (const bool itself : {true, false}) {
        for (auto* component : rectangle.Owner().Components()) {
            auto* controller = component->IsActiveAndEnabled() ? component->As<ILayoutController>() : nullptr;
            if (!controller || controller->PlacesItself() != itself) continue;
            hasController = true;
            if (axis == 0)
                controller->PlaceHorizontal();
            else
                controller->PlaceVertical();
        }
    }
    if (!hasController) return;
    // Noted for both axes, so after the second it holds the final width and height.
    rectangle._laidOutSize = rectangle.Size();
    if (const auto* parent = rectangle.ParentRect()) rectangle._laidOutIn = parent->Size();
    for (auto* child : rectangle.Owner().Children()) {
        if (!child->ActiveSelf()) continue;
        if (auto* below = RectTransform::On(*child)) Place(*below, axis);
    }
}
