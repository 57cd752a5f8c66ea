// The one modal dialog of the game: a title, a body and a row of options.
//
//   const auto no = DialogOption::Create("No", true), yes = DialogOption::Create("Yes");
//   if (co_await DialogBuilder::Create().WithTitle("Leave?").AddOption(no).AddOption(yes).Show(ct) == yes) ...
#pragma once
#include "foundation/LocalizedString.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"

class Dialog;
class PopupSystem;

// Compared by identity: a dialog answers with the very object that was added.
class DialogOption {
public:
    const std::string Text;
    const bool BackAction;  // whether the back key chooses it
    static std::shared_ptr<const DialogOption> Create(std::string text, bool backAction = false) {
        return std::shared_ptr<const DialogOption>(new DialogOption(std::move(text), backAction));
    }

private:
    DialogOption(std::string text, bool backAction) : Text(std::move(text)), BackAction(backAction) {}
};
using DialogOptionRef = std::shared_ptr<const DialogOption>;

class DialogBuilder {
public:
    std::string Title, Body;
    Ref<Sprite> Icon;  // beside the body, or none
    std::vector<DialogOptionRef> Options;
    bool BeginsOnWayBack = false;  // keys; otherwise on what the dialog asks for
    bool OverridePopupSystem = false;
    Ref<::PopupSystem> PopupSystem;  // otherwise the app's own
    bool OverrideTemplate = false;
    Ref<const Dialog> DialogTemplate;  // otherwise the generic one

    static DialogBuilder Create() { return {}; }
    DialogBuilder& WithTitle(std::string title);
    DialogBuilder& WithBody(std::string body);
    DialogBuilder& AddOption(DialogOptionRef option);
    DialogBuilder& AddOptions(const std::vector<DialogOptionRef>& options);
    DialogBuilder& WithPopupSystem(::PopupSystem& popupSystem);
    DialogBuilder& WithTemplate(const Dialog& original);
    bool HasTitle() const { return !StringUtility::IsBlank(Title); }
    bool HasBody() const { return !StringUtility::IsBlank(Body); }
    Task<DialogOptionRef> Show(CancelToken ct = {}) const;
};

// The texts of a dialog that a screen holds.
struct DialogLocale {
    Ref<LocalizedString> Title, Body;
    FIELDS(DialogLocale, Title, Body)
};

class Dialog final : public AnimatedScreen {
public:
    // Raised once, with the chosen option.
    Event<DialogOptionRef> OnOptionSelected;

    // The dialog goes on every path: chosen, cancelled or failed.
    static Task<DialogOptionRef> Show(DialogBuilder builder, CancelToken ct = {});
    DialogBuilder CreateBuilderUsingTemplate() const;  // of a template

    FIELDS_OF_DERIVED(Dialog, AnimatedScreen, Title, Body, Icon, OptionButtonTemplate)

private:
    void Setup(const DialogBuilder& builder);
    void Choose(const DialogOptionRef& option);

    Ref<Label> Title, Body;
    Ref<Image> Icon;
    Ref<QvrButton> OptionButtonTemplate;
    bool _choiceMade = false;
};
