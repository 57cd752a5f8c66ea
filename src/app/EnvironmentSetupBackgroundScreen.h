// What the player looks at while the game starts: the game's name, then one of the pictures that players took. Each
// start shows the next one, in an order of this device's own, so that none comes twice before all have been seen.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/DataAsset.h"
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/Fitters.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "foundation/DestroyOnDispose.h"
#include "foundation/LocalizedString.h"
#include "ui/effects/PictureBlur.h"

class LoadingScreenImageCollection final : public DataAsset {
public:
    struct Entry {
        std::string PlayerName;
        AssetReference<Texture> ImageResource;
        std::optional<Colour> AccentColor;
        FIELDS(Entry, PlayerName, ImageResource, AccentColor)
    };
    std::vector<Entry> Entries;
    FIELDS(LoadingScreenImageCollection, Entries)
};

class EnvironmentSetupBackgroundScreen final : public Component, public IRuntimeDestroyOnDispose {
public:
    void PlayLogoSequence();
    void SkipLogoSequence();  // the picture is in view at once
    bool IsLogosBeingShown() const { return _logosBeingShown; }
    void SetTargetBlurFactor(float target) { _blurFactorTarget = target; }  // the picture follows it slowly
    void FadeOutOverlays();  // makes room for what else is shown over the picture
    std::optional<Colour> AccentColor() const { return _entry.AccentColor; }

    void Awake() override;
    void Update() override;
    void OnDestroy() override { _loadingIndicatorSuppressScope.Dispose(); }
    FIELDS(EnvironmentSetupBackgroundScreen, LogoSequence, FadeOutOverlay, ImageTarget, ImageFitter, ImageEffect,
           ImageCreditsText, ImageCreditsFormatted, LoadingImages)

private:
    struct SaveData {
        int LastImageIndex = 0;
        int Seed = 0;
        FIELDS(SaveData, LastImageIndex, Seed)
    };
    void ChooseEntry();

    Ref<AnimationSequence> LogoSequence, FadeOutOverlay;
    Ref<RawImage> ImageTarget;
    Ref<AspectRatioFitter> ImageFitter;
    Ref<PictureBlur> ImageEffect;
    Ref<Label> ImageCreditsText;
    Ref<LocalizedString> ImageCreditsFormatted;  // {0} the player's name
    Ref<LoadingScreenImageCollection> LoadingImages;

    LoadingScreenImageCollection::Entry _entry;
    HeldAsset<Texture> _image;
    bool _logosBeingShown = false;
    float _blurFactorTarget = 1;
    Scope _loadingIndicatorSuppressScope;
};
