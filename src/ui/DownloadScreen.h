// Shows how far a download is.
#pragma once
#include "engine/controls/Slider.h"
#include "engine/ui/Label.h"
#include "foundation/DownloadProgress.h"
#include "foundation/LocalizedString.h"
#include "ui/AnimatedScreen.h"

class DownloadScreen;

class DownloadScreenBuilder {
public:
    // Has to be set before Instantiate, which dereferences it; Create sees to that.
    Ref<const DownloadScreen> Template;
    std::optional<DownloadProgress> InitialProgress;
    // Only red, green and blue are used: Setup keeps the alpha of each graphic.
    std::optional<Colour> AccentColor;

    static DownloadScreenBuilder Create(const DownloadScreen& original);
    // The comma operator assigns first and then yields the builder, so that calls can be chained.
    DownloadScreenBuilder& WithInitialProgress(DownloadProgress progress) { return InitialProgress = progress, *this; }
    DownloadScreenBuilder& WithAccentColor(Colour color) { return AccentColor = color, *this; }
    static DownloadProgress NoProgress() { return {}; }
    DownloadScreen& Instantiate() const;
};

class DownloadScreen final : public AnimatedScreen {
public:
    static DownloadScreen& Instantiate(const DownloadScreenBuilder& builder);
    void SetDownloadProgress(DownloadProgress progress);  // as often as one likes: the text follows more slowly
    // Rises fast at first and slows towards the end: 0 stays 0, 0.5 becomes about 0.70, and 1
    // stays 1. The fraction must not exceed 1, since a negative base with this exponent gives NaN.
    static float GetRemappedProgress(float fraction) { return 1 - std::pow(1 - fraction, 1.75f); }

    void Update() override;
    FIELDS_OF_DERIVED(DownloadScreen, AnimatedScreen, DownloadingString, Info, Progress, AccentColorGraphics,
                      UpdateInterval, ProgressBarChangeRate, ProgressBarMinDelta)

private:
    void Setup(const DownloadScreenBuilder& builder);
    void UpdateLabel();
    Task<> StaggeredUpdateFetch(CancelToken ct);
    // Built on the staggered _progress, which Update therefore approaches in small leaps of its
    // target.
    float ShownFraction() const { return GetRemappedProgress(_hasProgress ? _progress.Percent.Value0To1() : 0); }

    Ref<LocalizedString> DownloadingString;
    Ref<Label> Info;
    Ref<Slider> Progress;
    std::vector<Ref<Graphic>> AccentColorGraphics;
    float UpdateInterval = 0.5f;
    float ProgressBarChangeRate = 4, ProgressBarMinDelta = 0.0005f;
    // Goes true with the initial progress or the first report and is not reset; the coroutine
    // waits for it.
    bool _hasProgress = false;
    DownloadProgress _enqueuedProgress, _progress;  // as reported last, and as shown
};
