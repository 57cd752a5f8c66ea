#include "cars/events/CarEventManager.h"

#include "engine/scene/SceneObject.h"

REGISTER_TYPE(CarEventManager);

void CarEventManager::Awake() {
    for (auto* handler : Owner().GetAllInChildren<ICarEventHandler>()) _eventHandlers.emplace_back(handler);
}

void CarEventManager::RaiseCarEvent(ICarEventHandler& source, CarEventRef eventData) {
    if (_recording) _raisedEvents.push_back({source.GetCarEventSourceId(), eventData});
    source.ProcessCarEvent(eventData.get());
}

void CarEventManager::StartRecordingEvents() {
    _recording = true;
    _raisedEvents.clear();
}

void CarEventManager::StopRecordingEvents(std::vector<CarEventEnvelope>& output) {
    output = _raisedEvents;
    _recording = false;
}

void CarEventManager::ReplayEvents(const std::vector<CarEventEnvelope>& events) {
    for (const auto& envelope : events) {
        for (const auto& handler : _eventHandlers) {
            if (!handler || handler->GetCarEventSourceId() != envelope.SourceId) continue;
            handler->ProcessCarEvent(envelope.Event.get());
            break;
        }
    }
}
