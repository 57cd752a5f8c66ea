// Sign-in, dialogs and settings for tools/picture: "access", "account/name", "account/email", "account/register",
// "account/code", "account/friendscode", "account/check", "account/slip", "account/notifications", "banner",
// "settings/Audio" and the other pages, "settings/Guest", "quicksettings" and "quicksettings/touch", "accountscreen"
// and "credits".
#include "app/GameplaySettings.h"
#include "backend/StandInTransport.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Folders.h"
#include "engine/showcase/Showcase.h"
#include "engine/ui/Canvas.h"
#include "flows/AccountDialogs.h"
#include "flows/QuickSettingsScreen.h"
#include "flows/SettingsProcess.h"
#include "flows/access/AccessMethodSelectScreen.h"
#include "flows/access/VideoScreen.h"
#include "flows/dialogs/EmailCheckDialog.h"
#include "flows/notifications/GetNotifiedDisplay.h"
#include "flows/notifications/NotificationsEnabledDialog.h"
#include "flows/settings/SettingsAccountScreen.h"
#include "flows/settings/SettingsCreditsScreen.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "shell/HeaderBar.h"
#include "shell/exhibits/SamplePlayer.h"
#include "ui/CommonTemplates.h"
#include "ui/QvrToggle.h"
#include "world/sound/MusicPlayer.h"

namespace {

// Ada, with some money. Names and addresses are all fine, but for Tarnhook's.
class Server final : public StandInTransport {
    Task<> SendCall(ServerCall<RestApiResponse> call, const TypeTable&, RestApiResponse& response,
                    CancelToken) override {
        if (auto* session = dynamic_cast<StartNewSessionResponse*>(&response)) {
            session->Account.Username = "nightowl_ada";
            session->Account.Language = LocalizedValueSettings::DefaultLanguageForGetValue();
            session->Credentials = {.HasEmail = true, .EmailHint = "n•••••@g•••.example"};
            session->GameData.Wallet.CurrencyBundle = SampleWallet();
        } else if (auto* address = dynamic_cast<ValidateEmailResponse*>(&response)) {
            address->ValidationResult.ValidFormat = true;
        } else if (auto* name = dynamic_cast<ValidateUsernameResponse*>(&response)) {
            if (call.body->find("Tarnhook") != std::string::npos)
                name->ValidationResult = UsernameValidationResult::NotUnique;
        }
        co_return;
    }
};

struct Stage {
    std::shared_ptr<Server> server = std::make_shared<Server>();
    Owned<GameServerClient> client =
        MakeOwned<GameServerClient>(server, LocalJsonStorage(Folders::TemporaryCache()), CancelToken());

    Stage() {
        GameplaySettings::Setup(LocalJsonStorage(Folders::TemporaryCache()));
        MusicPlayer::Setup();
        client->StartSession().Forget();
    }
};
Stage& TheStage() {
    static auto& stage = *new Stage;
    return stage;
}

// Fields are checked in real time.
bool Add(const char* name, void (*show)(), Clock clock = Clock::Real) {
    return Showcase::Add(name, [show, clock](this auto, std::string, Pose) -> Task<> {
        co_await GameDatabase::LoadDatabaseFromContentPacks({});
        show();
        co_await Delay(1.2, clock);
    });
}

const bool AreDialogsShown =
    Add("access",
        [] {
            VideoScreen::Instantiate({.EnvironmentType = EnvironmentType::Production}, {}).Forget();
            AccessMethodSelectScreen::Show({}).Forget();
        }) &&
    Add("account/name",
        [] {
            EnterUsernameDialogBuilder::Create(TheStage().client.get())
                .WithPrefilledUsername("Tarnhook")
                .Show()
                .Forget();
        }) &&
    Add("account/email",
        [] {
            EnterEmailDialogBuilder::Create(TheStage().client.get())
                .WithPrefilledEmail("ada@harbour.example")
                .Show()
                .Forget();
        }) &&
    Add("account/register",
        [] {
            EmailRegisterDialogBuilder::Create(TheStage().client.get())
                .WithPrefilledUsername("gull_driver")
                .WithPrefilledEmail("ada@harbour.example")
                .Show()
                .Forget();
        }) &&
    Add("account/code", [] { VerificationCodeDialogBuilder::Create().WithPrefilledCode("4071").Show().Forget(); }) &&
    Add("account/friendscode",
        [] {
            VerificationCodeDialogBuilder::CodesComeByMail = false;
            VerificationCodeDialogBuilder::Create().WithHelp().Show().Forget();
        }) &&
    Add(
        "account/check", [] { EmailCheckDialog::Show("ada@harbour.example", {}).Forget(); }, Clock::Scaled) &&
    Add("account/slip", [] { EmailCheckDialog::Show("ada@gmial.com", {}).Forget(); }) &&
    Add("account/notifications", [] {
        TheStage();
        NotificationsEnabledDialog::Show(GameDatabase::First<NotificationCategoryTypes>().Mail, {}).Forget();
    });

const bool IsBannerShown = Add("banner", [] {
    TheStage();
    auto& screen = SceneObject::Create("Screen");
    screen.AddComponent<Canvas>();
    screen.AddComponent<CanvasScaler>();
    auto& banner = Instantiate(Assets::LoadNow<Template>("ui/flows/GetNotified").Root(), &screen);
    auto& display = *banner.GetComponent<GetNotifiedDisplay>();
    display.SetNotificationCategory(GameDatabase::First<NotificationCategoryTypes>().RacePassesRefilled);
    display.SetState(GetNotifiedDisplay::UiState::NotAuthorized);
    display.SetState(GetNotifiedDisplay::UiState::AskForAuth);
});

const bool AreOtherSettingsShown =
    Add("quicksettings",
        [] {
            TheStage();
            QuickSettingsScreen::Show().Forget();
        }) &&
    Add("quicksettings/touch",
        [] {
            TheStage();
            Devices::SetPresent(DeviceKind::Touchscreen, true);
            QuickSettingsScreen::Show().Forget();
        }) &&
    Add("accountscreen", [] { SettingsAccountScreen::Show(TheStage().client.get(), {}).Forget(); }) &&
    Add("credits", [] {
        TheStage();
        SettingsCreditsScreen::Show({}).Forget();
    });

const std::vector<std::string> Pages{"Audio", "Controls", "Gameplay", "Language", "Notifications", "Account", "Guest"};
const bool AreSettingsShown = Showcase::Add({"settings/", Pages}, [](this auto, std::string page, Pose) -> Task<> {
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    auto& stage = TheStage();
    const bool isGuest = page == "Guest";
    auto& header = InstancingStage::InstantiateUi(CommonTemplates::Ui().HeaderBar.Get());
    HeaderBar::SetInstance(&header);
    header.BindGameServerClient(*stage.client);
    SettingsProcess::Run(stage.client.get(), nullptr).Forget();
    for (auto* tab : Scenes::FindAll<QvrToggle>())
        if (tab->Owner().Name() == (isGuest ? "Account" : page)) tab->OnClick();
    if (isGuest) stage.client->Credentials().SetData({});
    co_await Delay(1.5, Clock::Real);
});

}  // namespace
