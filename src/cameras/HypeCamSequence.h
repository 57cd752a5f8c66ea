// The reel that sells a car: builds of the same model, one after the other, through moving cameras.
#pragma once
#include "cameras/BeautyCameraController.h"
#include "foundation/Seconds.h"

class HypeCamSequence final : public Component {
public:
    // At least one build. The stock car is shown again at the end, whatever happens.
    Task<> Run(Ref<BeautyCameraController> overridenCamera, std::vector<CarBuild> hypeCarBuilds,
               Ref<CarManager> stockCarInstance, CancelToken ct);
    void CleanUp();
    bool Running() const;
    bool Loading() const;  // the cars are not there yet
    float RemainingTimeForCurrentCamera() const;
};
