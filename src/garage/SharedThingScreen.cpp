#include "garage/SharedThingScreen.h"

#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"
#include "model/ChatSettings.h"
#include "ui/texts/CommonLocalization.h"

void SharedThingScreen::ShowShare(const AccountDto& sharedBy, int viewCount, DateTime createdAt) const {
    const auto name = GameDatabase::First<ChatSettings>().PrepareUsernameForDisplay(sharedBy.Username, sharedBy.Flair);
    _sharedByText->SetText(FormatText(TextOf(_sharedByFormatted), name));
    _statsViewsText->SetText(std::to_string(viewCount));
    _statsSharedTimeAgoText->SetText(GameDatabase::First<CommonLocalization>().DateAndTime.LocalizePointInTime(
        createdAt, LocalizedPointInTimeFormat::PresetOnlyTimeTillOrSince()));
}
