// A line of light that spans the gap between two flares. It flashes and shrinks to its middle when it is crossed.
#pragma once
#include "driving/FlareDecorator.h"
#include "driving/light/WayLight.h"

class StretchToFitFlareConnector final : public FlareConnector {
public:
    void Setup(Vec3 left, Vec3 right) override;
    void SetPassed(bool isPassed) override;
    void Update() override;
    FIELDS(StretchToFitFlareConnector)

private:
    bool _isPassed = false;
    float _share = 0;  // of the way to its end
};
