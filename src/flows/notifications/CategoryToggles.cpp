#include "flows/notifications/CategoryToggles.h"

#include "app/GameplaySettings.h"
#include "foundation/InstancingStage.h"

static void Switch(QvrToggle& toggle, const Ref<NotificationCategoryDefinition>& category) {
    const bool wasOn = toggle.GetState();
    auto categories = GameplaySettings::EnabledNotificationCategories();
    std::erase(categories, category);
    if (!wasOn) categories.push_back(category);
    toggle.SetState(!wasOn, false);
    GameplaySettings::UpdateNotificationCategories(categories);
}

QvrLabelToggle& AddCategoryToggle(const QvrLabelToggle& original, Ref<NotificationCategoryDefinition> category) {
    return InstancingStage::InstantiateUiTemplate(original, [&](QvrLabelToggle& row) {
        row.Label->SetLocalizedString(category->NotificationsPreferenceTitleString.Get());
        auto& toggle = *row.Toggle;
        toggle.SetIfWillBeDrivenByCode(true);
        toggle.SetState(Contains(GameplaySettings::EnabledNotificationCategories(), category), true);
        toggle.OnClick.Add(&toggle, [&toggle, category] { Switch(toggle, category); });
    });
}
