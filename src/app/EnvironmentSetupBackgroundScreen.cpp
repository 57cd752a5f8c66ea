/*
 * Picks a picture for this start, shows it with its credits and lets its blur approach a target
 * frame by frame. Awake chooses and loads the picture, and Update moves the blur from then on. The
 * logo sequence runs beside that and holds back the loading indicator until it has ended or the
 * overlays fade out.
 */
#include "app/EnvironmentSetupBackgroundScreen.h"

#include "engine/core/Time.h"
#include "foundation/ListUtility.h"
#include "foundation/MathUtility.h"
#include "foundation/TextFormat.h"
#include "foundation/ui/TextLocalizer.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "gamedata/storage/LocalJsonStorage.h"
#include "ui/LoadingIndicator.h"

REGISTER_TYPE(LoadingScreenImageCollection);
REGISTER_TYPE(EnvironmentSetupBackgroundScreen);

void EnvironmentSetupBackgroundScreen::ChooseEntry() {
    // A copy, so that shuffling leaves the shared collection in its order.
    auto entries = LoadingImages->Entries;
    if (entries.empty()) return;
    auto file = LocalJsonStorage::GetRootCacheStorage().LoadOrCreate<SaveData>(
        "LoadingScreenBackgroundImageData", [] { return SaveData{0, Random::Below(std::numeric_limits<int>::max())}; });
    // The stored seed gives the same order at each start, so a stored index is enough to continue.
    // With three entries, index 1 becomes 2, and then 3, which is past the end and wraps to 0.
    ListUtility::ShuffleWithSeed(entries, file.Data.Seed);
    auto& index = file.Data.LastImageIndex;
    if (++index < 0 || std::size_t(index) >= entries.size()) index = 0;
    _entry = entries[std::size_t(index)];
    file.TrySave();
}

void EnvironmentSetupBackgroundScreen::Awake() {
    ChooseEntry();
    if (!Assets::Exists(_entry.ImageResource.Key)) return;
    _image.Set(_entry.ImageResource);
    ImageTarget->SetTexture(_image.Get());
    ImageFitter->SetAspectRatio(float(_image->Width()) / float(_image->Height()));
    // The blur begins at its target, so it does not drift when the picture first appears.
    ImageEffect->SetFactor(_blurFactorTarget);
    TextLocalizerUtility::Localize(*ImageCreditsText, ImageCreditsFormatted, {_entry.PlayerName});
}

void EnvironmentSetupBackgroundScreen::Update() {
    ImageEffect->SetFactor(
        MathUtility::LerpOverTime(ImageEffect->Factor(), _blurFactorTarget, 2.5f, Time::DeltaTime()));
}

void EnvironmentSetupBackgroundScreen::PlayLogoSequence() {
    _logosBeingShown = true;
    _loadingIndicatorSuppressScope = LoadingIndicator::Instance()->GlobalSuppressScope();
    [](this auto, Ref<EnvironmentSetupBackgroundScreen> screen) -> Task<> {
        co_await UiAnimationUtility::QueueIntroAnimationAwaitable(screen->Owner(), *screen->LogoSequence);
        // The screen may have been destroyed during the animation.
        if (!screen) co_return;
        screen->_logosBeingShown = false;
        screen->_loadingIndicatorSuppressScope.Dispose();
    }(Ref(this))
                                                                       .Forget();
}

void EnvironmentSetupBackgroundScreen::SkipLogoSequence() {
    LogoSequence->Play();
    LogoSequence->Complete();
}

void EnvironmentSetupBackgroundScreen::FadeOutOverlays() {
    _loadingIndicatorSuppressScope.Dispose();
    FadeOutOverlay->Play();
}
