// An open letter, and what came with it. It follows the mail that it is bound to.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/Label.h"
#include "model/player/Mailbox.h"
#include "store/ItemDisplayTemplateSet.h"
#include "ui/GenericItemContainer.h"
#include "ui/QvrButton.h"
#include "ui/texts/DateAndTimeLocalization.h"

class MailDisplay final : public Component {
public:
    // Clicks are only handed on. Whoever owns the display does the deleting and collecting, and
    // the display then follows through the mail's change event.
    Event<>& OnDeleteClicked() const { return _deleteButton->OnClick(); }
    Event<>& OnCollectRewardsClicked() const { return _collectRewardsButton->OnClick(); }
    void Setup(const Ref<Mail>& mail);
    // Without a bound mail it shows a placeholder text and clears the reward cards.
    void UpdateUi();

    void OnDisable() override;
    FIELDS(MailDisplay, _subjectText, _dateText, _bodyText, _mailManagementRoot, _rewardsRoot, _rewardCollectedRoot,
           _rewardCollectRoot, _rewardContainerTemplate, _collectRewardsButton, _deleteButton, _itemDisplayTemplateSet,
           _showAnimation, _timeSincePostedAndFullDateFormatted)

private:
    void ShowNothing();
    // Takes the list as attached to the mail; splitting bundles and dropping nulls happens inside.
    void ShowRewards(const RewardList& attached);

    Ref<Label> _subjectText, _dateText, _bodyText;
    Ref<SceneObject> _mailManagementRoot, _rewardsRoot, _rewardCollectedRoot, _rewardCollectRoot;
    Ref<GenericItemContainer> _rewardContainerTemplate;
    Ref<QvrButtonBase> _collectRewardsButton, _deleteButton;
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet;
    Ref<AnimationSequence> _showAnimation;
    LocalizedPointInTimeFormat _timeSincePostedAndFullDateFormatted = LocalizedPointInTimeFormat::PresetDefault();

    // Empty before the first Setup and after OnDisable.
    Ref<Mail> _boundMail;
    Subscription _mailChanged;
    // The list after splitting and dropping nulls. It has to match the cards in _rewardContainers,
    // or the comparison in ShowRewards would keep outdated cards.
    RewardList _rewardsBeingDisplayed;
    std::vector<Ref<GenericItemContainer>> _rewardContainers;
};
