/*
 * Puts up a screen around a single contract display, in three kinds that differ in what the
 * display is set up with. Each Instantiate creates its screen from the common templates and, in
 * the callback, first calls the shared Enter and then fills the display. Enter asks for the header
 * bar and links the display's button to the screen's event. The request for the bar ends with the
 * screen.
 */
#include "contracts/offers/SingleContractScreens.h"

#include "foundation/InstancingStage.h"
#include "shell/HeaderBar.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(RegularContractScreen);
REGISTER_TYPE(DistrictKeyContractScreen);
REGISTER_TYPE(CurrencyContractScreen);

void SingleContractScreen::Enter(StaticContractBlueprintDisplay& display) {
    PlayIntro();
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .AddBackHandler([this] { OnBack(); })
                             .WithStoreButton()
                             .HidingAnyDynamicContent()
                             .ShowScope();
    // Passes the press on without saying which contract it was, as whoever created the screen
    // chose that contract.
    display.OnActivateClicked.Add(this, [this] { OnActivateButtonClicked(); });
}

Task<> SingleContractScreen::PreDisposeDestroyAsync() {
    // The header bar stays requested until the base class has finished its ending. Disposing of
    // the request first would give up the bar while that still runs.
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    _headerShowRequest.Dispose();
}

RegularContractScreen& RegularContractScreen::Instantiate(const GameData& gameData, const Ref<Car>& carContext,
                                                          const Ref<CarEarnableDefinition>& carEarnableDefinition,
                                                          const IItemDisplayQueryResolver* itemDisplayQueryResolver) {
    return InstancingStage::InstantiateUi(
        CommonTemplates::Ui().RegularContractScreen.Get(), [&](RegularContractScreen& copy) {
            // The display belongs to the copy and is dereferenced at once, so the template must
            // have its field filled.
            copy.Enter(*copy._regularContractBlueprintDisplay);
            copy._regularContractBlueprintDisplay->Setup(gameData, carContext, carEarnableDefinition,
                                                         itemDisplayQueryResolver);
        });
}

DistrictKeyContractScreen& DistrictKeyContractScreen::Instantiate(
    const GameData& gameData, const Ref<Car>& carContext, const Ref<DistrictDefinition>& districtDefinition,
    const DistrictKeyContractData& districtKeyContractData) {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().DistrictKeyContractScreen.Get(),
                                          [&](DistrictKeyContractScreen& copy) {
                                              copy.Enter(*copy._districtKeyContractBlueprintDisplay);
                                              // Takes the key contract's data besides the
                                              // district, since the caller chooses which of them
                                              // the screen shows.
                                              copy._districtKeyContractBlueprintDisplay->Setup(
                                                  gameData, carContext, districtDefinition, districtKeyContractData);
                                          });
}

CurrencyContractScreen& CurrencyContractScreen::Instantiate(const GameData& gameData,
                                                            const Ref<CurrencyDefinition>& currencyDefinition) {
    return InstancingStage::InstantiateUi(
        CommonTemplates::Ui().CurrencyContractScreen.Get(), [&](CurrencyContractScreen& copy) {
            copy.Enter(*copy._currencyContractBlueprintDisplay);
            // No car is passed here, unlike for the other two kinds: the display gets only the
            // game data and the currency.
            copy._currencyContractBlueprintDisplay->Setup(gameData, currencyDefinition);
        });
}
