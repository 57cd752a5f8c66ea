// How the synced state of a car changes: whoever notices a change raises an event, and the event's owner applies it.
// Recordings hold the events, and playing them back reaches the same owners. So a drive comes out alike everywhere.
#pragma once
#include <memory>

#include "engine/data/Fields.h"

// The owner of a piece of synced state. The numbers travel in recordings.
enum class CarEventSourceId : std::int32_t {
    Body,
    FrontLeftWheel,
    FrontRightWheel,
    RearLeftWheel,
    RearRightWheel,
    DriftTrick,
    HighSpeedDrivingTrick,
    JumpTrick,
    DriftSwitchTrick,
    CleanDrivingTrick,
    DonutTrick,
    HandbrakeTurnTrick,
    NearMissTrick,
    LandIntoDriftTrick,
    BigDriftTrick
};
ENUM_NAMES(CarEventSourceId, Body, FrontLeftWheel, FrontRightWheel, RearLeftWheel, RearRightWheel, DriftTrick,
           HighSpeedDrivingTrick, JumpTrick, DriftSwitchTrick, CleanDrivingTrick, DonutTrick, HandbrakeTurnTrick,
           NearMissTrick, LandIntoDriftTrick, BigDriftTrick)

// Never changed once it is raised: recordings share it.
class CarEvent {
public:
    static constexpr TypeFamily Family{"eventType", ""};
    virtual ~CarEvent() = default;
    FIELDS(CarEvent)

protected:
    CarEvent() = default;
};
using CarEventRef = std::shared_ptr<CarEvent>;

struct CarEventEnvelope {
    CarEventSourceId SourceId = CarEventSourceId::Body;
    CarEventRef Event;
    FIELDS(CarEventEnvelope, SourceId, Event)
};

class ICarEventHandler {
public:
    virtual ~ICarEventHandler() = default;
    virtual CarEventSourceId GetCarEventSourceId() const = 0;
    // Events of other kinds, and none at all, change nothing.
    virtual void ProcessCarEvent(const CarEvent* carEvent) = 0;
};

class ICarEventRaiser {
public:
    virtual ~ICarEventRaiser() = default;
    // The source has applied it when the call returns.
    virtual void RaiseCarEvent(ICarEventHandler& source, CarEventRef eventData) = 0;

    template<class T, class... Arguments>
    void Raise(ICarEventHandler& source, Arguments&&... arguments) {
        RaiseCarEvent(source, std::make_shared<T>(std::forward<Arguments>(arguments)...));
    }
};
