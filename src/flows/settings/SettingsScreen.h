// The settings: a page for each tab. What needs a new beginning of the game ends the screen.
#pragma once
#include "backend/GameServerClient.h"
#include "flows/settings/UiAccountSettings.h"
#include "flows/settings/UiGameplaySettings.h"
#include "flows/settings/UiLanguageSettings.h"

class SettingsScreen final : public AnimatedScreen {
public:
    enum class Result { Close, RestartGame };
    static Task<Result> Show(Ref<GameServerClient> gameServerClient, CancelToken ct);

    Event<Result> OnResult;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(SettingsScreen, AnimatedScreen, _languageSettings, _gameplaySettings, _accountSettings,
                      _bootstrapperPreferences, _credits, _notificationsTab)

private:
    void Setup(Ref<GameServerClient> gameServerClient);
    Task<> ChangeLanguage(Ref<GameServerClient> gameServerClient, Language language);

    Ref<UiLanguageSettings> _languageSettings;
    Ref<UiGameplaySettings> _gameplaySettings;
    Ref<UiAccountSettings> _accountSettings;
    Ref<Button> _bootstrapperPreferences;
    Ref<QvrButtonBase> _credits;
    Ref<SceneObject> _notificationsTab;
    Scope _headerShowRequest, _suppressMusicPresenter;
};

// Behind it, for as long as the settings are open.
class SettingsBackdropScreen final : public AnimatedScreen {
public:
    static SettingsBackdropScreen& Instantiate();
    void Dispose() { DisposeAsync().Forget(); }
    FIELDS_OF_DERIVED(SettingsBackdropScreen, AnimatedScreen)
};
