/*
 * Tests what the game remembers between starts: gameplay settings for each server, the language,
 * and a tester's choice of server. The fixture gives each test an empty folder and a small
 * database. Calling Setup again with the same storage stands for a new start of the game, and with
 * another storage for another server. The settings live in statics, so TearDown has to forget them
 * and put the defaults back. Some tests read the files as raw text, which also pins the names and
 * order of the stored fields.
 */
#include <filesystem>

#include "app/GameplaySettings.h"
#include "app/QvrBootstrapperPreferences.h"
#include "app/QvrLocalizationController.h"
#include "cars/visuals/livery/QvrDecalTextureBakingSystem.h"
#include "engine/graphics/RenderQuality.h"
#include "engine/render/Volume.h"
#include "engine/services/Analytics.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "foundation/Culture.h"
#include "gamedata/tests/TestDatabase.h"
#include "ui/tests/ViewFixture.h"

namespace {

namespace fs = std::filesystem;
using Codes = std::vector<std::string>;

class SettingsTests : public ViewFixture {
protected:
    // The folder "other" holds the second server's storage, and creating it creates the parent
    // folder too. The database fixes what the tests count on: random lobby codes of 5 characters
    // and two notification categories.
    void SetUp() override {
        ViewFixture::SetUp();
        fs::create_directories(folder / "other");
        Folders::Set(folder / "kept", folder / "cache", folder / "shipped");
        database.emplace(R"({
            "LobbyCodeValidationRules": {"codes": {"MinLength": 3, "MaxLength": 8, "RandomCodeLength": 5}},
            "NotificationCategoryDefinition": {"mail": {}, "store": {}}})");
    }
    // Undoes SetUp in reverse, with the base last. Language, culture and render quality are
    // static, so a test that changed them would otherwise alter the next one.
    void TearDown() override {
        GameplaySettings::Forget();
        QvrLocalizationController::Forget();
        LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::English);
        Culture::SetCurrent(Culture("en-US"));
        RenderQuality::SetLevel(QualityLevel::High);
        database.reset();
        fs::remove_all(folder);
        ViewFixture::TearDown();
    }
    // Reads from the "kept" folder, which belongs to the device; the settings of a server lie in
    // its storage instead.
    std::string FileOf(const char* name) { return Files::Read(folder / "kept" / (std::string(name) + ".json")); }

    // The process id keeps test processes that run side by side apart. This member must stay above
    // storage, which is initialised from it.
    fs::path folder = fs::temp_directory_path() / ("settings-" + std::to_string(getpid()));
    LogLines silence;
    LocalJsonStorage storage{folder};
    std::optional<TestDatabase> database;
    // Well above the 2100 at which low quality stops being forced, so tests that use it choose the
    // quality themselves.
    static constexpr int EnoughMemory = 4000;
};

TEST_F(SettingsTests, EveryServerHasItsOwn) {
    GameplaySettings::Setup(storage, EnoughMemory);
    const auto random = GameplaySettings::LobbyCode();
    EXPECT_EQ(random.size(), 5u);
    GameplaySettings::SetOnlineFeatures(false);
    GameplaySettings::SetMobileControlType(GameplaySettings::MobileControlTypes::Wheel);

    // Another server starts from the defaults, online features on and buttons as controls,
    // whatever was set for the first. Returning to the first storage brings its values back,
    // including the random code, which is therefore stored and not drawn anew.
    GameplaySettings::Setup(LocalJsonStorage(folder / "other"), EnoughMemory);
    EXPECT_TRUE(GameplaySettings::OnlineFeatures());
    EXPECT_EQ(DrivingControls::MobileControlType(), DrivingControls::MobileControlTypes::Buttons);
    GameplaySettings::Setup(storage, EnoughMemory);
    EXPECT_FALSE(GameplaySettings::OnlineFeatures());
    EXPECT_EQ(GameplaySettings::LobbyCode(), random);
    EXPECT_EQ(DrivingControls::MobileControlType(), DrivingControls::MobileControlTypes::Wheel);
}

TEST_F(SettingsTests, RecentLobbyCodesAreTheLastSix) {
    GameplaySettings::Setup(storage, EnoughMemory);
    // "ABC" replaces "abc", since case does not count. Were they two entries, there would be seven
    // codes and X5 would have dropped out already.
    for (const char* code : {"X5", "X4", "X3", "X2", "X1", "abc", "ABC"}) GameplaySettings::SetLobbyCode(code);
    EXPECT_EQ(GameplaySettings::LobbyCodeHistory(), (Codes{"ABC", "X1", "X2", "X3", "X4", "X5"}));
    // Now there really is a seventh code, and the oldest, X5, has to go.
    GameplaySettings::SetLobbyCode("new");
    EXPECT_EQ(GameplaySettings::LobbyCodeHistory(), (Codes{"new", "ABC", "X1", "X2", "X3", "X4"}));
}

TEST_F(SettingsTests, LittleMemoryForcesLowQuality) {
    Analytics::SetCollectionEnabled(true);
    const struct {
        int memory;
        // With 2099 low quality applies although it is not stored. 2100 is the first amount that
        // leaves the choice to the stored value, and low quality that was chosen does not count as
        // forced.
        bool isStoredLow, isLow, isForced;
    } cases[] = {{2099, false, true, true}, {2100, false, false, false}, {2100, true, true, false}};
    for (const auto& [memory, isStoredLow, isLow, isForced] : cases) {
        GameplaySettings::Setup(storage, memory);
        GameplaySettings::SetLowQuality(isStoredLow);
        EXPECT_EQ(GameplaySettings::LowQuality(), isLow);
        EXPECT_EQ(GameplaySettings::IsLowQualityForced(), isForced);
        // A benchmark makes sense only where its outcome could change something. Choosing a
        // quality by hand does not settle it; the flag below does.
        EXPECT_EQ(GameplaySettings::NeedsToPerformQualityBenchmark(), !isForced);
        EXPECT_EQ(Analytics::Current().properties.at("qvr_forced_low_quality"), isForced ? "True" : "False");
    }
    GameplaySettings::FlagQualityBenchmarkAsComplete();
    EXPECT_FALSE(GameplaySettings::NeedsToPerformQualityBenchmark());
}

TEST_F(SettingsTests, HighQualityIsTriedWithoutBeingStored) {
    GameplaySettings::Setup(storage, EnoughMemory);
    GameplaySettings::SetLowQuality(true);
    {
        // High quality lasts as long as this scope is held. The file keeps saying low, so a game
        // that ends during the trial starts in low quality again.
        const auto trial = GameplaySettings::TryHighQuality();
        EXPECT_FALSE(RenderQuality::IsLow());
        EXPECT_THAT(Files::Read(storage.GetFullFilePath("GameplaySettings")),
                    testing::HasSubstr("\"lowQuality\":true"));
    }
    EXPECT_TRUE(RenderQuality::IsLow());
}

TEST_F(SettingsTests, LowQualityTakesAwayOnce) {
    const auto volumes = [] { return Scenes::FindAll<Volume>().size(); };
    Devices::SetScreen({1080, 2400}, 400);
    // Repeated starts must not add up. The multiplier stays 0.5 where stacking would give 0.25 and
    // then 0.125, and there is still one volume after the third run.
    for (int run = 0; run < 3; ++run) {
        GameplaySettings::Setup(storage, EnoughMemory);
        GameplaySettings::SetLowQuality(true);
        EXPECT_FLOAT_EQ(QvrDecalTextureBakingSystem::GetResolutionMultiplier(true), 0.5f);
        // The shorter side of 1080 is brought down to 720, which makes a scale of about 0.67.
        EXPECT_FLOAT_EQ(RenderQuality::Scale(), 720 / 1080.0f);
        EXPECT_EQ(Volume::Current<BloomOverride>().Intensity, 0);
        EXPECT_EQ(volumes(), 1u);
    }
    Devices::SetScreen({640, 1000}, 160);  // the window may change at any time
    // The scale follows the new screen without another call to the settings. 640 is already below
    // 720, and the picture is not enlarged to 720 / 640 = 1.125.
    EXPECT_EQ(RenderQuality::Scale(), 1);
    GameplaySettings::SetLowQuality(false);
    EXPECT_FLOAT_EQ(QvrDecalTextureBakingSystem::GetResolutionMultiplier(false), 1);
    EXPECT_EQ(volumes(), 0u);
}

TEST_F(SettingsTests, NotificationsAreRemembered) {
    GameplaySettings::Setup(storage, EnoughMemory);
    auto& mail = *GameDatabase::Lookup<NotificationCategoryDefinition>("mail");
    auto& store = *GameDatabase::Lookup<NotificationCategoryDefinition>("store");
    // Writes each change as the number of categories and the token, so two categories with token
    // "t" become "2t ".
    const auto changes = GameplaySettings::OnDeviceNotificationStateChanged.Subscribe(
        [this](const auto& state) { seen += std::to_string(state.Categories.size()) + state.Token.TokenData + " "; });

    EXPECT_THROW(GameplaySettings::EnableOrUpdateNotifications({}, {&mail}), std::invalid_argument);
    GameplaySettings::UpdateNotificationCategories({&mail});  // without a token there is nothing to update
    EXPECT_EQ(TakeSeen(), "");
    GameplaySettings::EnableOrUpdateNotifications({"t"}, {&mail, &store});
    // Dismissing a category raises no change; only the two calls around these lines show up in "2t
    // 1t ".
    GameplaySettings::SetNotificationCategoryDismissed(mail, true);
    GameplaySettings::SetNotificationCategoryDismissed(store, true);
    // Mail is no longer enabled, so its dismissal is dropped as well, and store's stays.
    GameplaySettings::UpdateNotificationCategories({&store});
    EXPECT_EQ(GameplaySettings::DismissedNotificationCategories(), GameplaySettings::Categories{&store});
    EXPECT_EQ(TakeSeen(), "2t 1t ");

    // Reads the state back from storage, without raising a change.
    GameplaySettings::Setup(storage, EnoughMemory);
    EXPECT_EQ(GameplaySettings::EnabledNotificationCategories(), GameplaySettings::Categories{&store});
    GameplaySettings::DisableNotifications();
    // The second call finds nothing left to disable and stays silent, so there is a single "0t ".
    // Dismissals are cleared along with the categories.
    GameplaySettings::DisableNotifications();
    EXPECT_EQ(TakeSeen(), "0t ");
    EXPECT_TRUE(GameplaySettings::DismissedNotificationCategories().empty());
}

TEST_F(SettingsTests, TheLanguageFollowsTheDeviceUntilOneIsChosen) {
    // Starts the game on a device with the given language. Forget drops what is in memory but
    // leaves the file, so a choice made earlier still counts. The variable is removed afterwards
    // to keep it from later tests.
    const auto startOn = [](const char* system) {
        setenv("LC_ALL", system, 1);
        QvrLocalizationController::Forget();
        QvrLocalizationController::Setup();
        unsetenv("LC_ALL");
        return Culture::Current().Tag();
    };
    // Where the exact region is missing, another region of the same language is taken, as for
    // pt_PT and zh_TW. A language without any match, such as Dutch, becomes en-US.
    EXPECT_EQ(startOn("pt_PT.UTF-8"), "pt-BR");
    EXPECT_EQ(QvrLocalizationController::ActiveLanguage(), Language::PortugueseBrazil);
    EXPECT_EQ(FileOf("LocalizationSettings"), R"({"useSystemLanguage":true,"userLanguage":"PortugueseBrazil"})");
    EXPECT_EQ(startOn("nl_NL"), "en-US");
    EXPECT_EQ(startOn("zh_TW"), "zh-CN");
    QvrLocalizationController::SetUserLanguage(Language::Japanese);
    EXPECT_EQ(startOn("de_DE"), "ja-JP");
    Files::Save(folder / "kept/LocalizationSettings.json", R"({"useSystemLanguage":false,"userLanguage":12})");
    // The file says not to follow the device, yet its German is used, because the stored choice
    // cannot be.
    EXPECT_EQ(startOn("de_DE"), "de-DE") << "a language that the game does not have";
}

TEST_F(SettingsTests, TestersChooseTheirServer) {
    // The selection stays open until an option is tapped, so its task is let go instead of
    // awaited. The 60 frames give it time to write the file that is read here.
    const auto choose = [this](const char* option) {
        QvrBootstrapperPreferences::DebugPresentEnvironmentSelect().Forget();
        TapText(option);
        App::Pump(60);
        return FileOf(QvrBootstrapperPreferences::FileName);
    };
    EXPECT_EQ(QvrBootstrapperPreferences::Load().Data.HasEnvironmentPreference, Build::IsDevelopment());
    EXPECT_EQ(choose("Staging"), R"({"hasEnvironmentPreference":true,"preferredEnvironment":"Staging"})");
    // Giving up the preference only clears the flag; the name chosen last stays in the file.
    EXPECT_EQ(choose("No Preference"), R"({"hasEnvironmentPreference":false,"preferredEnvironment":"Staging"})");
}

}  // namespace
