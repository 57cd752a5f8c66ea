#include "hud/widgets/RacePositionDisplay.h"

#include "foundation/D.h"
#include "foundation/StringUtility.h"

REGISTER_TYPE(RacePositionDisplay);

void RacePositionDisplay::Setup(const RacePositionDisplayConfig& config) {
    _config = config;
    Root->SetActive(config.IsVisible);
    if (!config.IsVisible) return;
    UsernameDisplay->SetWithFlair(config.Name, config.Flair);
    YouBadge->SetActive(config.ShowYouBadge);
    Theme().Apply();
    UpdateUi(true);
}

const GraphicColorSet& RacePositionDisplay::Theme() const {
    if (_config.Theme == RacePositionTheme::Red) return *RedTheme;
    if (_config.Theme != RacePositionTheme::Green)
        D::Warn("Unhandled {0} ({1}), falling back to {2}.", "RacePositionTheme", int(_config.Theme), "Green");
    return *GreenTheme;
}

void RacePositionDisplay::UpdateUi(bool allowPositionChange) const {
    if (!_config.IsVisible) return;
    if (allowPositionChange) Position->SetText(StringUtility::Ordinal(CurrentPositionIndex() + 1));
    const auto show = [](Label& label, const RacePositionDisplayConfig::TextProvider& provider) {
        const std::string score = provider ? provider() : "";
        label.Owner().SetActive(!StringUtility::IsBlank(score));
        label.SetText(score);
    };
    show(*ScoreMonospace, _config.ScoreMonospaceValueProvider);
    show(*ScoreRegular, _config.ScoreRegularValueProvider);
}
