// Shows one parked car at a place and swaps it for another build on request: in the garage, at the dealer, in a car
// meet.
//
// A new build of the same model appears exactly where the old car stood, on springs that have settled. Another model
// stays hidden until it has. A new request cancels the one before it.
#pragma once
#include "cars/spawning/CarFactory.h"
#include "foundation/CancelOnDisposeCts.h"

class StationaryCarSpawner final : public Object {
public:
    using InputModifiers = std::vector<CarInputGeneratorManager::Generator>;

    explicit StationaryCarSpawner(CancelToken ct = {}, InputModifiers inputModifiers = {})
        : _ct(std::move(ct)), _inputModifiers(std::move(inputModifiers)) {}
    ~StationaryCarSpawner() override { Dispose(); }

    // These count for later cars.
    void SetInputModifiersForSpawnedCars(InputModifiers inputModifiers) { _inputModifiers = std::move(inputModifiers); }
    void SetTimeWarpAllowed(bool isAllowed) { _allowTimeWarp = isAllowed; }
    void FadeInOnCarTypeChange(bool fadesIn) { _fadeInOnCarTypeChange = fadesIn; }
    void SetDriver(std::shared_ptr<CarDriver> driver) { _driver = std::move(driver); }

    Task<> SpawnCarWithBuild(CarBuild carBuild, bool lockDecalBake, Vec3 position, Quat rotation);
    Task<> SpawnStockCar(Ref<CarDefinition> carDefinition, Colour color, Vec3 position, Quat rotation);
    const Ref<CarManager>& GetSpawnedCar() const { return _spawnedCarManager; }
    void Dispose();  // for good

private:
    struct StoredState {
        Ref<CarDefinition> Model;
        RigidbodyState Rigidbody;
        CarSimulator::State CarSimulator;
        CarVisualPose Pose;
    };
    Task<> SpawnAndSettle(CarBuild carBuild, bool lockDecalBake, ::Pose place, CancelToken ct);
    Task<> Settle(Ref<CarManager> car, CancelToken ct);
    void CleanSpawnedCar();
    std::vector<DecalLayer> Livery() const;  // as it is on the car now
    bool IsRepainted() const;                // its livery was edited where it stands

    CancelToken _ct;
    CancelOnDisposeCts _activeSpawnOperationCts;
    Ref<CarManager> _spawnedCarManager;
    CarBuild _spawnedBuild;
    std::vector<DecalLayer> _spawnedLivery;
    bool _isSettled = false;
    std::optional<StoredState> _stored;  // of the last car that was removed at rest
    bool _isDisposed = false;
    InputModifiers _inputModifiers;
    std::shared_ptr<CarDriver> _driver = CarDriver::Default();
    bool _allowTimeWarp = false;
    bool _fadeInOnCarTypeChange = false;
};

// The stock build of one model, in a scene.
class StockCarSpawner final : public Component {
public:
    Ref<::CarDefinition> CarDefinition;
    Colour BodyColor;
    FIELDS(StockCarSpawner, CarDefinition, BodyColor)

    void OnEnable() override;
    void OnDisable() override { _spawner.reset(); }

private:
    Owned<StationaryCarSpawner> _spawner;
};
