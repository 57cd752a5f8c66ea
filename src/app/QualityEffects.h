// What low quality takes away: the world is drawn about 720 pixels across, liveries are half as fine, one car's lamps
// shine, bloom and film grain are off, and shaders take their cheaper variants. New effects end those before them.
#pragma once
#include "foundation/Scopes.h"

class QualityEffects {
public:
    QualityEffects(bool isLow, bool isForced);
    QualityEffects(const QualityEffects&) = delete;
    ~QualityEffects();

private:
    void End();

    static inline QualityEffects* _active = nullptr;
    Scope _decalResolutionMultiplierHandle, _carLightLimitHandle, _globalLowQualityVolume;
};
