// Moves that a camera makes by itself.
#pragma once
#include "engine/core/Task.h"
#include "engine/render/Camera.h"
#include "foundation/Percent.h"
#include "foundation/Seconds.h"

class CameraTrackBase : public Component {
public:
    virtual void Play() = 0;
    virtual bool IsPlaying() const = 0;
    virtual Percent GetProgress() const = 0;
    virtual float GetDuration() const = 0;  // seconds
    virtual void Stop() = 0;

protected:
    Ref<::Camera> Camera;
};

// Shows off a car that was just bought. It completes when the picture should begin to fade.
class CarPurchaseCelebrationCamera final : public Component {
public:
    Task<> Play();
};
