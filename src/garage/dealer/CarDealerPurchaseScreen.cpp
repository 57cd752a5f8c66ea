/*
 * Lets the player look through the cars of a dealer. A pick in the strip runs ChangeCar, which
 * darkens the view, raises OnSelectionChange, waits out the reel and then makes a fresh inspector
 * for the car. The screen never sets the selection of the shared CarDealerState itself: it reports
 * it through the event, and reads the progress of the reel back from the state. The tasks set the
 * flag _changeCarBlackout, while UpdateFades turns that flag and the camera cuts into the alpha of
 * one black cover.
 */
#include "garage/dealer/CarDealerPurchaseScreen.h"

#include "engine/core/Waits.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/AccessRestrictionLocalisations.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "ui/CommonTemplates.h"
#include "ui/texts/CommonLocalization.h"

REGISTER_TYPE(CarDealerPurchaseScreen);

CarDealerPurchaseScreen& CarDealerPurchaseScreenBuilder::Instantiate() const {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().CarDealerPurchaseScreen.Get(),
                                          [&](CarDealerPurchaseScreen& copy) { copy.Setup(*this); });
}

void CarDealerPurchaseScreen::Setup(const CarDealerPurchaseScreenBuilder& builder) {
    // A copy, so the builder may be a temporary that is gone after Instantiate.
    _builder = builder;
    _selection = builder.InitialSelection;
    _carInspectorTemplate->Owner().SetActive(false);
    _earlyAccessIntroOutro.InitToState(false);
    _title->SetText(TextOf(builder.CarDealerDefinition->Name));
    // The camera and the reel both take their framing from this screen's offset.
    builder.CarDealerState->CameraController().OffsetTarget = _cameraOffset;
    builder.CarDealerState->HypeCamSequence().LensShift = _cameraOffset.Framing.LensShift;

    _carItemList->Setup(EarnableItemListConfig::Create()
                            .WithEarnableDefinitions(builder.CarList)
                            .WithInitialSelection(_selection.CarDefinition)
                            .WithQueryResolver(builder.QueryResolver));
    // Items that are not cars are passed over. The token is linked to DestroyToken, so a change
    // that is still waiting ends with the screen.
    _carItemList->OnItemSelected.Add(this, [this](const auto& item) {
        if (auto* car = dynamic_cast<CarDefinition*>(item.Get()))
            ChangeCar(car, CtsUtility::CreateLinkedCt(DestroyToken(), _selectionChangeRoutine)).Forget();
    });
    CreateInspector();

    auto header = HeaderBarShowRequestBuilder::Create().WithStoreButton();
    if (!builder.NeedsToMakePurchase) header.AddBackHandler([this] { OnBackClicked(); });
    _headerShowRequest = header.ShowScope();
    KeepClock(DestroyToken()).Forget();
    PlayIntro();
}

Task<> CarDealerPurchaseScreen::PreDisposeDestroyAsync() {
    _headerShowRequest.Dispose();
    // Comes before DestroyInspector, so that a waiting ChangeCar cannot make a new inspector after
    // the last one was removed.
    _selectionChangeRoutine = {};
    DestroyInspector();
    return AnimatedScreen::PreDisposeDestroyAsync();
}

// ------------------------------------------------------------------------------------------------------- another car

Task<> CarDealerPurchaseScreen::ChangeCar(Ref<CarDefinition> car, CancelToken ct) {
    const auto state = _builder.CarDealerState;
    // Raises the flag first and then waits for UpdateFades to do the work. With the default times
    // that is 0.5 s to get black and 0.5 s of full black, so the car is exchanged after 1 s, out
    // of sight.
    _changeCarBlackout = true;
    DestroyInspector();
    _earlyAccessIntroOutro.SetState(_builder.QueryResolver->ShowAsEarlyAccess(car));
    co_await Delay(_changeCarBlackOutOnSeconds + _holdOnBlackTime, Clock::Scaled, ct);
    // CarDealerState::SetSelection plays a reel only for a different car, so a second pick of the
    // same one starts it here. The chosen colour is kept.
    if (car == _selection.CarDefinition) {
        state->PlayHypeReelForSelection();
    } else {
        _selection = CarDealerPurchaseSelection(car);
        // At once, since the next turn of KeepClock may be up to a second away.
        RefreshClock();
        OnSelectionChange(_selection);
    }
    // The cover stays closed until the reel has loaded. A state that is gone ends both waits.
    co_await WaitWhile([state] { return state && state->HypeCamSequence().Loading(); }, ct);
    _changeCarBlackout = false;
    co_await WaitWhile([state] { return state && state->HypeCamSequence().Running(); }, ct);
    CreateInspector();
}

void CarDealerPurchaseScreen::ChangeColour(int index) {
    // The exchange stores the new index and gives back the old one. With 0 stored, a call with 2
    // stores 2 and raises the event; another call with 2 stops here.
    if (index == std::exchange(_selection.StockColorIndex, index)) return;
    OnSelectionChange(_selection);
}

void CarDealerPurchaseScreen::CreateInspector() {
    DestroyInspector();
    const auto& car = _selection.CarDefinition;
    if (!car) return;
    const auto& resolver = *_builder.QueryResolver;
    // A locked car shows its requirements and no buy button, an owned car shows neither, and any
    // other car can be bought.
    const bool isLocked = resolver.ShowAsLocked(car), isForSale = !isLocked && !resolver.ShowAsOwned(car);
    _earlyAccessIntroOutro.SetState(resolver.ShowAsEarlyAccess(car));
    const float paddingTop = car->EarlyAccess.IsInEarlyAccessPeriod() ? _inspectorPaddingTopForEarlyAccess : 0;
    _activeInspector =
        &InstancingStage::InstantiateUiTemplate(*_carInspectorTemplate, [&](CarDealerPurchaseScreenInspector& copy) {
            copy.Setup(_selection, isForSale, paddingTop);
            copy.OnStockColorSelectionChange().Add(this, [this](int index) { ChangeColour(index); });
            copy.OnBuyClick.Add(this, [this] { OnBuyClick(); });
        });
    _purchaseRequirements->Owner().SetActive(isLocked);
    // The cast is to a reference, so an asset of another type throws std::bad_cast.
    if (isLocked)
        _purchaseRequirements->SetupBasic(
            dynamic_cast<const AccessRestrictionLocalisations&>(*GameDatabase::FindAsset("access_restrictions"))
                .GetForCar(*car));
}

void CarDealerPurchaseScreen::DestroyInspector() {
    // The field is emptied at once and the removal is not awaited, so a new inspector can be set
    // while the old one is still going.
    DisposeDestroyAsync(std::exchange(_activeInspector, {})).Forget();
    _purchaseRequirements->Owner().SetActive(false);
}

void CarDealerPurchaseScreen::RefreshClock() const {
    const auto& car = _selection.CarDefinition;
    if (!car || !car->EarlyAccess.IsInEarlyAccessPeriod()) return;
    const auto end = GameDatabase::First<CommonLocalization>().DateAndTime.LocalizePointInTime(
        car->EarlyAccess.EarlyAccessEndDate, _timeFormatForEarlyAccess);
    for (const auto& label : _earlyAccessTimeRemainingLabels) label->SetText(end);
}

Task<> CarDealerPurchaseScreen::KeepClock(CancelToken ct) {
    // Has no end of its own: it runs until the token cancels the delay.
    while (true) {
        RefreshClock();
        co_await Delay(1, Clock::Scaled, ct);
    }
}

// --------------------------------------------------------------------------------------------------------- black cover

// The reel cuts from camera to camera in the dark.
void CarDealerPurchaseScreen::UpdateFades() {
    if (!_builder.CarDealerState) return;
    const auto& reel = _builder.CarDealerState->HypeCamSequence();
    // The cover must be black before the cut. With the defaults it starts to close when the camera
    // has 1 s left and is full at 0.5 s.
    const bool isCutDue = reel.Running() && reel.RemainingTimeForCurrentCamera() <=
                                                _cameraCutBlackoutOnSeconds + _cameraCutHoldBlackSeconds;
    const auto fade = [](float& alpha, bool isBlack, float secondsOn, float secondsOff) {
        // A frame of 0.1 s with a fade of 0.5 s moves the alpha by 0.2, so five frames take it
        // from clear to black.
        const float step = Time::DeltaTime() / (isBlack ? secondsOn : secondsOff);
        alpha = std::clamp(alpha + (isBlack ? step : -step), 0.0f, 1.0f);
    };
    fade(_cameraCutBlackoutAlpha, isCutDue || _changeCarBlackout, _cameraCutBlackoutOnSeconds,
         _cameraCutBlackoutOffSeconds);
    fade(_changeCarBlackoutAlpha, _changeCarBlackout, _changeCarBlackOutOnSeconds, _changeCarBlackOutOffSeconds);
    // The darker of the two wins, so the cover does not open while either reason still holds it
    // shut.
    _blackout->SetAlpha(std::max(_cameraCutBlackoutAlpha, _changeCarBlackoutAlpha));
}
