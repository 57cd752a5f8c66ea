/*
 * Looks up the scene's Combiner and, when the scene is prepared, removes the renderers whose
 * meshes were combined.
 */
#include "world/light/Combiner.h"

#include "engine/scene/Scenes.h"

REGISTER_TYPE(Combiner);
REGISTER_TYPE(CombineZone);

Combiner* Combiner::Active() {
    // The flag is set before the search, so a search that finds nothing is not repeated.
    if (!*_activeCombiner && !std::exchange(*_triedToLocate, true))
        *_activeCombiner = Scenes::FindFirst<Combiner>(true);
    return _activeCombiner->Get();
}

void Combiner::BakeForBuild() {
    // Looks at the whole subtree: an object without components stays if a child has one.
    const auto holdsNothing = [](const SceneObject& object) {
        bool isEmpty = true;
        object.EachInHierarchy([&](SceneObject& part) { isEmpty &= part.Components().empty(); });
        return isEmpty;
    };
    if (_combined)
        for (const auto& renderer : _combinedSourceRenderers) {
            if (!renderer) continue;
            auto* object = &renderer->Owner();
            Destroy(renderer.Get());
            // Climbs from the emptied object and stops at the first ancestor that still holds
            // something. The parent must be read before the object is destroyed.
            while (object && holdsNothing(*object)) {
                auto* parent = object->Parent();
                Destroy(object);
                object = parent;
            }
        }
    Destroy(this);
}
