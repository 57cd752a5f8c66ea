// The texts that many screens share, one of these in the game's database.
#pragma once
#include "gamedata/GameDatabaseElement.h"
#include "ui/texts/DateAndTimeLocalization.h"
#include "ui/texts/StoreLocalization.h"

class CommonLocalization final : public GameDatabaseElement {
public:
    // References to texts, so the wording comes from the data and can be resolved per language.
    Ref<LocalizedString> ConfirmationTitle, SuccessTitle, WarningTitle, InfoTitle, ErrorTitle;
    Ref<LocalizedString> OkButton, CancelButton, RetryButton, AreYouSureBody, NoButton, YesButton;
    Ref<LocalizedString> SomethingWentWrong, ConnectionError, ResultIsKept, QuitButton, UnderConstruction, ComingSoon;
    // Two joiners of one type, so that items and options can each have their own wording.
    ListLocalization ItemList, OptionList;
    DateAndTimeLocalization DateAndTime;
    StoreLocalization Store;
    // Names all the members above. One added there has to be added here too, or whatever walks the
    // fields will pass it by.
    FIELDS_OF_DERIVED(CommonLocalization, GameDatabaseElement, ConfirmationTitle, SuccessTitle, WarningTitle, InfoTitle,
                      ErrorTitle, OkButton, CancelButton, RetryButton, AreYouSureBody, NoButton, YesButton,
                      SomethingWentWrong, ConnectionError, ResultIsKept, QuitButton, UnderConstruction, ComingSoon,
                      ItemList, OptionList, DateAndTime, Store)
};
