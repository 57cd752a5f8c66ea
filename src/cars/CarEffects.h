// What joins in when a car burns nitro or its exhaust bangs: flames, lights, sounds.
#pragma once

class INitroEffect {
public:
    virtual ~INitroEffect() = default;
    virtual void SetNitroEffectActive(bool active) = 0;
};

class IBackfireEffect {
public:
    virtual ~IBackfireEffect() = default;
    virtual void TriggerBackfireEffect() = 0;
};
