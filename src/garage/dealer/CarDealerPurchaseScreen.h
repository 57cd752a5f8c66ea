// The cars that a dealer sells: a strip of them, and a panel with the colours and the price of the chosen one. Behind a
// black cover the next car drives up: first its reel plays, then comes the panel.
#pragma once
#include "contracts/UnlockRequirement.h"
#include "gamedata/cars/CarDealerDefinition.h"
#include "garage/dealer/CarDealerPurchaseScreenInspector.h"
#include "garage/dealer/CarDealerState.h"
#include "store/EarnableItemList.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/texts/DateAndTimeLocalization.h"

// Declared ahead because the builder returns a reference to the screen, while the screen holds a
// builder by value and so needs it complete.
class CarDealerPurchaseScreen;

// Gathers what Setup needs. The With methods change this object and return it, so a chain that
// begins at the temporary from Create has to end in Instantiate or be copied within the same
// statement.
struct CarDealerPurchaseScreenBuilder {
    bool NeedsToMakePurchase = false;
    Ref<::CarDealerDefinition> CarDealerDefinition;
    Ref<::CarDealerState> CarDealerState;
    std::vector<Ref<CarDefinition>> CarList;  // the dealer's own, unless others are given
    CarDealerPurchaseSelection InitialSelection;
    // The screen uses the resolver without a null check, so there is a fallback from the start,
    // and a replacement must not be null.
    ItemDisplayQueryResolverRef QueryResolver = std::make_shared<FallbackQueryResolver>();

    static CarDealerPurchaseScreenBuilder Create(const Ref<::CarDealerDefinition>& dealer,
                                                 const Ref<::CarDealerState>& state) {
        // Reads the dealer at once, so it must not be null. The list is a copy and can be replaced
        // without touching the definition.
        return {.CarDealerDefinition = dealer, .CarDealerState = state, .CarList = dealer->SoldCars};
    }
    CarDealerPurchaseScreenBuilder& WithInitialSelection(const CarDealerPurchaseSelection& selection) {
        return InitialSelection = selection, *this;
    }
    CarDealerPurchaseScreenBuilder& WithQueryResolver(ItemDisplayQueryResolverRef resolver) {
        return QueryResolver = std::move(resolver), *this;
    }
    CarDealerPurchaseScreenBuilder& WithOverridenCarList(std::vector<Ref<CarDefinition>> cars) {
        return CarList = std::move(cars), *this;
    }
    // There is no way back.
    CarDealerPurchaseScreenBuilder& WithPurchaseRequired(bool needsToMakePurchase) {
        return NeedsToMakePurchase = needsToMakePurchase, *this;
    }
    CarDealerPurchaseScreen& Instantiate() const;
};

class CarDealerPurchaseScreen final : public AnimatedScreen {
public:
    // Raised by ChangeCar behind the black cover, and by ChangeColour in full view. Selection()
    // already gives the new value by then.
    Event<CarDealerPurchaseSelection> OnSelectionChange;
    Event<> OnBackClicked, OnBuyClick;
    const CarDealerPurchaseSelection& Selection() const { return _selection; }

    void LateUpdate() override { UpdateFades(); }
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(CarDealerPurchaseScreen, AnimatedScreen, _title, _carItemList, _purchaseRequirements, _blackout,
                      _carInspectorTemplate, _earlyAccessTimeRemainingLabels, _earlyAccessIntroOutro, _cameraOffset,
                      _holdOnBlackTime, _changeCarBlackOutOnSeconds, _changeCarBlackOutOffSeconds,
                      _cameraCutHoldBlackSeconds, _cameraCutBlackoutOnSeconds, _cameraCutBlackoutOffSeconds,
                      _inspectorPaddingTopForEarlyAccess, _timeFormatForEarlyAccess)

private:
    friend CarDealerPurchaseScreenBuilder;
    void Setup(const CarDealerPurchaseScreenBuilder& builder);
    Task<> ChangeCar(Ref<CarDefinition> car, CancelToken ct);
    void ChangeColour(int index);
    void CreateInspector();
    void DestroyInspector();
    void RefreshClock() const;
    Task<> KeepClock(CancelToken ct);
    void UpdateFades();

    Ref<Label> _title;
    Ref<EarnableItemList> _carItemList;
    Ref<UnlockRequirement> _purchaseRequirements;
    Ref<CanvasGroup> _blackout;
    // Stays inactive; CreateInspector makes its copies from it.
    Ref<CarDealerPurchaseScreenInspector> _carInspectorTemplate;
    std::vector<Ref<Label>> _earlyAccessTimeRemainingLabels;
    IntroOutroAnimationState _earlyAccessIntroOutro;
    CameraFramingPlacementPair _cameraOffset;
    // In seconds. UpdateFades divides by the fade times, so they must be above zero.
    float _holdOnBlackTime = 0.5f, _changeCarBlackOutOnSeconds = 0.5f, _changeCarBlackOutOffSeconds = 0.5f;
    // A camera that runs for less than the first two together, 1 s here, is covered from its
    // start.
    float _cameraCutHoldBlackSeconds = 0.5f, _cameraCutBlackoutOnSeconds = 0.5f, _cameraCutBlackoutOffSeconds = 0.5f;
    float _inspectorPaddingTopForEarlyAccess = 0;
    LocalizedPointInTimeFormat _timeFormatForEarlyAccess = LocalizedPointInTimeFormat::PresetShort();

    CarDealerPurchaseScreenBuilder _builder;
    // May be without a car, in which case there is no inspector and the clock is left alone.
    CarDealerPurchaseSelection _selection;
    // The one inspector in use, or empty while a car is being changed.
    Ref<CarDealerPurchaseScreenInspector> _activeInspector;
    Scope _headerShowRequest;
    // Where the cover should go; the two alphas below, from 0 to 1, say how far it has come.
    bool _changeCarBlackout = false;
    float _changeCarBlackoutAlpha = 0, _cameraCutBlackoutAlpha = 0;
    CancelOnDisposeCts _selectionChangeRoutine;
};
