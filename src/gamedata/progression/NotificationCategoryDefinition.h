// What the game may tell players while they are away.
#pragma once
#include "foundation/LocalizedString.h"
#include "gamedata/EnumLike.h"

// Groups notifications into categories, each with its own texts for asking permission, for being
// enabled, for missing authorisation and for the title in the preferences.
// NotificationCategoryTypes gives the categories names that code can use. Members stand both in
// the declaration and in the FIELDS list, and the two have to agree.
class NotificationCategoryDefinition : public GameDatabaseElement {
public:
    Ref<LocalizedString> GetNotifiedAskForAuthString, GetNotifiedEnabledString, GetNotifiedNotAuthorizedString,
        NotificationsPreferenceTitleString;
    FIELDS_OF_DERIVED(NotificationCategoryDefinition, GameDatabaseElement, GetNotifiedAskForAuthString,
                      GetNotifiedEnabledString, GetNotifiedNotAuthorizedString, NotificationsPreferenceTitleString)
};

class NotificationCategoryTypes : public EnumLike<NotificationCategoryDefinition> {
public:
    Ref<NotificationCategoryDefinition> RacePassesRefilled, StorePurchase, Benefits, Mail;
    FIELDS_OF_DERIVED(NotificationCategoryTypes, EnumLike<NotificationCategoryDefinition>, RacePassesRefilled,
                      StorePurchase, Benefits, Mail)
};
