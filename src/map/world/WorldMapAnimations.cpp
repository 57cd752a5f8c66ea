// What the map plays when a key was earned, a district opens or a contract begins.
#include "engine/core/Waits.h"
#include "foundation/SequenceUtilities.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "foundation/ui/UiUtilities.h"
#include "map/WorldMapScreen.h"
#include "map/layout/WorldMapDistrict.h"
#include "map/layout/WorldMapDistrictLockIcon.h"
#include "map/layout/WorldMapTransform.h"
#include "map/places/ContractIcons.h"
#include "map/places/LocationIcons.h"
#include "map/places/WorldMapContractStartedIntroAnimation.h"
#include "model/DistrictUtilities.h"
#include "ui/GlobalBack.h"
#include "ui/QvrTapToContinue.h"
#include "world/sound/SoundController.h"

// Without header, way back, offers and touches on the map.
struct WorldMapScreen::LockDown {
    Scope Header, Back, Input;
};

std::shared_ptr<WorldMapScreen::LockDown> WorldMapScreen::BlockEverything() {
    _inputBlocker->SetActive(true);
    for (const auto& icon : _blackmarketIcons) icon->UpdateSelection(&Owner());
    return std::make_shared<LockDown>(HeaderBar::Instance()->HideScope(), GlobalBack::BackBlockerScope(),
                                      Scope([self = Ref(this)] {
                                          if (!self) return;
                                          self->_inputBlocker->SetActive(false);
                                          if (self->_hasSelection) return;
                                          for (const auto& icon : self->_blackmarketIcons) icon->UpdateSelection({});
                                      }));
}

// Set while one plays.
Scope WorldMapScreen::PlayingScope() {
    _isPlayingAnimationSequence = true;
    return Scope([self = Ref(this)] {
        if (self) self->_isPlayingAnimationSequence = false;
    });
}

void WorldMapScreen::ResetSelection() {
    std::exchange(_selectedWorldMapOnDeselectSequence, {}).Complete();
    *_selectionZoomPostModification = {};
    _worldMapTransform->SyncMapWithState();
    UpdateSelection(nullptr);
}

Task<> WorldMapScreen::OpenForAnimation() {
    Open();
    return UiUtilities::ForceUpdateCanvasesOncePerFrame(DestroyToken());
}

Task<> WorldMapScreen::Play(Sequence sequence) {
    _animation = sequence;
    return UiAnimationUtility::PlaySmoothlyAsync(std::move(sequence), DestroyToken());
}

// Who is led elsewhere while it plays gets the header and the way back at once.
void WorldMapScreen::EndAnimation() {
    if (!_isPlayingAnimationSequence) return;
    _tapToContinue->Continue();
    if (_animation.IsPlaying()) _animation.Complete();
}

// ------------------------------------------------------------------------------------------------------- parts of them

// Holds the animation until the player goes on.
void WorldMapScreen::AppendTapToContinue(Sequence& sequence) {
    sequence.AppendCallback([this] {
        if (!_open) return;
        [](Tween animation, QvrTapToContinue& prompt, CancelToken ct) -> Task<> {
            animation.Pause();
            co_await prompt.Show(std::move(ct));
            animation.Play();
        }(_animation, *_tapToContinue, DestroyToken())
                                                                             .Forget();
    });
    sequence.AppendInterval(0.1f);
}

// The interface makes room.
Sequence WorldMapScreen::FocusStep(const WorldMapDistrict& district) {
    auto step = _worldMapTransform->GenerateTweenSequence(
        _worldMapTransform->GetFocusPositionForTarget(district.DistrictBounds()), 0, _clickTweenDuration,
        _clickTweenEase);
    step.Join(_hideUiAnimation->GenerateSequence());
    return step;
}

// The interface comes back, and the icons with it.
void WorldMapScreen::AppendPresentUi(Sequence& sequence, const Reveals& reveals) const {
    sequence.Append(_presentUiAnimation->GenerateSequence());
    for (const auto& reveal : reveals) sequence.Join(reveal->GenerateSequence());
}

WorldMapScreen::Reveals WorldMapScreen::RevealsOfContracts(
    const std::function<bool(const WorldMapContractIcon&)>& wanted) const {
    auto icons = _contractIcons;
    std::erase_if(icons, [&](const auto& icon) { return !wanted(*icon); });
    std::ranges::stable_sort(icons, {}, [](const auto& icon) { return icon->Owner().Position().x; });
    Reveals reveals;
    for (const auto& icon : icons) reveals.emplace_back(&icon->RevealAnimation());
    return reveals;
}

void WorldMapScreen::AddRevealsOfPlaces(Reveals& reveals, const DistrictDefinition* leavesOutLockOf) const {
    for (const auto& lock : _districtLockIcons)
        if (lock->DistrictDefinition() != leavesOutLockOf) reveals.emplace_back(&lock->RevealAnimation());
    for (const auto& icon : _garageIcons) reveals.emplace_back(&icon->RevealAnimation());
    for (const auto& icon : _blackmarketIcons) reveals.emplace_back(&icon->RevealAnimation());
    for (const auto& icon : _carDealerIcons) reveals.emplace_back(&icon->RevealAnimation());
    if (_newsFeedIcon) reveals.emplace_back(&_newsFeedIcon->RevealAnimation());
}

// --------------------------------------------------------------------------------------------------------------- a key

Task<> WorldMapScreen::PlayKeyEarnedAnimation(Ref<DistrictDefinition> district, int keyCount) {
    const Ref self = this;
    ResetSelection();
    const auto playing = PlayingScope();
    const auto muffled = SoundController::Instance()->MuffleScope();
    const auto shown = Find(district);
    if (!shown) throw std::runtime_error("The map lacks " + district->DisplayName());
    const auto& lock = shown->DistrictLock();
    co_await OpenForAnimation();
    const auto blocked = BlockEverything();
    lock->SetValues(keyCount - 1, true, true);
    const bool unlocks = keyCount == int(district->KeyContracts.size());

    Sequence sequence;
    sequence.Append(lock->ResetAnimation().GenerateSequence()).Append(FocusStep(*shown)).AppendInterval(0.5f);
    sequence.AppendCallback([lock, keyCount] { lock->SetValues(keyCount, true, false); }).AppendInterval(0.5f);
    AppendTapToContinue(sequence);
    if (unlocks) {
        sequence.Append(shown->GenerateUnlockSequence(false));
        AppendTapToContinue(sequence);
    }
    sequence.AppendCallback([blocked] { blocked->Header.Dispose(), blocked->Back.Dispose(); });
    auto reveals = RevealsOfContracts([](const auto&) { return true; });
    AddRevealsOfPlaces(reveals, district.Get());
    AppendPresentUi(sequence, reveals);
    co_await Play(sequence);
    if (!self) co_return;
    if (unlocks) SelectDistrict(*district, false);
    blocked->Input.Dispose();
}

// ---------------------------------------------------------------------------------------------------------- a contract

// Each begins when the one before is half done.
static void AppendOneAfterTheOther(Sequence& sequence, const std::vector<Ref<AnimationSequence>>& reveals) {
    float delay = 0;
    for (const auto& reveal : reveals) {
        auto step = reveal->GenerateSequence();
        const float duration = step.Duration();
        step.SetDelay(delay);
        if (reveal == reveals.front())
            sequence.Append(step);
        else
            sequence.Join(step);
        delay += duration / 2;
    }
}

Task<> WorldMapScreen::PlayContractIntroAnimation(Ref<Contract> contract) {
    ResetSelection();
    const auto muffled = SoundController::Instance()->MuffleScope();
    const auto playing = PlayingScope();
    const bool closesAtEnd = !_open;
    co_await OpenForAnimation();
    const auto blocked = BlockEverything();

    Sequence sequence;
    sequence.Append(_contractStartedIntroAnimation->SetupForContractAndGenerateIntroSequence(Player(), contract));
    sequence.Join(_hideUiAnimation->GenerateSequence());
    AppendTapToContinue(sequence);
    sequence.Append(_contractStartedIntroAnimation->GenerateOutroSequence());
    auto districts = _districts;
    std::ranges::stable_sort(districts, {},
                             [](const auto& shown) { return shown->DistrictBounds().Owner().Position().x; });
    for (const auto& district : districts) {
        const auto reveals = RevealsOfContracts([&](const auto& icon) {
            return icon.Contract() == contract &&
                   &DistrictUtilities::GetDistrictForActivity(*icon.Activity()) == district->DistrictDefinition();
        });
        if (reveals.empty()) continue;
        sequence.Append(FocusStep(*district));
        AppendOneAfterTheOther(sequence, reveals);
    }
    sequence.AppendInterval(0.5f);
    AppendTapToContinue(sequence);
    sequence.AppendCallback([this, blocked, closesAtEnd, contract] {
        if (closesAtEnd) {
            CloseAfterAnimation(blocked).Forget();
        } else {
            *blocked = {};
            BeginKeysAt(WhatIsOpenOf(contract));
        }
    });
    auto reveals = RevealsOfContracts([&](const auto& icon) { return icon.Contract() != contract; });
    AddRevealsOfPlaces(reveals);
    AppendPresentUi(sequence, reveals);
    co_await Play(sequence);
}

Task<> WorldMapScreen::CloseAfterAnimation(std::shared_ptr<LockDown> blocked) {
    auto animation = _animation;
    const auto ct = DestroyToken();
    animation.Pause();
    Close(false);
    co_await Delay(_transition.Duration() + 0.05f, Clock::Scaled, ct);
    animation.Complete();
    *blocked = {};
}

// ---------------------------------------------------------------------------------------------------------- a district

Task<> WorldMapScreen::PlayDistrictFocusAnimation(Ref<DistrictDefinition> district) {
    const auto shown = Find(district);
    if (!shown) co_return;
    const auto playing = PlayingScope();
    co_await OpenForAnimation();
    const auto blocked = BlockEverything();
    Sequence sequence = FocusStep(*shown);
    sequence.AppendInterval(0.5f);
    AppendTapToContinue(sequence);
    sequence.AppendCallback([blocked] { *blocked = {}; });
    auto reveals = RevealsOfContracts([](const auto&) { return true; });
    AddRevealsOfPlaces(reveals);
    AppendPresentUi(sequence, reveals);
    co_await Play(sequence);
}

// --------------------------------------------------------------------------------------------------------- any of them

void WorldMapScreen::PlayRandomKeyEarnedAnim() {
    const auto lock = SequenceUtilities::RandomOrDefault(_districtLockIcons);
    if (!lock) return;
    const auto& district = lock->DistrictDefinition();
    PlayKeyEarnedAnimation(district, int(district->KeyContracts.size())).Forget();
}

void WorldMapScreen::PlayRandomContractIntroAnim() {
    const auto& car = Player().ActiveCar();
    if (!car) return;
    if (const auto contract = SequenceUtilities::RandomOrDefault(car->ContractsInfo().Contracts()))
        PlayContractIntroAnimation(contract).Forget();
}
