// A car on a ground of its own, driven by keys as a player would.
#pragma once
#include <string>

#include "cars/CarManager.h"
#include "cars/tests/TestDefinitions.h"
#include "engine/assets/Assets.h"
#include "engine/physics/CollisionMesh.h"

// What the driver holds down.
class Keys final : public ICarInputGenerator {
public:
    int Steer = 0;  // -1 left, 1 right
    float Throttle = 0;
    bool Brake = false, Reverse = false, Handbrake = false;
    bool Nitro = false;  // for one frame
    int Priority() const override { return 0; }
    CarInput GenerateFrameInput(const CarSimulator&, const CarInput&) override;
};

class TestDrive {
public:
    static constexpr float Step = 1 / 60.0f;

    // Everything begins anew: a flat ground, no cars.
    explicit TestDrive(bool withGround = true);
    ~TestDrive();

    CarManager& Spawn(const std::string& model, float rank, const Pose& pose = {{0, 0.19f, 0}, NoRotation});
    void Add(std::vector<Vec3> vertices, std::vector<std::uint32_t> indices, Layer layer = Layer::Drivable);
    static void Add(CollisionMesh& mesh, Layer layer);
    void AddBox(Vec3 centre, Vec3 size, float yaw, Layer layer);
    // Rolls straight on at a speed, settled on its springs.
    void RollAt(float kmh);
    // To the right, on the throttle, with a tap of the handbrake.
    void BeginSlide();

    CarManager* Car = nullptr;  // the last one spawned
    std::shared_ptr<Keys> Held = std::make_shared<Keys>();
    float Speed() const { return Car->GetCarSimulatorState().Body.Dynamic.Speed; }
    float Slip() const { return Car->GetCarSimulatorState().Body.Dynamic.DriftAngle; }
    float YawRate() const;  // degrees per second
    bool IsDrifting() const { return Car->GetCarSimulatorState().Body.Synced.Drifting; }
    static void Drive(float seconds);

    std::string Logged;          // all lines of the log
    bool ExpectsErrors = false;  // else they fail the test

private:
    std::shared_ptr<AssetSource> _content;
    Owned<GameDatabase> _database;
    std::vector<Owned<CollisionMesh>> _meshes;
    int _logSink = 0;
};
