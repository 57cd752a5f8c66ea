#include "customisation/neons/NeonsHomeScreen.h"

#include "customisation/HubQueryResolver.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/carbuild/CarBuildDefaults.h"

REGISTER_TYPE(NeonsHomeScreen);

void NeonsHomeScreen::Setup() {
    Frame(_cameraOffset);
    const HubQueryResolver resolver(Session(), _gameServerClient->GameData());
    const auto& defaults = GameDatabase::First<CarBuildDefaults>();
    const auto& neons = Build().Neons;
    const bool isOff = neons.NeonLayoutDefinition == defaults.StockNeonLayout;
    _visibleIfLayoutNone->SetActive(isOff);
    _neonLayoutDisplay->Setup(neons.NeonLayoutDefinition, resolver);
    _neonPulseStyleDisplay->Setup(isOff ? defaults.StockNeonPulseStyle : neons.NeonPulseStyleDefinition, resolver);
    _neonDualColorStyleDisplay->Setup(isOff ? defaults.StockNeonDualColorStyle : neons.NeonDualColorStyleDefinition,
                                      resolver);
    _editNeonLayout->OnClick.Add(this, [this] { OnResult(Result::Layout); });
    _editNeonPulseStyle->OnClick.Add(this, [this] { OnResult(Result::PulseStyle); });
    _editNeonDualColorStyle->OnClick.Add(this, [this] { OnResult(Result::DualColorStyle); });
    OnBackClicked.Add(this, [this] { OnResult(Result::Back); });
    Appear();
}
