/*
 * Keeps a list for each thread of the objects that want a Tick, and walks it in TickAll. Entries
 * do not keep their objects alive: one that has gone turns null and is dropped by whichever method
 * next comes across it.
 */
#include "model/player/MetagameObjectTicker.h"

#include "engine/core/ClassName.h"
#include "engine/core/Task.h"
#include "foundation/D.h"

void MetagameObjectTicker::Register(IMetaTickable& tickable) {
    // Dead entries are swept just before the vector would have to grow, so a thread that registers
    // objects without ever calling TickAll does not pile them up.
    if (_tickables.size() == _tickables.capacity()) std::erase_if(_tickables, [](const auto& known) { return !known; });
    _tickables.emplace_back(&tickable);
}

void MetagameObjectTicker::Unregister(const IMetaTickable& tickable) {
    std::erase_if(_tickables, [&](const auto& known) { return !known || known == &tickable; });
}

void MetagameObjectTicker::TickAll() {
    auto& tickables = _tickables;
    // An index is used because a Tick may register another object, and the reallocation would
    // invalidate iterators.
    for (std::size_t i = 0; i < tickables.size();) {
        auto* tickable = tickables[i].Get();
        if (!tickable) {
            tickables.erase(tickables.begin() + std::ptrdiff_t(i));
            continue;
        }
        // Those who hear of a change may end the object.
        auto& object = dynamic_cast<Object&>(*tickable);
        // Declared outside the try block so that it lasts through the handler, which still
        // dereferences tickable to name its class.
        const Pinned pinned(object);
        try {
            tickable->Tick();
        } catch (...) {
            D::Error("Exception while ticking {}.", ClassNameOf(typeid(*tickable)));
            D::Exception();
        }
        ++i;
    }
}
