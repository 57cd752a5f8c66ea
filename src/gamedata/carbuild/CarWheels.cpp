/*
 * Makes, changes and compares wheel sets in which one value may follow another. Links work at two
 * levels: the rear follows the front for rims, paint and tyres separately, and within a paint the
 * rim follows the spokes. Values are stored for both sides even when linked, and the setters and
 * SyncLinked copy them across. Comparisons read followers through their getters, so what is stored
 * behind a link has no effect on them.
 */
#include "gamedata/carbuild/CarWheels.h"

#include "foundation/ComparisonUtility.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/carbuild/CarBuildDefaults.h"

// The definition must not be null. The three numbers go in by position and are all floats, so a
// changed field order in CarWheelRims would still compile and mix them up.
CarWheelRims CarWheelRims::Stock(const Ref<::WheelDefinition>& wheelDefinition) {
    return {wheelDefinition, wheelDefinition->StockRimSize(), wheelDefinition->StockRimOffset(),
            wheelDefinition->StockSpinnerSpeed()};
}

bool CarWheelRims::IsSameAs(const CarWheelRims& other) const {
    return WheelDefinition == other.WheelDefinition && ComparisonUtility::IsApproxSame(RimSize, other.RimSize) &&
           ComparisonUtility::IsApproxSame(RimOffset, other.RimOffset) &&
           ComparisonUtility::IsApproxSame(SpinnerSpeed, other.SpinnerSpeed);
}

CarWheelPaint CarWheelPaint::Stock(const Ref<WheelDefinition>& wheelDefinition) {
    const auto& defaults = GameDatabase::First<CarBuildDefaults>();
    CarWheelPaint paint;
    paint._spokePaint = {defaults.StockSpokePaintFinish, wheelDefinition->StockSpokeColor()};
    paint._rimPaint = {defaults.StockRimPaintFinish, wheelDefinition->StockRimColor()};
    // Linked from the start if both paints look the same. Otherwise a link would hide the rim's
    // own stock paint.
    paint._spokeRimLinked = paint._spokePaint.IsSameAs(paint._rimPaint);
    paint._caliperColor = wheelDefinition->StockCaliperColor();
    return paint;
}

void CarWheelPaint::SetSpokePaint(const Paint& paint) {
    _spokePaint = paint;
    // The spokes lead, so a linked rim gets the new paint as well.
    SyncLinked();
}
void CarWheelPaint::SetRimPaint(const Paint& paint) {
    _rimPaint = paint;
    // A linked rim is read from the spokes, so without this the new paint would not show.
    if (_spokeRimLinked) _spokePaint = paint;
}
void CarWheelPaint::SetSpokeRimLinked(bool isLinked) {
    _spokeRimLinked = isLinked;
    // Linking overwrites the rim's stored paint. Unlinking copies nothing, and the rim goes on
    // with what is stored for it.
    SyncLinked();
}

bool CarWheelPaint::IsSameAs(const CarWheelPaint& other) const {
    return _spokePaint.IsSameAs(other._spokePaint) && RimPaint().IsSameAs(other.RimPaint()) &&
           ComparisonUtility::IsApproxSameRgb(_caliperColor, other._caliperColor);
}

CarWheels CarWheels::CreateAllLinked(const CarWheelRims& rims, const CarWheelPaint& paint, const CarWheelTires& tires) {
    auto wheels = CreateAllUnlinked(rims, paint, tires, rims, paint, tires);
    // Both ends already hold the same values, so the flags can be set without a sync.
    wheels._rimsLinked = wheels._paintLinked = wheels._tiresLinked = true;
    return wheels;
}

CarWheels CarWheels::CreateAllUnlinked(const CarWheelRims& frontRims, const CarWheelPaint& frontPaint,
                                       const CarWheelTires& frontTires, const CarWheelRims& rearRims,
                                       const CarWheelPaint& rearPaint, const CarWheelTires& rearTires) {
    CarWheels wheels;
    wheels._frontRims = frontRims, wheels._frontPaint = frontPaint, wheels._frontTires = frontTires;
    wheels._rearRims = rearRims, wheels._rearPaint = rearPaint, wheels._rearTires = rearTires;
    return wheels;
}

// The front wins. The rear's former values are lost here, so unlinking later does not bring them
// back.
void CarWheels::SyncLinked() {
    if (_rimsLinked) _rearRims = _frontRims;
    if (_paintLinked) _rearPaint = _frontPaint;
    if (_tiresLinked) _rearTires = _frontTires;
}

template<class T>
static void Set(const T& value, bool frontWheels, bool isLinked, T& front, T& rear) {
    // Unlinked, exactly one side is written: for the rear, the first test fails and the second
    // holds. Linked, both tests hold whichever side was asked for.
    if (frontWheels || isLinked) front = value;
    if (!frontWheels || isLinked) rear = value;
}
void CarWheels::SetRims(const CarWheelRims& rims, bool frontWheels) {
    Set(rims, frontWheels, _rimsLinked, _frontRims, _rearRims);
}
void CarWheels::SetPaint(const CarWheelPaint& paint, bool frontWheels) {
    Set(paint, frontWheels, _paintLinked, _frontPaint, _rearPaint);
}
void CarWheels::SetTires(const CarWheelTires& tires, bool frontWheels) {
    Set(tires, frontWheels, _tiresLinked, _frontTires, _rearTires);
}

bool CarWheels::IsSameAs(const CarWheels& other) const {
    return _frontRims.IsSameAs(other._frontRims) && RearRims().IsSameAs(other.RearRims()) &&
           _frontPaint.IsSameAs(other._frontPaint) && RearPaint().IsSameAs(other.RearPaint()) &&
           _frontTires.IsSameAs(other._frontTires) && RearTires().IsSameAs(other.RearTires());
}
