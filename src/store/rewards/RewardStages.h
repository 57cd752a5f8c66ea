// The stages of a reward presentation, each for one kind of reward. All times are real time.
#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/controls/Slider.h"
#include "engine/tween/AnimationSequence.h"
#include "foundation/Seconds.h"
#include "store/ItemDisplayTemplateSet.h"
#include "store/RewardStageInput.h"
#include "store/items/RewardDisplays.h"

class RewardStage : public Component {
public:
    virtual Task<> Outro(CancelToken ct);
    FIELDS(RewardStage, _introAnimation, _outroAnimation)

protected:
    void Enter();
    Ref<AnimationSequence> _introAnimation, _outroAnimation;
};

// Shows the reward's card for a moment.
class FallbackRewardStage final : public RewardStage {
public:
    Task<> Show(const RewardStageInput& input, const IItemDisplayQueryResolver& queryResolver, CancelToken ct);
    FIELDS_OF_DERIVED(FallbackRewardStage, RewardStage, _itemDisplayTemplateSet, _itemDisplayContainer, _holdTime)

private:
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet;
    Ref<RectTransform> _itemDisplayContainer;
    Seconds _holdTime = 1;
    Ref<ItemDisplayBase> _spawnedItemDisplay;
};

class CarItemRewardStageItemContainer final : public Component {
public:
    Ref<AnimationSequence> IntroAnimation, SendToGarageAnimation;
    Ref<RectTransform> ChildRoot;
    FIELDS(CarItemRewardStageItemContainer, IntroAnimation, SendToGarageAnimation, ChildRoot)
};

// Items one by one; the garage then comes to each and takes it in. A car that stands in view is seen through a window.
class EarnableItemRewardStage final : public RewardStage {
public:
    void Intro(bool isInView);
    Task<> ShowItem(const EarnableItemRewardStageInput& input, const IItemDisplayQueryResolver& queryResolver,
                    CancelToken ct);
    Task<> Outro(CancelToken ct) override;
    FIELDS_OF_DERIVED(EarnableItemRewardStage, RewardStage, _itemDisplayTemplateSet, _itemContainerTemplate,
                      _windowDisplayTemplateSet, _windowContainerTemplate, _garagePunchAnimation, _showItemSounds,
                      _holdTime, _holdAfterSendToGarage)

private:
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet, _windowDisplayTemplateSet;
    Ref<CarItemRewardStageItemContainer> _itemContainerTemplate, _windowContainerTemplate;
    Ref<AnimationSequence> _garagePunchAnimation;
    std::vector<Ref<AudioClip>> _showItemSounds;  // the last one is for all further items
    Seconds _holdTime = 1, _holdAfterSendToGarage = 1;
    int _shownItemCount = 0;
    bool _isInView = false;
};

// Fills the bar of the car's level, and celebrates when it is full.
class CarXpRewardStage final : public RewardStage {
public:
    Task<> Show(const CarXpRewardStageInput& input, const Car& car, CancelToken ct);
    FIELDS_OF_DERIVED(CarXpRewardStage, RewardStage, _xpFillTime, _startDelay, _NoLevelUpHoldTime, _levelUpHoldTime,
                      _depleteAnimation, _levelUpAnimation, _levelBarRoot, _levelUpRoot, _showAtMaxLevel,
                      _hideAtMaxLevel, _carXpDisplay, _levelNumberCurrent, _levelNumberNext, _levelUpTitle, _xpTarget,
                      _xpFillTarget, _levelFormattedLocale, _levelFormattedShortLocale, _maxLocale)

private:
    // The bar holds the level that the car starts in, and never runs past its end.
    struct Bar {
        int range = 0;
        float from = 0, to = 0;
        bool isAtMaxLevel = false;
    };
    static Bar BarFor(const CarXpRewardStageInput& input, const LevelProgressionPathDefinition& path);
    void ShowLevels(const CarXpRewardStageInput& input, const Bar& bar);
    void ShowXp(const CarXpRewardStageInput& input, const Bar& bar, float shown);

    Seconds _xpFillTime = 1, _startDelay, _NoLevelUpHoldTime, _levelUpHoldTime;
    Ref<AnimationSequence> _depleteAnimation, _levelUpAnimation;
    Ref<SceneObject> _levelBarRoot, _levelUpRoot;
    std::vector<Ref<SceneObject>> _showAtMaxLevel, _hideAtMaxLevel;
    Ref<CarXpDisplay> _carXpDisplay;
    Ref<Label> _levelNumberCurrent, _levelNumberNext, _levelUpTitle, _xpTarget;
    Ref<Slider> _xpFillTarget;
    Ref<LocalizedString> _levelFormattedLocale, _levelFormattedShortLocale, _maxLocale;
};

// Counts what was earned over into the wallet.
class CurrencyRewardStage final : public RewardStage {
public:
    Task<> Show(const CurrencyRewardStageInput& input, CancelToken ct);
    FIELDS_OF_DERIVED(CurrencyRewardStage, RewardStage, _timeToTransferCurrency, _startDelay, _endDelay,
                      _earnedCurrencyBundleItemDisplay, _walletDisplay, _depleteAnimation, _cashSound, _creditsSound,
                      _racePassSound, _contractTokensSound)

private:
    void PlaySoundOf(const Ref<CurrencyDefinition>& currency) const;
    Seconds _timeToTransferCurrency, _startDelay, _endDelay;  // 0: all of a currency at once
    Ref<CurrencyBundleItemDisplay> _earnedCurrencyBundleItemDisplay;
    Ref<CurrencyBundleDisplay> _walletDisplay;
    Ref<AnimationSequence> _depleteAnimation;
    Ref<AudioClip> _cashSound, _creditsSound, _racePassSound, _contractTokensSound;
};
