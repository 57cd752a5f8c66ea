// Hands the car in the garage a copy of its build with other values in it. The build itself stays as it is.
#pragma once
#include "cars/CarManager.h"
#include "garage/ICarOverrideController.h"

// Each override replaces one part and is sent to the car at once; the others stay in force until
// ClearAllOverrides. They also carry over when SetNewCar brings in another car.
class CarOverrideController final : public ICarOverrideController {
public:
    void SetNewCar(const CarBuild& build, const Ref<CarManager>& car);

    void OverrideNeons(const CarNeons& neons) override { Set(_neons, neons); }
    void OverrideCarWheels(const CarWheels& wheels) override { Set(_carWheels, wheels); }
    void OverrideSuspension(const Ref<SuspensionDefinition>& suspension) override { Set(_suspension, suspension); }
    void OverrideCamber(const Ref<CamberDefinition>& camber) override { Set(_camber, camber); }
    void OverrideBasePaint(const Paint& paint) override { Set(_basePaint, paint); }
    void OverrideBadges(const CarBadges& badges) override { Set(_badges, badges); }
    void ClearAllOverrides() override;

private:
    template<class T>
    void Set(std::optional<T>& value, const T& newValue) {
        value = newValue;
        ApplyToCar();
    }
    void ApplyToCar();

    // _carBuild is the untouched base, _buildWithOverrides what the receivers were last given;
    // ApplyToCar compares the stance in it with the new one.
    CarBuild _carBuild, _buildWithOverrides;
    Ref<CarManager> _carManager;
    std::vector<Ref<ICarBuildReceiver>> _carBuildReceivers;
    // Empty means that the base build's part is used. A Ref inside an optional keeps a null
    // override apart from no override.
    std::optional<CarNeons> _neons;
    std::optional<CarWheels> _carWheels;
    std::optional<Ref<SuspensionDefinition>> _suspension;
    std::optional<Ref<CamberDefinition>> _camber;
    std::optional<Paint> _basePaint;
    std::optional<CarBadges> _badges;
};
