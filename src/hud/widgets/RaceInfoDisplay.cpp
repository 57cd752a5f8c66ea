#include "hud/widgets/RaceInfoDisplay.h"

#include "foundation/Culture.h"
#include "foundation/StringUtility.h"

REGISTER_TYPE(RaceInfoDisplay);

RaceInfoDisplayConfig RaceInfoDisplayConfig::OfTime(std::function<TimeSpan()> valueProvider) {
    return Visible([valueProvider = std::move(valueProvider)] {
        return StringUtility::TimeSpanToDigitalString(valueProvider(), false, true);
    });
}

RaceInfoDisplayConfig RaceInfoDisplayConfig::OfDistance(std::function<float()> metresProvider) {
    static constexpr float MetresPerMile = 1609;
    return Visible([metresProvider = std::move(metresProvider)] {
        return Culture::Current().FormatNumber(metresProvider() / MetresPerMile, "N2");
    });
}

void RaceInfoDisplay::Setup(const RaceInfoDisplayConfig& config) {
    _config = config;
    Root->SetActive(config.IsVisible);
    Refresh();
}

void RaceInfoDisplay::Refresh() const {
    if (_config.IsVisible) Value->SetText(_config.ValueProvider ? _config.ValueProvider() : "");
}
