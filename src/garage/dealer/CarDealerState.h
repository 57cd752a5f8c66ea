// The stage of a dealer: a stock car of every model on sale, of which one shows at a time, the camera around it, and
// the reel that sells it. The process and its screens share it.
#pragma once
#include "app/SpawnPoint.h"
#include "cameras/HypeCamSequence.h"
#include "cars/visuals/livery/DecalProjector.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/InstancingStage.h"
#include "garage/dealer/CarDealerPurchaseSelection.h"

class CarDealerState final : public Object {
public:
    // The cars are made in the background.
    CarDealerState(std::vector<Ref<CarDefinition>> carDefinitions, CarDealerPurchaseSelection initialSelection,
                   CancelToken ct);
    ~CarDealerState() override;

    Event<CarDealerPurchaseSelection> SelectionChanged;

    // Fails where not a single car could be made.
    Task<> WaitUntilSetup(CancelToken ct) const { return Attach(_ready.Get(), std::move(ct)); }
    bool HasStockCar(const Ref<CarDefinition>& car) const { return Find(car) != nullptr; }

    const CarDealerPurchaseSelection& Selection() const { return _selection; }
    void SetSelection(const CarDealerPurchaseSelection& selection, bool showHypeReel);
    void PlayHypeReelForSelection();
    void EndHypeReel();  // with the selected car in view
    CarBuild ActiveSelectionBuild() const { return _selection.Build(); }

    BeautyCameraController& CameraController() const { return *_cameraController; }
    ::HypeCamSequence& HypeCamSequence() const { return *_hypeCamSequence; }

    // What the reel shows of a car: what was built for it, then the colours in which it is sold.
    static std::vector<CarBuild> HypeCarBuilds(const Ref<CarDefinition>& car);

private:
    struct StockCar {
        Ref<::CarDefinition> CarDefinition;
        std::vector<CarBuild> HypeCarBuilds;
        Ref<CarManager> Instance;
        void Paint(const CarDealerPurchaseSelection& selection) const;
    };
    Task<> SetUp(std::vector<Ref<CarDefinition>> carDefinitions, CarDealerPurchaseSelection initialSelection);
    Task<> MakeStockCars(std::vector<Ref<CarDefinition>> cars);
    Task<> MakeStockCar(Ref<CarDefinition> car);
    const StockCar* Find(const Ref<CarDefinition>& car) const;
    void HideStockCars() const;

    CarDealerPurchaseSelection _selection;
    Scoped<BeautyCameraController> _cameraController;
    Scoped<::HypeCamSequence> _hypeCamSequence;
    const PosAndRot _previewCarSpawnPlacement = SpawnPoint::GetDealerSpawnPoint();
    std::vector<StockCar> _stockCars;
    const Scope _allSolid;  // they stand in one another until one is chosen
    CancelOnDisposeCts _cts;
    const Completion<> _ready;
};
