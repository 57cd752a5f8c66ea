// A screen over the car while its build is being edited.
#pragma once
#include "garage/StageScreen.h"
#include "model/BuildCheckout.h"
#include "shell/UiHelper.h"
#include "ui/CommonTemplates.h"

class CustomisationScreen : public StageScreen {
public:
    // Each has a Setup, for what is its own.
    template<class Screen, class... Own>
    static Screen& Open(const TemplateReference<Screen>& original, const Ref<GameServerClient>& gameServerClient,
                        const Ref<GarageState>& garageState, const Own&... own) {
        return InstancingStage::InstantiateUi(original.Get(), [&](Screen& copy) {
            static_cast<CustomisationScreen&>(copy).EnterStage(gameServerClient, garageState);
            copy.Setup(own...);
        });
    }

protected:
    const CustomisationState& Session() const { return _garageState->CustomisationSessionFileHandle().Data; }
    const CarBuild& Build() const { return *Session().ModifiedBuild; }
    CarBuildDelta Changes() const { return CarBuildDelta::Calculate(*Session().InitialBuild, Build()); }
    bool CanCarryLivery() {  // otherwise the player reads why
        const bool canCarry = !BuildCheckout::WhyNotCarry(Changes());
        if (!canCarry) _garageState->CustomisationSessionFileHandle().Data.OnLiveryRefused();
        return canCarry;
    }
    // For wheels, with the offset that looks at the front ones.
    static CameraFramingPlacementPair ToAxle(CameraFramingPlacementPair offset, bool isFront) {
        if (!isFront) offset.Placement.LocalPivotPosition.z *= -1;
        return offset;
    }
    Car& EditedCar() const { return _gameServerClient->GameData().GetCar(Build().CarDefinition); }
};
