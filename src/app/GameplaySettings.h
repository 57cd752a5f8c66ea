// The player's own settings, which the game server does not keep: one file for each server, written at every change.
// A device with little memory always draws in low quality, whatever is stored.
#pragma once
#include <memory>
#include <optional>

#include "app/QualityEffects.h"
#include "app/QvrFirebasePushToken.h"
#include "cars/input/DrivingControls.h"
#include "engine/services/Device.h"
#include "gamedata/progression/NotificationCategoryDefinition.h"
#include "gamedata/storage/LocalJsonStorage.h"

// Static access to a single instance. Each getter goes through Data and Instance, so even a read
// can cause the first set-up, or throw once the game has ended. Returned references point into
// that instance and must not be kept across Setup or Forget.
class GameplaySettings {
public:
    using MobileControlTypes = DrivingControls::MobileControlTypes;
    using Categories = std::vector<Ref<NotificationCategoryDefinition>>;

    struct DeviceNotificationPreferences {
        bool Enabled = false;
        QvrFirebasePushToken Token;
        Categories EnabledCategories;
        Categories DismissedCategories;  // whose questions the player waved away
        FIELDS(DeviceNotificationPreferences, Enabled, Token, EnabledCategories, DismissedCategories)
    };

    // What is written to the file, with the values of a player who has stored nothing. A new
    // setting must be named in FIELDS as well, as the others are.
    struct Settings {
        // Raising this makes devices that have finished the benchmark do it again, except those
        // where low quality is forced.
        static constexpr int LatestQualityBenchmarkVersion = 1;

        bool OnlineFeatures = true;
        bool CensorChat = true;
        bool MuteGlobalChat = false;
        // The stored choice only. It may be false on a device that is forced to low quality, so
        // ask LowQuality() for what holds.
        bool LowQuality = false;
        bool QualityBenchmarkPerformed = false;
        int QualityBenchmarkVersion = 0;
        bool UseLobbyCode = false;
        // Checked against the rules of the game database at each set-up; a code that fails is
        // replaced and its use switched off.
        std::string LobbyCode;
        // SetLobbyCode keeps at most six, without repeats that differ only in case.
        std::vector<std::string> LobbyCodeHistory;  // the newest first
        MobileControlTypes MobileControlType = MobileControlTypes::Buttons;
        float GyroSensitivity = 0.5f;
        float SliderSensitivity = 0.5f;
        DeviceNotificationPreferences NotificationPreferences;
        FIELDS(Settings, OnlineFeatures, CensorChat, MuteGlobalChat, LowQuality, QualityBenchmarkPerformed,
               QualityBenchmarkVersion, UseLobbyCode, LobbyCode, LobbyCodeHistory, MobileControlType, GyroSensitivity,
               SliderSensitivity, NotificationPreferences)
    };

    // A copy of the state for listeners. The token is filled in even while notifications are off,
    // but the categories are then empty.
    struct DeviceNotificationState {
        bool Enabled = false;
        QvrFirebasePushToken Token;
        // The member hides the alias of the same name inside this struct, hence the qualified
        // type.
        GameplaySettings::Categories Categories;
    };

    // Every run of the game does this with the storage of its server. Needs the game database.
    static void Setup(const LocalJsonStorage& localJsonStorage, int systemMemory = Device::SystemMemorySize());
    // Also ends the effects on the picture. The next access while the game plays sets up again
    // from the root storage.
    static void Forget();

    static bool OnlineFeatures() { return Data().OnlineFeatures; }
    static void SetOnlineFeatures(bool isOn) { Save(&Settings::OnlineFeatures, isOn); }
    static bool CensorChat() { return Data().CensorChat; }
    static void SetCensorChat(bool isOn) { Save(&Settings::CensorChat, isOn); }
    static bool MuteGlobalChat() { return Data().MuteGlobalChat; }
    static void SetMuteGlobalChat(bool isOn) { Save(&Settings::MuteGlobalChat, isOn); }

    static bool LowQuality() { return Data().LowQuality || IsLowQualityForced(); }
    static void SetLowQuality(bool isLow);
    // The trial lasts as long as the returned scope, so the caller has to hold on to it.
    static Scope TryHighQuality();  // what the player has stays stored, whatever ends the trial
    static bool IsLowQualityForced() { return Instance()._forceLowQuality; }
    static bool NeedsToPerformQualityBenchmark();
    static void FlagQualityBenchmarkAsComplete();

    static bool UseLobbyCode() { return Data().UseLobbyCode; }
    static void SetUseLobbyCode(bool isOn) { Save(&Settings::UseLobbyCode, isOn); }
    static const std::string& LobbyCode() { return Data().LobbyCode; }
    static void SetLobbyCode(const std::string& code);
    static const std::vector<std::string>& LobbyCodeHistory() { return Data().LobbyCodeHistory; }

    static MobileControlTypes MobileControlType() { return Data().MobileControlType; }
    static void SetMobileControlType(MobileControlTypes type);
    // Another name for the event of the driving controls, not a second event: handlers added under
    // either name are in the same list.
    static inline Event<MobileControlTypes>& OnMobileControlTypeChanged = DrivingControls::OnMobileControlTypeChanged;
    static float GyroSensitivity() { return Data().GyroSensitivity; }
    static void SetGyroSensitivity(float sensitivity);
    static float SliderSensitivity() { return Data().SliderSensitivity; }
    static void SetSliderSensitivity(float sensitivity);

    static bool NotificationsEnabled() { return Data().NotificationPreferences.Enabled; }
    static const std::string& NotificationToken() { return Data().NotificationPreferences.Token.TokenData; }
    // Returned by value, because the empty list for the off state is stored nowhere.
    static Categories EnabledNotificationCategories();  // none while notifications are off
    static const Categories& DismissedNotificationCategories() {
        return Data().NotificationPreferences.DismissedCategories;
    }
    static DeviceNotificationState GetNotificationState();
    static void EnableOrUpdateNotifications(const QvrFirebasePushToken& token, const Categories& categories);
    static void UpdateNotificationCategories(const Categories& categories);
    static void DisableNotifications();  // the questions that were waved away may be asked again
    static void SetNotificationCategoryDismissed(NotificationCategoryDefinition& category, bool dismissed);
    static inline Event<DeviceNotificationState> OnDeviceNotificationStateChanged;

private:
    GameplaySettings(const LocalJsonStorage& storage, int systemMemory);
    static GameplaySettings& Instance();
    static Settings& Data() { return Instance()._settingsFile.Data; }
    static void Save() { Instance()._settingsFile.TrySave(); }
    // T is deduced from both arguments, so the value must have exactly the type of the setting: an
    // int for a float setting does not compile. Each call writes the whole file, which is why
    // setters of several values fill Data() first and save once.
    template<class T>
    static void Save(T Settings::* setting, const T& value) {
        Data().*setting = value;
        Save();
    }
    // Saving LowQuality does not touch the picture; this has to follow.
    void ApplyQuality();

    static std::unique_ptr<GameplaySettings> _instance;

    FileHandle<Settings> _settingsFile;
    // Found once in the constructor and fixed for the life of the instance.
    bool _forceLowQuality;
    // Empty until Setup applies the quality, then replaced as a whole at each change, since the
    // effects are set in their constructor.
    std::optional<QualityEffects> _qualityEffects;
};
