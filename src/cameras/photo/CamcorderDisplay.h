// What a camcorder writes over its picture.
#pragma once
#include "engine/ui/Label.h"
#include "foundation/Percent.h"

class BatteryIndicator final : public Component {
public:
    // The elements of one level are switched together, and one level at most is on at a time.
    struct BatteryLevel {
        std::vector<Ref<SceneObject>> Elements;
        FIELDS(BatteryLevel, Elements)
    };
    void RefreshUi();

    void OnEnable() override { RefreshUi(); }
    // Where the last refresh was slow, the display keeps its values until it is enabled again.
    void Update() override {
        if (_fastBatteryChecks) RefreshUi();
    }
    FIELDS(BatteryIndicator, _chargePercentage, _chargingIndicator, _batteryLevels)

private:
    Ref<Label> _chargePercentage;
    Ref<SceneObject> _chargingIndicator;
    std::vector<BatteryLevel> _batteryLevels;  // from full to empty
    bool _fastBatteryChecks = false;           // where asking costs next to nothing
};

class VhsDateIndicator final : public Component {
public:
    void Update() override;
    FIELDS(VhsDateIndicator, _overrideYear, _year, _dateText, _timeText)

private:
    // When set, _year is written in place of the current year; day, month and time stay real.
    bool _overrideYear = false;
    int _year = 1996;
    Ref<Label> _dateText, _timeText;
};
