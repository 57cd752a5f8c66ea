/*
 * Builds a download screen from a template and shows progress in two steps. Reports land in
 * _enqueuedProgress at whatever rate they come; a coroutine started by Setup copies them to
 * _progress at intervals and rewrites the text. Update moves the bar each frame towards a fraction
 * derived from _progress, so the bar too follows the staggered value and not the latest report.
 */
#include "ui/DownloadScreen.h"

#include "engine/core/Waits.h"
#include "foundation/InstancingStage.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(DownloadScreen);

DownloadScreenBuilder DownloadScreenBuilder::Create(const DownloadScreen& original) {
    DownloadScreenBuilder builder;
    builder.Template = &original;
    return builder;
}
DownloadScreen& DownloadScreenBuilder::Instantiate() const { return DownloadScreen::Instantiate(*this); }

DownloadScreen& DownloadScreen::Instantiate(const DownloadScreenBuilder& builder) {
    return InstancingStage::InstantiateUi(*builder.Template, [&](DownloadScreen& screen) { screen.Setup(builder); });
}

void DownloadScreen::Setup(const DownloadScreenBuilder& builder) {
    PlayIntro();
    if (builder.AccentColor)
        for (const auto& graphic : AccentColorGraphics)
            graphic->SetColour(builder.AccentColor->WithAlpha(graphic->GetColour().a));
    // Both values are set, so the first label and bar already show this progress. Without it the
    // label has no byte counts and the coroutine waits for the first report.
    if (builder.InitialProgress) {
        _hasProgress = true;
        _enqueuedProgress = _progress = *builder.InitialProgress;
    }
    // Set outright, so that the bar starts here instead of gliding from the template's value.
    Progress->SetValue(ShownFraction());
    UpdateLabel();
    StaggeredUpdateFetch(DestroyToken()).Forget();
}

void DownloadScreen::SetDownloadProgress(DownloadProgress progress) {
    _hasProgress = true;
    _enqueuedProgress = progress;
}

void DownloadScreen::UpdateLabel() {
    const std::string text = TextOf(DownloadingString);
    Info->SetText(_hasProgress ? fmt::format("{} {}/{}", text, StringUtility::BytesToString(_progress.AcquiredBytes),
                                             StringUtility::BytesToString(_progress.TotalBytes))
                               : text);
}

// The text changes at most once in an interval; only the end shows at once.
Task<> DownloadScreen::StaggeredUpdateFetch(CancelToken ct) {
    if (!_hasProgress) co_await WaitUntil([this] { return _hasProgress; }, ct);
    // The body runs at least once, even for a download that begins complete. After 100 percent the
    // loop ends, and later reports no longer reach the text or the bar.
    do {
        co_await WhenAny(Delay(UpdateInterval, Clock::Scaled, ct),
                         WaitUntil([this] { return _enqueuedProgress.Percent.Is100PercentOrMore(); }, ct));
        // Checked before the members are touched again.
        ThrowIfCancelled(ct);
        _progress = _enqueuedProgress;
        UpdateLabel();
    } while (!_progress.Percent.Is100PercentOrMore());
}

void DownloadScreen::Update() {
    Progress->SetValue(MathUtility::LerpOverTime(Progress->Value(), ShownFraction(), ProgressBarChangeRate,
                                                 ProgressBarMinDelta, Time::UnscaledDeltaTime()));
}
