// After messages were switched on from a banner: all the other kinds that are on now, too.
#pragma once
#include "foundation/Scopes.h"
#include "gamedata/progression/NotificationCategoryDefinition.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"
#include "ui/QvrToggle.h"

class NotificationsEnabledDialog final : public AnimatedScreen {
public:
    static Task<> Show(Ref<NotificationCategoryDefinition> enabledNotificationCategory, CancelToken ct);

    Event<> OnClose;
    FIELDS_OF_DERIVED(NotificationsEnabledDialog, AnimatedScreen, _okButton, _categoryTemplate)

private:
    void Setup(const Ref<NotificationCategoryDefinition>& enabledNotificationCategory);
    Ref<QvrButtonBase> _okButton;
    Ref<QvrLabelToggle> _categoryTemplate;
};
