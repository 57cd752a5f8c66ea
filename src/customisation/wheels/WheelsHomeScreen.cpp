/*
 * Shows the rims, paint and tyres of both axles from the working copy _wheels. Three displays are
 * wired alike through Bind: a click on a side leaves through OnResult with the editor and the
 * axle. A change of link alters _wheels, then refreshes the displays and sends the whole set
 * through OnWheelsChanged.
 */
#include "customisation/wheels/WheelsHomeScreen.h"

#include "customisation/wheels/WheelsPaintHomeScreen.h"

REGISTER_TYPE(WheelsHomeScreen);

void WheelsHomeScreen::Setup() {
    Frame(_cameraOffset);
    _wheels = Build().Wheels;
    Refresh();
    Bind(*_linkableWheelRimsDisplay, Way::Rims,
         {[this] { return _wheels.FrontRims().IsSameAs(_wheels.RearRims()); },
          [this](bool isLinked, bool frontStays) {
              // Front is the primary side. With A in front and B at the rear, keeping the rear
              // first copies B to the front, so that both are B before the link is set. Paint and
              // tyres follow the same order.
              if (!frontStays) _wheels.SetFrontRims(_wheels.RearRims());
              _wheels.SetRimsLinked(isLinked);
          }});
    Bind(*_linkableWheelPaintDisplay, Way::Paint,
         {[this] { return _wheels.FrontPaint().IsSameAs(_wheels.RearPaint()); },
          [this](bool isLinked, bool frontStays) {
              if (!frontStays) _wheels.SetFrontPaint(_wheels.RearPaint());
              _wheels.SetPaintLinked(isLinked);
          }});
    Bind(*_linkableTireDisplay, Way::Tires,
         {[this] { return _wheels.FrontTires().IsSameAs(_wheels.RearTires()); },
          [this](bool isLinked, bool frontStays) {
              if (!frontStays) _wheels.SetFrontTires(_wheels.RearTires());
              _wheels.SetTiresLinked(isLinked);
          }});
    // An empty Result means Back.
    OnBackClicked.Add(this, [this] { OnResult({}); });
    Appear();
}

void WheelsHomeScreen::Bind(LinkableWheelDataDisplay& display, Way editor, LinkableWheelDataDisplay::Link link) {
    display.OnPrimaryClick().Add(this, [=, this] { OnResult({editor, true}); });
    display.OnSecondaryClick().Add(this, [=, this] { OnResult({editor, false}); });
    // Runs after the display has called its Link, so _wheels already holds the change here.
    display.OnLinkChange.Add(this, [this] {
        Refresh();
        OnWheelsChanged(_wheels);
    });
    display.Bind(std::move(link));
}

void WheelsHomeScreen::Refresh() {
    const auto& alerts = *EditedCar().CarNewAlerts;
    const FallbackQueryResolver unmarked;
    // The alert covers wheels of either axle, so it sits on the shared display and not on a side.
    _linkableWheelRimsDisplay->Setup(_wheels.RimsLinked(), alerts.AnyNewEarnablesOfType<WheelDefinition>());
    _frontRimsDisplay->Setup(_wheels.FrontRims().WheelDefinition, unmarked);
    _rearRimsDisplay->Setup(_wheels.RearRims().WheelDefinition, unmarked);
    _linkableWheelPaintDisplay->Setup(_wheels.PaintLinked(), AnyNewWheelPaint(alerts));
    _frontWheelPaintDisplay->Setup(_wheels.FrontPaint());
    _rearWheelPaintDisplay->Setup(_wheels.RearPaint());
    _linkableTireDisplay->Setup(_wheels.TiresLinked(), alerts.AnyNewEarnablesOfType<TireDefinition>());
    _frontTireDisplay->Setup(_wheels.FrontTires().TireDefinition, unmarked);
    _rearTireDisplay->Setup(_wheels.RearTires().TireDefinition, unmarked);
}
