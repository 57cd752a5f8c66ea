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

class BlackoutScreen;
class CheckoutButton;
class Dialog;
class HeaderBar;
class LoadingIndicator;
class MailboxScreen;
class MusicPlayerScreen;
class NewsFeedScreen;
class OfferScreen;
class PanelBackdropScreen;
class PopupSystem;
class RacePassExplainerScreen;
class RewardPresenterScreen;
class ShowItemListScreen;
class StoreScreen;
class UnlockAllItemsConfirmationScreen;
class UnlockAllItemsScreen;

struct UiTemplates {
    TemplateReference<::BlackoutScreen> BlackoutScreen{"ui/overlays/BlackoutScreen"};
    TemplateReference<::LoadingIndicator> LoadingIndicator{"ui/overlays/LoadingIndicator"};
    TemplateReference<::PopupSystem> PopupSystem{"ui/overlays/PopupSystem"};
    TemplateReference<::PanelBackdropScreen> PanelBackdropScreen{"ui/overlays/PanelBackdrop"};
    TemplateReference<::HeaderBar> HeaderBar{"ui/shell/HeaderBar"};
    TemplateReference<Dialog> GenericDialog{"ui/dialogs/GenericDialog"};
    TemplateReference<Dialog> ErrorDialog{"ui/dialogs/ErrorDialog"};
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
    FIELDS(UiTemplates, BlackoutScreen, LoadingIndicator, PopupSystem, PanelBackdropScreen, HeaderBar, GenericDialog,
           ErrorDialog, OfferScreen, RewardPresenterScreen, ShowItemListScreen, CheckoutButton, StoreScreen,
           RacePassExplainerScreen, UnlockAllItemsScreen, UnlockAllItemsConfirmationScreen, MailboxScreen,
           NewsFeedScreen, MusicPlayerScreen)
};

class CommonTemplates {
public:
    static const UiTemplates& Ui() {
        static const auto& templates = *new UiTemplates;
        return templates;
    }
};
