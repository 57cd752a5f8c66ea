/*
 * Makes one toggle for each language from a template and asks before another language is taken.
 * The language is not switched here: a yes only raises RestartRequiredDueToLanguageChange, and the
 * rest is up to whoever listens.
 */
#include "flows/settings/UiLanguageSettings.h"

#include "app/QvrLocalizationController.h"
#include "foundation/InstancingStage.h"
#include "foundation/TextFormat.h"
#include "shell/UiHelper.h"

REGISTER_TYPE(UiLanguageToggle);
REGISTER_TYPE(UiLanguageSettings);

void UiLanguageToggle::Setup(const std::string& languageName, Sprite* languageFlag, bool selected) {
    _languageName->SetText(languageName);
    _languageFlag->SetSprite(languageFlag);
    _toggle->SetState(selected, true);
}

void UiLanguageSettings::Awake() {
    _languageToggle->Owner().SetActive(false);
    for (int i = 0; i < LanguageCount; ++i) {
        const auto language = Language(i);
        InstancingStage::InstantiateUiTemplate(*_languageToggle, [&](UiLanguageToggle& copy) {
            copy.Setup(NameOf(language), _languageFlags->GetValue(language)->Value.Get(),
                       language == QvrLocalizationController::ActiveLanguage());
            // The language is captured by value, since the loop's variable is gone by the time of
            // a click.
            copy.Toggle()->OnClick.Add(this, [this, language] { Choose(language).Forget(); });
        });
    }
}

Task<> UiLanguageSettings::Choose(Language language) {
    // Choosing the language that is already active ends here, without a question or an event.
    if (language == QvrLocalizationController::ActiveLanguage()) co_return;
    const auto question = FormatText(TextOf(_confirmLanguageChangeFormat), NameOf(language));
    if (co_await UiHelper::RequestConfirmation({.Body = question}, UiHelper::Safe::Ok, DestroyToken()))
        RestartRequiredDueToLanguageChange(language);
}
