#include "hud/widgets/RaceNotificationDisplay.h"

#include "foundation/StringUtility.h"

REGISTER_TYPE(RaceNotificationDisplay);

void RaceNotificationDisplay::Follow(const RaceNotifications& controller) {
    _notificationInitAnim->Play();
    _notificationInitAnim->Complete();
    controller->OnNotification.Add(
        this, [this](RaceNotificationType type, const std::string& additional) { OnNotification(type, additional); });
}

void RaceNotificationDisplay::OnNotification(RaceNotificationType type, const std::string& additional) {
    const Ref<LocalizedString> title = type == RaceNotificationType::CheckpointPassed  ? _checkpointPassedNotification
                                       : type == RaceNotificationType::MarkerCollected ? _markerCollectedNotification
                                                                                       : Ref<LocalizedString>();
    if (!title) throw std::out_of_range("type");
    _notificationText->SetText(TextOf(title));
    _notificationAdditionalText->Owner().SetActive(!StringUtility::IsBlank(additional));
    _notificationAdditionalText->SetText(additional);
    _notificationOneShotAnim->Play();
}
