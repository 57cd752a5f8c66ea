/*
 * Low quality settings rule photos out, and the answer then comes only after the dialog has been
 * awaited.
 */
#include "shell/PhotoMode.h"

#include "app/GameplaySettings.h"
#include "shell/UiHelper.h"

Task<bool> MayTakePhotos(Ref<LocalizedString> whyNot, CancelToken ct) {
    const bool may = !GameplaySettings::LowQuality();
    if (!may) co_await UiHelper::ShowInfo({.Body = TextOf(whyNot)}, UiHelper::DialogTheme::Error, std::move(ct));
    co_return may;
}
