// A car's wheels: rims, their paint and tyres, in front and at the rear.
//
// The rear may follow the front in each of the three, and the rims' paint the spokes' paint. What follows keeps the
// value that it was last given in its own place; reading gives the one that it follows.
#pragma once
#include "gamedata/carbuild/Paint.h"
#include "gamedata/items/TireDefinition.h"
#include "gamedata/items/WheelDefinition.h"

// Compared with a tolerance in its numbers, but not in its definition. The definition may be null,
// e.g. in a fresh object, while Stock needs one.
struct CarWheelRims {
    Ref<::WheelDefinition> WheelDefinition;
    float RimSize = 0, RimOffset = 0, SpinnerSpeed = 0;  // -1 to 1

    static CarWheelRims Stock(const Ref<::WheelDefinition>& wheelDefinition);
    bool IsSameAs(const CarWheelRims& other) const;
    // Without a definition the wheel counts as no spinner.
    bool IsWheelSpinner() const { return WheelDefinition && WheelDefinition->IsSpinner(); }
    FIELDS(CarWheelRims, WheelDefinition, RimSize, RimOffset, SpinnerSpeed)
};

// Paint of one wheel's spokes, rim and caliper. While the link is on, the spokes' paint is the one
// that counts, and the setters keep the rim's stored paint equal to it.
class CarWheelPaint {
public:
    static CarWheelPaint Stock(const Ref<WheelDefinition>& wheelDefinition);

    const Paint& SpokePaint() const { return _spokePaint; }
    // Reads through the link, so it is right even if the stored rim paint differs, as it may after
    // reading fields.
    const Paint& RimPaint() const { return _spokeRimLinked ? _spokePaint : _rimPaint; }
    bool SpokeRimLinked() const { return _spokeRimLinked; }
    const Colour& CaliperColor() const { return _caliperColor; }
    void SetSpokePaint(const Paint& paint);
    void SetRimPaint(const Paint& paint);
    void SetSpokeRimLinked(bool isLinked);
    void SetCaliperColor(const Colour& colour) { _caliperColor = colour; }
    void SyncLinked() {
        if (_spokeRimLinked) _rimPaint = _spokePaint;
    }

    // Compares the rim as it reads, so a linked paint equals an unlinked one with the same paint
    // on both.
    bool IsSameAs(const CarWheelPaint& other) const;
    FIELDS(CarWheelPaint, _spokePaint, _spokeRimLinked, _rimPaint, _caliperColor)

private:
    Paint _spokePaint;
    bool _spokeRimLinked = false;
    Paint _rimPaint;
    Colour _caliperColor{0, 0, 0, 0};
};

struct CarWheelTires {
    Ref<::TireDefinition> TireDefinition;

    bool IsSameAs(const CarWheelTires& other) const { return TireDefinition == other.TireDefinition; }
    FIELDS(CarWheelTires, TireDefinition)
};

// Two full sets of wheels with a link for each kind of value. The links are independent: rims can
// be linked while front and rear tyres differ.
class CarWheels {
public:
    static CarWheels CreateAllLinked(const CarWheelRims& rims, const CarWheelPaint& paint, const CarWheelTires& tires);
    static CarWheels CreateAllUnlinked(const CarWheelRims& frontRims, const CarWheelPaint& frontPaint,
                                       const CarWheelTires& frontTires, const CarWheelRims& rearRims,
                                       const CarWheelPaint& rearPaint, const CarWheelTires& rearTires);

    const CarWheelRims& FrontRims() const { return _frontRims; }
    const CarWheelPaint& FrontPaint() const { return _frontPaint; }
    const CarWheelTires& FrontTires() const { return _frontTires; }
    // While linked, the stored rear value is passed over, so a change to the front shows at the
    // rear at once.
    const CarWheelRims& RearRims() const { return _rimsLinked ? _frontRims : _rearRims; }
    const CarWheelPaint& RearPaint() const { return _paintLinked ? _frontPaint : _rearPaint; }
    const CarWheelTires& RearTires() const { return _tiresLinked ? _frontTires : _rearTires; }
    // These six write one side only, whatever the links. With rims linked, SetFrontRims shows at
    // both ends but leaves the stored rear as it was until SyncLinked; a value given to
    // SetRearRims stays hidden and the next sync overwrites it. SetRims, SetPaint and SetTires
    // write both sides instead.
    void SetFrontRims(const CarWheelRims& rims) { _frontRims = rims; }
    void SetFrontPaint(const CarWheelPaint& paint) { _frontPaint = paint; }
    void SetFrontTires(const CarWheelTires& tires) { _frontTires = tires; }
    void SetRearRims(const CarWheelRims& rims) { _rearRims = rims; }
    void SetRearPaint(const CarWheelPaint& paint) { _rearPaint = paint; }
    void SetRearTires(const CarWheelTires& tires) { _rearTires = tires; }

    bool RimsLinked() const { return _rimsLinked; }
    bool PaintLinked() const { return _paintLinked; }
    bool TiresLinked() const { return _tiresLinked; }
    // Linking copies the front to the rear. The sync covers all three kinds, so paint or tyres
    // that are already linked are copied again too. Unlinking rims leaves the stored rear rims as
    // they are, and they show from then on.
    void SetRimsLinked(bool isLinked) { _rimsLinked = isLinked, SyncLinked(); }
    void SetPaintLinked(bool isLinked) { _paintLinked = isLinked, SyncLinked(); }
    void SetTiresLinked(bool isLinked) { _tiresLinked = isLinked, SyncLinked(); }
    // Needed after SetFrontRims and its like if the stored rear is to match before a link is taken
    // off.
    void SyncLinked();

    // Linked ones are the same in front and at the rear, and are set in both places.
    const CarWheelRims& GetRims(bool frontWheels) const { return frontWheels ? _frontRims : RearRims(); }
    const CarWheelPaint& GetPaint(bool frontWheels) const { return frontWheels ? _frontPaint : RearPaint(); }
    const CarWheelTires& GetTires(bool frontWheels) const { return frontWheels ? _frontTires : RearTires(); }
    // With a link on, frontWheels makes no difference: asking for the rear changes the front too.
    void SetRims(const CarWheelRims& rims, bool frontWheels);
    void SetPaint(const CarWheelPaint& paint, bool frontWheels);
    void SetTires(const CarWheelTires& tires, bool frontWheels);

    bool IsSameAs(const CarWheels& other) const;  // as they look, linked or not
    FIELDS(CarWheels, _frontRims, _frontPaint, _frontTires, _rimsLinked, _paintLinked, _tiresLinked, _rearRims,
           _rearPaint, _rearTires)

private:
    CarWheelRims _frontRims;
    CarWheelPaint _frontPaint;
    CarWheelTires _frontTires;
    // Off by default, so wheels made field by field keep separate sides until a link is set.
    bool _rimsLinked = false, _paintLinked = false, _tiresLinked = false;
    CarWheelRims _rearRims;
    CarWheelPaint _rearPaint;
    CarWheelTires _rearTires;
};
