// What all dialogs have alike in which players type: two buttons, of which one wakes up as soon as there is something
// to submit. The player writes at once; Enter goes on to what is still empty, and submits as soon as that can be done.
// Escape goes back.
#pragma once
#include "foundation/InstancingStage.h"
#include "ui/AnimatedScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/PopupSystem.h"
#include "ui/QvrButton.h"

class EntryDialog : public AnimatedScreen {
public:
    Event<bool> OnResult;  // whether the player submits
    void Start() override;
    void Update() override;
    FIELDS_OF_DERIVED(EntryDialog, AnimatedScreen, _cancelButton, _submitButton)

    // Lets a dialog answer and take its leave. What the player submitted is read while the dialog is still there.
    template<class Result, class Dialog, class Builder>
    static Task<Result> Show(const TemplateReference<Dialog>& original, Builder builder, CancelToken ct);

protected:
    virtual bool CanSubmit() const = 0;
    void ListenToButtons();
    Ref<QvrButton> _cancelButton, _submitButton;

private:
    void GoOn();
    bool _isDone = false;  // says the player, by Enter
};

// A copy on top of the popups.
template<class Popup>
Popup& OpenPopup(const TemplateReference<Popup>& original, const std::function<void(Popup&)>& setup) {
    return InstancingStage::InstantiateUi(original.Get(), [&](Popup& copy) {
        setup(copy);
        PopupSystem::Instance()->Show(copy);
    });
}

template<class Result, class Dialog, class Builder>
Task<Result> EntryDialog::Show(const TemplateReference<Dialog>& original, Builder builder, CancelToken ct) {
    return WithScopes([&original, builder, ct](AsyncScopes& scopes) -> Task<Result> {
        auto& dialog = scopes.Add(OpenPopup<Dialog>(original, [&](Dialog& copy) { copy.Setup(builder); }));
        if (!co_await dialog.OnResult.Next(ct)) co_return Result();
        co_return dialog.Submitted();
    });
}
