/*
 * Makes a link through a callback on first use, then hands the kept one to the share sheet until
 * the target changes.
 */
#include "garage/LinkSharingScreen.h"

#include "engine/services/ShareSheet.h"
#include "foundation/D.h"
#include "foundation/LocalizedString.h"
#include "shell/UiHelper.h"
#include "ui/LoadingIndicator.h"

Task<bool> LinkSharingScreen::ShareLink(std::string target, std::function<Task<std::string>()> make) {
    if (_link.empty() || target != _target) {
        if (!co_await UiHelper::TryOrTell(MakeLink(std::move(make)), DestroyToken())) co_return false;
        // Set only after success: if b fails after a was shared, link and target both still belong
        // to a, and b is made anew next time.
        _target = target;
    }
    ShareSheet::ShareLink(_link);
    _toast->Show(TextOf(_linkCopiedLocale)).Forget();
    co_return true;
}

Task<> LinkSharingScreen::MakeLink(std::function<Task<std::string>()> make) {
    const auto loading = LoadingIndicator::Instance()->ShowScope(TextOf(_sharingLocale),
                                                                 LoadingIndicatorFeature::FullScreenLoadingIndicator);
    _link = co_await make();
    D::Log("Share link: {0}", _link);
}
