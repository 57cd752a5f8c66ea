// Cars that drive for the camera: before a race, and when the player comes to a district for the first time.
#pragma once
#include "cameras/CameraTracks.h"
#include "cars/ICarProvider.h"

class CutsceneOperation {
public:
    CutsceneOperation(float duration, float startedAt, CancelToken ct)
        : Duration(duration), _startedAt(startedAt), _ct(std::move(ct)) {}

    float Duration;  // seconds
    Percent Progress() const;
    bool IsCompleted() const;
    float RemainingTime() const;

private:
    float _startedAt;
    CancelToken _ct;
};

class RaceIntroCutscene final : public Component {
public:
    using CarProvider = std::shared_ptr<const ICarProvider>;

    Task<> PrePlaySetup(CarProvider playerCarProvider, CarProvider opponentCarProvider, CancelToken ct);
    CutsceneOperation Play(CancelToken ct);
    void Stop();
};

class DistrictIntroCutscene final : public Component {
public:
    Task<> PrePlaySetup(std::shared_ptr<const ICarProvider> carProvider, CancelToken ct);
    CutsceneOperation Play(CancelToken ct);
    void Stop();
    const Ref<SceneObject>& DriveTargetPosition() const;  // where the car is in the end
};
