// Words in the middle of the view that come and go: a checkpoint was passed, a marker collected.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/Label.h"
#include "foundation/LocalizedString.h"
#include "hud/RaceInfoDisplays.h"

class RaceNotificationDisplay final : public Component {
public:
    void Follow(const RaceNotifications& controller);
    FIELDS(RaceNotificationDisplay, _notificationText, _notificationAdditionalText, _notificationInitAnim,
           _notificationOneShotAnim, _checkpointPassedNotification, _markerCollectedNotification)

private:
    void OnNotification(RaceNotificationType type, const std::string& additional);
    Ref<Label> _notificationText, _notificationAdditionalText;
    Ref<AnimationSequence> _notificationInitAnim, _notificationOneShotAnim;
    Ref<LocalizedString> _checkpointPassedNotification;
    Ref<LocalizedString> _markerCollectedNotification;  // none where nobody collects any
};
