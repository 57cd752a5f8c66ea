/*
 * Keeps a goal row's numbers, rewards and look in step with what a derived class reports. Enter
 * must come first, as it stores the resolver that ShowRewards dereferences. Numbers change at
 * once, but the look follows CurrentState through FollowState, which ShowGoal and Update both call
 * and which holds back while the row is loading or out of view.
 */
#include "contracts/missions/CollectableEntry.h"

#include "foundation/TextFormat.h"
#include "foundation/TransformUtilities.h"
#include "foundation/ui/TextLocalizer.h"

void CollectableEntry::Enter(ItemDisplayQueryResolverRef queryResolver, bool isComplete) {
    _rewardEntryTemplate->Owner().SetActive(false);
    _queryResolver = std::move(queryResolver);
    // A goal that is reached but not collected starts as Incomplete too, so that FollowState can
    // later turn it with the sheen before the player's eyes.
    SetVisibilityState(isComplete ? State::Complete : State::Incomplete);
}

void CollectableEntry::ShowGoal(const Goal& goal) {
    TextLocalizerUtility::Localize(*_titleText, goal.Title);
    _valueCurrent->SetText(FormatText("{0:N0}", goal.Current));
    _valueTarget->SetText(FormatText("/{0:N0}", goal.Target));
    if (goal.Icon.IsSet()) {
        _picture.Set(goal.Icon);
        _icon->SetSprite(_picture.Get());
    }
    if (IsActiveAndEnabled()) FollowState();
}

void CollectableEntry::ShowRewards(const RewardList& rewards) {
    for (const auto& reward : std::exchange(_spawnedRewards, {})) Destroy(reward.Get());
    const ItemContainers frames(*_rewardEntryTemplate, *_itemDisplayTemplateSet, *_queryResolver);
    for (const auto& reward : rewards)
        if (reward) _spawnedRewards.emplace_back(&frames.Add(*reward).Owner());
}

void CollectableEntry::SetVisibilityState(State state) {
    const auto show = [](const Roots& roots, bool isShown) {
        for (const auto& root : roots) root->SetActive(isShown);
    };
    _showingState = state;
    const std::pair<State, const Roots&> looks[] = {{State::Incomplete, _visibleWhenIncomplete},
                                                    {State::ReadyToCollect, _visibleWhenReadyToCollect},
                                                    {State::Complete, _visibleWhenComplete}};
    // Everything is hidden before the one look is shown, because a root may be listed under
    // several states and must then end up visible.
    for (const auto& [other, roots] : looks) show(roots, false);
    for (const auto& [own, roots] : looks)
        if (own == state) return show(roots, true);
    throw std::out_of_range("state");
}

void CollectableEntry::FollowState() {
    if (_isLoading) return;
    const State state = CurrentState();
    if (state == _showingState || !IsInView()) return;
    PlaySheen();
    SetVisibilityState(state);
}

// Two of three points on its diagonal.
bool CollectableEntry::IsInView() const {
    const Rect view = TransformUtilities::GetWorldRect(*_parentViewport),
               row = TransformUtilities::GetWorldRect(*_container);
    const auto contains = [&](Vec2 point) {
        return glm::all(glm::greaterThanEqual(point, view.Min())) && glm::all(glm::lessThanEqual(point, view.Max()));
    };
    // With a view from 0 to 100 along one axis, a row from 80 to 120 gives 80, 100 and 120: two
    // are inside, edges included, so it counts. From 90 to 130 just one is, so it does not.
    return contains(row.Min()) + contains((row.Min() + row.Max()) * 0.5f) + contains(row.Max()) >= 2;
}

RuntimeDisposeCallback CollectableEntry::LoadingScope() {
    const auto set = [](CollectableEntry& entry, bool isLoading) {
        entry._isLoading = isLoading;
        for (const auto& root : entry._visibleWhenLoading) root->SetActive(isLoading);
    };
    set(*this, true);
    return RuntimeDisposeCallback([self = Ref(this), set] {
        // The row may have been destroyed while the loading ran; then nothing is left to reset.
        if (!self) return;
        set(*self, false);
        self->Loaded();
    });
}
