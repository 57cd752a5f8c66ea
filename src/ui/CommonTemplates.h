// Where the templates of the app's own views lie. Code asks for a group and takes a field by name.
#pragma once
#include "engine/assets/Template.h"

// A template whose root has a component of this class. It is loaded when it is first asked for, and stays.
template<class T>
struct TemplateReference {
    std::string Key;

    TemplateReference() = default;
    TemplateReference(const char* key) : Key(key) {}
    const T& Get() const {
        if (!_template) _template = &Assets::LoadNow<Template>(Key);
        if (const auto* component = _template->Root().GetComponent<T>()) return *component;
        throw AssetError(Key, "its root has no " + std::string(TypeNameOf<T>()));
    }
    FIELDS(TemplateReference, Key)

private:
    mutable Ref<Template> _template;
};

class AccessMethodSelectScreen;
class AccessProcess;
class BlackoutScreen;
class CheckoutButton;
class Dialog;
class EmailCheckDialog;
class EmailRegisterDialog;
class EnterEmailDialog;
class EnterUsernameDialog;
class HeaderBar;
class LoadingIndicator;
class NotificationsEnabledDialog;
class OfferScreen;
class PanelBackdropScreen;
class PopupSystem;
class QuickSettingsScreen;
class RewardPresenterScreen;
class SettingsAccountScreen;
class SettingsBackdropScreen;
class SettingsCreditsScreen;
class SettingsProcess;
class SettingsScreen;
class ShowItemListScreen;
class VerificationCodeDialog;
class VideoScreen;

struct UiTemplates {
    TemplateReference<::BlackoutScreen> BlackoutScreen{"ui/overlays/BlackoutScreen"};
    TemplateReference<::LoadingIndicator> LoadingIndicator{"ui/overlays/LoadingIndicator"};
    TemplateReference<::PopupSystem> PopupSystem{"ui/overlays/PopupSystem"};
    TemplateReference<::PanelBackdropScreen> PanelBackdropScreen{"ui/overlays/PanelBackdrop"};
    TemplateReference<::HeaderBar> HeaderBar{"ui/shell/HeaderBar"};
    TemplateReference<Dialog> GenericDialog{"ui/dialogs/GenericDialog"};
    TemplateReference<Dialog> ErrorDialog{"ui/dialogs/ErrorDialog"};
    TemplateReference<::EmailRegisterDialog> EmailRegisterDialog{"ui/flows/RegisterDialog"};
    TemplateReference<::EnterUsernameDialog> EnterUsernameDialog{"ui/flows/NameDialog"};
    TemplateReference<::EmailCheckDialog> EmailCheckDialog{"ui/flows/EmailCheckDialog"};
    TemplateReference<::EnterEmailDialog> EnterEmailDialog{"ui/flows/EmailDialog"};
    TemplateReference<::VerificationCodeDialog> VerificationCodeDialog{"ui/flows/CodeDialog"};
    TemplateReference<::NotificationsEnabledDialog> NotificationsEnabledDialog{"ui/flows/NotificationsDialog"};
    TemplateReference<::AccessProcess> AccessProcess{"ui/flows/Access"};
    TemplateReference<::AccessMethodSelectScreen> AccessMethodSelectScreen{"ui/flows/AccessMethods"};
    TemplateReference<::VideoScreen> VideoScreen{"ui/flows/Video"};
    TemplateReference<::SettingsProcess> SettingsProcess{"ui/flows/SettingsProcess"};
    TemplateReference<::SettingsScreen> SettingsScreen{"ui/flows/Settings"};
    TemplateReference<::SettingsBackdropScreen> SettingsBackdropScreen{"ui/flows/SettingsBackdrop"};
    TemplateReference<::SettingsCreditsScreen> SettingsCreditsScreen{"ui/flows/Credits"};
    TemplateReference<::SettingsAccountScreen> SettingsAccountScreen{"ui/flows/Account"};
    TemplateReference<::QuickSettingsScreen> QuickSettingsScreen{"ui/flows/QuickSettings"};
    TemplateReference<::OfferScreen> OfferScreen{"ui/store/Offer"};
    TemplateReference<::RewardPresenterScreen> RewardPresenterScreen{"ui/store/RewardPresenter"};
    TemplateReference<::ShowItemListScreen> ShowItemListScreen{"ui/store/ItemList"};
    TemplateReference<::CheckoutButton> CheckoutButton{"ui/store/CheckoutButton"};
    FIELDS(UiTemplates, BlackoutScreen, LoadingIndicator, PopupSystem, PanelBackdropScreen, HeaderBar, GenericDialog,
           ErrorDialog, EmailRegisterDialog, EnterUsernameDialog, EmailCheckDialog, EnterEmailDialog,
           VerificationCodeDialog, NotificationsEnabledDialog, AccessProcess, AccessMethodSelectScreen, VideoScreen,
           SettingsProcess, SettingsScreen, SettingsBackdropScreen, SettingsCreditsScreen, SettingsAccountScreen,
           QuickSettingsScreen, OfferScreen, RewardPresenterScreen, ShowItemListScreen, CheckoutButton)
};

class CommonTemplates {
public:
    static const UiTemplates& Ui() {
        static const auto& templates = *new UiTemplates;
        return templates;
    }
};
