#include "cars/tests/TestDrive.h"

#include <gtest/gtest.h>

#include "cars/drivers/Chassis.h"
#include "engine/assets/FolderSource.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"

CarInput Keys::GenerateFrameInput(const CarSimulator&, const CarInput&) {
    CarInput input;
    input.Acceleration = SmoothInput::FromPercent(Percent::FromZeroToOne(Throttle));
    input.Brake = SmoothInput::FromBool(Brake);
    input.Reverse = SmoothInput::FromBool(Reverse);
    input.Left = SmoothInput::FromBool(Steer < 0);
    input.Right = SmoothInput::FromBool(Steer > 0);
    input.Handbrake = Handbrake;
    input.TriggerNitro = std::exchange(Nitro, false);
    return input;
}

TestDrive::TestDrive(bool withGround) : _content(MakeFolderSource("content")) {
    App::Reset();
    Log::SetConsole(false);
    _logSink = Log::AddSink([this](const LogEntry& entry) {
        if (entry.level >= LogLevel::Error && !ExpectsErrors) ADD_FAILURE() << entry.context << ": " << entry.message;
        Logged += std::string(entry.message) + "; ";
    });
    Assets::AddSource(_content);
    if (!GameDatabase::IsDatabaseLoaded()) _database = MakeTestDatabase();
    constexpr float half = 20'000;
    if (withGround) Add({{-half, 0, -half}, {-half, 0, half}, {half, 0, half}, {half, 0, -half}}, {0, 1, 2, 0, 2, 3});
}

TestDrive::~TestDrive() {
    App::Reset();
    Assets::RemoveSource(_content.get());
    Log::RemoveSink(_logSink);
    Log::SetConsole(true);
}

CarManager& TestDrive::Spawn(const std::string& model, float rank, const Pose& pose) {
    Car = &SpawnChassis(TestBuild(model, int(rank)), pose);
    Car->InputGeneratorManager().AddInputGenerator(Held);
    return *Car;
}

void TestDrive::Add(std::vector<Vec3> vertices, std::vector<std::uint32_t> indices, Layer layer) {
    Add(*_meshes.emplace_back(MakeOwned<CollisionMesh>(std::move(vertices), std::move(indices))), layer);
}

void TestDrive::Add(CollisionMesh& mesh, Layer layer) {
    auto& object = SceneObject::Create("ground");
    object.SetLayer(layer);
    auto& collider = object.AddComponent<MeshCollider>();
    collider.Mesh = &mesh;
    collider.Refresh();
}

void TestDrive::AddBox(Vec3 centre, Vec3 size, float yaw, Layer layer) {
    std::vector<Vec3> corners;
    for (int i = 0; i < 8; ++i)
        corners.push_back(centre + FromEuler({0, yaw, 0}) *
                                       (size * Vec3(i & 1 ? 0.5f : -0.5f, i & 2 ? 0.5f : -0.5f, i & 4 ? 0.5f : -0.5f)));
    Add(std::move(corners),
        {0, 2, 3, 0, 3, 1, 5, 7, 6, 5, 6, 4, 4, 6, 2, 4, 2, 0, 1, 3, 7, 1, 7, 5, 2, 6, 7, 2, 7, 3, 4, 0, 1, 4, 1, 5},
        layer);
}

void TestDrive::RollAt(float kmh) {
    auto& body = Car->Rigidbody();
    for (int i = 0; i < 30; ++i) {
        body.SetVelocity(body.Rotation() * Forward * (kmh / 3.6f) + Up * body.Velocity().y);
        App::Pump();
    }
    body.SetVelocity(body.Rotation() * Forward * (kmh / 3.6f));
}

void TestDrive::BeginSlide() {
    Held->Throttle = 1;
    Held->Steer = 1;
    Drive(0.15f);
    Held->Handbrake = true;
    Drive(0.2f);
    Held->Handbrake = false;
}

float TestDrive::YawRate() const { return glm::degrees(Car->Rigidbody().AngularVelocity().y); }
void TestDrive::Drive(float seconds) { App::Pump(int(std::lround(seconds / Step))); }
