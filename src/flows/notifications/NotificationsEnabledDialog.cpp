/*
 * Opens a popup with a toggle for each notification category except the one passed in, and
 * finishes when the player closes it. Setup fills the fresh copy, and both the OK button and the
 * back key raise OnClose, from which Show takes its answer.
 */
#include "flows/notifications/NotificationsEnabledDialog.h"

#include "flows/Answers.h"
#include "flows/EntryDialog.h"
#include "flows/notifications/CategoryToggles.h"
#include "gamedata/GameDatabase.h"

REGISTER_TYPE(NotificationsEnabledDialog);

Task<> NotificationsEnabledDialog::Show(Ref<NotificationCategoryDefinition> enabledNotificationCategory,
                                        CancelToken ct) {
    auto& dialog = OpenPopup<NotificationsEnabledDialog>(
        CommonTemplates::Ui().NotificationsEnabledDialog,
        [&](NotificationsEnabledDialog& copy) { copy.Setup(enabledNotificationCategory); });
    return AnswerOf(dialog, dialog.OnClose, std::move(ct));
}

void NotificationsEnabledDialog::Setup(const Ref<NotificationCategoryDefinition>& enabledNotificationCategory) {
    PlayIntro();
    // The template is itself an object of the dialog; left active it would show as a row without a
    // category.
    _categoryTemplate->Owner().SetActive(false);
    for (const auto& category : GameDatabase::First<NotificationCategoryTypes>().All())
        if (category != enabledNotificationCategory) AddCategoryToggle(*_categoryTemplate, category);
    TakeBackKey([this] { OnClose(); });
    _okButton->OnClick().Add(this, [this] { OnClose(); });
}
