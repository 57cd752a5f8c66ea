// Raises the events of one car, keeps them while a recording asks for them, and gives recorded ones back to their
// owners.
#pragma once
#include <vector>

#include "cars/events/CarEvent.h"
#include "engine/scene/Component.h"

class CarEventManager final : public Component, public ICarEventRaiser {
public:
    void RaiseCarEvent(ICarEventHandler& source, CarEventRef eventData) override;

    void StartRecordingEvents();
    void StopRecordingEvents(std::vector<CarEventEnvelope>& output);
    // Events without an owner on this car are left out. None of them is recorded again.
    void ReplayEvents(const std::vector<CarEventEnvelope>& events);

    void Awake() override;
    FIELDS(CarEventManager)

private:
    std::vector<Ref<ICarEventHandler>> _eventHandlers;
    std::vector<CarEventEnvelope> _raisedEvents;
    bool _recording = false;
};
