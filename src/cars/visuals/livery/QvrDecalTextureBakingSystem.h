// Bakes the liveries of all cars, once a frame before the renderers are updated.
#pragma once
#include "cars/visuals/livery/DecalManager.h"
#include "cars/visuals/livery/DecalResolution.h"

class QvrDecalTextureBakingSystem : public DecalManagerList, public DecalResolution {
public:
    static constexpr const char* ProfilerTag = "QvrDecalTextureBakingSystem";

    static void Init();
    static void Execute();
};
