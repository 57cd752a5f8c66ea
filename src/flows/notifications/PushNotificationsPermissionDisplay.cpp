/*
 * Shows the one of four panels that fits the push permission, and a button that asks for it. The
 * click only starts the request and hands nothing back: Update polls the state every frame, so the
 * answer appears by itself.
 */
#include "flows/notifications/PushNotificationsPermissionDisplay.h"

#include "backend/QvrFirebase.h"

REGISTER_TYPE(PushNotificationsPermissionDisplay);

static Task<> TurnOn() {
    co_await QvrFirebase::RequestPushPermissions({});
    // Comes after the request has ended, so the player has already answered.
    co_await QvrFirebase::RefreshPushToken({});
}

void PushNotificationsPermissionDisplay::Awake() {
    _turnOnNotificationsButton->OnClick().Add(this, [] { TurnOn().Forget(); });
    RefresUi();
}

void PushNotificationsPermissionDisplay::RefresUi() {
    using enum PushPermissionState;
    const auto state = QvrFirebase::GetPushPermissionState();
    _notificationsUnknownRoot->SetActive(state == Unknown);
    _notificationsNotAskedRoot->SetActive(state == NeedToAsk);
    _notificationsNotAuthorizedRoot->SetActive(state == Blocked);
    _notificationsAuthorizedRoot->SetActive(state == Authorised);
    _turnOnNotificationsButton->Owner().SetActive(QvrFirebase::CanAskForPushPermission());
}
