// Which of the maker's badges a car shows.
#pragma once
#include <optional>

#include "engine/data/Fields.h"

// IsSameAs lists these by hand, as do the names below and the getters and setters of CarBadges. A
// new location has to be added in each place, or comparisons pass over it.
enum class CarBadgeLocation { Front, Rear, Side, Engine };
ENUM_NAMES(CarBadgeLocation, Front, Rear, Side, Engine)
TRAVELS_BY_NAME(CarBadgeLocation)

class CarBadges {
public:
    bool IsEnabled(CarBadgeLocation location) const;
    void SetEnabled(CarBadgeLocation location, bool enabled);

    bool FrontBadges() const { return IsEnabled(CarBadgeLocation::Front); }
    bool RearBadges() const { return IsEnabled(CarBadgeLocation::Rear); }
    bool SideBadges() const { return IsEnabled(CarBadgeLocation::Side); }
    bool EngineBadges() const { return IsEnabled(CarBadgeLocation::Engine); }
    void SetFrontBadges(bool enabled) { SetEnabled(CarBadgeLocation::Front, enabled); }
    void SetRearBadges(bool enabled) { SetEnabled(CarBadgeLocation::Rear, enabled); }
    void SetSideBadges(bool enabled) { SetEnabled(CarBadgeLocation::Side, enabled); }
    void SetEngineBadges(bool enabled) { SetEnabled(CarBadgeLocation::Engine, enabled); }

    // Compares what shows: no list equals an empty one, and the order of entries does not count.
    bool IsSameAs(const CarBadges& other) const;
    FIELDS(CarBadges, _disabled)

private:
    // Holds what is off: with Rear alone in it, the other three show.
    std::optional<std::vector<CarBadgeLocation>> _disabled;  // none until one was set
};
