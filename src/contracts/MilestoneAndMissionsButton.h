// Stands in the header bar and says whether a mission or milestone has something to collect.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "model/player/GameData.h"
#include "shell/HeaderBar.h"
#include "ui/QvrButton.h"

// A button for the header bar that carries an alert while something can be collected. Instantiate
// hands it out already set up, the owner listens to OnClick, and the header bar ends its
// subscriptions through OnDestroyHeaderBarDynamicContent.
class MilestoneAndMissionsButton final : public Component, public IHeaderBarDynamicContent {
public:
    static MilestoneAndMissionsButton& Instantiate(const GameData& gameData);

    Event<>& OnClick() const { return _button->OnClick(); }
    // Dropping the subscriptions stops the refreshes; the alert then stays as it last was.
    void CleanUp() { _subscriptions.clear(); }
    void OnDestroyHeaderBarDynamicContent() override { CleanUp(); }
    void OnEnable() override;
    FIELDS(MilestoneAndMissionsButton, _sheen, _rewardsAlertRoot, _button)

private:
    void Setup(const GameData& gameData);
    void RefreshUi();
    Ref<AnimationSequence> _sheen;
    Ref<SceneObject> _rewardsAlertRoot;
    Ref<QvrButtonBase> _button;
    Ref<const GameData> _boundGameData;
    // Their callbacks point to this button, so it has to hold them itself.
    std::vector<Subscription> _subscriptions;
};
