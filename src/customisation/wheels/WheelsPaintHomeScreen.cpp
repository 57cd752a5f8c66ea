/*
 * Shows one axle's wheel paint from the working copy _paint and leads to the editors for spokes,
 * rim and callipers. Linking changes the copy, which is then shown again and sent through
 * OnPaintChange.
 */
#include "customisation/wheels/WheelsPaintHomeScreen.h"

#include "gamedata/GameDatabase.h"

REGISTER_TYPE(WheelsPaintHomeScreen);

// Compares addresses, not values: an alert counts only if it is the very object listed among the
// wheel finishes. A new finish outside that list gives false.
bool AnyNewWheelPaint(const CarNewAlerts& alerts) {
    const auto& finishes = GameDatabase::First<WheelPaintFinishTypes>().All();
    return alerts.AnyNewEarnables([&](const EarnableDefinition& alert) {
        return std::ranges::count(finishes, &alert, &Ref<PaintFinishDefinition>::Get) > 0;
    });
}

void WheelsPaintHomeScreen::Setup(bool frontWheels) {
    Frame(ToAxle(_cameraOffset, frontWheels));
    _paint = Build().Wheels.GetPaint(frontWheels);
    Refresh();
    auto& display = *_linkableRimsPaintDisplay;
    display.Bind({[this] { return _paint.SpokePaint().IsSameAs(_paint.RimPaint()); },
                  [this](bool isLinked, bool spokesStay) {
                      // Spokes are the primary side. If the rim is to stay, its paint goes to the
                      // spokes before the link is set.
                      if (!spokesStay) _paint.SetSpokePaint(_paint.RimPaint());
                      _paint.SetSpokeRimLinked(isLinked);
                  }});
    display.OnLinkChange.Add(this, [this] {
        Refresh();
        OnPaintChange(_paint);
    });
    display.OnPrimaryClick().Add(this, [this] { OnResult(Result::EditSpokes); });
    display.OnSecondaryClick().Add(this, [this] { OnResult(Result::EditRim); });
    _calipersButton->OnClick.Add(this, [this] { OnResult(Result::EditCalipers); });
    OnBackClicked.Add(this, [this] { OnResult(Result::Back); });
    Appear();
}

void WheelsPaintHomeScreen::Refresh() {
    _linkableRimsPaintDisplay->Setup(_paint.SpokeRimLinked(), AnyNewWheelPaint(*EditedCar().CarNewAlerts));
    _wheelPaintDisplay->Setup(_paint);
}
