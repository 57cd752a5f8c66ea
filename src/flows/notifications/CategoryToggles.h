// A row for each kind of message that the game may send, with a toggle that the player switches.
#pragma once
#include <algorithm>

#include "gamedata/progression/NotificationCategoryDefinition.h"
#include "ui/QvrToggle.h"

inline bool Contains(const std::vector<Ref<NotificationCategoryDefinition>>& categories,
                     const Ref<NotificationCategoryDefinition>& category) {
    return std::ranges::find(categories, category) != categories.end();
}

// Beside its original, on where the player gets such messages.
QvrLabelToggle& AddCategoryToggle(const QvrLabelToggle& original, Ref<NotificationCategoryDefinition> category);
