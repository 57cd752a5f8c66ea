/*
 * Keeps dialogs in a stack, shows the last one and dims what lies behind. Show and Queue make a
 * dialog a child of this object and put it at the top or the bottom; Evaluate, run each
 * LateUpdate, drops destroyed ones and sets activity, backdrop and input blocking to match.
 */
#include "ui/PopupSystem.h"

#include "engine/controls/Focus.h"
#include "foundation/D.h"
#include "foundation/ListUtility.h"
#include "ui/AppOverlay.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(PopupSystem);

PopupSystem* PopupSystem::Instance() { return AppOverlay(_instance, CommonTemplates::Ui().PopupSystem); }

void PopupSystem::Awake() {
    // With a dialog on the stack already, the backdrop stays as Show left it.
    if (_stack.empty()) ClearBackdropAtOnce();
}

void PopupSystem::ClearBackdropAtOnce() {
    _blackoutShowing = false;
    _blackoutShow->Kill();
    _blackoutHide->Play();
    _blackoutHide->Complete();
}

void PopupSystem::Adopt(SceneObject& dialog) {
    dialog.SetParent(&Owner(), false);
    dialog.SetLocalScale(Vec3{1});
    if (auto* rectangle = dialog.GetComponent<RectTransform>()) rectangle->StretchFillParent();
    dialog.AddComponent<FocusArea>();
}

void PopupSystem::Show(Component& target) {
    Adopt(target.Owner());
    _stack.push_back(&target.Owner());
    Evaluate();
}

void PopupSystem::Queue(Component& target) {
    Adopt(target.Owner());
    // The front is the bottom, so it waits until every dialog above it is gone.
    _stack.insert(_stack.begin(), &target.Owner());
}

void PopupSystem::Evaluate() {
    std::erase_if(_stack, [](const auto& dialog) { return !dialog; });
    // From the top down: of three, index 2 is switched on before 1 and 0 are switched off.
    for (std::size_t i = _stack.size(); i-- > 0;) _stack[i]->SetActive(i + 1 == _stack.size());
    const bool isWanted = !_stack.empty();
    if (isWanted != _blackoutShowing) {
        (isWanted ? _blackoutHide : _blackoutShow)->Kill();
        (isWanted ? _blackoutShow : _blackoutHide)->Play();
    }
    _blackoutShowing = isWanted;
    _inputBlockingCanvasGroup->SetInteractable(isWanted);
    _inputBlockingCanvasGroup->SetBlocksRaycasts(isWanted);
}

void PopupSystem::ClearAndReset() {
    std::erase_if(_stack, [](const auto& dialog) { return !dialog; });
    if (!_stack.empty()) {
        D::Warn("Clearing Popup system, but popup system still has Popups..!");
        for (const auto& dialog : std::exchange(_stack, {})) {
            dialog->SetParent(nullptr);
            D::Warn("Popup ejected from stack: " + dialog->Name());
        }
    }
    ClearBackdropAtOnce();
    // The backdrop is already marked hidden, so this starts no animation and only lifts the input
    // blocking.
    Evaluate();
}
