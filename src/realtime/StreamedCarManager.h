// Another player's car, driven from the chunks that arrive of it. It comes into sight when enough of them are there,
// and with this object it is gone at once.
#pragma once
#include "cars/CarDriver.h"
#include "gamedata/carbuild/CarBuild.h"
#include "realtime/StreamedRecordingChunk.h"

class StreamedCarManager final : public Object {
public:
    StreamedCarManager(std::shared_ptr<CarDriver> carDriver, CarBuild carBuild);
    ~StreamedCarManager() override;

    void AddChunk(const StreamedRecordingChunk& chunk);
    bool IsCheater() const { return _isCheater; }
    Task<> AnimatedDispose();  // lets the car finish what has arrived, and fade away

    // For those who try it out.
    static const std::vector<StreamedCarManager*>& All() { return _all; }
    bool IsPlaying() const;  // it is on the street
    bool IsReadingOutOfRange() const;

private:
    class CarInstance;

    static inline std::vector<StreamedCarManager*> _all;
    Owned<CarInstance> _activeCarInstance;  // from the first chunk on
    const std::shared_ptr<CarDriver> _carDriver;
    const CarBuild _carBuild;
    bool _isDisposing = false, _isCheater = false;
};
