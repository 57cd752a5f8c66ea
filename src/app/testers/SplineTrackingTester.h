// A lighter car to try: no sound, no way home. R records and stops, T plays the last recording.
#pragma once
#include "cars/CarManager.h"
#include "foundation/ISceneBuildBakeable.h"
#include "gamedata/carbuild/CarBuild.h"

class SplineTrackingTester final : public Component, public ISceneBuildBakeable {
public:
    CarBuild _testCarBuild;
    FIELDS(SplineTrackingTester, _testCarBuild)

    void Start() override;
    void BakeForBuild() override {}

private:
    Task<> Run();
    static Task<> RecorderLoop(Ref<CarManager> carManager);

    Ref<CarManager> _playerCar;
};
