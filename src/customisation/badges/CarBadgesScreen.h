// Switches the maker's badges on and off, by their places on the car. A car may have none in some of them: the choice
// counts for parts that bring one.
#pragma once
#include "cars/visuals/CarBadgeAnchor.h"
#include "customisation/CustomisationScreen.h"
#include "ui/QvrCurrencyButton.h"
#include "ui/QvrToggle.h"

class CarBadgeToggle final : public Component {
public:
    Event<CarBadgeLocation, bool> OnToggle;
    void Setup(const std::vector<CarBadgeAnchor*>& allCarBadgeAnchors, const CarBadges& initialBadges);
    bool AnyBadgesOnCarInThisLocation() const { return !_noBadgesOnCarHint->ActiveSelf(); }
    FIELDS(CarBadgeToggle, _toggle, _noBadgesOnCarHint, _badgeLocation)

private:
    Ref<QvrToggle> _toggle;
    Ref<SceneObject> _noBadgesOnCarHint;
    CarBadgeLocation _badgeLocation = CarBadgeLocation::Front;
};

class CarBadgesScreen final : public CustomisationScreen {
public:
    Event<CarBadges> OnBadgesChange, OnApplyClicked;
    void Setup();  // the car must stand there
    FIELDS_OF_DERIVED(CarBadgesScreen, AnimatedScreen, _applyButton, _badgeToggles, _carMissingBadgesExplainer,
                      _cameraOffset)

private:
    void Toggle(CarBadgeLocation location, bool isOn);
    std::vector<CarBadgeAnchor*> Anchors() const;

    Ref<QvrCurrencyButton> _applyButton;
    std::vector<Ref<CarBadgeToggle>> _badgeToggles;
    Ref<SceneObject> _carMissingBadgesExplainer;
    CameraFramingPlacementPair _cameraOffset;
    CarBadges _badges;
};
