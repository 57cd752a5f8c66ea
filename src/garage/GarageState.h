// The room with the player's cars: the one that is shown, those that are parked around it, the camera, and what is
// tried on before it is bought. Garage and black market have one each; screens share it.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "backend/GameServerClient.h"
#include "cameras/BeautyCameraController.h"
#include "cars/spawning/StationaryCarSpawner.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/Seconds.h"
#include "gamedata/storage/LocalJsonStorage.h"
#include "garage/ICarOverrideController.h"
#include "model/CustomisationState.h"

class CarOverrideController;

class GarageState final : public Object {
public:
    // The visible car is one of the player's.
    GarageState(const CarBuild& visibleCar, const Ref<GameServerClient>& gameServerClient, CancelToken ct);
    ~GarageState() override;

    Event<Ref<CarManager>, CarBuild> CarSpawned;  // no car where it failed, and the build that was asked for
    FileHandle<CustomisationState>& CustomisationSessionFileHandle() const { return *_customisationSession; }
    BeautyCameraController& CameraController() const { return *_cameraController; }

    void SetCar(const CarBuild& build);  // it takes a while:
    bool IsSpawningCar() const { return _spawningCar; }
    Task<> WaitUntilCarSpawned(Seconds timeout = {}, CancelToken ct = {});          // without a limit where it is 0
    Ref<CarManager> GetCar() const { return _previewCarSpawner->GetSpawnedCar(); }  // none where it cannot be built
    PosAndRot PlaceOfCar() const { return GetCar() ? PosAndRot(GetCar()->Owner()) : _previewCarSpawnPlacement; }
    // The visit, or the failure that ends it: a car's content that is damaged has to be fetched anew.
    Task<QvrNavigationRequestRef> UnlessDamaged(Task<QvrNavigationRequestRef> visit) const {
        return AsyncTaskUtilities::FirstResult(std::move(visit), _damage.Get());
    }

    void SetFocusSlot(const Ref<SlotDefinition>& slot);
    void ClearFocusSlot() { SetFocusSlot(nullptr); }
    ICarOverrideController& CarOverrides() const;

private:
    struct ParkedCar {
        PosAndRot Place;
        Owned<StationaryCarSpawner> Spawner;
        Ref<CarDefinition> Model;
    };
    Owned<StationaryCarSpawner> CreateSpawner(StationaryCarSpawner::InputModifiers inputModifiers) const;
    Task<> SpawnPreviewCar(CarBuild build);
    void FocusCamera();
    void ParkOtherCars();
    void Park(ParkedCar& place, const Car& car);
    bool Owns(const Ref<CarDefinition>& model) const;

    Ref<GameServerClient> _gameServerClient;
    CancelOnDisposeCts _cts;  // ends with the state, too
    Ref<BeautyCameraController> _cameraController;
    std::unique_ptr<CarOverrideController> _carOverrideController;
    std::unique_ptr<FileHandle<CustomisationState>> _customisationSession;

    Owned<StationaryCarSpawner> _previewCarSpawner;
    PosAndRot _previewCarSpawnPlacement;
    int _lastSpawn = 0;  // a newer one replaces those before it
    bool _spawningCar = false;
    Completion<QvrNavigationRequestRef> _damage;
    Ref<SlotDefinition> _focusSlot;

    std::vector<ParkedCar> _parkedCars;
    Ref<CarDefinition> _lastOwnedModel;  // that was shown: every other one of the player's has a place or none is left
};
