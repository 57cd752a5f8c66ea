/*
 * Drives the notification banner and the category dialog the way a player would, by tapping what
 * is on screen and reading the texts. Each test starts with messaging activated on the fixture's
 * folder, and the database's mail category is the subject of both screens. What a tap changed is
 * then read back from the screen or from GameplaySettings.
 */
#include "backend/QvrFirebase.h"
#include "flows/notifications/GetNotifiedDisplay.h"
#include "flows/notifications/NotificationsEnabledDialog.h"
#include "flows/tests/FlowFixture.h"

namespace {

// No device here takes messages: the player learns that, and is left alone.
class Notifications : public FlowFixture {
protected:
    static constexpr auto Ask = "Shall we tell you when you have mail?";

    void SetUp() override {
        FlowFixture::SetUp();
        Wait(QvrFirebase::Activate(LocalJsonStorage(folder), true, {}));
    }
    void TearDown() override {
        // Undone in the reverse order of SetUp: messaging was activated on top of the base fixture
        // and ends before it.
        QvrFirebase::Deactivate();
        FlowFixture::TearDown();
    }
    // Each call makes a new banner, so a second call shows what is remembered outside the first
    // one.
    void ShowBanner() {
        InstancingStage::InstantiateUi(
            *Assets::LoadNow<Template>("ui/flows/GetNotified").Root().GetComponent<GetNotifiedDisplay>(),
            &canvas->Owner(), [&](GetNotifiedDisplay& banner) { banner.SetNotificationCategory(Mail()); });
        App::Pump(2);
    }
    static Ref<NotificationCategoryDefinition> Mail() { return GameDatabase::First<NotificationCategoryTypes>().Mail; }
};

TEST_F(Notifications, ABannerAsksUntilItIsWavedAway) {
    ShowBanner();
    EXPECT_TRUE(FindText(Ask));
    Press("Turn on");
    See("Allow notifications in your device settings to hear when you have mail.");
    EXPECT_FALSE(GameplaySettings::NotificationsEnabled());

    Tap(MiddleOf(*Scenes::FindAll<GetNotifiedSubDisplay>()[0]->Owner().FindChild("Dismiss")));
    App::Pump(2);
    EXPECT_TRUE(Scenes::FindAll<GetNotifiedSubDisplay>().empty());
    ShowBanner();
    EXPECT_TRUE(Scenes::FindAll<GetNotifiedSubDisplay>().empty());
}

TEST_F(Notifications, EachKindHasItsOwnSwitch) {
    GameplaySettings::EnableOrUpdateNotifications({"token"},
                                                  GameDatabase::GetAllElements<NotificationCategoryDefinition>());
    const auto dialog = NotificationsEnabledDialog::Show(Mail(), {});
    App::Pump(60);
    EXPECT_FALSE(FindText("Mail"));
    // The switch is looked up by name beneath the label's parent, so this depends on the row's
    // layout.
    Tap(MiddleOf(*FindText("Gifts")->Owner().Parent()->FindChild("Toggle")));
    App::Pump(2);
    // All categories of the database were passed in above, so this number must be kept in step
    // with them.
    EXPECT_EQ(GameplaySettings::EnabledNotificationCategories().size(), 3u);

    Press("OK");
    Wait(dialog);
}

}  // namespace
