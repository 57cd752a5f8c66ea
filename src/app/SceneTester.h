// A car to try in any scene: drives by keyboard, gamepad or touch. R records and stops, T plays the last recording, M
// brings the car home.
#pragma once
#include "cars/CarManager.h"
#include "cars/replay/CarReplay.h"
#include "foundation/ISceneBuildBakeable.h"
#include "foundation/Scopes.h"
#include "gamedata/carbuild/CarBuild.h"

class SceneTester : public Component, public ISceneBuildBakeable {
public:
    CarBuild _carBuild;
    bool SpawnStreamedCopy = false;  // a second car, as other players would see this one
    FIELDS(SceneTester, _carBuild, SpawnStreamedCopy)

    void Start() override;
    void BakeForBuild() override {}
    Task<> Begun() const { return _begun.Get(); }  // when the player drives; fails with what kept the car away

private:
    Task<> Run();
    Task<> RecorderLoop(CancelToken token);
    Task<> TeleportLoop(CancelToken token);

    Ref<CarManager> _playerCar;
    Pose _home;
    Scope _sound;
    Completion<> _begun;
};
