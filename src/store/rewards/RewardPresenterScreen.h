// The screen of a reward presentation. Its stages lie in its template; each reward gets a copy of the one for its kind,
// and items that follow each other share one.
#pragma once
#include "engine/ui/LayoutGroup.h"
#include "store/RewardPresenterScreenBuilder.h"
#include "store/rewards/RewardStages.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrTapToContinue.h"

// Runs a sequence of reward stages behind a single static entry point. Show takes the builder by
// value, and Setup and Run, both private, split preparation from the presentation itself. Items go
// through ShowItems and the other kinds of input through ShowOther. The stage on view is held in
// _activeStage, which Begin and EndStage share.
class RewardPresenterRewardContainer final : public Component {
public:
    Ref<AnimationSequence> FadeAnimation;  // its turn has come
    Ref<RectTransform> ChildRoot;
    FIELDS(RewardPresenterRewardContainer, FadeAnimation, ChildRoot)
};

class RewardPresenterScreen final : public AnimatedScreen {
public:
    static Task<> Show(RewardPresenterScreenBuilder builder, CancelToken ct);
    FIELDS_OF_DERIVED(RewardPresenterScreen, AnimatedScreen, _startDelay, _endDelay, _blackoutRoot,
                      _itemDisplayTemplateSet, _itemListRoot, _rewardGrid, _rewardContainerTemplate, _tapToContinue,
                      _spreadSfx, _earnableItemRewardStage, _carXpRewardStage, _currencyRewardStage,
                      _fallbackRewardStage)

private:
    void Setup(const RewardPresenterScreenBuilder& builder);
    Task<> Run(CancelToken ct);
    // The position is a reference, so the caller's own index can move on by several inputs when
    // items share a stage.
    Task<> ShowItems(std::size_t& next, CancelToken ct);
    Task<> ShowOther(const RewardStageInput& input, CancelToken ct);
    Task<> EndStage(CancelToken ct);
    // Gives back the concrete type, because the Show methods of the stages differ in their
    // parameters and RewardStage declares none.
    template<class T>
    T& Begin(const Ref<T>& original);

    Seconds _startDelay = 1, _endDelay = 1;
    Ref<SceneObject> _blackoutRoot;
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet;
    Ref<SceneObject> _itemListRoot;
    Ref<GridLayoutGroup> _rewardGrid;
    Ref<RewardPresenterRewardContainer> _rewardContainerTemplate;
    Ref<QvrTapToContinue> _tapToContinue;
    Ref<AudioClip> _spreadSfx;
    Ref<EarnableItemRewardStage> _earnableItemRewardStage;
    Ref<CarXpRewardStage> _carXpRewardStage;
    Ref<CurrencyRewardStage> _currencyRewardStage;
    Ref<FallbackRewardStage> _fallbackRewardStage;

    // From here on the members are not in FIELDS_OF_DERIVED: they are the state of one showing,
    // not part of the template.
    std::optional<RewardPresenterScreenBuilder> _builder;
    ItemDisplayQueryResolverRef _queryResolver;
    std::vector<Ref<RewardPresenterRewardContainer>> _rewardContainerInstances;  // one for each input
    // The base type is enough for the way out, as Outro is virtual.
    Ref<RewardStage> _activeStage;
};
