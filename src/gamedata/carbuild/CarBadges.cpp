/*
 * Keeps a list of the badges that are switched off, so a badge counts as shown unless it stands
 * there, also when there is no list yet.
 */
#include "gamedata/carbuild/CarBadges.h"

#include <algorithm>
#include <array>

bool CarBadges::IsEnabled(CarBadgeLocation location) const {
    return !_disabled || std::ranges::find(*_disabled, location) == _disabled->end();
}

void CarBadges::SetEnabled(CarBadgeLocation location, bool enabled) {
    if (!_disabled) _disabled.emplace();
    // Erasing takes out repeated entries too. Adding asks first, so switching a badge off twice
    // leaves one entry.
    if (enabled)
        std::erase(*_disabled, location);
    else if (IsEnabled(location))
        _disabled->push_back(location);
}

bool CarBadges::IsSameAs(const CarBadges& other) const {
    using enum CarBadgeLocation;
    return std::ranges::all_of(std::array{Front, Rear, Side, Engine}, [&](CarBadgeLocation location) {
        return IsEnabled(location) == other.IsEnabled(location);
    });
}
