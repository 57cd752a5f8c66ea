/*
 * Builds a dialog, shows it and hands back the option that was taken. DialogBuilder gathers the
 * settings; Dialog::Show() copies a template, has Setup() fill the copy and passes it to the
 * popups. The buttons and the back key lead to Choose(), which raises OnOptionSelected, and that
 * is what Show() waits for.
 */
#include "ui/Dialog.h"

#include <algorithm>

#include "foundation/InstancingStage.h"
#include "ui/CommonTemplates.h"
#include "ui/PopupSystem.h"

REGISTER_TYPE(Dialog);

DialogBuilder& DialogBuilder::WithTitle(std::string title) { return Title = std::move(title), *this; }
DialogBuilder& DialogBuilder::WithBody(std::string body) { return Body = std::move(body), *this; }
DialogBuilder& DialogBuilder::AddOption(DialogOptionRef option) { return Options.push_back(std::move(option)), *this; }
DialogBuilder& DialogBuilder::AddOptions(const std::vector<DialogOptionRef>& options) {
    Options.insert(Options.end(), options.begin(), options.end());
    return *this;
}
DialogBuilder& DialogBuilder::WithPopupSystem(::PopupSystem& popupSystem) {
    OverridePopupSystem = true;
    // Only the address is kept, so the popup system has to live until Show() has used it.
    PopupSystem = &popupSystem;
    return *this;
}
DialogBuilder& DialogBuilder::WithTemplate(const Dialog& original) {
    OverrideTemplate = true;
    DialogTemplate = &original;
    return *this;
}
Task<DialogOptionRef> DialogBuilder::Show(CancelToken ct) const { return Dialog::Show(*this, std::move(ct)); }

DialogBuilder Dialog::CreateBuilderUsingTemplate() const { return DialogBuilder::Create().WithTemplate(*this); }

Task<DialogOptionRef> Dialog::Show(DialogBuilder builder, CancelToken ct) {
    const Dialog& original =
        builder.OverrideTemplate ? *builder.DialogTemplate : CommonTemplates::Ui().GenericDialog.Get();
    PopupSystem& popups = builder.OverridePopupSystem ? *builder.PopupSystem : *PopupSystem::Instance();
    const Ref<Dialog> dialog = &InstancingStage::InstantiateUi(original, [&](Dialog& copy) {
        // The copy is filled before the popups get it.
        copy.Setup(builder);
        popups.Show(copy);
    });
    co_return co_await WithScopes([dialog, ct](AsyncScopes& scopes) -> Task<DialogOptionRef> {
        // Added before the wait, so that the scope already owns the dialog, whichever way the wait
        // ends.
        scopes.Add([dialog]() -> Task<> { return DisposeDestroyAsync(dialog); });
        return dialog->OnOptionSelected.Next(ct);
    });
}

void Dialog::Setup(const DialogBuilder& builder) {
    // The template button is only the pattern for the copies below, not an option itself.
    OptionButtonTemplate->Owner().SetActive(false);
    Title->Owner().SetActive(builder.HasTitle());
    Title->SetText(builder.Title);
    Body->Owner().SetActive(builder.HasBody());
    Body->SetText(builder.Body);
    if (Icon) Icon->Owner().SetActive(bool(builder.Icon)), Icon->SetSprite(builder.Icon.Get());
    // With [OK, Cancel], where Cancel is the back action, BeginsOnWayBack puts the first focus on
    // Cancel, and on OK when it is false. Where no option matches, every button is marked.
    const auto first = std::ranges::find(builder.Options, builder.BeginsOnWayBack, &DialogOption::BackAction);
    for (const auto& option : builder.Options) {
        InstancingStage::InstantiateUiTemplate(*OptionButtonTemplate, [&](QvrButton& button) {
            button.SetText(option->Text);
            button.WrappedButton->TakesFocusFirst = first == builder.Options.end() || option == *first;
            button.OnClick().Add([this, option] { Choose(option); });
        });
    }
    PlayIntro();
    // It takes every press while it is the newest, also where no option answers to it.
    TakeBackKey([this, options = builder.Options] {
        // With several back options the first one counts.
        const auto back = std::ranges::find(options, true, &DialogOption::BackAction);
        if (back != options.end()) Choose(*back);
    });
}

void Dialog::Choose(const DialogOptionRef& option) {
    // Only the first choice is raised; a second press, or the back key after a button, does
    // nothing.
    if (!std::exchange(_choiceMade, true)) OnOptionSelected.Raise(option);
}
