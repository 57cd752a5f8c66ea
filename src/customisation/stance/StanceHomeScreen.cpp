#include "customisation/stance/StanceHomeScreen.h"

#include "customisation/HubQueryResolver.h"

REGISTER_TYPE(StanceHomeScreen);

void StanceHomeScreen::Setup() {
    Frame(_cameraOffset);
    const HubQueryResolver resolver(Session(), _gameServerClient->GameData());
    _suspensionDisplay->Setup(Build().Stance.SuspensionDefinition, resolver);
    _camberDisplay->Setup(Build().Stance.CamberDefinition, resolver);
    _editSuspension->OnClick.Add(this, [this] { OnResult(Result::Suspension); });
    _editCamber->OnClick.Add(this, [this] { OnResult(Result::Camber); });
    OnBackClicked.Add(this, [this] { OnResult(Result::Back); });
    Appear();
}
