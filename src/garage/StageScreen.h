// A screen over the car in a room. It asks for the header bar with a way back, takes the camera where it wants it, and
// has a panel for what is chosen. When it has left, the camera sees the whole car again.
#pragma once
#include "foundation/InstancingStage.h"
#include "garage/GarageState.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "ui/AnimatedScreen.h"

class StageScreen : public AnimatedScreen {
public:
    Event<> OnBackClicked;
    Task<> PreDisposeDestroyAsync() override;

protected:
    // The first and the last step of a set-up.
    void EnterStage(const Ref<GameServerClient>& gameServerClient, const Ref<GarageState>& garageState);
    void Appear();  // with the store button and a way back
    void Appear(const HeaderBarShowRequestBuilder& header);

    void Frame(const CameraFramingPlacementPair& offset);
    // Looks at the place of a part, or at the whole car. A new orbit begins at the first offset and glides to the
    // second.
    void LookAt(const Ref<SlotDefinition>& slot, const CameraFramingPlacementPair& from,
                const CameraFramingPlacementPair& to);
    // For places of a car that is being built: once it stands there, but after a moment at the latest.
    Task<> WhenBuilt(std::function<void()> look);
    virtual void ReleaseCamera();  // after the outro, if the screen has looked at a part

    // Each choice has a new panel; the one before it takes its leave by itself.
    template<class Inspector, class Setup>
    Inspector& ShowInspector(Inspector& original, Setup setup) {
        CloseInspector();
        auto& inspector = InstancingStage::InstantiateUiTemplate(original, std::move(setup));
        _activeInspector = &inspector;
        return inspector;
    }
    void CloseInspector();

    Ref<GameServerClient> _gameServerClient;
    Ref<GarageState> _garageState;

private:
    Scope _headerShowRequest;
    Ref<AnimatedScreen> _activeInspector;
    bool _hasLookedAtPart = false;
};
