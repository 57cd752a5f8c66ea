#include "model/player/MetagameObjectTicker.h"

#include "engine/core/Task.h"
#include "engine/data/Fields.h"
#include "engine/frame/App.h"
#include "engine/frame/FrameLoop.h"
#include "foundation/D.h"

static const bool Started = App::AtStart(App::StartPoint::AfterFirstScene, &MetagameObjectTicker::Init);

void MetagameObjectTicker::Init() {
    FrameLoop::Insert({"MetagameObjects", &MetagameObjectTicker::TickAll, {}}, InsertionPlace::InsideBottom,
                      FrameSystems::Update);
}

void MetagameObjectTicker::Register(IMetaTickable& tickable) {
    if (_tickables.size() == _tickables.capacity()) std::erase_if(_tickables, [](const auto& known) { return !known; });
    _tickables.emplace_back(&tickable);
}

void MetagameObjectTicker::Unregister(const IMetaTickable& tickable) {
    std::erase_if(_tickables, [&](const auto& known) { return !known || known == &tickable; });
}

void MetagameObjectTicker::TickAll() {
    for (std::size_t i = 0; i < _tickables.size();) {
        auto* tickable = _tickables[i].Get();
        if (!tickable) {
            _tickables.erase(_tickables.begin() + std::ptrdiff_t(i));
            continue;
        }
        // Those who hear of a change may end the object.
        auto& object = dynamic_cast<Object&>(*tickable);
        const Pinned pinned(object);
        try {
            tickable->Tick();
        } catch (...) {
            const auto* type = TypeRegistry::Find(typeid(*tickable));
            D::Error("Exception while ticking {}.", type ? type->name : object.DisplayName());
            D::Exception();
        }
        ++i;
    }
}
