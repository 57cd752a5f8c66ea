#include "cameras/HypeCamSequence.h"

#include "cars/input/InputGenerators.h"
#include "cars/spawning/CarFactory.h"
#include "cars/visuals/livery/QvrDecalTextureBakingSystem.h"
#include "foundation/AsyncTaskUtilities.h"

REGISTER_TYPE(HypeCamera);
REGISTER_TYPE(HypeCamSequence);

// -------------------------------------------------------------------------------------------------------------- camera

void HypeCamera::Play() {
    _playT = 0;
    Place(0);
}

void HypeCamera::Update() {
    _playT += Time::DeltaTime() / (PlayTime + AdditionalTime);
    Place(MathUtility::Clamp01(_playT));
}

void HypeCamera::Place(float way) {
    CameraParent->SetPose(PosAndRot::Lerp(*From, *To, way));
    Camera->Owner().SetLocalPosition({0, 0, glm::mix(ZoomFrom, ZoomTo, way)});
}

// ---------------------------------------------------------------------------------------------------------------- reel

// They go when the reel ends, however it does.
struct HypeCamSequence::HypeCars {
    std::vector<Ref<CarManager>> cars;
    ~HypeCars() {
        for (const auto& car : cars) CarFactory::Despawn(car);
    }
};

static Task<Ref<CarManager>> SpawnDisplayCar(CarBuild build, PosAndRot place, CancelToken ct) {
    const auto car = co_await CarFactory::Spawn(std::move(build), false, place.Position, place.Rotation, std::move(ct));
    car->SetEngineState(false);
    car->Rigidbody().Constraints = Freeze::PositionX | Freeze::PositionZ;
    car->InputGeneratorManager().AddInputGenerator(std::make_shared<ForceBrakeInputGenerator>());
    car->InputGeneratorManager().AddInputGenerator(std::make_shared<ForceTurnInputGenerator>());
    co_return car;
}

// All of them, in their order. When one fails, the others are stopped and waited for.
static Task<> SpawnDisplayCars(std::vector<CarBuild> builds, PosAndRot place, std::vector<Ref<CarManager>>& cars,
                               CancelToken ct) {
    auto spawning = CancelOnDisposeCts::Create(ct);
    std::vector<Task<Ref<CarManager>>> spawns;
    for (auto& build : builds) spawns.push_back(SpawnDisplayCar(std::move(build), place, spawning.Token()));
    for (const auto& spawn : spawns) {
        co_await spawn.Ended();
        if (spawn.HasFailed())
            spawning.Cancel();
        else
            cars.push_back(co_await spawn);
    }
    for (const auto& spawn : spawns) co_await spawn;
}

Task<> HypeCamSequence::Run(Ref<BeautyCameraController> overridenCamera, std::vector<CarBuild> hypeCarBuilds,
                            Ref<CarManager> stockCarInstance, CancelToken ct) {
    CleanUp();
    _running = true;
    ct = CtsUtility::CreateLinkedCt(ct, _activeRun);
    _activeOverridenCamera = overridenCamera;
    const auto reel = Play(std::move(hypeCarBuilds), stockCarInstance, ct);
    co_await reel.Ended();
    if (!ct.stop_requested()) {
        CleanUp();
        if (stockCarInstance) stockCarInstance->Owner().SetActive(true);
    }
    co_await reel;
}

Task<> HypeCamSequence::Play(std::vector<CarBuild> builds, Ref<CarManager> stockCar, CancelToken ct) {
    HypeCars shown;
    const auto work = ExpensiveWorkCoordinator::MultiplierScope(500);
    const auto liveries = QvrDecalTextureBakingSystem::ResolutionMultiplierScope(0.5f, 0.5f);
    stockCar->Owner().SetActive(false);

    _loading = true;
    co_await SpawnDisplayCars(std::move(builds), stockCar->Owner(), shown.cars, ct);
    co_await AsyncTaskUtilities::GcAndWaitForStableFrameRate(ct);
    for (const auto& car : shown.cars) car->Owner().SetActive(false);
    _activeOverridenCamera->Owner().SetActive(false);
    _loading = false;

    for (std::size_t i = 0; i < HypeCameras.size(); ++i) {
        const RuntimeEnableSceneObjectScope car(*shown.cars[i % shown.cars.size()]);
        co_await Show(HypeCameras[i], ct);
    }
    _activeOverridenCamera->Owner().SetActive(true);
    _activeOverridenCamera->ZoomAnimation(ReturnToOriginalZoomAmount);
    stockCar->Owner().SetActive(true);
}

Task<> HypeCamSequence::Show(Ref<HypeCamera> camera, CancelToken ct) {
    camera->Owner().SetActive(true);
    camera->PlayTime = TimeBetweenCuts;
    _remainingTimeForCurrentCameraSeconds = camera->PlayTime + camera->AdditionalTime;
    camera->Camera->Lens.Shift = LensShift;
    camera->Play();
    while (_remainingTimeForCurrentCameraSeconds > 0) {
        _remainingTimeForCurrentCameraSeconds -= Time::DeltaTime();
        co_await NextFrame(ct);
    }
    camera->Owner().SetActive(false);
}

void HypeCamSequence::CleanUp() {
    _running = _loading = false;
    if (const auto& first = HypeCameras.front())
        _remainingTimeForCurrentCameraSeconds = first->PlayTime + first->AdditionalTime;
    if (_activeOverridenCamera) _activeOverridenCamera->Owner().SetActive(true);
    _activeOverridenCamera = nullptr;
    CtsUtility::CancelDisposeAndNullify(_activeRun);
    for (const auto& camera : HypeCameras)
        if (camera) camera->Owner().SetActive(false);
}
