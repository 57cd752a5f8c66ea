/*
 * Plays the reward stages: each one switches itself on, shows its content, holds, and is later
 * sent off by Outro. Enter starts the intro without waiting for it, so a stage's own timing runs
 * alongside the animation. The experience and currency stages move numbers frame by frame and
 * redraw from local state that lives as long as the coroutine. The item stage differs in that
 * Intro has to come first and ShowItem then follows once for each item. Waits and counting use
 * unscaled time.
 */
#include "store/rewards/RewardStages.h"

#include <cmath>

#include "engine/core/Waits.h"
#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "foundation/TextFormat.h"
#include "foundation/TransformUtilities.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "gamedata/GameDatabase.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(FallbackRewardStage);
REGISTER_TYPE(CarItemRewardStageItemContainer);
REGISTER_TYPE(EarnableItemRewardStage);
REGISTER_TYPE(CarXpRewardStage);
REGISTER_TYPE(CurrencyRewardStage);

namespace {

// Unscaled, so a presentation keeps its pace when game time is slowed or stopped.
Task<> Hold(Seconds time, CancelToken ct) { return Delay(time, Clock::Unscaled, std::move(ct)); }

int Nearest(float value) { return int(std::nearbyint(value)); }  // halves to even

}  // namespace

void RewardStage::Enter() {
    Owner().SetActive(true);
    // Only queued: nothing here waits for the intro, so callers go on at once.
    UiAnimationUtility::QueueIntroAnimation(Owner(), *_introAnimation);
}

Task<> RewardStage::Outro(CancelToken ct) {
    co_await UiAnimationUtility::PlaySmoothlyAsync(*_outroAnimation, ct);
    // The stage may have been destroyed while the animation ran, and then its owner must not be
    // touched.
    if (IsAlive()) Owner().SetActive(false);
}

// ------------------------------------------------------------------------------------------------------------ anything

Task<> FallbackRewardStage::Show(const RewardStageInput& input, const IItemDisplayQueryResolver& queryResolver,
                                 CancelToken ct) {
    // A repeated Show replaces the card of the last one. Without a reward no new card is made, but
    // the stage still enters and holds.
    if (_spawnedItemDisplay) Destroy(&_spawnedItemDisplay->Owner());
    if (input.Reward) {
        _spawnedItemDisplay = &_itemDisplayTemplateSet->InstantiateItemDisplayForRewardContents(
            *input.Reward, queryResolver, *_itemDisplayContainer);
        TransformUtilities::StretchFillParent(_spawnedItemDisplay->Owner());
    }
    Enter();
    co_await Hold(_holdTime, ct);
}

// --------------------------------------------------------------------------------------------------------------- items

void EarnableItemRewardStage::Intro(bool isInView) {
    // Kept for ShowItem, which chooses the container by it.
    _isInView = isInView;
    // Both templates are hidden, so that only their copies are seen.
    _itemContainerTemplate->Owner().SetActive(false);
    _windowContainerTemplate->Owner().SetActive(false);
    // Starts the row of sounds afresh for this run of items.
    _shownItemCount = 0;
    Enter();
}

Task<> EarnableItemRewardStage::ShowItem(const EarnableItemRewardStageInput& input,
                                         const IItemDisplayQueryResolver& queryResolver, CancelToken ct) {
    // Both conditions are needed: an item that is no car gets the plain container even while the
    // car is in view. Container and display set are chosen by the same flag and have to stay a
    // pair.
    const bool hasWindow = _isInView && dynamic_cast<const CarDefinition*>(input.EarnedItem.Get());
    const auto& container = hasWindow ? _windowContainerTemplate : _itemContainerTemplate;
    const auto& displays = hasWindow ? _windowDisplayTemplateSet : _itemDisplayTemplateSet;
    const Ref item = &InstancingStage::InstantiateUiTemplate(*container, [&](CarItemRewardStageItemContainer& copy) {
        auto& card = displays->InstantiateEarnableItemDisplay(input.EarnedItem, queryResolver, *copy.ChildRoot);
        TransformUtilities::StretchFillParent(card.Owner());
    });
    // The index stops at the last sound: with three sounds, four items play 0, 1, 2 and 2.
    const auto sound = std::min(std::size_t(_shownItemCount++), _showItemSounds.size() - 1);
    SoundController::Instance()->PlayUiSound(_showItemSounds[sound].Get());
    co_await UiAnimationUtility::PlaySmoothlyAsync(*item->IntroAnimation, ct);
    co_await Hold(_holdTime, ct);
    // The item leaves and the garage reacts at the same time; the hold after it begins when both
    // animations have ended.
    co_await WhenAll({UiAnimationUtility::PlaySmoothlyAsync(*item->SendToGarageAnimation, ct),
                      UiAnimationUtility::PlaySmoothlyAsync(*_garagePunchAnimation, ct)});
    co_await Hold(_holdAfterSendToGarage, ct);
}

Task<> EarnableItemRewardStage::Outro(CancelToken ct) {
    // The intro was never awaited, so it could still be running and would play against the outro.
    _introAnimation->Kill();
    return RewardStage::Outro(std::move(ct));
}

// ---------------------------------------------------------------------------------------------------------- experience

CarXpRewardStage::Bar CarXpRewardStage::BarFor(const CarXpRewardStageInput& input,
                                               const LevelProgressionPathDefinition& path) {
    const auto& levels = path.Levels();
    int start = 0;
    // Cumulative XP counts from the first level, so what the earlier levels took is subtracted.
    // With levels of 100, 200 and 300 XP, a car in level index 1 that goes from 150 to 350 XP gets
    // start 100, range 200 and from 50; to would be 250 and is cut to 200, a full bar.
    for (int i = 0; i < input.LevelIndex.Before; ++i) start += levels[std::size_t(i)].XpToLevelUp;
    Bar bar;
    bar.range = levels[std::size_t(input.LevelIndex.Before)].XpToLevelUp;
    bar.from = float(input.CumulativeXp.Before - start);
    bar.to = std::clamp(float(input.CumulativeXp.After - start), 0.0f, float(bar.range));
    // A car that only now rises into the last level does not count as being there: the bar still
    // shows the level it came from.
    bar.isAtMaxLevel = !input.LevelIndex.Changed() && input.LevelIndex.Before == int(levels.size()) - 1;
    return bar;
}

void CarXpRewardStage::ShowLevels(const CarXpRewardStageInput& input, const Bar& bar) {
    for (const auto& each : _showAtMaxLevel) each->SetActive(bar.isAtMaxLevel);
    for (const auto& each : _hideAtMaxLevel) each->SetActive(!bar.isAtMaxLevel);
    // At the end of the way the bar stands between the last two levels.
    const int current = input.LevelIndex.Before + (bar.isAtMaxLevel ? 0 : 1);
    // Level indices start at zero, the numbers shown at one: index 3 gives 4 and 5. With ten
    // levels, a car that stays in index 9 gives 9 and 10.
    _levelNumberCurrent->SetText(FormatText(TextOf(_levelFormattedShortLocale), current));
    _levelNumberNext->SetText(FormatText(TextOf(_levelFormattedShortLocale), current + 1));
}

void CarXpRewardStage::ShowXp(const CarXpRewardStageInput& input, const Bar& bar, float shown) {
    _xpTarget->SetText(bar.isAtMaxLevel ? TextOf(_maxLocale)
                                        : FormatText("{0:N0}/{1:N0} XP", Nearest(shown), bar.range));
    // A level that takes no XP shows as full, which also avoids a division by zero.
    _xpFillTarget->SetValue(bar.range > 0 ? shown / float(bar.range) : 1);
    // What has not gone into the bar yet. With 50 XP at the start and 200 earned it begins at 200;
    // when the bar stops at 200, 50 are left, the part that reaches beyond this level. Both ends
    // are rounded alike, so the count starts exactly at the earned amount.
    _carXpDisplay->Setup(Nearest(bar.from) + input.EarnedXp - Nearest(shown));
}

Task<> CarXpRewardStage::Show(const CarXpRewardStageInput& input, const Car& car, CancelToken ct) {
    const Bar bar = BarFor(input, *car.LevelInfo().LevelProgressionPathDefinition);
    const IntBeforeAfter level = input.LevelIndex;
    // The copies belong to the coroutine, so nothing after the first wait reads the caller's
    // input.
    const CarXpRewardStageInput shownInput = input;
    Enter();
    ShowLevels(input, bar);
    _levelUpRoot->SetActive(false);
    _levelBarRoot->SetActive(true);
    float shown = bar.from;
    ShowXp(shownInput, bar, shown);
    co_await Hold(_startDelay, ct);
    _depleteAnimation->Play();
    while (shown < bar.to) {
        // The speed depends on the distance, so every fill takes _xpFillTime: 150 XP in 2 seconds
        // is 75 a second. Without a fill time one step reaches the end. If there is nothing to
        // fill, the loop does not run at all.
        const float step = _xpFillTime > 0 ? Time::UnscaledDeltaTime() * (bar.to - bar.from) / _xpFillTime : bar.to;
        shown = std::min(shown + step, bar.to);
        ShowXp(shownInput, bar, shown);
        co_await NextFrame(ct);
    }
    // Without a new level the bar stays on view for its hold time and the stage is done.
    if (!level.Changed()) co_return co_await Hold(_NoLevelUpHoldTime, ct);
    _levelBarRoot->SetActive(false);
    // Index 3 gives level 5, the same number that _levelNumberNext showed beside the bar.
    _levelUpTitle->SetText(FormatText(TextOf(_levelFormattedLocale), level.Before + 2));
    _levelUpRoot->SetActive(true);
    co_await UiAnimationUtility::PlaySmoothlyAsync(*_levelUpAnimation, ct);
    co_await Hold(_levelUpHoldTime, ct);
}

// --------------------------------------------------------------------------------------------------------------- money

void CurrencyRewardStage::PlaySoundOf(const Ref<CurrencyDefinition>& currency) const {
    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    for (const auto& [known, sound] :
         {std::pair{currencies.Cash, _cashSound}, std::pair{currencies.Credits, _creditsSound},
          std::pair{currencies.RacePasses, _racePassSound}, std::pair{currencies.ContractTokens, _contractTokensSound}})
        if (currency == known) return SoundController::Instance()->PlayUiSound(sound.Get());
    // A currency that is not in the list is reported here instead of getting a sound.
    D::Exception(std::make_exception_ptr(
        std::runtime_error("Currency type " + currency->DisplayName() + " not handled in CurrencyRewardStage")));
}

Task<> CurrencyRewardStage::Show(const CurrencyRewardStageInput& input, CancelToken ct) {
    CurrencyBundle left = input.EarnedCurrency, wallet;
    // The wallet on show holds only the currencies that were earned, with their amounts from
    // before the reward.
    for (const auto& part : left) wallet.Set(input.WalletContents.Before.GetPart(part.CurrencyDefinition));
    const CurrencyBundle earned = left;
    // Captures by reference, so each call draws the amounts as they are at that moment.
    const auto show = [&] {
        _walletDisplay->SetCurrencyBundle(wallet);
        _earnedCurrencyBundleItemDisplay->Setup(left);
    };
    Enter();
    show();
    // Only the first currency of the bundle is heard, even when several are counted.
    if (earned.begin() != earned.end()) PlaySoundOf(earned.begin()->CurrencyDefinition);
    co_await Hold(_startDelay, ct);
    _depleteAnimation->Play();
    float carry = 0;
    while (true) {
        // Currencies go over one after another: the first one with something left is emptied
        // before the next begins.
        const auto moving = std::ranges::find_if(left, [](const auto& part) { return part.Amount != 0; });
        if (moving == left.end()) break;
        // What is taken away is gone at once: nothing would count it down.
        int amount = moving->Amount;
        if (amount > 0 && _timeToTransferCurrency > 0) {
            // Taken from the whole amount earned and not from what is left, so the speed stays
            // even to the end.
            const float rate = float(earned.AmountOf(moving->CurrencyDefinition)) / _timeToTransferCurrency;
            carry += Time::UnscaledDeltaTime() * rate;
            // Fractions are carried from frame to frame. With 96 earned over 2 seconds and frames
            // of 1/32 second, each frame adds 1.5: the first moves 2 and leaves -0.5, the second
            // reaches 1.0 and moves none, the third reaches 2.5 and moves 2. The minimum keeps the
            // last step from taking more than is left.
            amount = carry > 1 ? std::min(Nearest(carry), amount) : 0;
            carry -= float(amount);
        }
        const CurrencyBundlePart moved(moving->CurrencyDefinition, amount);
        // The same part leaves one side and joins the other, so their sum stays the same in every
        // frame.
        left.Subtract(moved);
        wallet.Add(moved);
        show();
        co_await NextFrame(ct);
    }
    co_await Hold(_endDelay, ct);
}
