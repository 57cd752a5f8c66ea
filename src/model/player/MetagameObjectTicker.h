// What changes by the passing of time alone: contracts expire, missions end, race passes come back. Such objects are
// asked in every frame, for as long as they live. Those of other threads are never asked: a server keeps progress too.
#pragma once
#include <vector>

#include "engine/core/Object.h"

class IMetaTickable {
public:
    virtual ~IMetaTickable() = default;
    virtual void Tick() = 0;
};

class MetagameObjectTicker {
public:
    static void Register(IMetaTickable& tickable);
    static void Unregister(const IMetaTickable& tickable);
    static void TickAll();  // each frame; an object that fails is logged, the others go on

private:
    static inline thread_local std::vector<Ref<IMetaTickable>> _tickables;
};
