/*
 * Keeps one instance of the player's settings and passes changes on to the driving controls, the
 * picture and listeners. Setup reads the file of a storage, repairs the lobby code and applies
 * what was stored; without it, the first access does the same with the root storage. Setters
 * change the data in memory and write the whole file. Quality is derived anew from the stored
 * choice and the device's memory whenever it is applied.
 */
#include "app/GameplaySettings.h"

#include <algorithm>

#include "engine/frame/App.h"
#include "engine/graphics/Graphics.h"
#include "foundation/StringUtility.h"
#include "gamedata/GameDatabase.h"
#include "model/NameRules.h"

static constexpr int LeastMemoryForHighQuality = 2100;  // MB: devices sold with 2 GB have less
static constexpr std::size_t MostRecentLobbyCodes = 6;

std::unique_ptr<GameplaySettings> GameplaySettings::_instance;

// Memory is compared strictly: 2099 MB forces low quality, 2100 MB does not. The limit is kept
// apart from the stored choice and is not written to the file.
GameplaySettings::GameplaySettings(const LocalJsonStorage& storage, int systemMemory)
    : _settingsFile(storage.LoadOrCreate<Settings>("GameplaySettings")),
      _forceLowQuality(systemMemory < LeastMemoryForHighQuality) {
    // Until the benchmark decides, a machine without a graphics card has a smooth picture rather than a fine one.
    if (!_settingsFile.Data.QualityBenchmarkPerformed && Graphics::IsSoftware()) _settingsFile.Data.LowQuality = true;
    // With a valid code nothing is written here, so low quality chosen above for software
    // rendering stays in memory until the next save.
    const auto& codes = GameDatabase::First<LobbyCodeValidationRules>();
    if (codes.IsValid(_settingsFile.Data.LobbyCode)) return;
    // There is none yet, or one by which nobody finds a lobby.
    _settingsFile.Data.LobbyCode = codes.GenerateRandom();
    _settingsFile.Data.UseLobbyCode = false;
    _settingsFile.TrySave();
}

void GameplaySettings::Setup(const LocalJsonStorage& localJsonStorage, int systemMemory) {
    // Made before the old instance is dropped: if the constructor throws, the earlier settings
    // stay in force.
    std::unique_ptr<GameplaySettings> made(new GameplaySettings(localJsonStorage, systemMemory));
    Forget();  // its effects on the picture end before those of the new one begin
    _instance = std::move(made);
    _instance->ApplyQuality();

    const auto& settings = Data();
    DrivingControls::GyroSensitivity = settings.GyroSensitivity;
    DrivingControls::SliderSensitivity = settings.SliderSensitivity;
    if (DrivingControls::MobileControlType() != settings.MobileControlType)
        DrivingControls::SetMobileControlType(settings.MobileControlType);
}

void GameplaySettings::Forget() { _instance.reset(); }

// Sets itself up on first use, but only while the game is playing. Late callers get an exception
// instead of a new instance that nobody would forget.
GameplaySettings& GameplaySettings::Instance() {
    if (!_instance) {
        if (!App::IsPlaying()) throw std::logic_error("The game has ended: nobody has settings now");
        Setup(LocalJsonStorage::GetRootStorage());
    }
    return *_instance;
}

// ------------------------------------------------------------------------------------------------------------- quality

void GameplaySettings::ApplyQuality() {
    _qualityEffects.reset();
    _qualityEffects.emplace(_settingsFile.Data.LowQuality || _forceLowQuality, _forceLowQuality);
}

void GameplaySettings::SetLowQuality(bool isLow) {
    Save(&Settings::LowQuality, isLow);
    Instance().ApplyQuality();
}

// Changes only the effects, not the data, and does so even where low quality is forced. At the end
// of the scope the quality is worked out again from what is stored by then, so a choice made
// during the trial counts. If the settings have been forgotten meanwhile, nothing happens.
Scope GameplaySettings::TryHighQuality() {
    Instance()._qualityEffects.emplace(false, false);
    return Scope([] {
        if (_instance) _instance->ApplyQuality();
    });
}

// A finished benchmark counts only for its version: a stored 0 against the latest 1 asks for
// another run. Where low quality is forced the result could change nothing, so none is asked for.
bool GameplaySettings::NeedsToPerformQualityBenchmark() {
    return !IsLowQualityForced() && (!Data().QualityBenchmarkPerformed ||
                                     Data().QualityBenchmarkVersion != Settings::LatestQualityBenchmarkVersion);
}

void GameplaySettings::FlagQualityBenchmarkAsComplete() {
    // Only set in memory here; the save on the next line writes both values together.
    Data().QualityBenchmarkPerformed = true;
    Save(&Settings::QualityBenchmarkVersion, Settings::LatestQualityBenchmarkVersion);
}

// --------------------------------------------------------------------------------------------------------- lobby codes

void GameplaySettings::SetLobbyCode(const std::string& code) {
    const auto isSame = [&](const std::string& other) {
        return std::ranges::equal(code, other,
                                  [](unsigned char a, unsigned char b) { return std::toupper(a) == std::toupper(b); });
    };
    auto& history = Data().LobbyCodeHistory;
    std::erase_if(history, isSame);
    history.insert(history.begin(), code);
    history.resize(std::min(history.size(), MostRecentLobbyCodes));
    Save(&Settings::LobbyCode, code);
}

// ------------------------------------------------------------------------------------------------------------- driving

void GameplaySettings::SetMobileControlType(MobileControlTypes type) {
    // Stored before the controls are told, so whoever reacts to the change already reads the new
    // type here.
    Data().MobileControlType = type;
    DrivingControls::SetMobileControlType(type);
    Save();
}
void GameplaySettings::SetGyroSensitivity(float sensitivity) {
    // The controls read their own copy, so both must be set for the change to act at once and
    // survive a restart.
    DrivingControls::GyroSensitivity = sensitivity;
    Save(&Settings::GyroSensitivity, sensitivity);
}
void GameplaySettings::SetSliderSensitivity(float sensitivity) {
    DrivingControls::SliderSensitivity = sensitivity;
    Save(&Settings::SliderSensitivity, sensitivity);
}

// ------------------------------------------------------------------------------------------------------- notifications

static bool Contains(const GameplaySettings::Categories& categories, Ref<NotificationCategoryDefinition> category) {
    return std::ranges::find(categories, category) != categories.end();
}

GameplaySettings::Categories GameplaySettings::EnabledNotificationCategories() {
    return NotificationsEnabled() ? Data().NotificationPreferences.EnabledCategories : Categories{};
}

GameplaySettings::DeviceNotificationState GameplaySettings::GetNotificationState() {
    return {NotificationsEnabled(), Data().NotificationPreferences.Token, EnabledNotificationCategories()};
}

void GameplaySettings::EnableOrUpdateNotifications(const QvrFirebasePushToken& token, const Categories& categories) {
    if (!token.IsAvailable()) throw std::invalid_argument("Token is not available (Parameter 'token')");
    // Taken before the preferences are overwritten, and empty while notifications are off. If A
    // and B were on and only A is passed now, B leaves the dismissed categories, while a dismissed
    // C that was not on stays.
    const auto before = EnabledNotificationCategories();
    auto& preferences = Data().NotificationPreferences;
    // Whoever switches a category off may be asked about it again.
    std::erase_if(preferences.DismissedCategories,
                  [&](const auto& category) { return Contains(before, category) && !Contains(categories, category); });
    preferences.Enabled = true;
    preferences.Token = token;
    preferences.EnabledCategories = categories;
    Save();
    // Raised after saving, so listeners find the same state in the settings as in the event.
    OnDeviceNotificationStateChanged.Raise(GetNotificationState());
}

void GameplaySettings::UpdateNotificationCategories(const Categories& categories) {
    const auto token = Data().NotificationPreferences.Token;
    // Without an available token the new categories are dropped and nothing is written or raised.
    if (token.IsAvailable()) EnableOrUpdateNotifications(token, categories);
}

void GameplaySettings::DisableNotifications() {
    auto& preferences = Data().NotificationPreferences;
    // A second call neither writes nor raises. The token and the enabled categories stay stored
    // when notifications go off; only the dismissed ones are cleared.
    if (!preferences.Enabled) return;
    preferences.Enabled = false;
    preferences.DismissedCategories.clear();
    Save();
    OnDeviceNotificationStateChanged.Raise(GetNotificationState());
}

void GameplaySettings::SetNotificationCategoryDismissed(NotificationCategoryDefinition& category, bool dismissed) {
    auto& categories = Data().NotificationPreferences.DismissedCategories;
    const bool isThere = Contains(categories, Ref(&category));
    if (dismissed && isThere) return;
    // Erasing first covers both directions: it takes the category out when it is no longer
    // dismissed, and does nothing when it is about to be added.
    std::erase(categories, Ref(&category));
    if (dismissed) categories.emplace_back(&category);
    Save();
}
