/*
 * Presents rewards one after another, each kind on a stage of its own, above a grid with a card
 * for each reward. Setup builds the grid and hides the stages, which serve as originals. Run then
 * walks through the inputs: it ends the active stage, fades the matching card and shows the reward
 * on a fresh copy of a stage. Inputs, containers and the running index go together by position.
 * The task ends after the player's tap and a last delay.
 */
#include "store/rewards/RewardPresenterScreen.h"

#include "engine/core/Waits.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/InstancingStage.h"
#include "foundation/TransformUtilities.h"
#include "ui/CommonTemplates.h"
#include "ui/lists/Sizing.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(RewardPresenterRewardContainer);
REGISTER_TYPE(RewardPresenterScreen);

Task<> RewardPresenterScreenBuilder::Show(CancelToken ct) const {
    return RewardPresenterScreen::Show(*this, std::move(ct));
}

// The builder is taken by value, because this coroutine is suspended for long and the caller's
// builder may be gone by then.
Task<> RewardPresenterScreen::Show(RewardPresenterScreenBuilder builder, CancelToken ct) {
    // Declared outside the scopes, so the sound stays muffled until they have closed the screen.
    const auto muffled = SoundController::Instance()->MuffleScope();
    co_await WithScopes([&](AsyncScopes& scopes) -> Task<> {
        auto& screen =
            scopes.Add(InstancingStage::InstantiateUi(CommonTemplates::Ui().RewardPresenterScreen.Get(),
                                                      [&](RewardPresenterScreen& copy) { copy.Setup(builder); }));
        return screen.Run(ct);
    });
}

void RewardPresenterScreen::Setup(const RewardPresenterScreenBuilder& builder) {
    constexpr std::size_t MostAtFullSize = 10;
    _builder = builder;
    _queryResolver = std::make_shared<GameDataItemDisplayQueryResolver>(builder.GameData(), builder.CarContext(),
                                                                        ItemDisplayFeatures::None);
    _blackoutRoot->SetActive(builder.WithBlackout());
    _rewardContainerTemplate->Owner().SetActive(false);
    for (const Ref<RewardStage> stage :
         {Ref<RewardStage>(_earnableItemRewardStage), Ref<RewardStage>(_carXpRewardStage),
          Ref<RewardStage>(_currencyRewardStage), Ref<RewardStage>(_fallbackRewardStage)})
        stage->Owner().SetActive(false);
    // An input without a reward still gets a container, only without a card. Skipping it would
    // shift the positions by which Run finds the card to fade.
    for (const auto& input : builder.RewardStageInputs()) {
        InstancingStage::InstantiateUiTemplate(*_rewardContainerTemplate, [&](RewardPresenterRewardContainer& copy) {
            if (input->Reward) {
                auto& card = _itemDisplayTemplateSet->InstantiateItemDisplayForRewardContents(
                    *input->Reward, *_queryResolver, *copy.ChildRoot);
                TransformUtilities::StretchFillParent(card.Owner());
            }
            _rewardContainerInstances.emplace_back(&copy);
        });
    }
    // From 11 rewards on, cells and spacing are halved, so a cell 200 wide becomes 100, and the
    // contents get a scale of 0.5 to match.
    if (_rewardContainerInstances.size() > MostAtFullSize) {
        _rewardGrid->SetCellSize(_rewardGrid->CellSize() / 2.0f);
        _rewardGrid->SetSpacing(_rewardGrid->Spacing() / 2.0f);
        for (const auto& container : _rewardContainerInstances)
            container->ChildRoot->Owner().AddComponent<FillsEnlarged>().Scale = 0.5f;
    }
    PlayIntro();
    // The empty handler takes the back key, so it does not cut the presentation short.
    TakeBackKey([] {});
}

Task<> RewardPresenterScreen::Run(CancelToken ct) {
    const auto alive = CancelOnDisposeCts::Create(ct, DestroyToken());  // the game may end between two rewards
    // From here on the waits end with the caller's token as well as with the screen's destruction.
    ct = alive.Token();
    const auto& inputs = _builder->RewardStageInputs();
    if (inputs.size() < 2) {
        _itemListRoot->SetActive(false);
    } else {
        SoundController::Instance()->PlayUiSound(_spreadSfx.Get());
        co_await Delay(_startDelay, Clock::Unscaled, ct);
    }
    // There is no step in the loop head because the branches advance next. For item, item,
    // currency the first pass shows 0 and 1 and leaves next at 2, and the second pass shows 2.
    for (std::size_t next = 0; next < inputs.size();) {
        // Ending the old stage at the start of a pass, not at its end, leaves the last one
        // standing while the screen waits for the tap. On the first pass there is none.
        co_await EndStage(ct);
        ThrowIfCancelled(ct);
        if (dynamic_cast<const EarnableItemRewardStageInput*>(inputs[next].get())) {
            co_await ShowItems(next, ct);
        } else {
            _rewardContainerInstances[next]->FadeAnimation->Play();
            co_await ShowOther(*inputs[next++], ct);
        }
    }
    co_await _tapToContinue->Show(ct);
    co_await Delay(_endDelay, Clock::Unscaled, ct);
}

// Copies the hidden original under the same parent. EndStage must have run before, since
// _activeStage remembers a single stage and the former copy would otherwise never be destroyed.
template<class T>
T& RewardPresenterScreen::Begin(const Ref<T>& original) {
    T& stage = InstancingStage::InstantiateUi(*original, original->Owner().Parent());
    _activeStage = &stage;
    return stage;
}

// All that follow each other, on one stage.
Task<> RewardPresenterScreen::ShowItems(std::size_t& next, CancelToken ct) {
    auto& stage = Begin(_earnableItemRewardStage);
    stage.Intro(!_builder->WithBlackout());
    const auto& inputs = _builder->RewardStageInputs();
    for (; next < inputs.size(); ++next) {
        const auto* item = dynamic_cast<const EarnableItemRewardStageInput*>(inputs[next].get());
        // Leaves next at the first input of another kind, where Run continues. Run has already
        // tested the first one, so at least one item is shown.
        if (!item) break;
        _rewardContainerInstances[next]->FadeAnimation->Play();
        co_await stage.ShowItem(*item, *_queryResolver, ct);
    }
}

Task<> RewardPresenterScreen::ShowOther(const RewardStageInput& input, CancelToken ct) {
    const auto* experience = dynamic_cast<const CarXpRewardStageInput*>(&input);
    // The experience stage needs a car; without one the reward goes on to the fallback stage.
    if (experience && _builder->CarContext())
        return Begin(_carXpRewardStage).Show(*experience, *_builder->CarContext(), std::move(ct));
    if (const auto* money = dynamic_cast<const CurrencyRewardStageInput*>(&input))
        return Begin(_currencyRewardStage).Show(*money, std::move(ct));
    return Begin(_fallbackRewardStage).Show(input, *_queryResolver, std::move(ct));
}

Task<> RewardPresenterScreen::EndStage(CancelToken ct) {
    if (!_activeStage) co_return;
    co_await _activeStage->Outro(ct);
    // Tested again, as the stage may have been destroyed during the wait for its outro.
    if (_activeStage) Destroy(&_activeStage->Owner());
    _activeStage = {};
}
