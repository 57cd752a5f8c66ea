// Where the templates of the app's own views lie. Code asks for a group and takes a field by name.
#pragma once
#include "engine/assets/HeldAsset.h"
#include "engine/assets/Template.h"
#include "engine/core/PerRun.h"

// A template whose root has a component of this class. It is loaded when it is first asked for, and stays until the run
// ends: the next one may have other content.
template<class T>
struct TemplateReference {
    std::string Key;

    TemplateReference() = default;
    TemplateReference(const char* key) : Key(key) {}
    const T& Get() const {
        if (!_template.Get()) _template.Set({Key});
        if (const auto* component = _template->Root().template GetComponent<T>()) return *component;
        throw AssetError(Key, "its root has no " + std::string(TypeNameOf<T>()));
    }
    FIELDS(TemplateReference, Key)

private:
    mutable HeldAsset<Template> _template;
};

class AccessMethodSelectScreen;
class AccessProcess;
class ActiveContractsScreen;
class BlackoutScreen;
class CheckoutButton;
class ContractsProcess;
class CruiseProcess;
class CurrencyContractListScreen;
class CurrencyContractScreen;
class Dialog;
class DistrictKeyContractScreen;
class DownloadScreen;
class EmailCheckDialog;
class EmailRegisterDialog;
class EnterEmailDialog;
class EnterUsernameDialog;
class GameplayLoopProcess;
class HeaderBar;
class LoadingIndicator;
class LocationIntroScreen;
class MailboxScreen;
class MilestoneAndMissionsButton;
class MissionsAndMilestonesScreen;
class MusicPlayerScreen;
class NewsFeedScreen;
class NotificationsEnabledDialog;
class OfferScreen;
class PanelBackdropScreen;
class PopupSystem;
class QuickSettingsScreen;
class RacePassExplainerScreen;
class RegularContractListScreen;
class RegularContractScreen;
class RewardPresenterScreen;
class SelectContractTypeScreen;
class SettingsAccountScreen;
class SettingsBackdropScreen;
class SettingsCreditsScreen;
class SettingsProcess;
class SettingsScreen;
class ShowItemListScreen;
class StoreScreen;
class UnlockAllItemsConfirmationScreen;
class UnlockAllItemsScreen;
class VerificationCodeDialog;
class VideoScreen;

struct UiTemplates {
    TemplateReference<::BlackoutScreen> BlackoutScreen{"ui/overlays/BlackoutScreen"};
    TemplateReference<::LoadingIndicator> LoadingIndicator{"ui/overlays/LoadingIndicator"};
    TemplateReference<::PopupSystem> PopupSystem{"ui/overlays/PopupSystem"};
    TemplateReference<::PanelBackdropScreen> PanelBackdropScreen{"ui/overlays/PanelBackdrop"};
    TemplateReference<::DownloadScreen> DownloadScreen{"ui/overlays/DownloadScreen"};
    TemplateReference<::HeaderBar> HeaderBar{"ui/shell/HeaderBar"};
    TemplateReference<Dialog> GenericDialog{"ui/dialogs/GenericDialog"};
    TemplateReference<Dialog> ErrorDialog{"ui/dialogs/ErrorDialog"};
    TemplateReference<::EmailRegisterDialog> EmailRegisterDialog{"ui/flows/RegisterDialog"};
    TemplateReference<::EnterUsernameDialog> EnterUsernameDialog{"ui/flows/NameDialog"};
    TemplateReference<::EmailCheckDialog> EmailCheckDialog{"ui/flows/EmailCheckDialog"};
    TemplateReference<::EnterEmailDialog> EnterEmailDialog{"ui/flows/EmailDialog"};
    TemplateReference<::VerificationCodeDialog> VerificationCodeDialog{"ui/flows/CodeDialog"};
    TemplateReference<::NotificationsEnabledDialog> NotificationsEnabledDialog{"ui/flows/NotificationsDialog"};
    TemplateReference<::AccessMethodSelectScreen> AccessMethodSelectScreen{"ui/flows/AccessMethods"};
    TemplateReference<::VideoScreen> VideoScreen{"ui/flows/Video"};
    TemplateReference<::SettingsScreen> SettingsScreen{"ui/flows/Settings"};
    TemplateReference<::SettingsBackdropScreen> SettingsBackdropScreen{"ui/flows/SettingsBackdrop"};
    TemplateReference<::SettingsCreditsScreen> SettingsCreditsScreen{"ui/flows/Credits"};
    TemplateReference<::SettingsAccountScreen> SettingsAccountScreen{"ui/flows/Account"};
    TemplateReference<::QuickSettingsScreen> QuickSettingsScreen{"ui/flows/QuickSettings"};
    TemplateReference<::LocationIntroScreen> LocationIntroScreen{"ui/start/LocationIntro"};
    TemplateReference<::OfferScreen> OfferScreen{"ui/store/Offer"};
    TemplateReference<::RewardPresenterScreen> RewardPresenterScreen{"ui/store/RewardPresenter"};
    TemplateReference<::ShowItemListScreen> ShowItemListScreen{"ui/store/ItemList"};
    TemplateReference<::CheckoutButton> CheckoutButton{"ui/store/CheckoutButton"};
    TemplateReference<::StoreScreen> StoreScreen{"ui/store/Store"};
    TemplateReference<::RacePassExplainerScreen> RacePassExplainerScreen{"ui/store/RacePasses"};
    TemplateReference<::UnlockAllItemsScreen> UnlockAllItemsScreen{"ui/store/UnlockAll"};
    TemplateReference<::UnlockAllItemsConfirmationScreen> UnlockAllItemsConfirmationScreen{"ui/store/UnlockedAll"};
    TemplateReference<::MailboxScreen> MailboxScreen{"ui/store/Mailbox"};
    TemplateReference<::NewsFeedScreen> NewsFeedScreen{"ui/store/News"};
    TemplateReference<::MusicPlayerScreen> MusicPlayerScreen{"ui/store/NowPlaying"};
    TemplateReference<::ActiveContractsScreen> ActiveContractsScreen{"ui/contracts/ActiveContracts"};
    TemplateReference<::CurrencyContractListScreen> CurrencyContractListScreen{"ui/contracts/CurrencyList"};
    TemplateReference<::CurrencyContractScreen> CurrencyContractScreen{"ui/contracts/CurrencyContract"};
    TemplateReference<::DistrictKeyContractScreen> DistrictKeyContractScreen{"ui/contracts/DistrictKeyContract"};
    TemplateReference<::MilestoneAndMissionsButton> MilestoneAndMissionsButton{"ui/contracts/MissionsButton"};
    TemplateReference<::MissionsAndMilestonesScreen> MissionsAndMilestonesScreen{"ui/contracts/Missions"};
    TemplateReference<::RegularContractListScreen> RegularContractListScreen{"ui/contracts/RegularList"};
    TemplateReference<::RegularContractScreen> RegularContractScreen{"ui/contracts/RegularContract"};
    TemplateReference<::SelectContractTypeScreen> SelectContractTypeScreen{"ui/contracts/SelectType"};
    FIELDS(UiTemplates, BlackoutScreen, LoadingIndicator, PopupSystem, PanelBackdropScreen, DownloadScreen, HeaderBar,
           GenericDialog, ErrorDialog, EmailRegisterDialog, EnterUsernameDialog, EmailCheckDialog, EnterEmailDialog,
           VerificationCodeDialog, NotificationsEnabledDialog, AccessMethodSelectScreen, VideoScreen, SettingsScreen,
           SettingsBackdropScreen, SettingsCreditsScreen, SettingsAccountScreen, QuickSettingsScreen,
           LocationIntroScreen, OfferScreen, RewardPresenterScreen, ShowItemListScreen, CheckoutButton, StoreScreen,
           RacePassExplainerScreen, UnlockAllItemsScreen, UnlockAllItemsConfirmationScreen, MailboxScreen,
           NewsFeedScreen, MusicPlayerScreen, ActiveContractsScreen, CurrencyContractListScreen, CurrencyContractScreen,
           DistrictKeyContractScreen, MilestoneAndMissionsButton, MissionsAndMilestonesScreen,
           RegularContractListScreen, RegularContractScreen, SelectContractTypeScreen)
};

struct ProcessTemplates {
    TemplateReference<::AccessProcess> AccessProcess{"ui/flows/Access"};
    TemplateReference<::GameplayLoopProcess> GameplayLoopProcess{"ui/start/GameplayLoop"};
    TemplateReference<::CruiseProcess> CruiseProcess{"ui/start/Cruise"};
    TemplateReference<::SettingsProcess> SettingsProcess{"ui/flows/SettingsProcess"};
    TemplateReference<::ContractsProcess> ContractsProcess{"ui/contracts/ContractsProcess"};
    FIELDS(ProcessTemplates, AccessProcess, GameplayLoopProcess, CruiseProcess, SettingsProcess, ContractsProcess)
};

class CommonTemplates {
public:
    static const UiTemplates& Ui() {
        static PerRun<std::unique_ptr<const UiTemplates>> templates;
        if (!*templates) *templates = std::make_unique<const UiTemplates>();
        return **templates;
    }
    static const ProcessTemplates& Processes() {
        static PerRun<std::unique_ptr<const ProcessTemplates>> templates;
        if (!*templates) *templates = std::make_unique<const ProcessTemplates>();
        return **templates;
    }
};
