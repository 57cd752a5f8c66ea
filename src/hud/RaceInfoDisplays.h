// What displays over a drive are fed with. Nobody pushes values into them: they ask for them in every frame.
#pragma once
#include <functional>

#include "engine/core/Event.h"
#include "foundation/DateTime.h"
#include "model/PlayerMetadata.h"

// One value: a time, a distance, a count.
struct RaceInfoDisplayConfig {
    bool IsVisible = false;
    std::function<std::string()> ValueProvider;

    static RaceInfoDisplayConfig Hidden() { return {}; }
    static RaceInfoDisplayConfig Visible(std::function<std::string()> valueProvider) {
        return {true, std::move(valueProvider)};
    }
    // As all displays write them: 01:05.250, and miles with two decimals.
    static RaceInfoDisplayConfig OfTime(std::function<TimeSpan()> valueProvider);
    static RaceInfoDisplayConfig OfDistance(std::function<float()> metresProvider);
};

enum class RacePositionTheme { Green, Red };

// One driver in the standings.
struct RacePositionDisplayConfig {
    using TextProvider = std::function<std::string()>;

    bool IsVisible = false;
    std::string Name;
    ::Flair Flair = ::Flair::None;
    bool ShowYouBadge = false;
    RacePositionTheme Theme = RacePositionTheme::Green;
    std::function<int()> PositionIndexProvider;                           // from 0
    TextProvider ScoreMonospaceValueProvider, ScoreRegularValueProvider;  // the score, and its unit

    static RacePositionDisplayConfig Hidden() { return {}; }
    static RacePositionDisplayConfig Visible(std::string name, ::Flair flair, std::function<int()> positionProvider) {
        RacePositionDisplayConfig config;
        config.IsVisible = true;
        config.Name = std::move(name);
        config.Flair = flair;
        config.PositionIndexProvider = std::move(positionProvider);
        return config;
    }
    RacePositionDisplayConfig WithScore(TextProvider monospace, TextProvider regular) && {
        ScoreMonospaceValueProvider = std::move(monospace);
        ScoreRegularValueProvider = std::move(regular);
        return std::move(*this);
    }
    RacePositionDisplayConfig WithTheme(RacePositionTheme theme) && {
        Theme = theme;
        return std::move(*this);
    }
    RacePositionDisplayConfig WithYouBadge() && {
        ShowYouBadge = true;
        return std::move(*this);
    }
};

enum class RaceNotificationType { CheckpointPassed, MarkerCollected };

// What happens only once, such as a passed checkpoint.
class RaceNotificationController {
public:
    Event<RaceNotificationType, std::string> OnNotification;  // with a second line, which may be empty
    void Raise(RaceNotificationType notificationType, std::string additional) {
        OnNotification(notificationType, std::move(additional));
    }
};
using RaceNotifications = std::shared_ptr<RaceNotificationController>;
