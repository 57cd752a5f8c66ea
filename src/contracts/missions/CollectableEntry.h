// A row with a goal: how far it is, what it brings, and a button once it is reached. It changes its look only while it
// is in view, so that the player sees it happen.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "foundation/LocalizedString.h"
#include "foundation/Scopes.h"
#include "store/ItemDisplayTemplateSet.h"
#include "ui/GenericItemContainer.h"
#include "ui/QvrButton.h"

class CollectableEntry : public Component {
public:
    enum class State { Incomplete, ReadyToCollect, Complete };

    Event<>& OnCollectClick() const { return _collectButton->OnClick(); }
    [[nodiscard]] RuntimeDisposeCallback LoadingScope();  // meanwhile it keeps its look
    bool IsLoading() const { return _isLoading; }
    Selectable& CollectButton() const { return *_collectButton->WrappedButton; }
    virtual void RefreshUi() = 0;
    void SetVisibilityState(State state);

    void Update() override { FollowState(); }
    FIELDS(CollectableEntry, _parentViewport, _container, _icon, _titleText, _valueCurrent, _valueTarget,
           _itemDisplayTemplateSet, _rewardEntryTemplate, _sheen, _visibleWhenIncomplete, _visibleWhenReadyToCollect,
           _visibleWhenComplete, _visibleWhenLoading, _collectButton)

protected:
    struct Goal {
        const Ref<LocalizedString>& Title;
        const AssetReference<Sprite>& Icon;
        int Current, Target;
    };
    void Enter(ItemDisplayQueryResolverRef queryResolver, bool isComplete);
    void ShowGoal(const Goal& goal);
    void ShowRewards(const RewardList& rewards);  // in place of those that show
    virtual State CurrentState() const = 0;
    virtual void Loaded() { RefreshUi(); }
    State ShowingState() const { return _showingState; }
    void PlaySheen() const { _sheen->Play(); }

private:
    using Roots = std::vector<Ref<SceneObject>>;
    void FollowState();
    bool IsInView() const;

    Ref<RectTransform> _parentViewport, _container;
    Ref<Image> _icon;
    Ref<Label> _titleText, _valueCurrent, _valueTarget;
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet;
    Ref<GenericItemContainer> _rewardEntryTemplate;
    Ref<AnimationSequence> _sheen;
    Roots _visibleWhenIncomplete, _visibleWhenReadyToCollect, _visibleWhenComplete, _visibleWhenLoading;
    Ref<QvrButtonBase> _collectButton;

    HeldAsset<Sprite> _picture;
    ItemDisplayQueryResolverRef _queryResolver;
    std::vector<Ref<SceneObject>> _spawnedRewards;
    State _showingState = State::Incomplete;
    bool _isLoading = false;
};
