/*
 * Shows a toast made from its template and destroys it when its animation has ended. One reference
 * per run, shared by all kinds of toast, holds the one on display, and a new toast removes that
 * one first.
 */
#include "ui/Toast.h"

#include "engine/core/PerRun.h"
#include "foundation/InstancingStage.h"
#include "foundation/StringUtility.h"
#include "foundation/ui/UiAnimationUtility.h"

REGISTER_TYPE(ToastDisplay);
REGISTER_TYPE(Toast);

void ToastDisplay::Setup(const std::string& text) {
    if (StringUtility::IsBlank(text))
        _dynamicText->Owner().SetActive(false);
    else
        _dynamicText->SetText(text);
}

Task<> ToastDisplay::Play() { return UiAnimationUtility::PlaySmoothlyAsync(*_animation, DestroyToken()); }

Task<> Toast::Show(std::string text) const {
    static PerRun<Ref<ToastDisplay>> shown;
    if (*shown) Destroy(&(*shown)->Owner());
    const Ref<ToastDisplay> display =
        &InstancingStage::InstantiateUi(*DisplayTemplate, [&](ToastDisplay& copy) { copy.Setup(text); });
    *shown = display;
    co_await display->Play();
    // A later toast may have destroyed this one while it played; the reference is then empty.
    if (display) Destroy(&display->Owner());
}
