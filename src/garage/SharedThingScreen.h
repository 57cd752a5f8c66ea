// Something that another player has shared: by whom, how long ago, and how many have seen it.
#pragma once
#include "backend/wire/Responses.h"
#include "engine/ui/Label.h"
#include "ui/AnimatedScreen.h"

class SharedThingScreen : public AnimatedScreen {
public:
    FIELDS_OF_DERIVED(SharedThingScreen, AnimatedScreen, _sharedByText, _statsViewsText, _statsSharedTimeAgoText,
                      _sharedByFormatted)

protected:
    void ShowShare(const AccountDto& sharedBy, int viewCount, DateTime createdAt) const;

private:
    Ref<Label> _sharedByText, _statsViewsText, _statsSharedTimeAgoText;
    Ref<LocalizedString> _sharedByFormatted;
};
