/*
 * Runs the wheel part of the customisation. A Do opens a screen, waits for its result and returns
 * the request for the next place. Changes made on the two home screens go into the build at once,
 * while the editors hand Edit one callback that writes a value into a build and one that shows a
 * trial build. Rims and tyres are edited inside the wheels step; paint and callipers are places of
 * their own, which lead back to the paint home.
 */
#include "customisation/CustomisationProcess.h"
#include "customisation/paint/PaintScreen.h"
#include "customisation/wheels/CaliperColorScreen.h"
#include "customisation/wheels/RimsScreen.h"
#include "customisation/wheels/TiresScreen.h"
#include "customisation/wheels/WheelsHomeScreen.h"
#include "customisation/wheels/WheelsPaintHomeScreen.h"
#include "gamedata/GameDatabase.h"

// TiresScreen is defined wholly in its header, so it is registered here.
REGISTER_TYPE(TiresScreen);

using Process = CustomisationProcess;

// ---------------------------------------------------------------------------------------------------------------------
// Places of several ways

Task<Process::BaseNavReq> Process::Do(WheelsNavReq request, CancelToken ct) {
    auto& screen = Open(CommonTemplates::Ui().WheelsHomeScreen);
    // Subscribed before the wait below, as linking can happen any number of times before the
    // player leaves the screen.
    screen.OnWheelsChanged.Add(this, [this](const CarWheels& wheels) {
        Apply([&](CarBuild& build) { build.Wheels = wheels; });
        // Comes after Apply, so that the car is given the build with the new wheels.
        _garageState->SetCar(Build());
    });
    const auto [way, front] = co_await ResultOf(screen, ct);
    using enum WheelsHomeScreen::Way;
    if (way == Back) co_return HomeNavReq{};
    if (way == Paint) co_return WheelsPaintHomeNavReq{front};
    co_await (way == Rims ? EditRims(front, ct) : EditTires(front, ct));
    // Returning the same request opens the wheels home again, which then reads the build as the
    // editor left it.
    co_return request;
}

Task<Process::BaseNavReq> Process::Do(WheelsPaintHomeNavReq request, CancelToken ct) {
    // Copied out so that the callback can hold the axle by value.
    const bool front = request.Front;
    auto& screen = Open(CommonTemplates::Ui().WheelsPaintHomeScreen, front);
    screen.OnPaintChange.Add(this, [=, this](const CarWheelPaint& paint) {
        Apply([&](CarBuild& build) { build.Wheels.SetPaint(paint, front); });
        _garageState->SetCar(Build());
    });
    switch (co_await ResultOf(screen, ct)) {
        using enum WheelsPaintHomeScreen::Result;
        case Back:
            co_return WheelsNavReq{};
        case EditSpokes:
            co_return WheelsPaintEditPaintNavReq{front, true};
        case EditRim:
            co_return WheelsPaintEditPaintNavReq{front, false};
        case EditCalipers:
            co_return CaliperColorNavReq{front};
    }
    // Reached only by a value outside the enum, since the cases above all return.
    throw std::out_of_range("resultBase");
}

// ---------------------------------------------------------------------------------------------------------------------
// Editors

Task<> Process::EditRims(bool frontRims, CancelToken ct) {
    auto& screen = Open(CommonTemplates::Ui().RimsScreen, frontRims);
    const auto wheelOf = [=](const CarBuild& build) { return build.Wheels.GetRims(frontRims).WheelDefinition; };
    // The task is returned, not awaited here, so the callbacks can run after this function has
    // ended. They hold the axle and wheelOf by value for that reason.
    return Edit(
        &screen, screen.OnRimsChange, screen.OnApplyClick,
        [=](CarBuild& build, const CarWheelRims& rims) { build.Wheels.SetRims(rims, frontRims); },
        [=, this, spawned = wheelOf(Build())](const CarBuild& trial) mutable {
            const auto wheel = wheelOf(trial);
            // The car is set anew only for another wheel. With A on the car, a new size for A
            // leaves spawned at A and skips SetCar; a tap on B swaps A for B and calls it once,
            // and later sizes for B skip it again.
            if (std::exchange(spawned, wheel) != wheel) _garageState->SetCar(trial);
            // Needed for each trial, since size, offset and spinner speed change without a new
            // wheel.
            Preview().OverrideCarWheels(trial.Wheels);
            MarkAsSeen(std::vector{wheel});
        },
        ct);
}

Task<> Process::EditTires(bool frontTires, CancelToken ct) {
    auto& screen = Open(CommonTemplates::Ui().TiresScreen, frontTires);
    return Edit(
        &screen, screen.OnSelectionChange, screen.OnInstallClick,
        [=](CarBuild& build, const Ref<TireDefinition>& tire) { build.Wheels.SetTires({tire}, frontTires); },
        [=, this](const CarBuild& trial) {
            Preview();  // of the editor before, which had other tyres
            // Unlike with rims, each trial sets the car anew, as a tyre has no values to adjust
            // besides its definition.
            _garageState->SetCar(trial);
            MarkAsSeen(std::vector{trial.Wheels.GetTires(frontTires).TireDefinition});
        },
        ct);
}

Task<Process::BaseNavReq> Process::Do(WheelsPaintEditPaintNavReq request, CancelToken ct) {
    const auto [front, spokes] = request;
    const auto& finishes = GameDatabase::First<WheelPaintFinishTypes>().All();
    const auto& worn = Build().Wheels.GetPaint(front);
    auto& screen = Open(CommonTemplates::Ui().PaintScreen, _wheelPaintTitle,
                        spokes ? worn.SpokePaint() : worn.RimPaint(), finishes, front);
    // The whole list is marked at once, whereas rims and tyres are marked one by one as they are
    // tried.
    MarkAsSeen(finishes);
    co_await Edit(
        &screen, screen.OnPaintChange, screen.OnApplyClick,
        [=](CarBuild& build, const Paint& paint) {
            // The axle's paint is read, changed in one part and written back, so that setting the
            // spokes does not replace the calliper colour.
            auto wheelPaint = build.Wheels.GetPaint(front);
            spokes ? wheelPaint.SetSpokePaint(paint) : wheelPaint.SetRimPaint(paint);
            build.Wheels.SetPaint(wheelPaint, front);
        },
        [this](const CarBuild& trial) { Preview().OverrideCarWheels(trial.Wheels); }, ct);
    // Leads back to the paint home of the same axle, whether or not a paint was applied.
    co_return WheelsPaintHomeNavReq{front};
}

Task<Process::BaseNavReq> Process::Do(CaliperColorNavReq request, CancelToken ct) {
    const bool front = request.Front;
    auto& screen = Open(CommonTemplates::Ui().CaliperColorScreen, front);
    co_await Edit(
        &screen, screen.OnColorChange, screen.OnApplyClick,
        [=](CarBuild& build, const Colour& color) {
            // Starts from the paint in the given build, so that spokes and rim keep theirs.
            auto wheelPaint = build.Wheels.GetPaint(front);
            wheelPaint.SetCaliperColor(color);
            build.Wheels.SetPaint(wheelPaint, front);
        },
        [this](const CarBuild& trial) { Preview().OverrideCarWheels(trial.Wheels); }, ct);
    co_return WheelsPaintHomeNavReq{front};
}
